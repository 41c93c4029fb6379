// The scene graph's inside, shared by its files: nodes, animations, shapes, cameras, scene files and drawing.
#pragma once
#include "engine/scene.h"

#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <memory>
#include <span>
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
};

struct Camera {
    bool enabled = true, main = false;
    float fieldOfView = 60, near = 0.3f, far = 1000;
    bool whole = false;                         // a window narrower than 16:9 shows more above and below, not less beside
    std::uint32_t mask = ~0u;
    Color background{0, 0, 0, 0};
    Texture target;
    bool ownProjection = false;
    glm::mat4 projection{1};
    glm::vec4 part{-1, -1, 1, 1};               // of its picture that is drawn: left, bottom, right, top
};

struct Vertex {
    glm::vec3 position, normal;                 // without a normal it isn't lit
    glm::vec2 uv;
    std::uint8_t paint[4] = {255, 255, 255, 255};
};

// Triangles; they reach the graphics card at the first draw.
struct Mesh {
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;
    bool closed = false;                        // its inside never shows
    bool own = false;                           // of one object, which may write it
    bool changed = false;                       // written since it reached the card
    std::shared_ptr<Mesh> coarser;              // takes its place where it shows smaller than this radius in pixels
    float coarserBelow = 0;
    glm::vec3 middle{0};                        // a ball around all of it
    float radius = 0;

    unsigned array = 0, buffers[2] = {};
    int context = 0;                            // the graphics context that has them

    Mesh() = default;
    Mesh(const Mesh&) = delete;
    ~Mesh();
    void triangle(std::uint32_t a, std::uint32_t b, std::uint32_t c);   // turned so that it faces along its normals
    void finish();                              // once the vertices stand
};

// A picture that is laid over an object as a projector would throw it: what a mirror or the water shows.
struct Projection {
    Texture picture;
    glm::mat4 place{1};                         // from the world to the picture
    bool covered = false;                       // by nearer things, when the object was last drawn: nobody sees the picture

    unsigned question = 0;                      // by which the graphics card tells so, some time after it was asked
    bool asked = false;
    int context = 0;
    Projection() = default;
    Projection(const Projection&) = delete;
    ~Projection();
};

// What moves by itself while it is drawn: a cloth in the wind, whose free end has uv.x = 1, and visitors on cards, each of
// whom has a number up to 1000, twice which is added to uv.x. Their picture holds sixteen of them side by side, above as they
// wait and below as they cheer; who waits fills the middle two thirds of her part and leaves its upper eighth free.
enum class Moves : std::uint8_t { None, Waving, Cheering };

// What an object looks like.
struct Look {
    std::shared_ptr<Mesh> mesh;
    Texture textures[2];
    Color color;
    bool lit = true;
    bool soft = false;                          // its vertices have an alpha of their own
    bool repeats = false;                       // its picture goes on beyond its edges
    Moves moves = Moves::None;
    std::string text;                           // an interface text: drawn as a picture of its words
    Texture words;                              // that picture
    std::uint32_t of[2] = {};                   // a piece of these nodes: shows while one of them does, in its picture
    float rim = 0;                              // metres of a dark line around it and its pieces
    glm::vec4 piece{0, 0, 1, 1};                // the part of the picture it has: left, top, width, height
    std::shared_ptr<Projection> projections[2]; // of a material that mirrors
};

struct Node {
    std::string name;
    std::uint32_t generation = 0;               // 0: destroyed
    std::uint32_t parent = 0;                   // node 0 is the scene itself
    std::vector<std::uint32_t> children;
    glm::vec3 position{0}, scale{1};
    glm::quat rotation{1, 0, 0, 0};
    bool active = true;
    int layer = 0;                              // 0: that of its parent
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

// The simple shapes of scene files, each one unit large about its middle. "box", "ball", "tube", "cone", "limb" (rounded,
// thicker at its top), "crown" (of a tree), "fir" and "fronds" (of a conifer and of a palm), "cloth" (of a flag), "floor",
// "spot" (a shadow on the ground), "card" (upright, facing the viewer), "waves" (a floor of 24 metres that can move),
// "ground" (a very wide one) and "streaks" (rain). None for an unknown name.
std::shared_ptr<Mesh> shape(std::string_view name);

glm::mat4 eyeOf(std::uint32_t camera);          // its place in the world; a scale above it doesn't count
Rect areaOf(const Camera& camera);             // where it draws, in pixels: its whole target, or the scene area
glm::mat4 projectionOf(const Camera& camera);

// Sky, haze and light of a scene, by the name of the weather.
struct Sky {
    std::string name;
    glm::vec3 top{0.30f, 0.55f, 0.90f}, edge{0.80f, 0.90f, 0.98f};   // overhead and at the horizon, where things fade to
    float clear = 250, gone = 4000, most = 0.8f;   // haze begins and ends at these distances and covers so much at most
    glm::vec3 sun{1.06f, 1.03f, 0.98f}, shade{0.74f, 0.70f, 0.84f};  // light on the bright side and on the other
    glm::vec3 toSun{-0.36f, 0.77f, 0.53f};
};
std::vector<Sky>& skies();                      // of this scene; none: a plain background
struct Life {
    float seconds = 0;                          // since the scene began, over and over from 0
    float cheering = 0;                         // as setCheering() has it
};
Life& life();                                   // of what moves by itself
void renderCamera(std::uint32_t node, std::span<const Rect> hidden = {});   // `hidden`: parts that needn't be drawn
// The part of the camera's picture, as in Camera, that the node's own shape can cover; its left lies right of its right
// where the camera doesn't see it.
glm::vec4 partCovered(std::uint32_t node, std::uint32_t camera);
bool inPicture(std::uint32_t node, std::uint32_t camera);   // will that camera show the node's own look?
void tellOfDrawing(std::uint32_t camera);       // the behaviours of objects that this camera is about to draw

// Adds the objects of a scene file below a node. Reports each damaged line and goes on without it; false when the file
// can't be read.
bool loadSceneFile(const std::string& file, std::uint32_t below);

}  // namespace engine
