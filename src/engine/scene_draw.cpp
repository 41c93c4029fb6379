// Draws the scene graph: stand-in shapes with one light, pictures and words on cards, cameras into textures.
#include "engine/app.h"
#include "engine/font.h"
#include "engine/render.h"
#include "engine/scene_graph.h"
#include "engine/scene_render.h"
#include "engine/texture_data.h"

#include <GLES3/gl3.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <glm/gtc/type_ptr.hpp>

namespace engine {
namespace {

int currentContext = 0;                    // 0: none; counts on, so that a mesh knows when its buffers are gone
GLuint program = 0, white = 0, depth = 0;
GLint placeAt, viewAt, colorAt, litAt, renderedAt, pieceAt;

// A picture that a camera has rendered begins with its bottom row, and its colours are multiplied by their alpha.
constexpr const char* vertexShader = R"(#version 300 es
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
uniform mat4 place, view;
uniform float rendered;
uniform vec4 piece;
out vec2 at;
out vec3 facing;
void main() {
    gl_Position = view * place * vec4(position, 1.0);
    facing = mat3(place) * normal;
    at = piece.xy + uv * piece.zw;
    at.y = mix(at.y, 1.0 - at.y, rendered);
})";
constexpr const char* fragmentShader = R"(#version 300 es
precision mediump float;
uniform sampler2D picture;
uniform vec4 color;
uniform float lit;
uniform highp float rendered;
in vec2 at;
in vec3 facing;
out vec4 result;
void main() {
    vec4 texel = texture(picture, at);
    if (rendered > 0.5) texel.rgb /= max(texel.a, 0.004);
    texel *= color;
    if (texel.a < 0.004) discard;
    float light = 0.74 + 0.26 * dot(normalize(facing), normalize(vec3(-0.4, 0.8, -0.45)));
    result = vec4(texel.rgb * mix(1.0, light, lit), texel.a);
})";

void openDrawing() {
    static int contexts = 0;
    currentContext = ++contexts;
    program = buildProgram(vertexShader, fragmentShader);
    placeAt = glGetUniformLocation(program, "place");
    viewAt = glGetUniformLocation(program, "view");
    colorAt = glGetUniformLocation(program, "color");
    litAt = glGetUniformLocation(program, "lit");
    renderedAt = glGetUniformLocation(program, "rendered");
    pieceAt = glGetUniformLocation(program, "piece");
    const unsigned char pixel[] = {255, 255, 255, 255};
    glGenTextures(1, &white);
    glBindTexture(GL_TEXTURE_2D, white);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
}

void upload(Mesh& mesh) {
    mesh.context = currentContext;
    glGenVertexArrays(1, &mesh.array);
    glGenBuffers(1, &mesh.buffer);
    glBindVertexArray(mesh.array);
    glBindBuffer(GL_ARRAY_BUFFER, mesh.buffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(mesh.vertices.size() * sizeof(Vertex)), mesh.vertices.data(), GL_STATIC_DRAW);
    const std::size_t offsets[] = {offsetof(Vertex, position), offsetof(Vertex, normal), offsetof(Vertex, uv)};
    for (GLuint i = 0; i < 3; ++i) {
        glEnableVertexAttribArray(i);
        glVertexAttribPointer(i, i == 2 ? 2 : 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<void*>(offsets[i]));
    }
}

struct Draw {
    std::uint32_t node;
    glm::mat4 place;
    float distance;        // along the view
    std::size_t order;     // in the scene
    bool clear;            // may let something behind it shine through
};

void collect(std::uint32_t index, const glm::mat4& above, const Camera& camera, const glm::mat4& eye, std::vector<Draw>& draws) {
    const Node& node = nodes()[index];
    if (index && !node.active) return;
    const glm::mat4 place = index ? above * localMatrix(node) : above;
    if (node.look && (camera.mask >> node.layer & 1) && (node.look->mesh || !node.look->text.empty()) &&
        isShown(node.look->of)) {
        const bool clear = node.look->color.a < 1 || !node.look->lit;
        const float distance = glm::dot(place[3] - eye[3], eye[2]);
        if (std::isfinite(distance)) draws.push_back({index, place, distance, draws.size(), clear});
    }
    for (const std::uint32_t child : node.children) collect(child, place, camera, eye, draws);
}

