// Draws the scene graph: stand-in shapes with one light, pictures and words on cards, cameras into textures.
#include "engine/app.h"
#include "engine/font.h"
#include "engine/log.h"
#include "engine/scene_graph.h"
#include "engine/scene_render.h"
#include "engine/texture_data.h"

#include <GLES3/gl3.h>
#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <map>

namespace engine {

struct Vertex {
    glm::vec3 position, normal;
    glm::vec2 uv;
};

struct Mesh {
    std::vector<Vertex> vertices;          // triangles; they reach the graphics card at the first draw
    GLuint array = 0, buffer = 0;
    int generation = 0;                    // of the graphics context
    ~Mesh();
};

namespace {

int context = 0;                           // 0: none; counts on, so that a mesh knows when its buffers are gone
GLuint program = 0, white = 0;
GLint placeAt, viewAt, colorAt, litAt, flipAt, pieceAt;

constexpr const char* vertexShader = R"(#version 300 es
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
uniform mat4 place, view;
uniform float flip;
uniform vec4 piece;
out vec2 at;
out vec3 facing;
void main() {
    gl_Position = view * place * vec4(position, 1.0);
    facing = mat3(place) * normal;
    at = piece.xy + uv * piece.zw;
    at.y = mix(at.y, 1.0 - at.y, flip);
})";
constexpr const char* fragmentShader = R"(#version 300 es
precision mediump float;
uniform sampler2D picture;
uniform vec4 color;
uniform float lit;
in vec2 at;
in vec3 facing;
out vec4 result;
void main() {
    vec4 texel = texture(picture, at) * color;
    if (texel.a < 0.004) discard;
    float light = 0.74 + 0.26 * dot(normalize(facing), normalize(vec3(-0.4, 0.8, -0.45)));
    result = vec4(texel.rgb * mix(1.0, light, lit), texel.a);
})";

GLuint compile(GLenum kind, const char* source) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (!good) {
        char text[512];
        glGetShaderInfoLog(shader, sizeof text, nullptr, text);
        log("scene: shader:", text);
    }
    return shader;
}

void openDrawing() {
    static int contexts = 0;
    context = ++contexts;
    program = glCreateProgram();
    const GLuint parts[] = {compile(GL_VERTEX_SHADER, vertexShader), compile(GL_FRAGMENT_SHADER, fragmentShader)};
    for (const GLuint part : parts) glAttachShader(program, part);
    glLinkProgram(program);
    for (const GLuint part : parts) glDeleteShader(part);
    placeAt = glGetUniformLocation(program, "place");
    viewAt = glGetUniformLocation(program, "view");
    colorAt = glGetUniformLocation(program, "color");
    litAt = glGetUniformLocation(program, "lit");
    flipAt = glGetUniformLocation(program, "flip");
    pieceAt = glGetUniformLocation(program, "piece");
    const unsigned char pixel[] = {255, 255, 255, 255};
    glGenTextures(1, &white);
    glBindTexture(GL_TEXTURE_2D, white);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
}

