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
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>

namespace engine {
namespace {

std::vector<Node> graph;
std::uint32_t generation = 0;    // moves on with every scene, so that no old handle fits

glm::vec3 in(Vec3 v) { return {v.x, v.y, v.z}; }
Vec3 out(const glm::vec3& v) { return {v.x, v.y, v.z}; }
glm::quat in(Quat q) { return {q.w, q.x, q.y, q.z}; }
Quat out(const glm::quat& q) { return {q.x, q.y, q.z, q.w}; }
Mat4 out(const glm::mat4& m) {
    Mat4 result;
    std::copy_n(glm::value_ptr(m), 16, result.m);
    return result;
}

glm::quat worldRotation(std::uint32_t node) {
    glm::quat rotation{1, 0, 0, 0};
    for (; node; node = graph[node].parent) rotation = graph[node].rotation * rotation;
    return rotation;
}

glm::vec3 worldPosition(std::uint32_t node) { return glm::vec3(worldMatrix(graph[node].parent) * glm::vec4(graph[node].position, 1)); }

void setWorldPosition(Node& node, const glm::vec3& position) {
    node.position = glm::vec3(glm::inverse(worldMatrix(node.parent)) * glm::vec4(position, 1));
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

Camera* cameraOf(const Object& object) {
    Node* node = find(object);
    return node ? node->camera.get() : nullptr;
}

Animation* animationOf(const Object& object) {
    Node* node = find(object);
    return node ? node->animation.get() : nullptr;
}

void startScene() {
    // An animation may hold a texture whose release needs the context, so everything goes here and not at exit.
    graph.clear();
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
    Node& node = graph.emplace_back();
    node.name = name;
    node.generation = generation;
    node.parent = parent;
    graph[parent].children.push_back(index);
    return index;
}

bool isShown(std::uint32_t node) {
    while (node && graph[node].active) node = graph[node].parent;
    return node == 0;
}

glm::mat4 worldMatrix(std::uint32_t node) {
    glm::mat4 matrix{1};
    for (; node; node = graph[node].parent) {
        const Node& at = graph[node];
        glm::mat4 own = glm::mat4_cast(at.rotation);
        for (int axis = 0; axis < 3; ++axis) own[axis] *= at.scale[axis];
        own[3] = glm::vec4(at.position, 1);
        matrix = own * matrix;
    }
    return matrix;
}

glm::mat4 projectionOf(const Camera& camera, float aspect) {
    if (camera.ownProjection) return camera.projection;
    return glm::perspectiveLH_NO(glm::radians(camera.fieldOfView), aspect, camera.near, camera.far);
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

void Object::turnWorldY(float degrees) {
    if (Node* node = find(*this)) setWorldRotation(*node, fromEuler({0, degrees, 0}) * worldRotation(index));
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
    std::erase(graph[node->parent].children, index);
    node->parent = find(parent) ? parent.index : 0;
    graph[node->parent].children.push_back(index);
    setWorldPosition(*node, position);
    setWorldRotation(*node, rotation);
}

Object Object::clone() const {
    const Node* node = find(*this);
    if (!node) return {};
    std::vector<std::pair<std::uint32_t, std::uint32_t>> copies;
    const std::uint32_t made = copy(index, node->parent, copies);
    const auto follow = [&](std::uint32_t& node) {
        const auto found = std::ranges::find(copies, node, &std::pair<std::uint32_t, std::uint32_t>::first);
        if (found != copies.end()) node = found->second;
    };
    for (const auto& [from, to] : copies) {
        if (graph[to].look) follow(graph[to].look->of);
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

void Object::setCameraEnabled(bool enabled) {
    if (Camera* camera = cameraOf(*this)) camera->enabled = enabled;
}
bool Object::cameraEnabled() const {
    const Camera* camera = cameraOf(*this);
    return camera && camera->enabled;
}
void Object::setFieldOfView(float degrees) {
    if (Camera* camera = cameraOf(*this)) camera->fieldOfView = std::clamp(degrees, 1.0f, 179.0f);
}
float Object::fieldOfView() const {
    const Camera* camera = cameraOf(*this);
    return camera ? camera->fieldOfView : 60;
}
void Object::setClipPlanes(float near, float far) {
    Camera* camera = cameraOf(*this);
    if (!camera || near <= 0 || far <= near) return;
    camera->near = near;
    camera->far = far;
}
void Object::setCullingMask(std::uint32_t layers) {
    if (Camera* camera = cameraOf(*this)) camera->mask = layers;
}
void Object::setTarget(const Texture& renderTexture) {
    if (Camera* camera = cameraOf(*this)) camera->target = renderTexture;
}
Mat4 Object::viewMatrix() const { return find(*this) ? out(glm::inverse(worldMatrix(index))) : Mat4(); }
Mat4 Object::projectionMatrix() const {
    const Camera* camera = cameraOf(*this);
    if (!camera) return {};
    const float width = float(camera->target ? camera->target.width() : screenWidth());
    const float height = float(camera->target ? camera->target.height() : screenHeight());
    return out(projectionOf(*camera, height > 0 ? width / height : 1));
}
void Object::setProjectionMatrix(const Mat4& projection) {
    Camera* camera = cameraOf(*this);
    if (!camera) return;
    camera->ownProjection = true;
    camera->projection = glm::make_mat4(projection.m);
}
void Object::resetProjectionMatrix() {
    if (Camera* camera = cameraOf(*this)) camera->ownProjection = false;
}

void Object::setObliquePlane(Vec3 point, Vec3 normal) {
    Camera* camera = cameraOf(*this);
    if (!camera) return;
    camera->ownProjection = false;
    const Mat4 plain = projectionMatrix();
    glm::mat4 projection = glm::make_mat4(plain.m);
    // The near plane moves onto the given one: the projection's third row becomes the plane, scaled so that the far
    // corner opposite to it stays in view.
    const glm::mat4 view = glm::inverse(worldMatrix(index));
    const glm::vec3 n = glm::normalize(glm::vec3(view * glm::vec4(in(normal), 0)));
    const glm::vec4 plane(n, -glm::dot(n, glm::vec3(view * glm::vec4(in(point), 1))));
    const glm::vec4 corner = glm::inverse(projection) * glm::vec4(glm::sign(plane.x), glm::sign(plane.y), 1, 1);
    const float reach = glm::dot(plane, corner);
    if (reach == 0) return;
    const glm::vec4 row = plane * (2 / reach) - glm::vec4(projection[0][3], projection[1][3], projection[2][3], projection[3][3]);
    for (int column = 0; column < 4; ++column) projection[column][2] = row[column];
    camera->ownProjection = true;
    camera->projection = projection;
}

void Object::renderNow() {
    const Camera* camera = cameraOf(*this);
    if (camera && camera->target) renderCamera(index);
}

void Object::setLayer(int layer) {
    Node* node = find(*this);
    if (node && layer >= 0 && layer < 32) node->layer = layer;
}

void Object::play(std::string_view state, int layer) {
    Animation* animation = animationOf(*this);
    if (!animation || layer < 0 || layer > 1) return;
    const auto clip = std::ranges::find(animation->clips, state, &Clip::name);
    Animation::Layer& at = animation->layers[layer];
    if (at.clip >= 0) restPose(animation->clips[std::size_t(at.clip)]);
    at.name = state;
    at.clip = clip == animation->clips.end() ? -1 : int(clip - animation->clips.begin());
    at.time = 0;
}
std::string_view Object::state(int layer) const {
    const Animation* animation = animationOf(*this);
    return animation && (layer == 0 || layer == 1) ? std::string_view(animation->layers[layer].name) : std::string_view();
}
float Object::stateTime(int layer) const {
    const Animation* animation = animationOf(*this);
    if (!animation || layer < 0 || layer > 1 || animation->layers[layer].clip < 0) return 0;
    const Animation::Layer& at = animation->layers[layer];
    return at.time / animation->clips[std::size_t(at.clip)].length;
}
void Object::setAnimatorSpeed(float speed) {
    if (Animation* animation = animationOf(*this)) animation->speed = speed;
}
float Object::animatorSpeed() const {
    const Animation* animation = animationOf(*this);
    return animation ? animation->speed : 1;
}
void Object::setAnimatorInt(std::string_view name, int value) {
    Animation* animation = animationOf(*this);
    if (!animation) return;
    const auto found = std::ranges::find(animation->numbers, name, &std::pair<std::string, int>::first);
    if (found == animation->numbers.end()) {
        animation->numbers.emplace_back(name, value);
    } else {
        found->second = value;
    }
}
int Object::animatorInt(std::string_view name) const {
    const Animation* animation = animationOf(*this);
    if (!animation) return 0;
    const auto found = std::ranges::find(animation->numbers, name, &std::pair<std::string, int>::first);
    return found == animation->numbers.end() ? 0 : found->second;
}

void Object::playClip(std::string_view clip) {
    Animation* animation = animationOf(*this);
    if (!animation) return;
    const auto found = std::ranges::find(animation->clips, clip, &Clip::name);
    if (found == animation->clips.end()) return;
    if (animation->playing >= 0) restPose(animation->clips[std::size_t(animation->playing)]);
    animation->playing = int(found - animation->clips.begin());
    animation->playTime = 0;
}
void Object::stopClip() {
    if (Animation* animation = animationOf(*this)) animation->playing = -1;
}
bool Object::playingClip() const {
    const Animation* animation = animationOf(*this);
    return animation && animation->playing >= 0;
}
void Object::setWrap(std::string_view clip, Wrap wrap) {
    Animation* animation = animationOf(*this);
    if (!animation) return;
    const auto found = std::ranges::find(animation->clips, clip, &Clip::name);
    if (found != animation->clips.end()) found->wrap = wrap;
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

bool resetScene(std::string_view name) {
    startScene();
    const std::string folder = assetFolder() + "/scenes/";
    std::string file = folder + std::string(name) + ".txt";
    std::error_code error;
    if (!std::filesystem::exists(file, error)) file = folder + "default.txt";
    if (std::filesystem::exists(file, error) && !loadSceneFile(file, 0)) return false;
    // Every scene has these two.
    if (!mainCamera()) {
        const std::uint32_t camera = addNode("Main Camera", 0);
        graph[camera].camera = std::make_unique<Camera>();
        graph[camera].camera->main = true;
    }
    if (!findObject("AudioChannel")) addNode("AudioChannel", 0);
    return true;
}

void stepScene() {
    const float seconds = clock::frameTime();
    if (seconds > 0) stepAnimations(seconds);
}

}  // namespace engine
