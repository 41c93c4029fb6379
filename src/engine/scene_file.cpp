// Scene files: one object a line, its path first, then what it is. See assets/scenes/README.md for the words.
#include "engine/app.h"
#include "engine/log.h"
#include "engine/scene_graph.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <fstream>
#include <glm/gtc/matrix_transform.hpp>
#include <utility>

namespace engine {
namespace {

constexpr int mostCopies = 1000;
constexpr std::size_t mostNodes = 100'000;   // copies of parts that hold copies grow fast

// Words are parted by blanks; quotes keep blanks together.
std::vector<std::string> split(const std::string& line) {
    std::vector<std::string> words;
    bool quoted = false, open = false;
    for (const char character : line) {
        if (character == '#' && !quoted && !open) break;
        if (character == '"') {
            quoted = !quoted;
            if (!open) words.emplace_back();
            open = true;
        } else if (!quoted && (character == ' ' || character == '\t' || character == '\r')) {
            open = false;
        } else {
            if (!open) words.emplace_back();
            open = true;
            words.back() += character;
        }
    }
    return words;
}

struct Reader {
    std::string file;
    int line = 0;
    const Reader* user = nullptr;    // the file that uses this part
    std::vector<std::uint32_t> last{};   // the last line's object or objects, which states belong to
    bool damaged = false;            // the current line; it is reported once

    void complain(std::string_view what) {
        if (std::exchange(damaged, true)) return;
        log("scene: " + std::string(what) + " in", file + ":" + std::to_string(line));
    }

    float number(std::string_view text) {
        float value = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(value)) {
            complain("no number \"" + std::string(text) + "\"");
            return 0;
        }
        return value;
    }

    int whole(std::string_view text, float least, float most) { return int(std::clamp(number(text), least, most)); }

    std::vector<float> numbers(std::string_view text) {
        std::vector<float> values;
        while (true) {
            const auto comma = text.find(',');
            values.push_back(number(text.substr(0, comma)));
            if (comma == std::string_view::npos) return values;
            text.remove_prefix(comma + 1);
        }
    }

    glm::vec3 vector(std::string_view text) {
        const std::vector<float> values = numbers(text);
        if (values.size() == 1) return glm::vec3(values[0]);
        if (values.size() != 3) {
            complain("not three numbers");
            return {};
        }
        return {values[0], values[1], values[2]};
    }

    Color color(std::string_view text) {
        std::vector<float> values = numbers(text);
        if (values.size() == 3) values.push_back(1);
        if (values.size() != 4) {
            complain("not a colour");
            return {};
        }
        return {values[0], values[1], values[2], values[3]};
    }

    // The node at that path below another; those on the way are made where they are missing.
    std::uint32_t nodeAt(std::string_view path, std::uint32_t below) {
        if (path == "." && below) return below;
        while (true) {
            const auto slash = path.find('/');
            const std::string_view name = path.substr(0, slash);
            const auto& children = nodes()[below].children;
            const auto found = std::ranges::find_if(children, [&](std::uint32_t child) { return nodes()[child].name == name; });
            below = found == children.end() ? addNode(name, below) : *found;
            if (slash == std::string_view::npos) return below;
            path.remove_prefix(slash + 1);
        }
    }

    static Look& look(Node& node) {
        if (!node.look) node.look = std::make_unique<Look>();
        return *node.look;
    }
    static Camera& camera(Node& node) {
        if (!node.camera) node.camera = std::make_unique<Camera>();
        return *node.camera;
    }

    std::vector<glm::vec3> points(std::string_view text) {
        std::vector<glm::vec3> list;
        while (!text.empty()) {
            const auto end = text.find(';');
            list.push_back(vector(text.substr(0, end)));
            text.remove_prefix(end == std::string_view::npos ? text.size() : end + 1);
        }
        return list;
    }

