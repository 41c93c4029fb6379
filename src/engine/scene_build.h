// What scene files build along a path: strips (turf, rails, walls) and rows of things (trees, posts, lamps), in pieces that
// can be skipped while they are out of sight.
#pragma once
#include "engine/scene_graph.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Span {
    float from = 0, to = 0;             // metres along the path; 0 and 0: from its beginning to its end; below 0: before its end
};

// A line over the ground that knows which side is the outer one.
struct Path {
    struct Point {
        glm::vec3 at, out;              // where, and one metre outward
        float along;                    // metres from its first marker; a path may begin before that
    };
    std::vector<Point> points;
    float length() const { return points.empty() ? 0 : points.back().along; }
    Point pointAt(float along) const;
    Path part(Span span) const;
    void add(glm::vec3 at, glm::vec3 out);
};

// A place that paths run through: where, and the direction there.
struct Marker {
    std::string kind;
    int number = 0;
    glm::vec3 at{0};
    float yaw = 0;                      // turns x into the running direction and z outward
};
// Those of one scene from a list with lines "SCENE KIND NUMBER X Z YAW".
std::vector<Marker> readMarkers(const std::string& file, std::string_view scene);
// "1 7 5@2 4": by markers 1 and 7, from there to 5 around centre 2, on to 4; "5@2/-3" runs three
// metres further in; "10,20" is a place without a marker. `mirrored`
// turns all markers over, as courses that are run the other way round are. Empty when a marker is missing.
Path pathBy(const std::vector<Marker>& markers, const std::vector<std::string>& stops, bool mirrored);

// Metres outward and upward, with the colour of the face that begins there.
struct Profile {
    float out = 0, up = 0;
};
struct Strip {
    std::vector<Profile> profile;       // its cross-section
    glm::vec3 color{1};
    glm::vec3 other{-1};                // mown the other way: every second stretch of `stretch` metres has this colour
    float stretch = 15;
    float tufts = 0;                    // of grass or earth, so many a square metre, where one is close enough to see them
    glm::vec2 tile{0};                  // metres that its picture covers along and across; 0: no picture
};
// Ground beside a path on which nothing may grow, such as a track.
struct Clearing {
    Path path;
    float from = 0, to = 0;             // outward
    bool reaches(const glm::vec3& place, float room) const;   // closer than so many metres
};

// Pieces of the strip below that node.
void buildStrip(std::uint32_t below, const Path& path, Span span, const Strip& strip, const Texture& picture);

struct Row {
    std::vector<std::uint32_t> models;  // what stands there, by turns
    float every = 10;                   // metres
    bool even = false;                  // about so many: from end to end, with the same room between all
    float nearest = 0, farthest = 0;    // outward
    float smallest = 1, largest = 1;
    float up = 0;
    float turn = 0;                     // degrees beside the running direction; `anyTurn`: by chance
    bool anyTurn = false;
    float shades = 0;                   // how much their brightness differs
    int seed = 0;
    float room = 0;                     // metres that each keeps from all clearings; 0: it may stand on them
};
void buildRow(std::uint32_t below, const Path& path, Span span, const Row& row, std::span<const Clearing> clearings = {});

}  // namespace engine
