// Scene files: one object a line, its path first, then what it is. See assets/scenes/README.md for the words.
#include "engine/app.h"
#include "engine/log.h"
#include "engine/scene_bodies.h"
#include "engine/scene_build.h"
#include "engine/scene_graph.h"
#include "engine/scene_render.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <functional>
#include <glm/gtc/matrix_transform.hpp>
#include <map>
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

// What the lines of one scene share, whatever part they stand in.
struct Shared {
    std::vector<Marker> markers;
    bool mirrored = false;
    std::map<std::string, Path, std::less<>> paths;
    std::vector<Clearing> clearings;
    std::map<std::string, std::shared_ptr<Mesh>, std::less<>> shapes;
    std::map<std::string, std::string, std::less<>> values;    // for "$NAME"
};

// The parts of a list between the marks.
template <class Take>
void forEach(std::string_view list, char mark, Take&& take) {
    while (!list.empty()) {
        const auto end = std::min(list.find(mark), list.size());
        take(list.substr(0, end));
        list.remove_prefix(std::min(end + 1, list.size()));
    }
}

struct Reader {
    std::string file;
    Shared& shared;
    int line = 0;
    const Reader* user = nullptr;    // the file that uses this part
    std::vector<std::uint32_t> last{};   // the last line's object or objects, which states belong to
    bool damaged = false;            // the current line; it is reported once

    void complain(std::string_view what) {
        if (std::exchange(damaged, true)) return;
        mistake("scene: " + std::string(what) + " in", file + ":" + std::to_string(line));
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
            const auto own = shared.shapes.find(value);
            look(node).mesh = own == shared.shapes.end() ? shape(value) : own->second;
            if (!node.look->mesh) complain("no such mesh \"" + std::string(value) + "\"");
            node.look->lit = value != "card" && value != "spot";
            node.look->soft = value == "spot";
        }
        else if (name == "unlit") look(node).lit = false;
        else if (name == "waving") look(node).moves = Moves::Waving;
        else if (name == "cheering") look(node).moves = Moves::Cheering;
        else if (name == "color") look(node).color = color(value);
        else if (name == "texture") {
            look(node).textures[0] = loadTexture(value);
            if (!node.look->textures[0]) complain("no such picture \"" + std::string(value) + "\"");
        }
        else if (name == "piece") {
            const Color part = color(value);
            look(node).piece = {part.r, part.g, part.b, part.a};
        }
        else if (name == "tile") {
            const std::vector<float> times = numbers(value);
            if (times.size() != 2) return complain("not two numbers");
            look(node).piece = {0, 0, times[0], times[1]};
            node.look->repeats = true;
        }
        else if (name == "does") attach(index, value);
        else if (name == "of") {
            std::uint32_t* to = look(node).of;
            forEach(value, ',', [&](std::string_view path) {
                Object owner;
                for (std::uint32_t up = node.parent; up && !owner; up = nodes()[up].parent) owner = handleOf(up).child(path);
                if (!owner || to == std::end(node.look->of)) return complain("no such object \"" + std::string(path) + "\"");
                *to++ = owner.index;
            });
        }
        else if (name == "rim") look(node).rim = std::max(number(value), 0.0f);
        else if (name == "text") look(node).text = value;
        else if (name == "camera") camera(node);
        else if (name == "main") camera(node).main = true;
        else if (name == "off") camera(node).enabled = false;
        else if (name == "fov") camera(node).fieldOfView = std::clamp(number(value), 1.0f, 179.0f);
        else if (name == "whole") camera(node).whole = true;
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

    // does="NAME FIELD=VALUE ..."
    void attach(std::uint32_t index, std::string_view what) {
        const std::vector<std::string> words = split(std::string(what));
        std::unique_ptr<Effect> effect = words.empty() ? nullptr : makeEffect(words[0]);
        if (!effect) return complain("no such behaviour \"" + std::string(what) + "\"");
        for (std::size_t i = 1; i < words.size(); ++i) {
            const auto equals = words[i].find('=');
            if (equals == std::string::npos || !effect->set(words[i].substr(0, equals), number(words[i].substr(equals + 1))))
                complain("unknown field \"" + words[i] + "\"");
        }
        addEffect(handleOf(index), std::move(effect));
    }