    void apply(std::uint32_t index, std::string_view word) {
        const auto equals = word.find('=');
        const std::string_view name = word.substr(0, equals);
        const std::string_view value = equals == std::string_view::npos ? std::string_view() : word.substr(equals + 1);
        Node& node = nodes()[index];
        if (name == "at") node.position = vector(value);
        else if (name == "turn") node.rotation = fromEuler(vector(value));
        else if (name == "size") node.scale = vector(value);
        else if (name == "hidden") node.active = false;
        else if (name == "layer") node.layer = whole(value, 0, 31);
        else if (name == "mesh") {
            look(node).mesh = shape(value);
            if (!node.look->mesh) complain("no such mesh \"" + std::string(value) + "\"");
            node.look->lit = value != "card";
        }
        else if (name == "ribbon") look(node).mesh = ribbon(points(value), 1);
        else if (name == "unlit") look(node).lit = false;
        else if (name == "color") look(node).color = color(value);
        else if (name == "texture") {
            look(node).textures[0] = loadTexture(value);
            if (!node.look->textures[0]) complain("no such picture \"" + std::string(value) + "\"");
        }
        else if (name == "piece") {
            const Color part = color(value);
            look(node).piece = {part.r, part.g, part.b, part.a};
        }
        else if (name == "of") {
            Object owner;
            for (std::uint32_t up = node.parent; up && !owner; up = nodes()[up].parent) owner = handleOf(up).child(value);
            if (!owner) complain("no such object \"" + std::string(value) + "\"");
            look(node).of = owner.index;
        }
        else if (name == "text") look(node).text = value;
        else if (name == "camera") camera(node);
        else if (name == "main") camera(node).main = true;
        else if (name == "off") camera(node).enabled = false;
        else if (name == "fov") camera(node).fieldOfView = std::clamp(number(value), 1.0f, 179.0f);
        else if (name == "near") camera(node).near = number(value);
        else if (name == "far") camera(node).far = number(value);
        else if (name == "flat") {
            const std::vector<float> size = numbers(value);
            if (size.size() != 2 || size[0] <= 0 || size[1] <= 0) return complain("not a width and a height");
            camera(node).ownProjection = true;
            camera(node).projection = glm::orthoLH_NO(-size[0] / 2, size[0] / 2, -size[1] / 2, size[1] / 2, 0.0f, 1000.0f);
        }
        else if (name == "target") camera(node).target = renderTexture(value);
        else if (name == "background") camera(node).background = color(value);
        else if (name == "sees") {
            camera(node).mask = 0;
            for (const float layer : numbers(value)) camera(node).mask |= 1u << int(std::clamp(layer, 0.0f, 31.0f));
        }
        else if (name == "use") use(value, index);
        else complain("unknown word \"" + std::string(word) + "\"");
    }

    void use(std::string_view part, std::uint32_t below) {
        Reader reader{assetFolder() + "/scenes/parts/" + std::string(part) + ".txt"};
        reader.user = this;
        bool within = false;             // itself
        for (const Reader* up = this; up; up = up->user) within = within || up->file == reader.file;
        if (within || part.find("..") != std::string_view::npos) return complain("can't use this part");
        if (!reader.read(below)) complain("no such part \"" + std::string(part) + "\"");
    }

    // A repeatable number in [0, 1) for each copy of an object: evenly apart along the first axis, by chance otherwise.
    static float spread(int copy, int axis) {
        const double at = axis == 0 ? copy * 0.6180339887 : std::sin(copy * 12.9898 + axis * 78.233) * 43758.5453;
        return float(at - std::floor(at));
    }

    void object(const std::vector<std::string>& words, std::uint32_t below) {
        // "count=20": as many objects, "#" in the path being the number. "scatter=x,y,z": each up to so far from its place.
        int count = 0;
        glm::vec3 scatter(0);
        const auto ofCopies = [](std::string_view word) { return word.starts_with("count=") || word.starts_with("scatter="); };
        for (const std::string& word : words) {
            if (word.starts_with("count=")) count = whole(std::string_view(word).substr(6), 1, mostCopies);
            if (word.starts_with("scatter=")) scatter = vector(std::string_view(word).substr(8));
        }
        last.clear();
        for (int copy = 1; copy <= std::max(count, 1); ++copy) {
            if (nodes().size() > mostNodes) return complain("too many objects");
            const auto numbered = [&](std::string word) {
                if (const auto mark = word.find('#'); count && mark != std::string::npos) word.replace(mark, 1, std::to_string(copy));
                return word;
            };
            const std::uint32_t made = nodeAt(numbered(words[0]), below);
            for (std::size_t i = 1; i < words.size(); ++i) {
                if (!ofCopies(words[i])) apply(made, numbered(words[i]));
            }
            for (int axis = 0; axis < 3; ++axis) {
                nodes()[made].position[axis] += scatter[axis] * (2 * spread(copy, axis) - 1);
            }
            last.push_back(made);
        }
    }

