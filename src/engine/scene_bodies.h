// Bodies that scene files describe by rings, and figures that are drawn in one go.
#pragma once
#include "engine/scene_graph.h"

#include <span>

namespace engine {

// Rings from the top down. It looks along z; its picture lies around it with its middle in front.
struct Body {
    struct Ring {
        float up, wide, deep, forward;  // half its width and depth
    };
    std::vector<Ring> rings;
    int sides = 16;
    std::vector<glm::vec2> hem;         // degrees from the front, from the back around to the back, and the height where it ends
    int folds = 0;
    float foldDepth = 0;
    struct Patch {                      // only this piece of its front, if it has a width
        float x = 0, up = 0, wide = 0, high = 0;   // its middle and its size
        float lift = 0;                 // metres above the surface
        float tilt = 0;                 // degrees
    } patch;
    bool flat = false;                  // its picture lies on it as seen from in front, and once more as seen from behind
};
std::shared_ptr<Mesh> makeBody(const Body& body, int level = 0);

// One mesh of all these pieces, from the finest (0) to the coarsest (2): the alpha of its vertices is the number of their piece.
std::shared_ptr<Mesh> joined(std::span<const Look* const> pieces, int level);

}  // namespace engine
