// The title card that stands in for a video: a picture in front of the main camera, fading in and out.
#include "engine/video.h"

#include "engine/scene_graph.h"

#include <cmath>

namespace engine {
namespace {

constexpr float length = 5, fade = 0.6f;       // seconds
constexpr std::string_view card = "Title Card";

}  // namespace

void VideoPlayer::setClip(std::string_view path) {
    const Object camera = mainCamera();
    if (!object || !camera) return;
    stop();
    const std::uint32_t screen = addNode(card, camera.index);
    // As large as the view at one metre from the eye; a card is square, its picture 16 by 9.
    const float height = 2 * std::tan(glm::radians(camera.fieldOfView()) / 2);
    Node& node = nodes()[screen];
    node.position = {0, 0, 1};
    node.scale = {height * 16 / 9, height, 1};
    node.look = std::make_unique<Look>();
    node.look->mesh = shape("card");
    node.look->lit = false;
    node.look->textures[0] = loadTexture(path);
    const float light = node.look->textures[0] ? 1 : 0;      // black without a picture
    node.look->color = {light, light, light, 0};
    Track track;
    track.what = Track::What::Alpha;
    track.node = screen;
    track.rest = glm::vec3(1);
    for (const auto& [time, alpha] : {std::pair{0.0f, 0.0f}, {fade, 1.0f}, {length - fade, 1.0f}, {length, 0.0f}}) {
        track.keys.push_back({time, glm::vec3(alpha)});
    }
    Clip clip;
    clip.name = "play";
    clip.length = length;
    clip.wrap = Object::Wrap::ClampForever;      // after Once the card would stand there again
    clip.tracks.push_back(std::move(track));
    node.animation = std::make_unique<Animation>();
    node.animation->clips.push_back(std::move(clip));
}

void VideoPlayer::play() { mainCamera().child(card).playClip("play"); }
void VideoPlayer::stop() { mainCamera().child(card).destroy(); }
bool VideoPlayer::playing() const {
    const Node* screen = find(mainCamera().child(card));
    return screen && screen->look->color.a > 0;
}

}  // namespace engine
