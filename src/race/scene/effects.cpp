// Mirrors, moving pictures, water, woods, billboards and grids.
#include "race/scene/effects.h"

#include "engine/app.h"
#include "engine/clock.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

using engine::Mat4, engine::Object, engine::Vec2, engine::Vec3;

namespace {

constexpr float pi = std::numbers::pi_v<float>;

float dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

Mat4 operator*(const Mat4& a, const Mat4& b) {
    Mat4 result;
    for (int column = 0; column < 4; ++column) {
        for (int row = 0; row < 4; ++row) {
            float& sum = result.m[column * 4 + row] = 0;
            for (int i = 0; i < 4; ++i) sum += a.m[i * 4 + row] * b.m[column * 4 + i];
        }
    }
    return result;
}

// A field of a behaviour by its name in scene files.
struct Field {
    std::string_view name;
    float& value;
};
bool setField(std::initializer_list<Field> fields, std::string_view name, float value) {
    const auto field = std::ranges::find(fields, name, &Field::name);
    if (field == fields.end()) return false;
    field->value = value;
    return true;
}

// A second camera that shows on the object's plane what the main camera sees beyond it.
struct PlaneCamera : engine::Effect {
    PlaneCamera(const char* name, int slot) : name(name), slot(slot) {}

    void start() override {
        if (camera) return;
        camera = engine::createCamera(name);
        refTex = engine::renderTexture(name, 800);
        camera.setTarget(refTex);
    }

    // Draws with a camera that stands where this has been put.
    void render(Object main, float near, float far, std::uint32_t unseen) {
        camera.copyCamera(main);
        camera.setCullingMask(main.cullingMask() & ~unseen);
        camera.setClipPlanes(near, far);
        const Vec3 up = object.up();
        camera.setObliquePlane(object.position() - up * 0.1f, up);
        camera.drawOnlyBehind(object);
        camera.renderNow();
        constexpr Mat4 toPicture{{0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0.5f, 0, 0.5f, 0.5f, 0.5f, 1}};   // from -1..1 to 0..1
        object.setMirrored(refTex, toPicture * camera.projectionMatrix() * camera.viewMatrix(), slot);
    }

