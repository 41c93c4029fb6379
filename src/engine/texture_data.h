// What stands behind a Texture handle, for the engine's own files.
#pragma once
#include "engine/texture.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

namespace engine {

struct PictureJob;  // pixels on their way from a worker thread

struct Texture::Data {
    int users = 0;
    int width = 0, height = 0;        // design units, which are also the size of `pixels`
    std::string path;
    std::vector<Color> pixels;        // what pixels() gave out, until upload(); row 0 at the bottom
    unsigned gl = 0;                  // 0 until the pixels have reached the graphics card: ask drawable() for it
    unsigned framebuffer = 0;         // render textures only
    int ownWidth = 0;                 // of a render texture that isn't as large as the scene area
    bool bottomUp = false;            // row 0 of the GL texture is the picture's bottom row (render textures)
    bool changed = false;             // written by a caller: can't be made again from its path
    // Known once it has reached the card:
    bool opaque = false;              // nothing shines through,
    int solidWithin = -1;             // or nothing so many pixels within its edges; -1: something does
    std::optional<Color> plain;       // all of it has one colour
    Rect shown{0, 0, 1, 1};           // the part, as fractions, outside which it is clear
    bool early = false;               // leaves memory early
    std::uint32_t drawn = 0;          // the frame in which somebody asked for it last
    bool stale = false;               // `bytes` are newer than the GL texture
    std::vector<std::uint8_t> bytes;  // RGBA, row 0 at the top, then its smaller copies; only once a caller has read or
                                      // written them
    std::shared_ptr<PictureJob> job;
};

// A PNG or JPEG from memory, for workers that decode what they have fetched; empty when it is damaged. Any thread.
Image decodeImage(std::span<const std::byte> file);

// The GL texture to draw the picture with, 0 while its pixels are on their way. Asking is what sends for them, so that
// only pictures that are really drawn cost time and memory.
// Colours aren't multiplied by their alpha, but in render textures (`bottomUp`) they are.
unsigned drawable(Texture::Data& data);
// Called by the frame loop once per frame: uploads pictures that workers have finished, within a small budget of time.
void stepTextures();
void awaitPictures();                 // a new scene begins: picturesSettled() counts anew
std::size_t pictureBytes();           // what all pictures take, on the card, in main memory and on their way
// Forgets what only the graphics context held; called before the context goes. Textures come back with the next
// context, except those of textureOf().
void closeTextures();

}  // namespace engine
