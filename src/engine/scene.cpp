// The scene graph: objects, their places in the world, and their handles.
#include "engine/scene.h"

#include "engine/app.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/scene_graph.h"
#include "engine/scene_render.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <glm/gtc/type_ptr.hpp>
#include <iterator>

namespace engine {
namespace {

std::vector<Node> graph;
std::uint32_t generation = 0;    // moves on with every scene, so that no old handle fits
std::vector<std::unique_ptr<Effect>> effects;
EffectMaker effectMaker;

glm::vec3 in(Vec3 v) { return {v.x, v.y, v.z}; }
Vec3 out(const glm::vec3& v) { return {v.x, v.y, v.z}; }
glm::quat in(Quat q) { return {q.w, q.x, q.y, q.z}; }
Quat out(const glm::quat& q) { return {q.x, q.y, q.z, q.w}; }

glm::vec3 worldPosition(std::uint32_t node) { return glm::vec3(worldMatrix(node)[3]); }

void setWorldPosition(Node& node, const glm::vec3& position) {
    const glm::mat4 above = worldMatrix(node.parent);
    if (glm::determinant(above) == 0) return;    // shrunk to nothing: every place in there is the same
    node.position = glm::vec3(glm::inverse(above) * glm::vec4(position, 1));
}

glm::vec3 worldScale(std::uint32_t node) {
    glm::vec3 scale{1};
    for (; node; node = graph[node].parent) scale *= graph[node].scale;
    return scale;
}

void setWorldRotation(Node& node, const glm::quat& rotation) {
    node.rotation = glm::normalize(glm::inverse(worldRotation(node.parent)) * rotation);
}

std::uint32_t childOf(std::uint32_t node, std::string_view path) {
    const auto slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    for (const std::uint32_t child : graph[node].children) {
        if (graph[child].name != name) continue;
        if (slash == std::string_view::npos) return child;
        if (const std::uint32_t found = childOf(child, path.substr(slash + 1))) return found;
    }
    return 0;
}

// `copies` maps each old node to its copy, so that the copied animations move the copied nodes.
std::uint32_t copy(std::uint32_t source, std::uint32_t parent, std::vector<std::pair<std::uint32_t, std::uint32_t>>& copies) {
    const std::uint32_t made = addNode(graph[source].name, parent);
    copies.emplace_back(source, made);
    {
        const Node& from = graph[source];
        Node& to = graph[made];
        to.position = from.position;
        to.rotation = from.rotation;
        to.scale = from.scale;
        to.active = from.active;
        to.layer = from.layer;
        if (from.look) to.look = std::make_unique<Look>(*from.look);
        if (from.camera) to.camera = std::make_unique<Camera>(*from.camera);
        if (from.animation) to.animation = std::make_unique<Animation>(*from.animation);
    }
    const std::vector<std::uint32_t> children = graph[source].children;
    for (const std::uint32_t child : children) copy(child, made, copies);
    return made;
}

void destroyBelow(std::uint32_t node) {
    for (const std::uint32_t child : graph[node].children) destroyBelow(child);
    graph[node] = Node{};
}

void startScene() {
    // An animation may hold a texture whose release needs the context, so everything goes here and not at exit.
    effects.clear();
    graph.clear();
    skies().clear();
    life() = {};
    ++generation;
    graph.emplace_back().generation = generation;
}

}  // namespace

std::vector<Node>& nodes() { return graph; }

Node* find(const Object& object) {
    if (object.index == 0 || object.index >= graph.size()) return nullptr;
    Node& node = graph[object.index];
    return node.generation == object.generation && node.generation ? &node : nullptr;
}

Object handleOf(std::uint32_t node) {
    Object object;
    if (node == 0) return object;
    object.index = node;
    object.generation = graph[node].generation;
    return object;
}

std::uint32_t addNode(std::string_view name, std::uint32_t parent) {
    const std::uint32_t index = std::uint32_t(graph.size());
    Node node;                                   // whole before it goes in: the name may be that of a node that moves
    node.name = name;
    node.generation = generation;
    node.parent = parent;
    graph.push_back(std::move(node));
    graph[parent].children.push_back(index);
    return index;
}

bool isShown(std::uint32_t node) {
    while (node && graph[node].active) node = graph[node].parent;
    return node == 0;
}

glm::mat4 localMatrix(const Node& node) {
    glm::mat4 matrix = glm::mat4_cast(node.rotation);
    for (int axis = 0; axis < 3; ++axis) matrix[axis] *= node.scale[axis];
    matrix[3] = glm::vec4(node.position, 1);
    return matrix;
}

glm::mat4 worldMatrix(std::uint32_t node) {
    glm::mat4 matrix{1};
    for (; node; node = graph[node].parent) matrix = localMatrix(graph[node]) * matrix;
    return matrix;
}

glm::quat worldRotation(std::uint32_t node) {
    glm::quat rotation{1, 0, 0, 0};
    for (; node; node = graph[node].parent) rotation = graph[node].rotation * rotation;
    return rotation;
}

glm::quat fromEuler(glm::vec3 degrees) {
    const glm::vec3 r = glm::radians(degrees);
    return glm::angleAxis(r.y, glm::vec3(0, 1, 0)) * glm::angleAxis(r.x, glm::vec3(1, 0, 0)) *
           glm::angleAxis(r.z, glm::vec3(0, 0, 1));
}

glm::vec3 toEuler(const glm::quat& rotation) {
    const glm::mat3 m = glm::mat3_cast(rotation);   // columns: the own axes in the world
    glm::vec3 r;
    r.x = std::asin(std::clamp(-m[2].y, -1.0f, 1.0f));
    if (std::fabs(m[2].y) < 0.99999f) {
        r.y = std::atan2(m[2].x, m[2].z);
        r.z = std::atan2(m[0].y, m[1].y);
    } else {
        // Looking straight up or down, yaw and roll are one: all of it counts as yaw.
        r.y = std::atan2(-m[0].z, m[0].x);
        r.z = 0;
    }
    r = glm::degrees(r);
    for (int axis = 0; axis < 3; ++axis) {
        if (r[axis] < 0) r[axis] += 360;
        if (r[axis] >= 360) r[axis] = 0;
    }
    return r;
}

Object::operator bool() const { return find(*this) != nullptr; }

std::string_view Object::name() const {
    const Node* node = find(*this);
    return node ? std::string_view(node->name) : std::string_view();
}

Object Object::parent() const {
    const Node* node = find(*this);
    return node ? handleOf(node->parent) : Object();
}

Object Object::child(std::string_view path) const { return find(*this) ? handleOf(childOf(index, path)) : Object(); }
std::vector<Object> Object::children() const {
    std::vector<Object> all;
    if (const Node* node = find(*this)) std::ranges::transform(node->children, std::back_inserter(all), handleOf);
    return all;
}

Vec3 Object::position() const { return find(*this) ? out(worldPosition(index)) : Vec3(); }
void Object::setPosition(Vec3 position) {
    if (Node* node = find(*this)) setWorldPosition(*node, in(position));
}

Vec3 Object::localPosition() const {
    const Node* node = find(*this);
    return node ? out(node->position) : Vec3();
}
void Object::setLocalPosition(Vec3 position) {
    if (Node* node = find(*this)) node->position = in(position);
}

Quat Object::rotation() const { return find(*this) ? out(worldRotation(index)) : Quat(); }
void Object::setRotation(Quat rotation) {
    if (Node* node = find(*this)) setWorldRotation(*node, in(rotation));
}

Vec3 Object::euler() const { return find(*this) ? out(toEuler(worldRotation(index))) : Vec3(); }
void Object::setEuler(Vec3 degrees) {
    if (Node* node = find(*this)) setWorldRotation(*node, fromEuler(in(degrees)));
}

Vec3 Object::localEuler() const {
    const Node* node = find(*this);
    return node ? out(toEuler(node->rotation)) : Vec3();
}
void Object::setLocalEuler(Vec3 degrees) {
    if (Node* node = find(*this)) node->rotation = fromEuler(in(degrees));
}

Vec3 Object::scale() const {
    const Node* node = find(*this);
    return node ? out(node->scale) : Vec3{1, 1, 1};
}
void Object::setScale(Vec3 scale) {
    if (Node* node = find(*this)) node->scale = in(scale);
}

Vec3 Object::right() const { return find(*this) ? out(worldRotation(index) * glm::vec3(1, 0, 0)) : Vec3{1, 0, 0}; }
Vec3 Object::up() const { return find(*this) ? out(worldRotation(index) * glm::vec3(0, 1, 0)) : Vec3{0, 1, 0}; }
Vec3 Object::forward() const { return find(*this) ? out(worldRotation(index) * glm::vec3(0, 0, 1)) : Vec3{0, 0, 1}; }

void Object::move(Vec3 along) {
    if (Node* node = find(*this)) setWorldPosition(*node, worldPosition(index) + worldRotation(index) * in(along));
}

void Object::turn(Vec3 degrees) {
    if (Node* node = find(*this)) node->rotation = glm::normalize(node->rotation * fromEuler(in(degrees)));
}

void Object::turnAround(Vec3 point, float degrees) {
    Node* node = find(*this);
    if (!node) return;
    const glm::quat swing = fromEuler({0, degrees, 0});
    const glm::quat rotation = swing * worldRotation(index);
    setWorldPosition(*node, in(point) + swing * (worldPosition(index) - in(point)));
    setWorldRotation(*node, rotation);
}

void Object::lookAt(Vec3 point) {
    Node* node = find(*this);
    if (!node) return;
    const glm::vec3 way = in(point) - worldPosition(index);
    const float flat = std::hypot(way.x, way.z);
    if (flat == 0 && way.y == 0) return;
    setWorldRotation(*node, fromEuler(glm::degrees(glm::vec3(-std::atan2(way.y, flat), std::atan2(way.x, way.z), 0))));
}

bool Object::active() const {
    const Node* node = find(*this);
    return node && node->active;
}
void Object::setActive(bool active) {
    if (Node* node = find(*this)) node->active = active;
}

void Object::setParent(Object parent) {
    Node* node = find(*this);
    if (!node) return;
    for (std::uint32_t at = find(parent) ? parent.index : 0; at; at = graph[at].parent) {
        if (at == index) return;   // it can't hang below itself
    }
    const glm::vec3 position = worldPosition(index);
    const glm::quat rotation = worldRotation(index);
    const glm::vec3 scale = worldScale(index);
    std::erase(graph[node->parent].children, index);
    node->parent = find(parent) ? parent.index : 0;
    graph[node->parent].children.push_back(index);
    const glm::vec3 above = worldScale(node->parent);
    for (int axis = 0; axis < 3; ++axis) {
        if (above[axis] != 0) node->scale[axis] = scale[axis] / above[axis];
    }
    setWorldPosition(*node, position);
    setWorldRotation(*node, rotation);
}

Object Object::clone() const {
    const Node* node = find(*this);
    if (!node) return {};
    std::vector<std::pair<std::uint32_t, std::uint32_t>> copies;
    const std::uint32_t made = copy(index, node->parent, copies);
    const auto follow = [&](std::uint32_t& link) {
        const auto found = std::ranges::find(copies, link, &std::pair<std::uint32_t, std::uint32_t>::first);
        if (found != copies.end()) link = found->second;
    };
    for (const auto& [from, to] : copies) {
        if (graph[to].look) std::ranges::for_each(graph[to].look->of, follow);
        if (!graph[to].animation) continue;
        for (Clip& clip : graph[to].animation->clips) {
            for (Track& track : clip.tracks) follow(track.node);
        }
    }
    return handleOf(made);
}

void Object::destroy() {
    const Node* node = find(*this);
    if (!node) return;
    std::erase(graph[node->parent].children, index);
    destroyBelow(index);
}

void Object::setTexture(const Texture& texture, int material) {
    Node* node = find(*this);
    if (node && node->look && (material == 0 || material == 1)) node->look->textures[material] = texture;
}
Texture Object::texture(int material) const {
    const Node* node = find(*this);
    return node && node->look && (material == 0 || material == 1) ? node->look->textures[material] : Texture();
}
void Object::preparePictures() const {
    const Node* node = find(*this);
    if (!node) return;
    if (node->look) std::ranges::for_each(node->look->textures, prepare);
    for (const std::uint32_t child : node->children) handleOf(child).preparePictures();
}
void Object::setText(std::string_view text) {
    Node* node = find(*this);
    if (!node || !node->look || node->look->text == text) return;
    node->look->text = text;
    node->look->words = {};
}
void Object::setColor(const Color& color) {
    Node* node = find(*this);
    if (node && node->look) node->look->color = color;
}

void Object::setTextureOffset(Vec2 offset) {
    Node* node = find(*this);
    if (!node || !node->look) return;
    node->look->piece.x = offset.x;
    node->look->piece.y = offset.y;
    node->look->repeats = true;
}
void Object::setMirrored(const Texture& picture, const Mat4& fromWorld, int slot) {
    Node* node = find(*this);
    if (!node || !node->look || slot < 0 || slot > 1) return;
    auto& projection = node->look->projections[slot];
    if (!projection) projection = std::make_shared<Projection>();
    projection->picture = picture;
    projection->place = glm::make_mat4(fromWorld.m);
}

std::vector<Vec3> Object::vertices() const {
    const Node* node = find(*this);
    std::vector<Vec3> list;
    if (!node || !node->look || !node->look->mesh) return list;
    for (const Vertex& vertex : node->look->mesh->vertices) list.push_back(out(vertex.position));
    return list;
}
void Object::setVertices(std::span<const Vec3> vertices) {
    Node* node = find(*this);
    if (!node || !node->look || !node->look->mesh || vertices.size() != node->look->mesh->vertices.size()) return;
    std::shared_ptr<Mesh>& mesh = node->look->mesh;
    if (!mesh->own) {
        auto copy = std::make_shared<Mesh>();
        copy->vertices = mesh->vertices;
        copy->indices = mesh->indices;
        copy->own = true;
        mesh = copy;
    }
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        mesh->vertices[i].position = in(vertices[i]);
        mesh->vertices[i].normal = {};
    }
    for (std::size_t i = 0; i + 2 < mesh->indices.size(); i += 3) {
        Vertex* const corners[] = {&mesh->vertices[mesh->indices[i]], &mesh->vertices[mesh->indices[i + 1]],
                                   &mesh->vertices[mesh->indices[i + 2]]};
        const glm::vec3 normal =
            glm::cross(corners[1]->position - corners[0]->position, corners[2]->position - corners[0]->position);
        for (Vertex* corner : corners) corner->normal += normal;
    }
    mesh->changed = true;
    mesh->finish();
}

