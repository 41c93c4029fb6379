// Draws the scene graph: solid things first and from the nearest on, lit by vertex, then whatever shines through from the
// farthest on. Things outside the picture cost nothing.
#include "engine/app.h"
#include "engine/font.h"
#include "engine/render.h"
#include "engine/scene_bodies.h"
#include "engine/scene_graph.h"
#include "engine/scene_render.h"
#include "engine/texture_data.h"

#include <GLES3/gl3.h>
#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <glm/gtc/type_ptr.hpp>
#include <map>
#include <utility>

namespace engine {
namespace {

int currentContext = 0;                    // 0: none; counts on, so that a mesh knows when its buffers are gone
GLuint repeating = 0, single = 0;          // samplers for pictures that go on beyond their edge, and for the others

// Cameras that draw into textures share a depth buffer, as large as the largest of them. A texture has one sample a pixel:
// where the screen has several, for smooth edges, they also share a picture that has as many, and copy it to the texture.
struct Canvas {
    GLint samples = 0;                     // 0: one a pixel, and only the depth buffer is used
    GLuint framebuffer = 0, color = 0, depth = 0;
    int width = 0, height = 0;
};
Canvas canvas;

// One source for all programs; a program has only what its objects need, since a software renderer pays for each part.
enum Kind {
    Plain = 0, Lit = 1, Hazy = 2, Pictured = 4, Rendered = 8, Mirrored = 16, Jointed = 32, Waves = 64, Cheers = 128,
    kinds = 256
};
constexpr std::pair<Kind, const char*> kindNames[] = {
    {Lit, "LIT"}, {Hazy, "HAZY"}, {Pictured, "PICTURED"}, {Rendered, "RENDERED"}, {Mirrored, "MIRRORED"},
    {Jointed, "JOINTED"}, {Waves, "WAVES"}, {Cheers, "CHEERS"}};
constexpr std::size_t mostBones = 48;        // of a figure

constexpr const char* vertexShader = R"(
precision highp float;
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 paint;
uniform mat4 toClip;
uniform vec4 color;
uniform vec4 piece;
out vec4 tint;
#ifdef PICTURED
out vec2 at;
#endif
#ifdef LIT
#ifndef JOINTED
uniform mat3 facing;
#endif
uniform vec3 toSun, sun, shade;
#endif
#ifdef HAZY
uniform vec4 haze;         // its colour, and the most of it
uniform vec2 hazeReach;    // where it begins, and how much a metre adds
#ifdef VEILED
out vec3 veil;
#endif
#endif
#ifdef MIRRORED
uniform mat4 toMirror[2];
out vec3 mirrorAt[2];
#endif
#if defined(WAVES) || defined(CHEERS)
uniform vec2 life;         // seconds, and how many of the visitors cheer
#endif
#ifdef JOINTED
uniform vec4 bones[144];   // the three rows of each one's matrix
uniform float rim;         // metres that a dark line stands out
#endif
void main() {
    vec2 texel = uv;
#ifdef JOINTED
    int bone = 3 * int(paint.a * 255.0 + 0.5);
    vec4 x = bones[bone], y = bones[bone + 1], z = bones[bone + 2];
    vec3 facing = normal / (x.xyz * x.xyz + y.xyz * y.xyz + z.xyz * z.xyz);
    facing = normalize(vec3(dot(x.xyz, facing), dot(y.xyz, facing), dot(z.xyz, facing)));
    vec4 place = vec4(position, 1.0);
    gl_Position = toClip * vec4(vec3(dot(x, place), dot(y, place), dot(z, place)) + facing * rim, 1.0);
    float side = dot(facing, toSun);
    tint = vec4(paint.rgb, 1.0) * color;
    if (rim > 0.0) tint.rgb *= vec3(0.4, 0.36, 0.42);
#else
    vec3 now = position;
    tint = paint * color;
#ifdef WAVES
    float wave = 7.0 * life.x - 5.0 * uv.x + 0.1 * (position.x + position.z);
    now += normal * (0.2 * uv.x * sin(wave)) + vec3(0.0, 0.07 * uv.x * cos(wave), 0.0);
    tint.rgb *= 0.92 + 0.08 * cos(wave);
#endif
#ifdef CHEERS
    // Each has a number, which tells how easily she is thrilled, her beat and her looks.
    float number = floor(uv.x / 2.0), who = number / 1000.0, thrill = clamp(2.0 * life.y - who, 0.0, 1.0);
    now.y += 0.24 * thrill * max(sin(9.0 * life.x + 50.0 * who), 0.0);
    float arms = step(0.75, thrill + 0.4 * sin(2.0 * life.x + 90.0 * who));
    // Her card ends where she does: `normal` leads to its other side and down to its foot.
    vec2 corner = vec2(uv.x - 2.0 * number, uv.y);
    vec2 spare = arms > 0.0 ? vec2(corner.x > 0.5 ? 0.03 : 0.1, 0.0) : vec2(0.17, 0.12 * (1.0 - corner.y));
    now += normal * spare.xyx;
    corner = mix(corner, vec2(1.0 - corner.x, 1.0), spare);
    texel = vec2((mod(number, 16.0) + corner.x) / 16.0, (corner.y + arms) / 2.0);
#endif
    gl_Position = toClip * vec4(now, 1.0);
#ifdef LIT
#ifdef CHEERS
    float side = 1.0;
#else
    float side = dot(normal, normal) > 0.0 ? dot(normalize(facing * normal), toSun) : 1.0;
#endif
#ifdef WAVES
    side = abs(side);          // light shines through a cloth
#endif
#endif
#endif
#ifdef LIT
    tint.rgb *= mix(shade, sun, smoothstep(-0.35, 0.45, side));
#endif
#ifdef HAZY
    float thick = clamp((gl_Position.w - hazeReach.x) * hazeReach.y, 0.0, 1.0);
    thick = thick * (2.0 - thick) * haze.a;
    tint.rgb *= 1.0 - thick;
#ifdef VEILED
    veil = haze.rgb * thick;
#else
    tint.rgb += haze.rgb * thick;
#endif
#endif
#ifdef PICTURED
    at = piece.xy + texel * piece.zw;
#endif
#ifdef MIRRORED
    for (int i = 0; i < 2; ++i) mirrorAt[i] = (toMirror[i] * vec4(position, 1.0)).xyw;
#endif
})";

// A picture that a camera has rendered begins with its bottom row, and its colours are multiplied by their alpha.
constexpr const char* fragmentShader = R"(
precision highp float;
in vec4 tint;
#ifdef PICTURED
uniform sampler2D picture;
in vec2 at;
#endif
#ifdef VEILED
in vec3 veil;
#endif
#ifdef MIRRORED
uniform sampler2D mirrors[2];
in vec3 mirrorAt[2];
vec3 mirrored(vec3 own, vec4 seen) { return mix(own, seen.rgb, 0.55 * seen.a); }
#endif
out vec4 result;
void main() {
    result = tint;
#ifdef RENDERED
    vec4 texel = texture(picture, vec2(at.x, 1.0 - at.y));
    texel.rgb /= max(texel.a, 0.004);
    result *= texel;
#elif defined(PICTURED)
    result *= texture(picture, at);
#endif
#ifdef CHEERS
    if (result.a < 0.5) discard;    // so that whoever stands behind her is drawn only where she shows
#endif
#ifdef MIRRORED
    result.rgb = mirrored(result.rgb, texture(mirrors[0], mirrorAt[0].xy / max(mirrorAt[0].z, 0.001)));
    result.rgb = mirrored(result.rgb, texture(mirrors[1], mirrorAt[1].xy / max(mirrorAt[1].z, 0.001)));
#endif
#ifdef VEILED
    result.rgb += veil;
#endif
})";