void upload(Mesh& mesh) {
    mesh.generation = context;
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

// Building shapes.

// The four corners in order around the face.
void quad(Mesh& mesh, const glm::vec3 (&corners)[4], const glm::vec2 (&uv)[4]) {
    const glm::vec3 normal = glm::normalize(glm::cross(corners[1] - corners[0], corners[2] - corners[0]));
    for (const int i : {0, 1, 2, 0, 2, 3}) mesh.vertices.push_back({corners[i], normal, uv[i]});
}

constexpr glm::vec2 whole[4] = {{0, 1}, {0, 0}, {1, 0}, {1, 1}};   // bottom left, top left, top right, bottom right

void box(Mesh& mesh) {
    for (int axis = 0; axis < 3; ++axis) {
        for (const float side : {-0.5f, 0.5f}) {
            glm::vec3 out{0}, along{0}, up{0};
            out[axis] = side;
            along[(axis + 1) % 3] = side;          // turns with the side, so that every face looks outward
            up[(axis + 2) % 3] = 0.5f;
            quad(mesh, {out - along - up, out + along - up, out + along + up, out - along + up}, whole);
        }
    }
}

// A body of revolution about y: rings of a radius at a height, from the bottom up.
void turned(Mesh& mesh, const std::vector<glm::vec2>& rings) {
    constexpr int sides = 20;
    const auto at = [&](std::size_t ring, int side) {
        const float angle = glm::two_pi<float>() * float(side) / sides;
        return glm::vec3(std::cos(angle) * rings[ring].x, rings[ring].y, std::sin(angle) * rings[ring].x);
    };
    const auto normal = [&](std::size_t ring, int side) {
        const glm::vec2 before = rings[ring ? ring - 1 : ring], after = rings[ring + 1 < rings.size() ? ring + 1 : ring];
        const glm::vec2 slope = after - before;
        const float angle = glm::two_pi<float>() * float(side) / sides;
        const glm::vec3 out(std::cos(angle) * slope.y, -slope.x, std::sin(angle) * slope.y);
        return glm::dot(out, out) > 0 ? glm::normalize(out) : glm::vec3(0, 1, 0);
    };
    for (std::size_t ring = 0; ring + 1 < rings.size(); ++ring) {
        for (int side = 0; side < sides; ++side) {
            const struct { std::size_t ring; int side; } corners[] = {
                {ring, side}, {ring + 1, side}, {ring + 1, side + 1}, {ring, side}, {ring + 1, side + 1}, {ring, side + 1}};
            for (const auto& corner : corners) {
                mesh.vertices.push_back({at(corner.ring, corner.side), normal(corner.ring, corner.side),
                                         {float(corner.side) / sides, 1 - float(corner.ring) / float(rings.size() - 1)}});
            }
        }
    }
}

void ball(Mesh& mesh) {
    std::vector<glm::vec2> rings;
    for (int i = 0; i <= 12; ++i) {
        const float angle = glm::pi<float>() * (float(i) / 12 - 0.5f);
        rings.emplace_back(0.5f * std::cos(angle), 0.5f * std::sin(angle));
    }
    turned(mesh, rings);
}

// Drawing.

struct Draw {
    std::uint32_t node;
    glm::mat4 place;
    float distance;        // along the view
    bool clear;            // may let something behind it shine through
};

void collect(std::uint32_t index, const glm::mat4& above, const Camera& camera, const glm::mat4& eye, std::vector<Draw>& draws) {
    const Node& node = nodes()[index];
    if (index && !node.active) return;
    glm::mat4 place = above;
    if (index) {
        glm::mat4 own = glm::mat4_cast(node.rotation);
        for (int axis = 0; axis < 3; ++axis) own[axis] *= node.scale[axis];
        own[3] = glm::vec4(node.position, 1);
        place = above * own;
    }
    if (node.look && (camera.mask >> node.layer & 1) && (node.look->mesh || !node.look->text.empty()) &&
        isShown(node.look->of)) {
        const bool clear = node.look->color.a < 1 || !node.look->lit;
        draws.push_back({index, place, glm::dot(place[3] - eye[3], eye[2]), clear});
    }
    for (const std::uint32_t child : node.children) collect(child, place, camera, eye, draws);
}

// The picture of an interface text, made once for each text: a card as high as one line.
void drawLook(const Draw& draw) {
    Look& look = *nodes()[draw.node].look;
    glm::mat4 place = draw.place;
    const Node& whole = nodes()[look.of ? look.of : draw.node];
    Texture picture = whole.look ? whole.look->textures[0] : Texture();
    std::shared_ptr<Mesh> mesh = look.mesh;
    if (!look.text.empty()) {
        if (!look.words) look.words = font::textPicture(look.text, 64);
        if (!look.words) return;
        picture = look.words;
        mesh = shape("card");
        place[0] *= float(picture.width()) / float(picture.height());
    }
    if (mesh->generation != context) upload(*mesh);
    const GLuint texture = picture ? drawable(*picture.data) : white;
    if (!texture) return;   // its pixels are still on their way
    glBindTexture(GL_TEXTURE_2D, texture);
    glUniform1f(flipAt, picture && picture.data->bottomUp ? 1.0f : 0.0f);
    glUniform4fv(pieceAt, 1, glm::value_ptr(look.piece));
    glUniformMatrix4fv(placeAt, 1, GL_FALSE, glm::value_ptr(place));
    glUniform4f(colorAt, look.color.r, look.color.g, look.color.b, std::min(look.color.a, 1.0f));
    glUniform1f(litAt, look.lit ? 1.0f : 0.0f);
    glBindVertexArray(mesh->array);
    glDrawArrays(GL_TRIANGLES, 0, GLsizei(mesh->vertices.size()));
}

// A camera that draws into a texture needs a depth buffer there; one of each size serves all.
void attachDepth(int width, int height) {
    static std::map<std::pair<int, int>, GLuint> buffers;
    static int madeIn = 0;
    if (madeIn != context) buffers.clear();
    madeIn = context;
    GLuint& buffer = buffers[{width, height}];
    if (!buffer) {
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, width, height);
    }
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, buffer);
}

}  // namespace

