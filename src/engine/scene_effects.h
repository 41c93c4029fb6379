// Small behaviours of single objects: water that moves, a sprite that faces the camera. A scene file attaches them by the
// word does="NAME FIELD=VALUE ...".
#pragma once
#include "engine/scene.h"

#include <functional>
#include <memory>
#include <string_view>

namespace engine {

struct Effect {
    virtual ~Effect() = default;
    Object object;                                           // the one that has it
    virtual bool set(std::string_view /*field*/, float /*value*/) { return false; }   // before its start; false: no such field
    virtual void start() {}                                  // once all objects of the scene are there
    virtual void update() {}                                 // every frame
    virtual void lateUpdate() {}                             // after everything else has moved
    virtual void beforeDrawn(Object /*camera*/) {}           // when the camera that draws the screen is about to see it
};

// Makes a behaviour by its name; null when there is none.
using EffectMaker = std::function<std::unique_ptr<Effect>(std::string_view name)>;

}  // namespace engine
