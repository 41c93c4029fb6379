// Animations: keys over time, on the nodes below the object that has them.
#include "engine/scene_graph.h"

#include <cmath>

namespace engine {
namespace {

glm::vec3 valueAt(const Track& track, float time) {
    const auto& keys = track.keys;
    if (time <= keys.front().time) return keys.front().value;
    for (std::size_t i = 1; i < keys.size(); ++i) {
        if (time >= keys[i].time) continue;
        const float t = (time - keys[i - 1].time) / (keys[i].time - keys[i - 1].time);
        return glm::mix(keys[i - 1].value, keys[i].value, track.steady ? t : t * t * (3 - 2 * t));
    }
    return keys.back().value;
}

// Values count from where the node rests.
void put(const Track& track, const glm::vec3& value) {
    Node& node = nodes()[track.node];
    if (!node.generation) return;
    switch (track.what) {
    case Track::What::Position: node.position = track.rest + value; break;
    case Track::What::Turn: node.rotation = fromEuler(track.rest + value); break;
    case Track::What::Scale: node.scale = track.rest * value; break;
    case Track::What::Alpha:
        if (node.look) node.look->color.a = track.rest.x * value.x;
        break;
    }
}

void pose(const Clip& clip, float time) {
    for (const Track& track : clip.tracks) put(track, valueAt(track, time));
}

void stepLayer(Animation& animation, Animation::Layer& layer, float seconds) {
    if (layer.clip < 0) return;
    layer.time += seconds;
    const Clip* clip = &animation.clips[std::size_t(layer.clip)];
    if (!clip->next.empty() && layer.time >= clip->length) {
        for (std::size_t i = 0; i < animation.clips.size(); ++i) {
            if (animation.clips[i].name != clip->next) continue;
            restPose(*clip);
            layer = {int(i), clip->next, layer.time - clip->length};
            clip = &animation.clips[i];
            break;
        }
    }
    pose(*clip, clip->wrap == Object::Wrap::Loop ? std::fmod(layer.time, clip->length) : std::fmin(layer.time, clip->length));
}

}  // namespace

void restPose(const Clip& clip) {
    for (const Track& track : clip.tracks) put(track, glm::vec3(track.what >= Track::What::Scale ? 1 : 0));
}

void stepAnimations(float seconds) {
    for (std::uint32_t i = 1; i < nodes().size(); ++i) {
        const Node& node = nodes()[i];
        if (!node.animation || !isShown(i)) continue;
        Animation& animation = *node.animation;
        for (Animation::Layer& layer : animation.layers) stepLayer(animation, layer, seconds * animation.speed);
        if (animation.playing < 0) continue;
        const Clip& clip = animation.clips[std::size_t(animation.playing)];
        animation.playTime += seconds * animation.speed;
        const bool loop = clip.wrap == Object::Wrap::Loop, ended = animation.playTime >= clip.length;
        pose(clip, loop ? std::fmod(animation.playTime, clip.length) : std::fmin(animation.playTime, clip.length));
        if (ended && clip.wrap == Object::Wrap::Once) {
            restPose(clip);
            animation.playing = -1;
        }
    }
}

}  // namespace engine
