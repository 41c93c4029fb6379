// Pictures. A Texture is a light handle that counts its users: the memory goes with the last one.
// Main thread only.
#pragma once
#include "engine/types.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Texture {
public:
    Texture() = default;
    Texture(const Texture& other);
    Texture(Texture&& other) noexcept : data(other.data) { other.data = nullptr; }
    Texture& operator=(Texture other) noexcept;
    ~Texture();

    explicit operator bool() const { return data != nullptr; }
    friend bool operator==(const Texture& a, const Texture& b) { return a.data == b.data; }

    // Size in pixels, which is also the size in design units; 0 for none.
    int width() const;
    int height() const;
    // The path it was loaded by, "" for one made at run time. Stays valid as long as the texture.
    std::string_view path() const;

    // For pictures of which there are hundreds: those that haven't been drawn for a while leave memory early, and are made
    // again when they come back.
    void leavesEarly();

    // Pixels as fractions, row 0 at the BOTTOM. Writing counts once upload() is called; the span lasts until then or
    // until the frame ends. Render textures have none.
    std::span<Color> pixels();
    void upload();

    struct Data;
    Data* data = nullptr;  // for the engine's own files
};

// The picture by its path without an ending, such as "Pub/btn_close": a real file in assets/ wins, then a stand-in
// from the manifest, else none. The same path gives the same texture while somebody holds it. Its size is known at
// once, its pixels may follow some frames later.
Texture loadTexture(std::string_view path);
bool isReal(std::string_view path);    // there is a file of it, which can be read
// An empty (transparent) RGBA texture without mipmaps; none when a side isn't within 1 to 8192.
Texture createTexture(int width, int height);

// A picture in main memory, for those that are put together pixel by pixel: RGBA bytes, row 0 at the TOP.
struct Image {
    int width = 0, height = 0;
    std::vector<std::uint8_t> bytes;
};
// The pictures of these paths, made side by side by the workers; an empty one where there is none.
std::vector<Image> readImages(std::span<const std::string> paths);
// None for an empty one. Once it has been drawn only the graphics card has it: its pixels can't be read any more.
Texture textureOf(Image image);

// Has the picture made ahead of its first drawing; true once it is there, and always where nothing is drawn.
bool prepare(const Texture& texture);
// Whether the last frames missed no picture, counted from the scene's start; always where nothing is drawn.
bool picturesSettled();

// The render texture of that name, with a transparent background, as large as the scene area or in its proportions so wide.
Texture renderTexture(std::string_view name, int width = 0);
// Waits until every picture that the last frame wanted to draw is there for the next one: for screenshots and tests.
void finishTextures();

}  // namespace engine
