// Animations: keys over time, on the nodes below the object that has them.
#include "engine/scene_graph.h"

#include <algorithm>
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
    const float at = clip.wrap == Object::Wrap::Loop ? std::fmod(time, clip.length) : std::min(time, clip.length);
    for (const Track& track : clip.tracks) put(track, valueAt(track, at));
}

// Puts back what the clip has moved.
void rest(const Clip& clip) {
    for (const Track& track : clip.tracks) put(track, glm::vec3(track.what >= Track::What::Scale ? 1 : 0));
}

int clipNamed(const Animation& animation, std::string_view name) {
    const auto found = std::ranges::find(animation.clips, name, &Clip::name);
    return found == animation.clips.end() ? -1 : int(found - animation.clips.begin());
}

void step(Animation& animation, float seconds) {
    const auto clip = [&](int number) -> const Clip& { return animation.clips[std::size_t(number)]; };
    for (Animation::Layer& layer : animation.layers) {
        if (layer.clip < 0) continue;
        layer.time += seconds;
        const Clip& now = clip(layer.clip);
        if (!now.next.empty() && layer.time >= now.length) {
            if (const int next = clipNamed(animation, now.next); next >= 0) {
                rest(now);
                layer = {next, now.next, layer.time - now.length};
            }
        }
        pose(clip(layer.clip), layer.time);
    }
    if (animation.playing < 0) return;
    const Clip& now = clip(animation.playing);
    animation.playTime += seconds;
    pose(now, animation.playTime);
    if (now.wrap == Object::Wrap::Once && animation.playTime >= now.length) {
        rest(now);
        animation.playing = -1;
    }
}

Animation* animationOf(const Object& object) {
    Node* node = find(object);
    return node ? node->animation.get() : nullptr;
}

Animation::Layer* layerOf(const Object& object, int layer) {
    Animation* animation = animationOf(object);
    return animation && (layer == 0 || layer == 1) ? &animation->layers[layer] : nullptr;
}

}  // namespace

void stepAnimations(float seconds) {
    for (std::uint32_t i = 1; i < nodes().size(); ++i) {
        const Node& node = nodes()[i];
        if (node.animation && isShown(i)) step(*node.animation, seconds * node.animation->speed);
    }
}

void Object::play(std::string_view state, int layer) {
    Animation::Layer* at = layerOf(*this, layer);
    if (!at) return;
    Animation& animation = *animationOf(*this);
    if (at->clip >= 0) rest(animation.clips[std::size_t(at->clip)]);
    *at = {clipNamed(animation, state), std::string(state), 0};
    step(animation, 0);    // shows at once, also while time stands still
}
std::string_view Object::state(int layer) const {
    const Animation::Layer* at = layerOf(*this, layer);
    return at ? std::string_view(at->name) : std::string_view();
}

void Object::setAnimatorSpeed(float speed) {
    if (Animation* animation = animationOf(*this)) animation->speed = speed;
}
void Object::playClip(std::string_view clip) {
    Animation* animation = animationOf(*this);
    const int wanted = animation ? clipNamed(*animation, clip) : -1;
    if (wanted < 0) return;
    if (animation->playing >= 0) rest(animation->clips[std::size_t(animation->playing)]);
    animation->playing = wanted;
    animation->playTime = 0;
    step(*animation, 0);
}
bool Object::playingClip() const {
    const Animation* animation = animationOf(*this);
    return animation && animation->playing >= 0;
}
void Object::setWrap(std::string_view clip, Wrap wrap) {
    Animation* animation = animationOf(*this);
    const int wanted = animation ? clipNamed(*animation, clip) : -1;
    if (wanted >= 0) animation->clips[std::size_t(wanted)].wrap = wrap;
}

}  // namespace engine
