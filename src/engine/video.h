// A scene object's video player. Lies behind the GUI. Videos aren't decoded yet: a title card stands in, which fades in
// and out over its few seconds.
#pragma once
#include "engine/scene.h"

#include <string_view>

namespace engine {

struct VideoPlayer {
    Object object;
    explicit operator bool() const { return static_cast<bool>(object); }
    void setClip(std::string_view path);
    void play();
    void stop();
    bool playing() const;        // false until it really runs, true to its end
};

}  // namespace engine
