// Paths along markers, and the meshes that are built along them.
#include "engine/scene_build.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <fstream>
#include <glm/gtc/matrix_transform.hpp>
#include <map>
#include <sstream>
#include <tuple>

namespace engine {
namespace {

constexpr float stripPiece = 60, rowPiece = 80;   // metres of them that are drawn or skipped together

float chance(int of, int and_) {
    const double at = std::sin(of * 12.9898 + and_ * 78.233) * 43758.5453;
    return float(at - std::floor(at));
}

std::pair<float, float> stretchOf(const Path& path, Span span) {
    const float length = path.length(), first = path.points.empty() ? 0 : path.points.front().along;
    const float begin = span.from < 0 ? span.from + length : span.from == 0 ? first : span.from;
    return {std::clamp(begin, first, length), std::clamp(span.to <= 0 ? span.to + length : span.to, first, length)};
}

void put(std::uint8_t (&paint)[4], const glm::vec3& color, float alpha = 1) {
    for (int part = 0; part < 3; ++part) paint[part] = std::uint8_t(std::clamp(color[part], 0.0f, 1.0f) * 255 + 0.5f);
    paint[3] = std::uint8_t(std::clamp(alpha, 0.0f, 1.0f) * 255 + 0.5f);
}

std::uint32_t addPiece(std::uint32_t below, std::shared_ptr<Mesh> mesh) {
    mesh->finish();
    const std::uint32_t node = addNode("piece", below);
    nodes()[node].look = std::make_unique<Look>();
    nodes()[node].look->mesh = std::move(mesh);
    return node;
}

// A blade or clod: at its foot it has the ground's colour, so that it seems to grow out of it.
void addTufts(Mesh& mesh, const Path::Point (&ends)[2], const Profile (&sides)[2], const glm::vec3& ground, float each,
              int seed) {
    const float area = glm::distance(ends[0].at, ends[1].at) * std::fabs(sides[1].out - sides[0].out);
    const int count = int(area * each + chance(seed, 9));
    for (int i = 0; i < count; ++i) {
        const auto pick = [&](int what) { return chance(seed * 977 + i, what); };
        const Path::Point& a = ends[0];
        const glm::vec3 at = glm::mix(a.at, ends[1].at, pick(1)) + a.out * glm::mix(sides[0].out, sides[1].out, pick(2)) +
                             glm::vec3(0, sides[0].up + 0.01f, 0);
        const float yaw = pick(3) * 6.2832f, wide = 0.1f + 0.14f * pick(4), high = 0.05f + 0.1f * pick(5);
        const glm::vec3 side(std::cos(yaw) * wide, 0, std::sin(yaw) * wide);
        const glm::vec3 tip = pick(6) < 0.6f ? ground * 1.22f + glm::vec3(0.05f) : ground * 0.78f;
        const auto first = std::uint32_t(mesh.vertices.size());
        for (const auto& [place, color] :
             {std::pair(at - side, ground), {at + side, ground}, {at + side * 0.4f + glm::vec3(0, high, 0), tip}}) {
            mesh.vertices.push_back({place, {0, 1, 0}, {}});
            put(mesh.vertices.back().paint, color);
        }
        mesh.indices.insert(mesh.indices.end(), {first, first + 1, first + 2});
    }
}

// Closes the end of what isn't flat with its cross-section, in the colour of its picture's lower edge.
void closeEnd(Mesh& mesh, const Path::Point& end, const glm::vec3& ahead, const Strip& strip) {
    const auto [low, high] = std::ranges::minmax(strip.profile, {}, &Profile::up);
    if (strip.profile.size() < 3 || high.up - low.up < 0.1f) return;
    const auto first = std::uint32_t(mesh.vertices.size());
    for (const Profile& corner : strip.profile) {
        mesh.vertices.push_back({end.at + end.out * corner.out + glm::vec3(0, corner.up, 0), ahead, {0, -0.05f}});
        put(mesh.vertices.back().paint, strip.color);
    }
    for (std::uint32_t i = first + 2; i < mesh.vertices.size(); ++i) mesh.triangle(first, i - 1, i);
}

// One of the shapes that a model is made of.
struct Part {
    glm::mat4 place;                            // within the model
    glm::mat3 facing;                           // turns its normals with it
    std::shared_ptr<Mesh> mesh;
    Look look;
};

std::vector<Part> partsOf(std::uint32_t model) {
    std::vector<Part> parts;
    const auto gather = [&](const auto& self, std::uint32_t index, const glm::mat4& above) -> void {
        const Node& node = nodes()[index];
        const glm::mat4 place = index == model ? above : above * localMatrix(node);
        if (node.look && node.look->mesh)
            parts.push_back({place, glm::transpose(glm::inverse(glm::mat3(place))), node.look->mesh, *node.look});
        for (const std::uint32_t child : node.children) self(self, child, place);
    };
    gather(gather, model, glm::mat4(1));
    return parts;
}

// What stands at one place of a row.
struct Thing {
    glm::mat4 place;
    glm::mat3 turned;                           // turns its normals with it
    glm::vec3 tint;
};

bool isSoft(const Look& look) { return look.soft || look.color.a < 1; }

// Adds the part where the thing has it, in its own shape or a coarser one. `visitor` is the one whom a visitor's card shows.
void addShape(Mesh& to, const Mesh& shape, const Part& part, const Thing& thing, float visitor) {
    const Look& look = part.look;
    const glm::mat4 whole = thing.place * part.place;
    const glm::vec3 color(look.color.r, look.color.g, look.color.b), tint = isSoft(look) ? glm::vec3(1) : thing.tint;
    const auto first = std::uint32_t(to.vertices.size());
    to.closed = shape.closed && (to.closed || first == 0) && glm::determinant(whole) > 0;
    for (Vertex vertex : shape.vertices) {
        // A visitor's card needs no light; it is told the way to its other side and down.
        const glm::vec3 toOther(whole[0] * -2.0f * vertex.position.x - whole[1]);
        const bool lit = look.lit && glm::dot(vertex.normal, vertex.normal) > 0;
        vertex.position = glm::vec3(whole * glm::vec4(vertex.position, 1));
        vertex.normal = look.moves == Moves::Cheering ? toOther
                        : lit                         ? glm::normalize(thing.turned * (part.facing * vertex.normal))
                                                      : glm::vec3(0);
        const glm::vec3 own(vertex.paint[0], vertex.paint[1], vertex.paint[2]);
        vertex.uv = glm::vec2(look.piece.x, look.piece.y) + vertex.uv * glm::vec2(look.piece.z, look.piece.w) +
                    glm::vec2(2 * visitor, 0);
        put(vertex.paint, color * own / 255.0f * tint, look.color.a * float(vertex.paint[3]) / 255);
        to.vertices.push_back(vertex);
    }
    for (const std::uint32_t index : shape.indices) to.indices.push_back(first + index);
}

// Puts the things of a row together. A piece holds one mesh for each picture; the farther away, the fewer sides it has.
class RowPieces {
public:
    RowPieces(std::uint32_t below, int seed) : below(below), seed(seed) {}
    void add(const Thing& thing, const std::vector<Part>& model);
    void finish();                              // the piece; the next thing begins another

private:
    struct Group {
        Look look;
        float largest = 0;                      // of what has sides to lose
        std::shared_ptr<Mesh> levels[3] = {std::make_shared<Mesh>(), std::make_shared<Mesh>(), std::make_shared<Mesh>()};
    };
    std::map<std::tuple<Texture::Data*, bool, Moves>, Group> groups;
    std::uint32_t below;
    int seed, visitors = 0;
};

void RowPieces::add(const Thing& thing, const std::vector<Part>& model) {
    for (const Part& part : model) {
        const bool soft = isSoft(part.look);
        Group& group = groups[{part.look.textures[0].data, soft, part.look.moves}];
        group.look = part.look;
        group.look.soft = soft;
        group.look.lit = !soft;
        group.look.piece = {0, 0, 1, 1};
        const float visitor = part.look.moves == Moves::Cheering ? std::floor(1000 * chance(++visitors, seed)) : 0;
        const glm::mat4 whole = thing.place * part.place;
        std::array<float, 3> sizes{glm::length(whole[0]), glm::length(whole[1]), glm::length(whole[2])};
        std::ranges::sort(sizes);
        if (part.mesh->coarser) group.largest = std::max(group.largest, sizes[2] / 2);
        // What stands in a row is never seen from as near as a thing of its own: not even its first level has all sides.
        const Mesh* shape = part.mesh->coarser ? part.mesh->coarser.get() : part.mesh.get();
        for (const std::shared_ptr<Mesh>& level : group.levels) {
            if (level != group.levels[0] && sizes[1] < 0.1f) continue;      // from afar nobody sees a thin leg or pole
            addShape(*level, *shape, part, thing, visitor);
            if (shape->coarser) shape = shape->coarser.get();
        }
    }
}

void RowPieces::finish() {
    constexpr float coarserBelow[] = {24, 9, 0};    // pixels that a metre of a tree shows as; of what is smaller, more
    constexpr float tree = 3;                       // metres from its middle
    for (auto& [key, group] : groups) {
        for (int i = 2; i >= 0; --i) {
            group.levels[i]->finish();
            const float sooner = group.largest > 0 ? std::max(tree / group.largest, 1.0f) : 1;
            group.levels[i]->coarserBelow = group.levels[i]->radius * coarserBelow[i] * sooner;
            if (i < 2) group.levels[i]->coarser = group.levels[i + 1];
        }
        group.look.mesh = group.levels[0];
        group.look.color = {};
        *nodes()[addPiece(below, group.levels[0])].look = group.look;
    }
    groups.clear();
}

}  // namespace

void Path::add(glm::vec3 at, glm::vec3 out) {
    const float step = points.empty() ? 0 : glm::distance(points.back().at, at);
    if (!points.empty() && step < 0.01f) return;
    points.push_back({at, out, length() + step});
}

Path::Point Path::pointAt(float along) const {
    if (points.empty()) return {{}, {0, 0, 1}, 0};
    const auto next = std::ranges::upper_bound(points, along, {}, &Point::along);
    if (next == points.begin()) return points.front();
    if (next == points.end()) return points.back();
    const Point &a = *(next - 1), &b = *next;
    const float part = (along - a.along) / (b.along - a.along);
    return {glm::mix(a.at, b.at, part), glm::normalize(glm::mix(a.out, b.out, part)), along};
}

Path Path::part(Span span) const {
    const auto [begin, end] = stretchOf(*this, span);
    Path part;
    part.points.push_back(pointAt(begin));
    for (const Point& point : points) {
        if (point.along > begin && point.along < end) part.points.push_back(point);
    }
    part.points.push_back(pointAt(end));
    return part;
}

bool Clearing::reaches(const glm::vec3& place, float room) const {
    // It lies beside the path's nearest point, or ahead of one of its ends.
    float nearest = 1e18f, ahead = 0, side = 0;
    for (std::size_t i = 0; i + 1 < path.points.size(); ++i) {
        const Path::Point &a = path.points[i], &b = path.points[i + 1];
        const glm::vec2 way(b.at.x - a.at.x, b.at.z - a.at.z), off(place.x - a.at.x, place.z - a.at.z);
        const float length = std::max(glm::length(way), 0.001f), along = glm::dot(off, way) / length;
        const float on = std::clamp(along, 0.0f, length);
        const glm::vec2 left = off - way * (on / length);
        if (glm::dot(left, left) >= nearest) continue;
        nearest = glm::dot(left, left);
        const bool end = (i == 0 && along < 0) || (i + 2 == path.points.size() && along > length);
        ahead = end ? std::fabs(along - on) : 0;
        side = glm::dot(left, glm::vec2(a.out.x + b.out.x, a.out.z + b.out.z));
    }
    const float out = std::copysign(std::sqrt(std::max(nearest - ahead * ahead, 0.0f)), side);
    return ahead < room && out > from - room && out < to + room;
}

std::vector<Marker> readMarkers(const std::string& file, std::string_view scene) {
    std::vector<Marker> markers;
    std::ifstream in(file);
    for (std::string line; std::getline(in, line);) {
        std::istringstream fields(line);
        std::string name;
        Marker marker;
        if (fields >> name >> marker.kind >> marker.number >> marker.at.x >> marker.at.z >> marker.yaw && name == scene) {
            markers.push_back(marker);
        }
    }
    return markers;
}

Path pathBy(const std::vector<Marker>& markers, const std::vector<std::string>& stops, bool mirrored) {
    const auto find = [&](bool center, int number) {
        const auto found = std::ranges::find_if(markers, [&](const Marker& marker) {
            return marker.number == number && marker.kind.ends_with("Center") == center;
        });
        return found == markers.end() ? nullptr : &*found;
    };
    Path path;
    const bool overturned =
        mirrored && std::ranges::none_of(stops, [](const std::string& stop) { return stop.find(',') != stop.npos; });
    const auto add = [&](glm::vec3 at, glm::vec3 out) {
        if (overturned) at.z = -at.z, out.z = -out.z;
        path.add(at, out);
    };
    Marker last;
    glm::vec3 end{0}, out{0};
    for (std::size_t i = 0; i < stops.size(); ++i) {
        const std::string& stop = stops[i];
        const auto around = stop.find('@'), comma = stop.find(',');
        Marker next;
        if (comma != stop.npos) {
            next.at = {float(std::atof(stop.c_str())), 0, float(std::atof(stop.c_str() + comma + 1))};
            if (i) last.yaw = glm::degrees(std::atan2(last.at.z - next.at.z, next.at.x - last.at.x));
        } else {
            const Marker* const found = find(false, std::atoi(stop.c_str()));
            if (!found) return {};
            next = *found;
        }
        if (i) {
            out = fromEuler({0, last.yaw, 0}) * glm::vec3(0, 0, 1);
            if (around == stop.npos) {
                // A runner follows the direction of the marker where the straight begins.
                end = last.at + fromEuler({0, last.yaw, 0}) * glm::vec3(glm::distance(last.at, next.at), 0, 0);
                const int steps = std::max(int(glm::distance(last.at, next.at) / 20), 1);
                for (int step = 0; step < steps; ++step) add(glm::mix(last.at, end, float(step) / float(steps)), out);
            } else {
                const Marker* const center = find(true, std::atoi(stop.c_str() + around + 1));
                if (!center) return {};
                float turn = std::fmod(next.yaw - last.yaw, 360.0f);
                if (turn <= 0) turn += 360;
                const float length = glm::distance(last.at, center->at) * glm::radians(turn);
                const int steps = std::clamp(int(std::max(turn / 4, length / 12)), 1, 90);
                const auto slash = stop.find('/', around);
                const float shift = slash == stop.npos ? 0 : float(std::atof(stop.c_str() + slash + 1));
                const glm::vec3 begin = out;
                for (int step = 0; step <= steps; ++step) {
                    const glm::quat swing = fromEuler({0, turn * float(step) / float(steps), 0});
                    end = center->at + swing * (last.at - center->at + begin * shift);
                    out = swing * begin;
                    if (step < steps) add(end, out);
                }
            }
        }
        last = next;
    }
    add(end, out);
    return path;
}

void buildStrip(std::uint32_t below, const Path& path, Span span, const Strip& strip, const Texture& picture) {
    const auto [begin, end] = stretchOf(path, span);
    // Every point of the path, and every place where the colour changes.
    std::vector<float> cuts{begin, end};
    for (const Path::Point& point : path.points) {
        if (point.along > begin && point.along < end) cuts.push_back(point.along);
    }
    const bool mown = strip.other.r >= 0 && strip.stretch > 0.5f;
    for (float at = std::ceil(begin / strip.stretch) * strip.stretch; mown && at < end; at += strip.stretch) cuts.push_back(at);
    std::ranges::sort(cuts);
    std::shared_ptr<Mesh> mesh;
    float pieceEnd = 0;
    std::vector<std::pair<std::size_t, int>> stretches;    // of the piece: where tufts go
    const auto finish = [&] {
        if (!mesh || mesh->vertices.empty()) return;
        if (strip.tufts > 0) {
            const std::shared_ptr<Mesh> plain = mesh;
            plain->finish();
            mesh = std::make_shared<Mesh>();
            mesh->vertices = plain->vertices;
            mesh->indices = plain->indices;
            for (const auto& [cut, other] : stretches) {
                const Path::Point ends[] = {path.pointAt(cuts[cut]), path.pointAt(cuts[cut + 1])};
                for (std::size_t face = 0; face + 1 < strip.profile.size(); ++face) {
                    addTufts(*mesh, ends, {strip.profile[face], strip.profile[face + 1]}, other ? strip.other : strip.color,
                             strip.tufts, int(cut));
                }
            }
            stretches.clear();
            mesh->coarser = plain;
            mesh->coarserBelow = plain->radius * 42;       // a tuft is four pixels high
        }
        Look& look = *nodes()[addPiece(below, std::move(mesh))].look;
        look.textures[0] = picture;
        look.repeats = true;
    };
    for (std::size_t i = 0; i + 1 < cuts.size(); ++i) {
        if (cuts[i + 1] - cuts[i] < 0.01f) continue;
        if (!mesh || cuts[i] >= pieceEnd) {
            finish();
            mesh = std::make_shared<Mesh>();
            pieceEnd = cuts[i] + stripPiece;
        }
        const Path::Point ends[] = {path.pointAt(cuts[i]), path.pointAt(cuts[i + 1])};
        const glm::vec3 ahead = glm::normalize(ends[1].at - ends[0].at);
        if (cuts[i] == begin) closeEnd(*mesh, ends[0], -ahead, strip);
        if (cuts[i + 1] == end) closeEnd(*mesh, ends[1], ahead, strip);
        const bool second = mown && int((cuts[i] + cuts[i + 1]) / 2 / strip.stretch) % 2;
        stretches.emplace_back(i, second);
        // Words on it run to the right for who stands outside.
        const float way = glm::cross(ends[1].at - ends[0].at, ends[0].out).y < 0 ? -1 : 1;
        float across = 0;
        for (std::size_t face = 0; face + 1 < strip.profile.size(); ++face) {
            const Profile sides[] = {strip.profile[face], strip.profile[face + 1]};
            const float over = sides[1].out - sides[0].out, rise = sides[1].up - sides[0].up, width = std::hypot(over, rise);
            // What rises toward the outer side faces inward, and so does what stands upright. A board alone has two sides, which
            // are lit alike.
            const bool board = strip.profile.size() == 2 && over == 0;
            const auto first = std::uint32_t(mesh->vertices.size());
            for (const Path::Point& point : ends) {
                const glm::vec3 slope = point.out * (over < 0 ? rise : -rise) +
                                        glm::vec3(0, std::fabs(over) + 0.7f * std::fabs(rise) + 1e-6f, 0);   // the sky's light
                const glm::vec3 normal = board ? glm::vec3(0) : glm::normalize(slope);
                for (int side = 0; side < 2; ++side) {
                    Vertex vertex{point.at + point.out * sides[side].out + glm::vec3(0, sides[side].up, 0), normal, {}};
                    if (strip.tile.x > 0)
                        vertex.uv = {way * point.along / strip.tile.x, -(across + (side ? width : 0)) / strip.tile.y};
                    put(vertex.paint, second != (mown && face % 2) ? strip.other : strip.color);
                    mesh->vertices.push_back(vertex);
                }
            }
            across += width;
            mesh->triangle(first, first + 2, first + 3);
            mesh->triangle(first, first + 3, first + 1);
        }
    }
    finish();
}

void buildRow(std::uint32_t below, const Path& path, Span span, const Row& row, std::span<const Clearing> clearings) {
    if (row.models.empty() || row.every <= 0) return;
    std::vector<std::vector<Part>> models;
    for (const std::uint32_t model : row.models) models.push_back(partsOf(model));

    const auto [begin, end] = stretchOf(path, span);
    const bool even = row.even && end > begin;
    const float every = even ? (end - begin) / std::max(std::round((end - begin) / row.every), 1.0f) : row.every;
    const float last = even ? end + every / 2 : end;    // the last one stands there, however the sum is rounded
    RowPieces pieces(below, row.seed);
    float pieceEnd = begin + rowPiece;
    int number = 0;
    for (float along = begin; along <= last; along += every, ++number) {
        if (along >= pieceEnd) {
            pieces.finish();
            pieceEnd = along + rowPiece;
        }
        const auto pick = [&](int what, float low, float high) {
            return low + (high - low) * chance(number + row.seed * 1000, what);
        };
        const float loose = row.farthest > row.nearest ? row.every * 0.4f : 0;
        const Path::Point point = path.pointAt(along + pick(1, -loose, loose));
        const float yaw = std::atan2(point.out.x, point.out.z) + glm::radians(row.anyTurn ? pick(2, 0, 360) : row.turn);
        const glm::vec3 at = point.at + point.out * pick(3, row.nearest, row.farthest) + glm::vec3(0, row.up, 0);
        if (row.room > 0 && std::ranges::any_of(clearings, [&](const Clearing& c) { return c.reaches(at, row.room); })) continue;
        glm::mat4 place = glm::translate(glm::mat4(1), at);
        place = glm::scale(glm::rotate(place, yaw, {0, 1, 0}), glm::vec3(pick(4, row.smallest, row.largest)));
        const glm::mat3 turned = glm::mat3(glm::rotate(glm::mat4(1), yaw, {0, 1, 0}));
        const float bright = 1 + pick(5, -row.shades, row.shades), warm = pick(6, -row.shades, row.shades);
        const glm::vec3 tint(bright + warm, bright, bright - warm / 2);
        pieces.add({place, turned, tint}, models[std::size_t(number) % models.size()]);
    }
    pieces.finish();
}

}  // namespace engine