Mesh::~Mesh() {
    if (!context || generation != context) return;
    glDeleteBuffers(1, &buffer);
    glDeleteVertexArrays(1, &array);
}

std::shared_ptr<Mesh> shape(std::string_view name) {
    static std::map<std::string, std::shared_ptr<Mesh>, std::less<>> made;
    if (const auto found = made.find(name); found != made.end()) return found->second;
    auto mesh = std::make_shared<Mesh>();
    if (name == "box") box(*mesh);
    else if (name == "ball") ball(*mesh);
    else if (name == "tube") turned(*mesh, {{0, -0.5f}, {0.5f, -0.5f}, {0.5f, 0.5f}, {0, 0.5f}});
    else if (name == "cone") turned(*mesh, {{0, -0.5f}, {0.5f, -0.5f}, {0, 0.5f}});
    else if (name == "limb") turned(*mesh, {{0, -0.5f}, {0.16f, -0.49f}, {0.27f, -0.455f}, {0.33f, -0.4f}, {0.37f, -0.3f}, {0.42f, -0.1f},
                                            {0.47f, 0.13f}, {0.5f, 0.3f}, {0.48f, 0.4f}, {0.4f, 0.46f}, {0.22f, 0.49f}, {0, 0.5f}});
    else if (name == "floor") quad(*mesh, {{-0.5f, 0, -0.5f}, {-0.5f, 0, 0.5f}, {0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}}, whole);
    else if (name == "card") quad(*mesh, {{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}}, whole);
    else return nullptr;
    made.emplace(name, mesh);
    return mesh;
}

std::shared_ptr<Mesh> ribbon(const std::vector<glm::vec3>& points, float width) {
    auto mesh = std::make_shared<Mesh>();
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        const glm::vec3 way = points[i + 1] - points[i];
        const float length = std::hypot(way.x, way.z);
        if (length == 0) continue;
        const glm::vec3 side = glm::vec3(way.z, 0, -way.x) * (width / 2 / length);   // to the right of the way
        quad(*mesh, {points[i] - side, points[i + 1] - side, points[i + 1] + side, points[i] + side}, whole);
    }
    return mesh;
}

void renderCamera(std::uint32_t index) {
    if (!context) openDrawing();
    const Camera& camera = *nodes()[index].camera;
    int width = screenWidth(), height = screenHeight();
    if (camera.target) {
        if (!camera.target.data->framebuffer) return;
        width = camera.target.width();
        height = camera.target.height();
        glBindFramebuffer(GL_FRAMEBUFFER, camera.target.data->framebuffer);
        attachDepth(width, height);
    } else {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
    }
    glViewport(0, 0, width, height);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_TRUE);
    glClearColor(camera.background.r, camera.background.g, camera.background.b, camera.background.a);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);

    static std::vector<Draw> draws;   // kept, so that a frame allocates nothing
    draws.clear();
    const glm::mat4 eye = worldMatrix(index);
    collect(0, glm::mat4(1), camera, eye, draws);
    if (draws.empty()) {
        glDisable(GL_DEPTH_TEST);
        return;
    }
    // What shines through comes last, from the farthest to the nearest.
    std::ranges::stable_sort(draws, [](const Draw& a, const Draw& b) {
        return a.clear != b.clear ? b.clear : a.clear && a.distance > b.distance;
    });
    const glm::mat4 view = projectionOf(camera, float(width) / float(std::max(height, 1))) * glm::inverse(eye);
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
    const Object main = mainCamera();
    for (std::uint32_t i = 1; i < nodes().size(); ++i) {
        const Node& node = nodes()[i];
        if (!node.camera || !node.camera->enabled || !node.camera->target) continue;
        if (isShown(i)) renderCamera(i);
    }
    if (main && main.cameraEnabled()) {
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
    if (!context) return;
    glDeleteProgram(program);
    glDeleteTextures(1, &white);
    context = 0;
}

}  // namespace engine