void drawLook(const Draw& draw) {
    Look& look = *nodes()[draw.node].look;
    glm::mat4 place = draw.place;
    const Node& whole = nodes()[look.of ? look.of : draw.node];
    Texture picture = whole.look ? whole.look->textures[0] : Texture();
    std::shared_ptr<Mesh> mesh = look.mesh;
    if (!look.text.empty()) {   // an interface text shows as a card as high as one line
        if (!look.words) look.words = font::textPicture(look.text, 64);
        if (!look.words) return;
        picture = look.words;
        mesh = shape("card");
        place[0] *= float(picture.width()) / float(picture.height());
    }
    if (mesh->context != currentContext) upload(*mesh);
    const GLuint texture = picture ? drawable(*picture.data) : white;
    if (!texture) return;   // its pixels are still on their way
    glBindTexture(GL_TEXTURE_2D, texture);
    glUniform1f(renderedAt, picture && picture.data->bottomUp ? 1.0f : 0.0f);
    glUniform4fv(pieceAt, 1, glm::value_ptr(look.piece));
    glUniformMatrix4fv(placeAt, 1, GL_FALSE, glm::value_ptr(place));
    glUniform4f(colorAt, look.color.r, look.color.g, look.color.b, std::min(look.color.a, 1.0f));
    glUniform1f(litAt, look.lit ? 1.0f : 0.0f);
    glBindVertexArray(mesh->array);
    glDrawArrays(GL_TRIANGLES, 0, GLsizei(mesh->vertices.size()));
}

// A camera that draws into a texture needs a depth buffer there; one serves all, since all are as large as the screen.
void attachDepth(int width, int height) {
    static std::array<int, 3> made{};
    if (!depth) glGenRenderbuffers(1, &depth);
    if (const std::array wanted{currentContext, width, height}; made != wanted) {
        made = wanted;
        glBindRenderbuffer(GL_RENDERBUFFER, depth);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, width, height);
    }
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
}

}  // namespace

Mesh::~Mesh() {
    if (!context || context != currentContext) return;
    glDeleteBuffers(1, &buffer);
    glDeleteVertexArrays(1, &array);
}

void renderCamera(std::uint32_t index) {
    if (!currentContext) openDrawing();
    const Camera& camera = *nodes()[index].camera;
    const Color& ground = camera.background;
    if (const Texture& target = camera.target) {
        if (!target.data->framebuffer) return;
        glBindFramebuffer(GL_FRAMEBUFFER, target.data->framebuffer);
        attachDepth(target.width(), target.height());
        glViewport(0, 0, target.width(), target.height());
        glClearColor(ground.r * ground.a, ground.g * ground.a, ground.b * ground.a, ground.a);
    } else {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glViewport(0, 0, screenWidth(), screenHeight());
        glClearColor(ground.r, ground.g, ground.b, 1);
    }
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_TRUE);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);

    static std::vector<Draw> draws;   // kept, so that a frame allocates nothing
    draws.clear();
    const glm::mat4 eye = eyeOf(index);
    collect(0, glm::mat4(1), camera, eye, draws);
    if (draws.empty()) {
        glDisable(GL_DEPTH_TEST);
        return;
    }
    // What shines through comes last, from the farthest to the nearest.
    std::ranges::sort(draws, [](const Draw& a, const Draw& b) {
        if (a.clear != b.clear) return b.clear;
        if (a.clear && a.distance != b.distance) return a.distance > b.distance;
        return a.order < b.order;
    });
    const glm::mat4 view = projectionOf(camera) * glm::inverse(eye);
    glUseProgram(program);
    glActiveTexture(GL_TEXTURE0);
    glUniformMatrix4fv(viewAt, 1, GL_FALSE, glm::value_ptr(view));
    glEnable(GL_BLEND);
    // The target's own alpha grows to what covers it, so that the GUI can lay it over a screen.
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (const Draw& draw : draws) {
        glDepthMask(draw.clear ? GL_FALSE : GL_TRUE);
        drawLook(draw);
    }
    glDepthMask(GL_TRUE);
    glDisable(GL_DEPTH_TEST);
    glBindVertexArray(0);
}

void renderCameras() {
    for (std::uint32_t i = 1; i < nodes().size(); ++i) {
        const Node& node = nodes()[i];
        if (!node.camera || !node.camera->enabled || !node.camera->target) continue;
        if (isShown(i)) renderCamera(i);
    }
    if (const Object main = mainCamera(); main.cameraEnabled() && isShown(main.index)) {
        renderCamera(main.index);
    } else {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glDisable(GL_SCISSOR_TEST);
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
}

void closeScene() {
    nodes().clear();
    if (!currentContext) return;
    glDeleteProgram(program);
    glDeleteTextures(1, &white);
    if (depth) glDeleteRenderbuffers(1, &depth);
    depth = 0;
    currentContext = 0;
}

}  // namespace engine
