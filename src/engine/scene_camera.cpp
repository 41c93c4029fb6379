// A camera's own settings and its matrices.
#include "engine/app.h"
#include "engine/scene_graph.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>

namespace engine {
namespace {

Camera* cameraOf(const Object& object) {
    Node* node = find(object);
    return node ? node->camera.get() : nullptr;
}

Mat4 out(const glm::mat4& m) {
    Mat4 result;
    std::copy_n(glm::value_ptr(m), 16, result.m);
    return result;
}

}  // namespace

glm::mat4 eyeOf(std::uint32_t camera) {
    glm::mat4 eye = glm::mat4_cast(worldRotation(camera));
    eye[3] = worldMatrix(camera)[3];
    return eye;
}

Rect areaOf(const Camera& camera) {
    return camera.target ? Rect{0, 0, float(camera.target.width()), float(camera.target.height())} : sceneArea();
}

glm::mat4 projectionOf(const Camera& camera) {
    if (camera.ownProjection) return camera.projection;
    const Rect area = areaOf(camera);
    const float aspect = std::max(area.width, 1.0f) / std::max(area.height, 1.0f);
    const float near = std::max(camera.near, 0.001f), far = std::max(camera.far, near * 1.01f);
    float view = glm::radians(camera.fieldOfView);
    if (camera.whole && aspect * 9 < 16) view = 2 * std::atan(std::tan(view / 2) * 16 / (9 * aspect));
    return glm::perspectiveLH_NO(view, aspect, near, far);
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
    if (!camera) return;
    camera->near = near;
    camera->far = far;
}

void Object::setCullingMask(std::uint32_t layers) {
    if (Camera* camera = cameraOf(*this)) camera->mask = layers;
}

std::uint32_t Object::cullingMask() const {
    const Camera* camera = cameraOf(*this);
    return camera ? camera->mask : 0;
}

void Object::copyCamera(Object from) {
    const Camera* other = cameraOf(from);
    Camera* camera = cameraOf(*this);
    if (!camera || !other || camera == other) return;
    Camera copy = *other;
    copy.enabled = camera->enabled;
    copy.main = false;
    copy.target = camera->target;
    *camera = copy;
}

void Object::setTarget(const Texture& renderTexture) {
    if (Camera* camera = cameraOf(*this)) camera->target = renderTexture;
}

Mat4 Object::viewMatrix() const { return find(*this) ? out(glm::inverse(eyeOf(index))) : Mat4(); }

Mat4 Object::projectionMatrix() const {
    const Camera* camera = cameraOf(*this);
    return camera ? out(projectionOf(*camera)) : Mat4();
}
void Object::setObliquePlane(Vec3 point, Vec3 normal) {
    Camera* camera = cameraOf(*this);
    if (!camera || normal == Vec3()) return;
    camera->ownProjection = false;
    glm::mat4 projection = projectionOf(*camera);
    // The near plane moves onto the given one: the projection's third row becomes the plane, scaled so that the far
    // corner opposite to it stays in view.
    const glm::mat4 view = glm::inverse(eyeOf(index));
    const glm::vec3 n = glm::normalize(glm::vec3(view * glm::vec4(normal.x, normal.y, normal.z, 0)));
    const glm::vec4 plane(n, -glm::dot(n, glm::vec3(view * glm::vec4(point.x, point.y, point.z, 1))));
    const glm::vec4 corner = glm::inverse(projection) * glm::vec4(glm::sign(plane.x), glm::sign(plane.y), 1, 1);
    const float reach = glm::dot(plane, corner);
    if (reach <= 0) return;    // all that the camera sees lies behind the plane
    for (int column = 0; column < 4; ++column) {
        projection[column][2] = plane[column] * (2 / reach) - projection[column][3];
    }
    camera->ownProjection = true;
    camera->projection = projection;
}

void Object::drawOnlyBehind(Object window) {
    if (Camera* camera = cameraOf(*this); camera && find(window)) camera->part = partCovered(window.index, index);
}

void Object::renderNow() {
    const Camera* camera = cameraOf(*this);
    if (camera && camera->target && camera->part.x < camera->part.z) renderCamera(index);
}

}  // namespace engine