Object findObject(std::string_view path) {
    const auto slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    for (std::uint32_t i = 1; i < graph.size(); ++i) {
        if (!graph[i].generation || graph[i].name != first) continue;
        if (slash == std::string_view::npos) return handleOf(i);
        if (const std::uint32_t found = childOf(i, path.substr(slash + 1))) return handleOf(found);
    }
    return {};
}

Object mainCamera() {
    for (std::uint32_t i = 1; i < graph.size(); ++i) {
        if (graph[i].camera && graph[i].camera->main) return handleOf(i);
    }
    return {};
}

Object createObject(std::string_view name) {
    if (graph.empty()) startScene();
    return handleOf(addNode(name, 0));
}

Object createCamera(std::string_view name) {
    const Object object = createObject(name);
    graph[object.index].camera = std::make_unique<Camera>();
    graph[object.index].camera->enabled = false;
    return object;
}

std::vector<Sky>& skies() {
    static std::vector<Sky> list;
    return list;
}

void setWeather(std::string_view name) {
    const auto wanted = std::ranges::find(skies(), name, &Sky::name);
    if (wanted != skies().end()) std::swap(skies().front(), *wanted);   // the first one shows
}

Life& life() {
    static Life now;
    return now;
}

void setCheering(float share) { life().cheering = share; }