struct Program {
    GLuint name = 0;
    GLint toClip, color, piece, facing, toSun, sun, shade, haze, hazeReach, toMirror, bones, rim, life;
    unsigned usedIn = 0;                   // the last picture that it was made ready for
};
std::array<Program, kinds> programs;
unsigned pictures = 0;                     // drawn so far

void build(Program& program, int kind) {
    std::string head = "#version 300 es\n";
    for (const auto& [part, name] : kindNames) {
        if (kind & part) head += "#define " + std::string(name) + "\n";
    }
    // Haze lies over what a picture adds; a plain surface has it in its colour already.
    if (kind & Hazy && kind & (Pictured | Mirrored)) head += "#define VEILED\n";
    program.name = buildProgram((head + vertexShader).c_str(), (head + fragmentShader).c_str());
    const auto at = [&](const char* name) { return glGetUniformLocation(program.name, name); };
    program.toClip = at("toClip"), program.color = at("color"), program.piece = at("piece"), program.facing = at("facing");
    program.toSun = at("toSun"), program.sun = at("sun"), program.shade = at("shade");
    program.haze = at("haze"), program.hazeReach = at("hazeReach"), program.toMirror = at("toMirror");
    program.bones = at("bones"), program.rim = at("rim"), program.life = at("life");
    glUseProgram(program.name);
    constexpr GLint mirrorUnits[] = {1, 2};
    glUniform1iv(at("mirrors"), 2, mirrorUnits);
}