    // state NAME SECONDS [loop | stay | next=OTHER] [apart] [like=OTHER]
    void state(const std::vector<std::string>& words) {
        if (words.size() < 3 || last.empty()) return complain("a state needs an object, a name and its seconds");
        Clip clip;
        bool apart = false;              // each copy is at another moment of it
        std::string like;                // the state whose keys it begins with
        clip.name = words[1];
        clip.length = std::max(number(words[2]), 0.001f);
        for (std::size_t i = 3; i < words.size(); ++i) {
            if (words[i] == "loop") clip.wrap = Object::Wrap::Loop;
            else if (words[i] == "stay") clip.wrap = Object::Wrap::ClampForever;
            else if (words[i].starts_with("next=")) clip.next = words[i].substr(5);
            else if (words[i] == "apart") apart = true;
            else if (words[i].starts_with("like=")) like = words[i].substr(5);
            else complain("unknown word \"" + words[i] + "\"");
        }
        for (std::size_t copy = 0; copy < last.size(); ++copy) {
            Node& node = nodes()[last[copy]];
            if (!node.animation) node.animation = std::make_unique<Animation>();
            const auto model = std::ranges::find(node.animation->clips, like, &Clip::name);
            if (model != node.animation->clips.end()) clip.tracks = model->tracks;
            else if (!like.empty()) complain("no state \"" + like + "\"");
            node.animation->clips.push_back(clip);
            if (node.animation->clips.size() > 1) continue;
            handleOf(last[copy]).play(words[1]);   // an animator begins in its first state
            if (apart) node.animation->layers[0].time = clip.length * spread(int(copy) + 1, 3);
        }
    }

    // key PATH (at | turn | size | alpha) [steady] SECONDS:VALUE ...
    void key(const std::vector<std::string>& words) {
        if (words.size() < 4 || last.empty() || !nodes()[last[0]].animation) {
            return complain("a key needs a state, a path and its values");
        }
        Track track;
        if (words[2] == "at") track.what = Track::What::Position;
        else if (words[2] == "turn") track.what = Track::What::Turn;
        else if (words[2] == "size") track.what = Track::What::Scale;
        else if (words[2] == "alpha") track.what = Track::What::Alpha;
        else return complain("unknown key \"" + words[2] + "\"");
        track.steady = words[3] == "steady";
        for (std::size_t i = track.steady ? 4 : 3; i < words.size(); ++i) {
            const auto colon = words[i].find(':');
            if (colon == std::string::npos) return complain("a key is SECONDS:VALUE");
            track.keys.push_back({number(words[i].substr(0, colon)), vector(words[i].substr(colon + 1))});
        }
        if (track.keys.empty()) return complain("a key needs its values");
        std::ranges::sort(track.keys, {}, &Track::Key::time);
        for (const std::uint32_t owner : last) {
            track.node = words[1] == "." ? owner : nodeAt(words[1], owner);
            const Node& moved = nodes()[track.node];
            switch (track.what) {
            case Track::What::Position: track.rest = moved.position; break;
            case Track::What::Turn: track.rest = toEuler(moved.rotation); break;
            case Track::What::Scale: track.rest = moved.scale; break;
            case Track::What::Alpha: track.rest = glm::vec3(moved.look ? moved.look->color.a : 1); break;
            }
            nodes()[owner].animation->clips.back().tracks.push_back(track);
        }
    }

    bool read(std::uint32_t below) {
        std::ifstream in(file);
        if (!in) return false;
        std::string text;
        while (std::getline(in, text)) {
            ++line;
            damaged = false;
            const std::vector<std::string> words = split(text);
            if (words.empty()) continue;
            if (words[0] == "state") state(words);
            else if (words[0] == "key") key(words);
            else object(words, below);
        }
        return true;
    }
};

}  // namespace

bool loadSceneFile(const std::string& file, std::uint32_t below) { return Reader{file}.read(below); }

}  // namespace engine
