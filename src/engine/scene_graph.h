// The scene graph's inside, shared by its files: nodes, animations, shapes, cameras, scene files and drawing.
#pragma once
#include "engine/scene.h"

#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// One property of one node over time.
struct Track {
    enum class What : std::uint8_t { Position, Turn, Scale, Alpha } what = What::Position;
    std::uint32_t node = 0;
    glm::vec3 rest{0};                          // where the node stands without any animation
    bool steady = false;                        // doesn't ease in and out of each key
    struct Key {
        float time;
        glm::vec3 value;
    };
    std::vector<Key> keys;                      // in order of time
};

struct Clip {
    std::string name;
    float length = 1;                           // seconds
    Object::Wrap wrap = Object::Wrap::Once;
    std::string next;                           // the state that follows by itself
    std::vector<Track> tracks;
};

// An object's animations: an animator's states and the clips of a clip animation are the same thing.
struct Animation {
    std::vector<Clip> clips;
    struct Layer {
        int clip = -1;
        std::string name;                       // also of a state that has no clip
        float time = 0;                         // seconds since it began
    } layers[2];
    int playing = -1;                           // the clip animation's clip
    float playTime = 0;
    float speed = 1;
    using Number = std::pair<std::string, int>;
    std::vector<Number> numbers;
};

struct Camera {
    bool enabled = true, main = false;
    float fieldOfView = 60, near = 0.3f, far = 1000;
    std::uint32_t mask = ~0u;
    Color background{0, 0, 0, 0};
    Texture target;
    bool ownProjection = false;
    glm::mat4 projection{1};
};

struct Vertex {
    glm::vec3 position, normal;
    glm::vec2 uv;
};

struct Mesh {
    std::vector<Vertex> vertices;               // triangles; they reach the graphics card at the first draw
    unsigned array = 0, buffer = 0;
    int context = 0;                            // the graphics context that has them
    ~Mesh();
};

// What an object looks like.
struct Look {
    std::shared_ptr<Mesh> mesh;
    Texture textures[2];
    Color color;
    bool lit = true;
    std::string text;                           // an interface text: drawn as a picture of its words
    Texture words;                              // that picture
    std::uint32_t of = 0;                       // a piece of that node: shows while it does, in its picture
    glm::vec4 piece{0, 0, 1, 1};                // the part of the picture it has: left, top, width, height
};

struct Node {
    std::string name;
    std::uint32_t generation = 0;               // 0: destroyed
    std::uint32_t parent = 0;                   // node 0 is the scene itself
    std::vector<std::uint32_t> children;
    glm::vec3 position{0}, scale{1};
    glm::quat rotation{1, 0, 0, 0};
    bool active = true;
    int layer = 0;
    std::unique_ptr<Look> look;
    std::unique_ptr<Camera> camera;
    std::unique_ptr<Animation> animation;
};

// Nodes are never moved or used again within a scene, so that "first" means first in the scene file.
std::vector<Node>& nodes();
Node* find(const Object& object);
Object handleOf(std::uint32_t node);
std::uint32_t addNode(std::string_view name, std::uint32_t parent);
glm::mat4 localMatrix(const Node& node);
glm::mat4 worldMatrix(std::uint32_t node);
glm::quat worldRotation(std::uint32_t node);
bool isShown(std::uint32_t node);               // neither it nor anything above it is hidden

glm::quat fromEuler(glm::vec3 degrees);
glm::vec3 toEuler(const glm::quat& rotation);

void stepAnimations(float seconds);

// Stand-in shapes: "box", "ball", "tube", "cone", "limb" (rounded, thicker at its top), "floor" and "card" (upright,
// facing the viewer), each one unit large about its middle; a ribbon lies flat along its points. None for an unknown name.
std::shared_ptr<Mesh> shape(std::string_view name);
std::shared_ptr<Mesh> ribbon(const std::vector<glm::vec3>& points, float width);

glm::mat4 eyeOf(std::uint32_t camera);          // its place in the world; a scale above it doesn't count
glm::mat4 projectionOf(const Camera& camera);
void renderCamera(std::uint32_t node);

// Adds the objects of a scene file below a node. Reports each damaged line and goes on without it; false when the file
// can't be read.
bool loadSceneFile(const std::string& file, std::uint32_t below);

}  // namespace engine