    const char* name;
    int slot;
    Object camera;
    engine::Texture refTex;
};

struct noneMirror : PlaneCamera {
    noneMirror() : PlaneCamera("noneMirror Camera", 0) {}
    void beforeDrawn(Object main) override {
        const float height = dot(object.up(), main.position() - object.position());
        if (height <= 0) return;                    // from below there is nothing beyond it
        camera.setPosition(main.position());
        camera.setRotation(main.rotation());
        render(main, height, 6000, 1u << 8 | 1u << 31);
    }
};

struct Mirror : PlaneCamera {
    explicit Mirror(const char* name = "Mirror Camera", int slot = 0) : PlaneCamera(name, slot) {}
    bool set(std::string_view field, float value) override {
        return setField({{"farClipPlane", farClipPlane}, {"IgronLayerOffset", IgronLayerOffset}, {"Flip", Flip}}, field, value);
    }
    void beforeDrawn(Object main) override {
        const float height = dot(object.up(), main.position() - object.position());
        if (height <= 0) return;
        // The main camera as it stands to the plane, turned over.
        Object parent = main.parent();
        main.setParent(object);
        Vec3 position = main.localPosition(), turn = main.localEuler();
        main.setParent(parent);
        camera.setParent(object);
        camera.setScale({1, 1, 1});
        if (Flip != 0) position.y = -position.y, turn.x = -turn.x, turn.z = -turn.z;
        camera.setLocalPosition(position);
        camera.setLocalEuler(turn);
        const int layer = std::clamp(int(IgronLayerOffset), 0, 31);
        render(main, height + (Flip != 0 ? 0.05f : 0), farClipPlane, 1u << layer | 1u << 31);
    }
    float farClipPlane = 1000, IgronLayerOffset = 0, Flip = 1;
};

// So that two mirrors can lie on one object.
struct Mirror_2 : Mirror {
    Mirror_2() : Mirror("Mirror Camera 2", 1) {}
};

Vec2 moved(Vec2 offset, Vec2 direction) {
    const float step = engine::clock::frameTime() * 0.1f;
    const auto wrapped = [](float at) { return at - std::floor(at); };   // a picture that repeats looks the same
    return {wrapped(offset.x + direction.x * step), wrapped(offset.y + direction.y * step)};
}

struct TextureOffSet : engine::Effect {
    bool set(std::string_view field, float value) override {
        return setField({{"x", uv_direction.x}, {"y", uv_direction.y}}, field, value);
    }
    void update() override { object.setTextureOffset(uv_offset = moved(uv_offset, uv_direction)); }
    Vec2 uv_offset, uv_direction{0.5f, 0.5f};
};

struct Water_wave : engine::Effect {
    bool set(std::string_view field, float value) override {
        return setField({{"Speed", Speed}, {"Height", Height}, {"index1", index[0]}, {"index2", index[1]}, {"index3", index[2]},
                         {"x", uv_direction.x}, {"y", uv_direction.y}}, field, value);
    }
    void start() override { vertices = object.vertices(); }
    void update() override {
        const float frame = engine::clock::frameTime();
        mytime += frame * Speed;
        for (Vec3& vertex : vertices) vertex.y = FindHeight(vertex);
        object.setVertices(vertices);
        for (int i = 0; i < 3; ++i) {
            d[i] += frame * dspeed[i];
            if (d[i] >= 50) d[i] = 50, dspeed[i] = -1;
            if (d[i] <= 25) d[i] = 25, dspeed[i] = 1;
        }
        object.setTextureOffset(uv_offset = moved(uv_offset, uv_direction));
    }
    // One wave around the middle and three around vertices; those that the mesh doesn't have are left out.
    float FindHeight(Vec3 at) const {
        constexpr float waveFrequency[] = {0.3f, 0.5f, 0.9f, 1.5f};
        float height = std::sin(mytime + std::hypot(at.x, at.z) * waveFrequency[0] * pi) / 30;
        for (int i = 0; i < 3; ++i) {
            if (!(index[i] >= 0 && index[i] < float(vertices.size()))) continue;
            const Vec3 center = vertices[std::size_t(index[i])];
            height += std::sin(mytime + std::hypot(at.x - center.x, at.z - center.z) * waveFrequency[i + 1] * pi) / d[i];
        }
        return Height * height;
    }
    std::vector<Vec3> vertices;
    float mytime = 0, Speed = 1, Height = 1;
    float index[3] = {10, 30, 80}, d[3] = {25, 35, 40}, dspeed[3] = {1, 1, 1};
    Vec2 uv_offset, uv_direction{0.5f, 0.5f};
};

// Scatters copies of the object's child "tree" in a wood on its child "ground".
struct ForestMaker : engine::Effect {
    bool set(std::string_view field, float value) override {
        return setField({{"m_amount", m_amount}, {"m_radiusDistance", m_radiusDistance}}, field, value);
    }
    void start() override {
        const Object m_treePrefab = object.child("tree");
        if (!m_treePrefab) return;
        const int amount = std::clamp(int(m_amount), 0, 60);
        object.child("ground").setScale({float(amount) * 10, 1, float(amount) * 5 * 1.866f});
        const auto angle = [](float most) { return (engine::random() * 2 - 1) * most; };
        for (int i = -(amount / 2); i <= amount / 2; ++i) {
            for (int j = -(amount / 2); j <= amount / 2; ++j) {
                if (engine::random() > 0.5f) continue;
                const float row = float(j) / 2 - std::floor(float(j) / 2);      // odd rows stand half a step aside
                Object tree = m_treePrefab.clone();
                tree.setLocalPosition({(row + float(i)) * 2 * m_radiusDistance, 0, float(j) * 1.866f * m_radiusDistance});
                const float size = 1 + engine::random() * 0.5f;
                tree.setScale({size, size, size});
                const float x = angle(10), y = angle(180), z = angle(10);
                tree.turn({x, y, z});
            }
        }
    }
    float m_amount = 0, m_radiusDistance = 0;
};

// Turns to the camera, but stays upright.
struct Billboard : engine::Effect {
    bool set(std::string_view field, float value) override {
        return setField({{"useStaticBillboard", useStaticBillboard}}, field, value);
    }
    void start() override { theCam = engine::mainCamera(); }
    void lateUpdate() override {
        if (useStaticBillboard != 0) object.setRotation(theCam.rotation());
        else object.lookAt(theCam.position());
        object.setEuler({0, object.euler().y, 0});
    }
    Object theCam;
    float useStaticBillboard = 0;
};

// Lays the object's children out in rows, columns 0 to x.
struct grid : engine::Effect {
    bool set(std::string_view field, float value) override {
        return setField({{"item_size.x", item_size.x}, {"item_size.y", item_size.y}, {"item_size.z", item_size.z}, {"x", x}, {"z", z}},
                        field, value);
    }
    void start() override { Group(); }
    void Group() {
        int column = 0, row = 0;
        for (Object child : object.children()) {
            if (float(column) > x) column = 0, ++row;
            child.setLocalPosition({item_size.x * float(column++), 0, item_size.z * float(row)});
        }
    }
    Vec3 item_size;
    float x = 0, z = 0;
};

template <class Kind>
std::unique_ptr<engine::Effect> make() { return std::make_unique<Kind>(); }

}  // namespace

std::unique_ptr<engine::Effect> MainF::makeEffect(std::string_view name) {
    constexpr struct {
        std::string_view name;
        std::unique_ptr<engine::Effect> (*make)();
    } kinds[] = {{"noneMirror", make<noneMirror>}, {"Mirror", make<Mirror>}, {"Mirror_2", make<Mirror_2>},
                 {"TextureOffSet", make<TextureOffSet>}, {"Water_wave", make<Water_wave>}, {"ForestMaker", make<ForestMaker>},
                 {"Billboard", make<Billboard>}, {"grid", make<grid>}};
    for (const auto& kind : kinds) {
        if (kind.name == name) return kind.make();
    }
    return nullptr;
}