void openDrawing() {
    static int contexts = 0;
    currentContext = ++contexts;
    for (const auto& [sampler, beyond] : {std::pair(&repeating, GL_REPEAT), {&single, GL_CLAMP_TO_EDGE}}) {
        glGenSamplers(1, sampler);
        for (const GLenum way : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glSamplerParameteri(*sampler, way, beyond);
        glSamplerParameteri(*sampler, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
        glSamplerParameteri(*sampler, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    }
    // The player may have told the driver to give the screen more than the canvas can have.
    GLint onScreen = 0, most = 0;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glGetIntegerv(GL_SAMPLES, &onScreen);
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    canvas.samples = std::min(onScreen, most);
    glGenFramebuffers(1, &canvas.framebuffer);
    for (GLuint* buffer : {&canvas.color, &canvas.depth}) glGenRenderbuffers(1, buffer);
}

void upload(Mesh& mesh) {
    if (mesh.context != currentContext) {
        mesh.context = currentContext;
        glGenVertexArrays(1, &mesh.array);
        glGenBuffers(2, mesh.buffers);
        mesh.changed = true;
    }
    glBindVertexArray(mesh.array);
    if (!mesh.changed) return;
    mesh.changed = false;
    glBindBuffer(GL_ARRAY_BUFFER, mesh.buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(mesh.vertices.size() * sizeof(Vertex)), mesh.vertices.data(), GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mesh.buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(mesh.indices.size() * sizeof(std::uint32_t)), mesh.indices.data(),
                 GL_STATIC_DRAW);
    const auto column = [](GLuint index, int parts, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, parts, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    };
    column(0, 3, GL_FLOAT, offsetof(Vertex, position));
    column(1, 3, GL_FLOAT, offsetof(Vertex, normal));
    column(2, 2, GL_FLOAT, offsetof(Vertex, uv));
    column(3, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, paint));
}

// What one camera sees.
struct View {
    const Camera& camera;
    glm::mat4 eye, toClip;
    std::array<glm::vec4, 6> sides;        // of the space that it sees, looking inward
    float pixelsPerMetre;                  // at one metre's distance; without perspective, anywhere
    const Sky* sky;

    View(const Camera& from, const glm::mat4& place, float height) : camera(from), eye(place) {
        const glm::mat4 projection = projectionOf(camera);
        toClip = projection * glm::inverse(eye);
        const glm::mat4 rows = glm::transpose(toClip);
        const float edges[] = {camera.part.x, camera.part.z, camera.part.y, camera.part.w, -1, 1};
        for (int i = 0; i < 6; ++i) {
            const glm::vec4 beyond = rows[i / 2] - edges[i] * rows[3];
            sides[std::size_t(i)] = i % 2 ? -beyond : beyond;
            sides[std::size_t(i)] /= std::max(glm::length(glm::vec3(sides[std::size_t(i)])), 1e-6f);
        }
        pixelsPerMetre = projection[1][1] * height / 2;
        sky = hasPerspective() && !skies().empty() ? &skies().front() : nullptr;
    }
    bool hasPerspective() const { return projectionOf(camera)[3][3] == 0; }
    bool sees(const glm::vec3& middle, float radius) const {
        return std::ranges::all_of(
            sides, [&](const glm::vec4& side) { return glm::dot(glm::vec3(side), middle) + side.w > -radius; });
    }
};

// An object that has pieces: they share its picture, so they are drawn in one go, each moved by a bone of its own.
struct Figure {
    std::uint32_t whole = 0;
    std::size_t hash = 0;                  // of what its pieces look like: twenty runners share a few meshes
    std::vector<const Look*> pieces;
    std::vector<std::array<glm::vec4, 3>> bones;
    glm::vec3 low, high;                   // where it is
};
std::vector<Figure> figures;
std::size_t figureCount = 0;

struct Draw {
    std::uint64_t order;                   // the smallest first
    std::uint32_t node;
    Mesh* mesh;
    glm::mat4 place;
    const Figure* figure = nullptr;
};
std::vector<Draw> solid, clear;            // kept, so that a frame allocates nothing
std::vector<std::uint32_t> order;

// Bits of a float that sort like it.
std::uint32_t sortable(float value) {
    const auto bits = std::bit_cast<std::uint32_t>(value);
    return bits & 0x80000000u ? ~bits : bits | 0x80000000u;
}

// Near ones hide far ones; among those about as far away, one picture after the other.
std::uint64_t nearFirst(float distance, std::uint32_t whole, const Mesh* mesh) {
    const Node& node = nodes()[whole];
    const auto* picture = node.look ? node.look->textures[0].data : nullptr;
    const std::uint64_t apart = sortable(std::max(distance, 0.0f)) >> 20;
    return apart << 48 | (reinterpret_cast<std::uintptr_t>(picture) >> 4 & 0xffffff) << 24 |
           (reinterpret_cast<std::uintptr_t>(mesh) >> 4 & 0xffffff);
}

std::uint64_t farFirst(float distance) { return std::uint64_t(~sortable(distance)) << 32 | clear.size(); }

// Adds a piece to its figure, or to another one of the same object where that is full.
void addPiece(std::uint32_t whole, const Look& look, const glm::mat4& place, const glm::vec3& middle, float radius) {
    const auto first = figures.rend() - std::ptrdiff_t(figureCount);
    auto figure = std::ranges::find(first, figures.rend(), whole, &Figure::whole);
    if (figure == figures.rend() || figure->bones.size() == mostBones) {
        if (figureCount == figures.size()) figures.emplace_back();
        figure = figures.rend() - std::ptrdiff_t(++figureCount);
        figure->whole = whole, figure->hash = 0;
        figure->pieces.clear(), figure->bones.clear();
        figure->low = glm::vec3(1e9f), figure->high = glm::vec3(-1e9f);
    }
    const auto mix = [&](std::size_t value) { figure->hash = (figure->hash ^ value) * 0x9e3779b97f4a7c15u + 0x7f4a7c15; };
    mix(reinterpret_cast<std::uintptr_t>(look.mesh.get()));
    for (const float value : {look.piece.x, look.piece.y, look.piece.z, look.piece.w, look.color.r, look.color.g, look.color.b})
        mix(std::bit_cast<std::uint32_t>(value));
    figure->pieces.push_back(&look);
    const glm::mat4 rows = glm::transpose(place);
    figure->bones.push_back({rows[0], rows[1], rows[2]});
    figure->low = glm::min(figure->low, middle - radius);
    figure->high = glm::max(figure->high, middle + radius);
}

void addFigures(const View& view) {
    static std::map<std::size_t, std::array<std::shared_ptr<Mesh>, 3>> made;
    if (made.size() > 150) made.clear();       // most are of earlier scenes
    for (std::size_t i = 0; i < figureCount; ++i) {
        const Figure& figure = figures[i];
        const glm::vec3 middle = (figure.low + figure.high) / 2.0f;
        if (!view.sees(middle, glm::distance(figure.low, figure.high) / 2)) continue;
        const float distance = glm::dot(middle - glm::vec3(view.eye[3]), glm::vec3(view.eye[2]));
        const float metre = view.pixelsPerMetre / (view.hasPerspective() ? std::max(distance, 0.1f) : 1.0f);
        const int level = metre > 320 ? 0 : metre > 130 ? 1 : 2;
        std::shared_ptr<Mesh>& ready = made[figure.hash][std::size_t(level)];
        if (!ready) ready = joined(figure.pieces, level);
        Mesh* const mesh = ready.get();
        const Look* const whole = nodes()[figure.whole].look.get();
        if (whole && whole->color.a < 1) clear.push_back({farFirst(distance), figure.whole, mesh, glm::mat4(1), &figure});
        else if (metre > 2) solid.push_back({nearFirst(distance, figure.whole, mesh), figure.whole, mesh, glm::mat4(1), &figure});
    }
}

// The object that this is a piece of, if it shows.
std::uint32_t ownerOf(const Look& look) {
    for (const std::uint32_t owner : look.of) {
        if (owner && isShown(owner)) return owner;
    }
    return 0;
}

void collect(std::uint32_t index, const glm::mat4& above, int layer, const View& view) {
    Node& node = nodes()[index];
    if (index && !node.active) return;
    if (node.layer) layer = node.layer;
    const glm::mat4 place = index ? above * localMatrix(node) : above;
    Look* const look = node.look.get();
    const std::uint32_t of = look ? ownerOf(*look) : 0;
    if (look && (view.camera.mask >> layer & 1) && (look->mesh || !look->text.empty()) && (!look->of[0] || of)) {
        Mesh* mesh = look->mesh ? look->mesh.get() : shape("card").get();
        const float size =
            std::sqrt(std::max({glm::dot(place[0], place[0]), glm::dot(place[1], place[1]), glm::dot(place[2], place[2])}));
        const glm::vec3 middle(place * glm::vec4(mesh->middle, 1));
        // Words are as wide as they are long.
        const float radius = look->text.empty() ? mesh->radius * size : 1e9f;
        const float distance = glm::dot(middle - glm::vec3(view.eye[3]), glm::vec3(view.eye[2]));
        const std::uint32_t whole = of ? of : look->rim > 0 ? index : 0;
        if (!std::isfinite(distance)) {
        } else if (whole && look->mesh) {
            addPiece(whole, *look, place, middle, radius);
        } else if (view.sees(middle, radius)) {
            const float pixels = radius * view.pixelsPerMetre / (view.hasPerspective() ? std::max(distance, 0.1f) : 1.0f);
            while (mesh->coarser && pixels < mesh->coarserBelow) mesh = mesh->coarser.get();
            if (look->color.a < 1 || !look->lit || look->soft || !look->text.empty()) {
                clear.push_back({farFirst(distance), index, mesh, place});
            } else if (pixels > 0.4f) {
                solid.push_back({nearFirst(distance + radius, index, mesh), index, mesh, place});
            }
        }
    }
    for (const std::uint32_t child : node.children) collect(child, place, layer, view);
}

Program& use(int kind, const View& view) {
    Program& program = programs[std::size_t(kind)];
    if (!program.name) build(program, kind);
    static const Program* current = nullptr;
    if (program.usedIn == pictures && current == &program) return program;
    glUseProgram(program.name);
    current = &program;
    if (std::exchange(program.usedIn, pictures) == pictures) return program;
    static const Sky plain;
    const Sky& sky = view.sky ? *view.sky : plain;
    if (kind & Lit) {
        glUniform3fv(program.toSun, 1, glm::value_ptr(sky.toSun));
        glUniform3fv(program.sun, 1, glm::value_ptr(sky.sun));
        glUniform3fv(program.shade, 1, glm::value_ptr(sky.shade));
    }
    if (kind & Hazy) {
        glUniform4f(program.haze, sky.edge.r, sky.edge.g, sky.edge.b, sky.most);
        glUniform2f(program.hazeReach, sky.clear, 1 / std::max(sky.gone - sky.clear, 1.0f));
    }
    if (kind & (Waves | Cheers)) glUniform2f(program.life, life().seconds, life().cheering);
    return program;
}

void drawFigure(const Draw& what, int kind, const View& view) {
    const Program& program = use(kind, view);
    glUniformMatrix4fv(program.toClip, 1, GL_FALSE, glm::value_ptr(view.toClip));
    if (kind & Pictured) glUniform4f(program.piece, 0, 0, 1, 1);
    glUniform4fv(program.bones, GLsizei(what.figure->bones.size() * 3), glm::value_ptr(what.figure->bones[0][0]));
    glUniform1f(program.rim, 0);
    const Look& whole = *nodes()[what.node].look;
    glUniform4f(program.color, whole.color.r, whole.color.g, whole.color.b, whole.color.a);
    if (whole.color.a < 1) glEnable(GL_BLEND);
    else glDisable(GL_BLEND);
    glEnable(GL_CULL_FACE);
    upload(*what.mesh);
    glDrawElements(GL_TRIANGLES, GLsizei(what.mesh->indices.size()), GL_UNSIGNED_INT, nullptr);
    if (whole.rim <= 0) return;
    // Its inside, somewhat larger and dark, shows around it: at least a pixel of it.
    const glm::vec3 middle = (what.figure->low + what.figure->high) / 2.0f;
    const float distance = view.hasPerspective() ? glm::dot(middle - glm::vec3(view.eye[3]), glm::vec3(view.eye[2])) : 1;
    glUniform1f(program.rim, std::max(whole.rim, distance / view.pixelsPerMetre));
    glCullFace(GL_FRONT);
    glDrawElements(GL_TRIANGLES, GLsizei(what.mesh->indices.size()), GL_UNSIGNED_INT, nullptr);
    glCullFace(GL_BACK);
}

// Takes the answer to the last question, if it has come, and asks the next one about what is drawn now.
bool askWhetherCovered(Projection& mirror) {
    if (mirror.context != currentContext) {
        mirror.context = currentContext;
        mirror.asked = false;
        glGenQueries(1, &mirror.question);
    }
    GLuint answer = 1;
    if (mirror.asked) glGetQueryObjectuiv(mirror.question, GL_QUERY_RESULT_AVAILABLE, &answer);
    if (!answer) return false;
    if (mirror.asked) {
        glGetQueryObjectuiv(mirror.question, GL_QUERY_RESULT, &answer);
        mirror.covered = !answer;
    }
    glBeginQuery(GL_ANY_SAMPLES_PASSED, mirror.question);
    return mirror.asked = true;
}

void draw(const Draw& what, const View& view) {
    Look& look = *nodes()[what.node].look;
    const glm::mat4* place = &what.place;
    glm::mat4 wide;
    const Texture* picture = &look.textures[0];
    if (!look.text.empty()) {   // an interface text shows as a card as high as one line
        if (!look.words) look.words = font::textPicture(look.text, 64);
        if (!look.words) return;
        picture = &look.words;
        wide = what.place;
        wide[0] *= float(picture->width()) / float(picture->height());
        place = &wide;
    }
    int kind = look.lit ? Lit : Plain;
    glm::vec4 piece = look.piece;
    if (view.sky) kind |= Hazy;
    if (look.moves != Moves::None) kind |= look.moves == Moves::Waving ? Waves : Cheers;
    bool opaque = look.color.a >= 1 && !look.soft && look.text.empty();
    if (picture && *picture) {
        const GLuint texture = drawable(*picture->data);
        if (!texture) return;   // its pixels are still on their way
        glBindTexture(GL_TEXTURE_2D, texture);
        glBindSampler(0, look.repeats ? repeating : single);
        kind |= Pictured;
        if (picture->data->bottomUp) kind |= Rendered;
        const Rect& shown = picture->data->shown;
        if (shown.width * shown.height < 0.9f && piece == glm::vec4(0, 0, 1, 1) && !look.repeats &&
            what.mesh == shape("card").get()) {   // a smaller card, without the clear margins
            piece = {shown.x, shown.y, shown.width, shown.height};
            wide = *place;
            wide[3] += wide[0] * (shown.x + shown.width / 2 - 0.5f) + wide[1] * (0.5f - shown.y - shown.height / 2);
            wide[0] *= shown.width;
            wide[1] *= shown.height;
            place = &wide;
        }
        opaque = opaque && (look.lit || picture->data->opaque);
    }
    if (what.figure) return drawFigure(what, kind | Lit | Jointed, view);
    const bool mirrors = look.projections[0] || look.projections[1];
    if (mirrors) kind |= Mirrored;
    const Program& program = use(kind, view);
    glUniformMatrix4fv(program.toClip, 1, GL_FALSE, glm::value_ptr(view.toClip * *place));
    glUniform4f(program.color, look.color.r, look.color.g, look.color.b, std::min(look.color.a, 1.0f));
    if (kind & Pictured) glUniform4fv(program.piece, 1, glm::value_ptr(piece));
    if (kind & Lit) {
        glm::mat3 facing(*place);
        for (int axis = 0; axis < 3; ++axis) facing[axis] /= std::max(glm::dot(facing[axis], facing[axis]), 1e-12f);
        glUniformMatrix3fv(program.facing, 1, GL_FALSE, glm::value_ptr(facing));
    }
    if (mirrors) {
        glm::mat4 toMirror[2];
        for (int i = 0; i < 2; ++i) {
            const Projection* mirror = look.projections[i] ? look.projections[i].get() : look.projections[1 - i].get();
            toMirror[i] = mirror->place * *place;
            glActiveTexture(GLenum(GL_TEXTURE1 + i));
            glBindTexture(GL_TEXTURE_2D, mirror->picture ? drawable(*mirror->picture.data) : 0);
        }
        glActiveTexture(GL_TEXTURE0);
        glUniformMatrix4fv(program.toMirror, 2, GL_FALSE, glm::value_ptr(toMirror[0]));
    }
    if (opaque) glDisable(GL_BLEND);
    else glEnable(GL_BLEND);
    // A mirrored place turns its triangles over.
    if (what.mesh->closed && glm::determinant(glm::mat3(*place)) > 0) glEnable(GL_CULL_FACE);
    else glDisable(GL_CULL_FACE);
    upload(*what.mesh);
    const bool asks = mirrors && askWhetherCovered(*(look.projections[0] ? look.projections[0] : look.projections[1]));
    glDrawElements(GL_TRIANGLES, GLsizei(what.mesh->indices.size()), GL_UNSIGNED_INT, nullptr);
    if (asks) glEndQuery(GL_ANY_SAMPLES_PASSED);
}

// Behind everything else, so that only what stays free is drawn: from the colour overhead to that of the horizon.
void drawSky(const View& view) {
    static Mesh dome;
    static glm::vec3 top{-1}, edge{-1};
    if (top != view.sky->top || edge != view.sky->edge) {
        top = view.sky->top, edge = view.sky->edge;
        dome.vertices.clear();
        dome.indices.clear();
        constexpr float heights[] = {-1, 0, 0.03f, 0.08f, 0.16f, 0.3f, 0.55f, 1};
        constexpr int sides = 16;
        for (const float height : heights) {
            const glm::vec3 color = glm::mix(edge, top, std::pow(std::clamp(height, 0.0f, 1.0f), 0.55f));
            for (int side = 0; side <= sides; ++side) {
                const float angle = 6.2831853f * float(side) / sides, around = std::sqrt(1 - height * height);
                Vertex vertex{{std::cos(angle) * around, height, std::sin(angle) * around}, {}, {}};
                for (int part = 0; part < 3; ++part) vertex.paint[part] = std::uint8_t(std::clamp(color[part], 0.0f, 1.0f) * 255);
                dome.vertices.push_back(vertex);
            }
        }
        for (std::uint32_t at = 0; at + sides + 2 < dome.vertices.size(); ++at) {
            if (at % (sides + 1) == sides) continue;
            dome.indices.insert(dome.indices.end(), {at, at + sides + 1, at + sides + 2, at, at + sides + 2, at + 1});
        }
        dome.changed = true;
    }
    glm::mat4 place(10.0f);
    place[3] = view.eye[3];
    glm::mat4 toClip = view.toClip * place;
    for (int column = 0; column < 4; ++column) toClip[column][2] = toClip[column][3] * 0.999999f;
    const Program& program = use(Plain, view);
    glUniformMatrix4fv(program.toClip, 1, GL_FALSE, glm::value_ptr(toClip));
    glUniform4f(program.color, 1, 1, 1, 1);
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    upload(dome);
    glDrawElements(GL_TRIANGLES, GLsizei(dome.indices.size()), GL_UNSIGNED_INT, nullptr);
}

void beginTexture(const Texture::Data& target) {
    const bool grows = target.width > canvas.width || target.height > canvas.height;
    canvas.width = std::max(canvas.width, target.width);
    canvas.height = std::max(canvas.height, target.height);
    const auto attach = [&](GLenum part, GLuint buffer, GLenum format) {
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        if (grows) glRenderbufferStorageMultisample(GL_RENDERBUFFER, canvas.samples, format, canvas.width, canvas.height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, part, GL_RENDERBUFFER, buffer);
    };
    glBindFramebuffer(GL_FRAMEBUFFER, canvas.samples ? canvas.framebuffer : target.framebuffer);
    attach(GL_DEPTH_ATTACHMENT, canvas.depth, GL_DEPTH_COMPONENT24);
    if (canvas.samples) attach(GL_COLOR_ATTACHMENT0, canvas.color, GL_RGBA8);
}

void finishTexture(const Texture::Data& target) {
    if (!canvas.samples) return;
    const int w = target.width, h = target.height;
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target.framebuffer);
    glBlitFramebuffer(0, 0, w, h, 0, 0, w, h, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void drawInOrder(std::vector<Draw>& draws, const View& view) {
    order.resize(draws.size());
    for (std::uint32_t i = 0; i < order.size(); ++i) order[i] = i;
    std::ranges::sort(order, {}, [&](std::uint32_t i) { return std::pair(draws[i].order, i); });
    for (const std::uint32_t i : order) draw(draws[i], view);
}

}  // namespace

Mesh::~Mesh() {
    if (!context || context != currentContext) return;
    glDeleteBuffers(2, buffers);
    glDeleteVertexArrays(1, &array);
}

glm::vec4 partCovered(std::uint32_t node, std::uint32_t camera) {
    constexpr glm::vec4 none(1, 1, -1, -1);
    const Look* const look = nodes()[node].look.get();
    const Camera& by = *nodes()[camera].camera;
    if (!look || !look->mesh || look->mesh->vertices.empty()) return none;
    glm::vec3 low(1e9f), high(-1e9f);
    for (const Vertex& vertex : look->mesh->vertices) low = glm::min(low, vertex.position), high = glm::max(high, vertex.position);
    // The corners of a box around it, and where its edges come out from behind the camera.
    const glm::mat4 toClip = projectionOf(by) * glm::inverse(eyeOf(camera)) * worldMatrix(node);
    glm::vec4 corners[8], part(1e9f, 1e9f, -1e9f, -1e9f);
    for (int i = 0; i < 8; ++i) corners[i] = toClip * glm::vec4(i & 1 ? high.x : low.x, i & 2 ? high.y : low.y, i & 4 ? high.z : low.z, 1);
    const auto cover = [&](const glm::vec4& at) {
        const glm::vec2 place = glm::vec2(at) / at.w;
        part = {glm::min(glm::vec2(part), place), glm::max(glm::vec2(part.z, part.w), place)};
    };
    constexpr float before = 0.01f;
    for (int i = 0; i < 8; ++i) {
        if (corners[i].w >= before) cover(corners[i]);
        for (const int axis : {1, 2, 4}) {
            const glm::vec4 &a = corners[i], &b = corners[i ^ axis];
            if (a.w < before && b.w >= before) cover(glm::mix(a, b, (before - a.w) / (b.w - a.w)));
        }
    }
    part = glm::clamp(part, -1.0f, 1.0f);
    return part.x < part.z && part.y < part.w ? part : none;
}

Projection::~Projection() {
    if (context && context == currentContext) glDeleteQueries(1, &question);
}

bool inPicture(std::uint32_t node, std::uint32_t camera) {
    const glm::vec4 part = partCovered(node, camera);
    const Look* const look = nodes()[node].look.get();
    if (look && look->projections[0] && look->projections[0]->covered) return false;
    return part.x < part.z && nodes()[camera].camera->mask >> nodes()[node].layer & 1;
}

void renderCamera(std::uint32_t index, std::span<const Rect> hidden) {
    if (!currentContext) openDrawing();
    static bool telling = false;               // a mirror's camera needs no mirrors of its own
    if (!std::exchange(telling, true)) {
        tellOfDrawing(index);
        telling = false;
    }
    const Camera& camera = *nodes()[index].camera;
    const Rect area = areaOf(camera);
    const View view(camera, eyeOf(index), area.height);
    solid.clear();
    clear.clear();
    figureCount = 0;
    collect(0, glm::mat4(1), 0, view);
    addFigures(view);

    const Color& ground = camera.background;
    if (const Texture& target = camera.target) {
        if (!target.data->framebuffer) return;
        beginTexture(*target.data);
        glClearColor(ground.r * ground.a, ground.g * ground.a, ground.b * ground.a, ground.a);
    } else {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glClearColor(ground.r, ground.g, ground.b, 1);
    }
    const glm::ivec2 corner(area.x, camera.target ? 0 : screenHeight() - int(area.yMax()));   // the lower left one
    glViewport(corner.x, corner.y, int(area.width), int(area.height));
    ++pictures;
    glDisable(GL_SCISSOR_TEST);
    glFrontFace(GL_CW);                        // in a left-handed world
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(GL_TRUE);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    // Nothing comes before the nearest depth.
    glClearDepthf(0);
    for (const Rect& part : hidden) {
        glEnable(GL_SCISSOR_TEST);
        const int left = int(std::ceil(part.x)), right = int(part.xMax()), top = int(std::ceil(part.y)), bottom = int(part.yMax());
        glScissor(left, screenHeight() - bottom, std::max(right - left, 0), std::max(bottom - top, 0));
        glClear(GL_DEPTH_BUFFER_BIT);
    }
    glDisable(GL_SCISSOR_TEST);
    glClearDepthf(1);
    if (camera.part != Camera().part) {
        const glm::vec4 pixels = (camera.part + 1.0f) / 2.0f * glm::vec4(area.width, area.height, area.width, area.height);
        glEnable(GL_SCISSOR_TEST);
        glScissor(corner.x + int(pixels.x) - 1, corner.y + int(pixels.y) - 1, int(pixels.z - pixels.x) + 4,
                  int(pixels.w - pixels.y) + 4);
    }
    glActiveTexture(GL_TEXTURE0);
    // The target's own alpha grows to what covers it, so that the GUI can lay it over a screen.
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    drawInOrder(solid, view);
    glDepthMask(GL_FALSE);
    if (view.sky) drawSky(view);
    drawInOrder(clear, view);
    glDepthMask(GL_TRUE);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glBindSampler(0, 0);
    glBindVertexArray(0);
    if (camera.target) finishTexture(*camera.target.data);
}

void renderCameras(std::span<const Rect> hidden) {
    for (std::uint32_t i = 1; i < nodes().size(); ++i) {
        const Node& node = nodes()[i];
        if (!node.camera || !node.camera->enabled || !node.camera->target) continue;
        if (isShown(i)) renderCamera(i);
    }
    const auto coversAll = [](const Rect& part) {
        const Rect area = sceneArea();
        return part.x <= area.x && part.y <= area.y && part.xMax() >= area.xMax() && part.yMax() >= area.yMax();
    };
    if (std::ranges::any_of(hidden, coversAll)) return;
    if (const Object main = mainCamera(); main.cameraEnabled() && isShown(main.index)) {
        renderCamera(main.index, hidden);
    } else {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glDisable(GL_SCISSOR_TEST);
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
}

void closeScene() {
    nodes().clear();
    skies().clear();
    if (!currentContext) return;
    for (Program& program : programs) {
        if (program.name) glDeleteProgram(program.name);
        program = {};
    }
    for (const GLuint* sampler : {&repeating, &single}) glDeleteSamplers(1, sampler);
    for (const GLuint* buffer : {&canvas.color, &canvas.depth}) glDeleteRenderbuffers(1, buffer);
    glDeleteFramebuffers(1, &canvas.framebuffer);
    canvas = {};
    currentContext = 0;
}

}  // namespace engine