    // use=PART, or use="PART NAME=VALUE ..." to set what its lines ask for. What is set for a part ends with it.
    void use(std::string_view words, std::uint32_t below) {
        const std::vector<std::string> list = split(std::string(words));
        if (list.empty()) return complain("use which part?");
        const std::string& part = list[0];
        Reader reader{assetFolder() + "/scenes/parts/" + part + ".txt", shared};
        reader.user = this;
        bool within = false;             // itself
        for (const Reader* up = this; up; up = up->user) within = within || up->file == reader.file;
        if (within || part.find("..") != std::string::npos) return complain("can't use this part");
        const auto outside = shared.values;
        for (std::size_t i = 1; i < list.size(); ++i) {
            const auto equals = std::min(list[i].find('='), list[i].size());
            shared.values[list[i].substr(0, equals)] = list[i].substr(std::min(equals + 1, list[i].size()));
        }
        if (!reader.read(below)) complain("no such part \"" + part + "\"");
        shared.values = outside;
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
                if (const auto mark = word.find('#'); count && mark != std::string::npos)
                    word.replace(mark, 1, std::to_string(copy));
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

    // shape NAME rings=UP,WIDE[,DEEP[,FORWARD]];... [sides=] [hem=DEGREES,UP;...] [folds=COUNT,DEPTH] [flat]
    //       [patch=X,UP,WIDTH,HEIGHT,LIFT[,TILT]] [mirrored]
    void body(const std::vector<std::string>& words) {
        // Every user of a part reads it again: the same words mean the same mesh.
        static std::map<std::vector<std::string>, std::shared_ptr<Mesh>> made;
        if (words.size() < 3) return complain("a shape needs a name and its rings");
        std::shared_ptr<Mesh>& mesh = made[words];
        if (!mesh) {
            Body body;
            bool mirrored = false;
            const auto list = [&](std::string_view value, auto&& take) {
                forEach(value, ';', [&](std::string_view part) {
                    std::vector<float> point = numbers(part);
                    if (point.size() < 2) return complain("not enough numbers");
                    take(point);
                });
            };
            fields(words, 2,
                   {{"rings", [&](std::string_view value) {
                         list(value, [&](const std::vector<float>& r) {
                             body.rings.push_back({r[0], r[1], r.size() > 2 ? r[2] : r[1], r.size() > 3 ? r[3] : 0});
                         });
                     }},
                    {"sides", [&](std::string_view value) { body.sides = whole(value, 3, 64); }},
                    {"hem", [&](std::string_view value) {
                         list(value, [&](const std::vector<float>& point) { body.hem.emplace_back(point[0], point[1]); });
                     }},
                    {"folds", [&](std::string_view value) {
                         list(value, [&](const std::vector<float>& fold) { body.folds = int(fold[0]), body.foldDepth = fold[1]; });
                     }},
                    {"patch", [&](std::string_view value) {
                         const std::vector<float> part = numbers(value);
                         if (part.size() < 5) return complain("not five numbers");
                         body.patch = {part[0], part[1], part[2], part[3], part[4], part.size() > 5 ? part[5] : 0};
                     }},
                    {"flat", [&](std::string_view) { body.flat = true; }},
                    {"mirrored", [&](std::string_view) { mirrored = true; }}});
            if (mirrored) {
                std::ranges::reverse(body.hem);
                for (glm::vec2& point : body.hem) point.x = -point.x;
                body.patch.x = -body.patch.x, body.patch.tilt = -body.patch.tilt;
            }
            mesh = makeBody(body);
        }
        if (mesh) shared.shapes[words[1]] = mesh;
        else complain("a shape needs two rings");
    }

    // markers FILE [mirrored]
    void markers(const std::vector<std::string>& words) {
        shared.markers = words.size() < 2 || words[1].find("..") != std::string::npos
                             ? std::vector<Marker>()
                             : readMarkers(assetFolder() + "/scenes/" + words[1], std::filesystem::path(file).stem().string());
        if (shared.markers.empty()) complain("no markers of this scene");
        shared.mirrored = words.size() > 2 && words[2] == "mirrored";
    }

    // path NAME STOP ... [before=METRES] [rise=METRES:HEIGHT;...]
    void path(const std::vector<std::string>& words) {
        if (words.size() < 3) return complain("a path needs a name and its markers");
        std::vector<std::string> stops(words.begin() + 2, words.end());
        std::vector<glm::vec2> rise;
        if (stops.back().starts_with("rise=")) {
            forEach(std::string_view(stops.back()).substr(5), ';', [&](std::string_view point) {
                const auto colon = std::min(point.find(':'), point.size());
                rise.emplace_back(number(point.substr(0, colon)), number(point.substr(std::min(colon + 1, point.size()))));
            });
            stops.pop_back();
        }
        float before = 0;                // a straight that leads to the first marker
        if (!stops.empty() && stops.back().starts_with("before=")) {
            before = number(std::string_view(stops.back()).substr(7));
            stops.pop_back();
        }
        Path made = pathBy(shared.markers, stops, shared.mirrored);
        if (made.points.size() < 2) return complain("no such markers");
        if (before > 0) {
            Path::Point first = made.points[0];
            first.at += glm::normalize(first.at - made.points[1].at) * before;
            first.along = -before;
            made.points.insert(made.points.begin(), first);
        }
        for (Path::Point& point : made.points) {
            const auto next = std::ranges::upper_bound(rise, point.along, {}, &glm::vec2::x);
            if (rise.empty()) continue;
            if (next == rise.begin() || next == rise.end()) point.at.y = next == rise.end() ? rise.back().y : next->y;
            else point.at.y = glm::mix((next - 1)->y, next->y, (point.along - (next - 1)->x) / (next->x - (next - 1)->x));
        }
        shared.paths[words[1]] = std::move(made);
    }

    using Field = std::pair<std::string_view, std::function<void(std::string_view)>>;
    void fields(const std::vector<std::string>& words, std::size_t from, const std::vector<Field>& known) {
        for (std::size_t i = from; i < words.size(); ++i) {
            const std::string_view word = words[i];
            const auto equals = std::min(word.find('='), word.size());
            const auto field = std::ranges::find(known, word.substr(0, equals), &Field::first);
            if (field == known.end()) complain("unknown word \"" + words[i] + "\"");
            else field->second(word.substr(std::min(equals + 1, word.size())));
        }
    }
    Field setNumber(std::string_view name, float& to) {
        return {name, [this, &to](std::string_view value) { to = number(value); }};
    }
    Field setVector(std::string_view name, glm::vec3& to) {
        return {name, [this, &to](std::string_view value) { to = vector(value); }};
    }
    Field setPair(std::string_view name, float& first, float& second) {
        return {name, [this, &first, &second](std::string_view value) {
            const std::vector<float> both = numbers(value);
            first = both.front(), second = both.back();
        }};
    }

    // sky NAME top= edge= haze=FROM,TO,MOST sun= shade= from=YAW,HEIGHT
    void sky(const std::vector<std::string>& words) {
        if (words.size() < 2) return complain("a sky needs the name of its weather");
        Sky sky;
        sky.name = words[1];
        glm::vec3 haze(sky.clear, sky.gone, sky.most);
        float yaw = -34, height = 50;
        fields(words, 2,
               {setVector("top", sky.top), setVector("edge", sky.edge), setVector("haze", haze), setVector("sun", sky.sun),
                setVector("shade", sky.shade), setPair("from", yaw, height)});
        sky.clear = haze.x, sky.gone = haze.y, sky.most = haze.z;
        sky.toSun = fromEuler({-height, yaw, 0}) * glm::vec3(0, 0, 1);
        skies().push_back(sky);
    }

    const Path* pathOf(const std::vector<std::string>& words, std::size_t word = 2) {
        const auto path = words.size() <= word ? shared.paths.end() : shared.paths.find(words[word]);
        if (path != shared.paths.end()) return &path->second;
        complain("it needs a path");
        return nullptr;
    }

    // "0,90;120,-30": stretches of a path.
    Field setSpans(std::vector<Span>& to) {
        return {"span", [this, &to](std::string_view value) {
            to.clear();
            forEach(value, ';', [&](std::string_view span) {
                const std::vector<float> both = numbers(span);
                to.push_back({both.front(), both.size() > 1 ? both[1] : 0});
            });
        }};
    }
    Field setModels(std::string_view name, std::vector<std::uint32_t>& to) {
        return {name, [this, &to](std::string_view value) {
            forEach(value, ',', [&](std::string_view path) {
                const Object model = findObject(path);
                if (model) to.push_back(model.index);
                else complain("no such object \"" + std::string(path) + "\"");
            });
        }};
    }

    // strip OBJECT PATH profile=OUT,UP;... [shift=OUT] [span=FROM,TO;...] [color=] [mown=r,g,b] [stretch=] [tufts=]
    //       [texture= tile=ALONG,ACROSS] [posts=MODEL every=]
    void strip(const std::vector<std::string>& words, std::uint32_t below) {
        const Path* const path = pathOf(words);
        if (!path) return;
        Strip strip;
        Texture picture;
        std::vector<Span> spans{{}};
        Row posts;
        posts.every = 5, posts.even = true;
        float shift = 0;
        const Field profile{"profile", [&](std::string_view value) {
            forEach(value, ';', [&](std::string_view corner) {
                const std::vector<float> point = numbers(corner);
                strip.profile.push_back({point.front(), point.size() > 1 ? point[1] : 0});
            });
        }};
        const Field texture{"texture", [&](std::string_view value) {
            if (!(picture = loadTexture(value))) complain("no such picture \"" + std::string(value) + "\"");
        }};
        fields(words, 3, {profile, texture, setSpans(spans), setModels("posts", posts.models), setNumber("every", posts.every),
                          setNumber("shift", shift), setVector("color", strip.color), setVector("mown", strip.other),
                          setNumber("stretch", strip.stretch), setNumber("tufts", strip.tufts),
                          setPair("tile", strip.tile.x, strip.tile.y)});
        if (strip.tile.x <= 0 || strip.tile.y <= 0) picture = {};
        if (posts.every < 0.5f) return complain("too close together");
        strip.tufts = std::clamp(strip.tufts, 0.0f, 5.0f);
        for (Profile& point : strip.profile) point.out += shift;
        posts.nearest = posts.farthest = shift;
        const std::uint32_t owner = nodeAt(words[1], below);
        for (const Span& span : spans) {
            buildStrip(owner, *path, span, strip, picture);
            buildRow(owner, *path, span, posts);
        }
    }

    // clear PATH out=FROM,TO [span=FROM,TO;...]
    void clear(const std::vector<std::string>& words) {
        const Path* const path = pathOf(words, 1);
        if (!path) return;
        float from = 0, to = 0;
        std::vector<Span> spans{{}};
        fields(words, 2, {setPair("out", from, to), setSpans(spans)});
        for (const Span& span : spans) shared.clearings.push_back({path->part(span), from, to});
    }

    // row OBJECT PATH of=MODEL,... every= [span=FROM,TO;...] [out=FROM,TO] [size=FROM,TO] [up=] [turn=DEGREES|any] [shades=]
    //     [seed=] [room=]
    void row(const std::vector<std::string>& words, std::uint32_t below) {
        const Path* const path = pathOf(words);
        if (!path) return;
        Row row;
        std::vector<Span> spans{{}};
        float seed = 0;
        fields(words, 3, {setModels("of", row.models), setSpans(spans),
                          {"turn", [&](std::string_view value) {
                               row.anyTurn = value == "any";
                               if (!row.anyTurn) row.turn = number(value);
                           }},
                          setPair("out", row.nearest, row.farthest), setNumber("every", row.every),
                          setPair("size", row.smallest, row.largest), setNumber("up", row.up), setNumber("shades", row.shades),
                          setNumber("seed", seed), setNumber("room", row.room)});
        if (row.every < 0.5f) return complain("too close together");
        row.seed = int(std::clamp(seed, 0.0f, 1000.0f));
        const std::uint32_t owner = nodeAt(words[1], below);
        for (const Span& span : spans) buildRow(owner, *path, span, row, shared.clearings);
    }

    // "$NAME" is what "set NAME VALUE" has given it.
    std::string filled(std::string text) {
        for (auto at = text.find('$'); at != std::string::npos && text.size() < 10'000; at = text.find('$', at)) {
            const auto isName = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9'); };
            const auto end =
                std::size_t(std::find_if_not(text.begin() + std::ptrdiff_t(at) + 1, text.end(), isName) - text.begin());
            const auto value = shared.values.find(std::string_view(text).substr(at + 1, end - at - 1));
            if (value == shared.values.end()) {
                complain("nothing is set for " + text.substr(at, end - at));
                text.erase(at, end - at);
            } else {
                text.replace(at, end - at, value->second);
                at += value->second.size();
            }
        }
        return text;
    }

    bool read(std::uint32_t below) {
        std::ifstream in(file);
        if (!in) return false;
        std::string text;
        while (std::getline(in, text)) {
            ++line;
            damaged = false;
            std::vector<std::string> words = split(text);
            if (words.empty()) continue;
            for (std::string& word : words) word = filled(std::move(word));
            if (words[0] == "state") state(words);
            else if (words[0] == "key") key(words);
            else if (words[0] == "set" && words.size() == 3) shared.values[words[1]] = words[2];
            else if (words[0] == "shape") body(words);
            else if (words[0] == "markers") markers(words);
            else if (words[0] == "path") path(words);
            else if (words[0] == "sky") sky(words);
            else if (words[0] == "strip") strip(words, below);
            else if (words[0] == "clear") clear(words);
            else if (words[0] == "row") row(words, below);
            else object(words, below);
        }
        return true;
    }
};

}  // namespace

bool loadSceneFile(const std::string& file, std::uint32_t below) {
    Shared shared;
    return Reader{file, shared}.read(below);
}

}  // namespace engine
