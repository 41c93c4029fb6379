// The scene graph: objects found by path, with their places, pictures, cameras and animations.
//
// The world is left-handed, y up, 1 unit = 1 m: seen from above x is right, z is up and yaw turns clockwise. Euler
// degrees apply z, then x, then y. An Object is a light handle that outlives its scene: it then tests as none, and every
// call on none does nothing and returns a default.
#pragma once
#include "engine/texture.h"
#include "engine/types.h"

#include <span>
#include <string_view>
#include <vector>

namespace engine {

class Object {
public:
    explicit operator bool() const;
    friend bool operator==(const Object&, const Object&) = default;
    std::string_view name() const;
    Object parent() const;
    Object child(std::string_view path) const;   // below this object, hidden ones too
    std::vector<Object> children() const;

    Vec3 position() const;                       // in the world
    void setPosition(Vec3 position);
    Vec3 localPosition() const;
    void setLocalPosition(Vec3 position);
    Quat rotation() const;                       // in the world
    void setRotation(Quat rotation);
    Vec3 euler() const;                          // degrees in the world, each 0 to 360
    void setEuler(Vec3 degrees);
    Vec3 localEuler() const;
    void setLocalEuler(Vec3 degrees);
    Vec3 scale() const;                          // relative to the parent
    void setScale(Vec3 scale);
    Vec3 right() const;                          // its own axes in the world
    Vec3 up() const;
    Vec3 forward() const;
    void move(Vec3 along);                       // along its own axes
    void turn(Vec3 degrees);                     // about its own axes
    void turnAround(Vec3 point, float degrees);  // about a vertical axis through the point
    void lookAt(Vec3 point);

    bool active() const;                         // itself; a hidden parent hides it all the same
    void setActive(bool active);
    void setParent(Object parent);               // keeps its place and size in the world
    Object clone() const;                        // with everything below it, under the same parent
    void destroy();

    // Pictures: the main texture of the renderer's material 0 or 1, of an interface image, the words of an interface text.
    void setTexture(const Texture& texture, int material = 0);
    Texture texture(int material = 0) const;
    void preparePictures() const;                // has those of it and all below it made ahead of their first drawing
    void setText(std::string_view text);
    void setColor(const Color& color);
    void setTextureOffset(Vec2 offset);          // a repeating picture, moved by so many of its widths and heights
    // What it mirrors: a picture, and the way from the world to a place on it. Two can lie on one object.
    void setMirrored(const Texture& picture, const Mat4& fromWorld, int slot = 0);

    // The vertices of its shape, which becomes its own with the first write; normals follow by themselves.
    std::vector<Vec3> vertices() const;
    void setVertices(std::span<const Vec3> vertices);

    // A camera's own settings; the main camera draws the screen, one with a target draws into that texture.
    void setCameraEnabled(bool enabled);
    bool cameraEnabled() const;
    void setFieldOfView(float degrees);          // vertical
    float fieldOfView() const;
    void setClipPlanes(float near, float far);
    void setCullingMask(std::uint32_t layers);
    std::uint32_t cullingMask() const;
    void copyCamera(Object from);                // all settings but whether it is enabled and its target
    void setTarget(const Texture& renderTexture);
    Mat4 viewMatrix() const;
    Mat4 projectionMatrix() const;
    void setObliquePlane(Vec3 point, Vec3 normal);  // near plane of a mirror's camera: nothing behind it is drawn
    void drawOnlyBehind(Object window);          // only the part of its picture that this object covers, from now on
    void renderNow();                            // draws into its target at once

    // Animator: states by name on up to two layers. The current state's name is the new one as soon as play() returns.
    void play(std::string_view state, int layer = 0);
    std::string_view state(int layer = 0) const;
    void setAnimatorSpeed(float speed);

    // Clip animation: one clip at a time, by name.
    enum class Wrap { Once, Loop, ClampForever };
    void playClip(std::string_view clip);
    bool playingClip() const;
    void setWrap(std::string_view clip, Wrap wrap);

    std::uint32_t index = 0, generation = 0;     // for the engine's own files
};

// "A/B/C", beginning at any depth, hidden objects included; the first in the scene file's order, or none.
Object findObject(std::string_view path);
Object mainCamera();
// A new object at the scene's top.
Object createObject(std::string_view name);
Object createCamera(std::string_view name);      // a disabled camera

// Sky, haze and light for that weather, where the scene has such a sky.
void setWeather(std::string_view name);
// How lively the scene's visitors are: 0 calm, 1 all of them jump.
void setCheering(float share);

}  // namespace engine