void setEffectMaker(EffectMaker maker) { effectMaker = std::move(maker); }
std::unique_ptr<Effect> makeEffect(std::string_view name) { return effectMaker ? effectMaker(name) : nullptr; }
void addEffect(Object object, std::unique_ptr<Effect> effect) {
    effect->object = object;
    effects.push_back(std::move(effect));
}

void resetScene(std::string_view name) {
    startScene();
    const std::string folder = assetFolder() + "/scenes/";
    std::string file = folder + std::string(name) + ".txt";
    std::error_code error;
    if (!std::filesystem::exists(file, error)) file = folder + "default.txt";
    if (std::filesystem::exists(file, error) && !loadSceneFile(file, 0)) log("scene: can't be read:", file);
    // Every scene has these two.
    if (!mainCamera()) {
        const std::uint32_t camera = addNode("Main Camera", 0);
        graph[camera].camera = std::make_unique<Camera>();
        graph[camera].camera->main = true;
    }
    if (!findObject("AudioChannel")) addNode("AudioChannel", 0);
    for (std::size_t i = 0; i < effects.size(); ++i) effects[i]->start();
}

void stepScene() {
    stepAnimations(clock::frameTime());
    // All that moves by itself is where it was after so long, so that no number grows for ever.
    life().seconds = std::fmod(life().seconds + clock::frameTime(), 200 * glm::pi<float>());
    for (const auto& effect : effects) {
        if (effect->object && isShown(effect->object.index)) effect->update();
    }
}
void stepSceneLate() {
    for (const auto& effect : effects) {
        if (effect->object && isShown(effect->object.index)) effect->lateUpdate();
    }
}
void tellOfDrawing(std::uint32_t camera) {
    for (const auto& effect : effects) {
        if (effect->object && isShown(effect->object.index) && inPicture(effect->object.index, camera))
            effect->beforeDrawn(handleOf(camera));
    }
}

}  // namespace engine
