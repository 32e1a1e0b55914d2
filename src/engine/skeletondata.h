// What a skeleton file holds: bones, slots that show parts of one picture, and animations.
//
//     {"sheet": [256, 128],                                       // size of skeleton.png, which holds all parts
//      "pictures": {"arm": [0, 0, 20, 48]},                       // x, y, width, height in it, y from the top
//      "bones": [{"name": "body", "at": [0, 40]}, {"name": "arm", "parent": "body", "at": [12, 20], "turn": 10}],
//      "slots": [{"bone": "arm", "picture": "arm", "anchor": [0.5, 0.9]}],   // drawn in this order
//      "animations": {"attack": {"seconds": 0.6,
//          "bones": {"arm": {"turn": [[0, 0], [0.2, -80], [0.6, 0]]}},       // time, value; added to the bone's own
//          "slots": {"arm": {"alpha": [[0, 1], [0.6, 0, "line"]], "picture": [[0, "arm"], [0.3, ""]]}},
//          "events": [[0.2, "sound", "sword"]]}}}
//
// A bone's channels are "at" and "turn" (added) and "scale" (multiplied), a slot's are "alpha", "color" (multiplied) and
// "picture". Values glide between keys; after a key that ends in "line" they go evenly, after "hold" they jump.
//
// What animation tools export is read as well: exportedskeleton.h.
#pragma once
#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/renderer.h"

namespace engine {

struct SkeletonData {
    enum class Ease : uint8_t { Smooth, Line, Hold };
    struct Key {
        double time;
        float value[4];
        Ease ease;
    };
    // One number or a few that change over time.
    struct Channel {
        // OwnColor is one in place of the slot's. Points counts the frames of an animation's moved points. Pull and PullRest are the
        // first four and the last two numbers of a tie's pull.
        enum class Kind : uint8_t { At, Turn, Scale, Slant, Color, OwnColor, Shape, Points, Pull, PullRest };
        Kind kind;
        int target;  // index of the bone, slot, tie or, for Points, of the animation's moved points
        std::vector<Key> keys;
    };
    struct Event {
        double time;
        std::string name, text;
    };
    struct Order {
        double time;
        std::vector<uint16_t> slots;  // from the back to the front
    };
    struct MovedPoints {
        int mesh;  // of the shapes that move with it
        std::vector<std::vector<base::Vec2>> frames;  // what is added to each of the mesh's first holds
    };
    struct Animation {
        std::string name;
        double seconds = 0;
        std::vector<Channel> channels;
        std::vector<Event> events;  // by time
        std::vector<Order> orders;  // by time
        std::vector<MovedPoints> points;
    };
    struct Bone {
        enum class Follows : uint8_t { All, Place, PlaceAndScale, PlaceAndTurn };  // what it takes over from its parent
        std::string name;
        int parent = -1;  // always an earlier one
        base::Vec2 at, scale{1, 1};
        float turn = 0;    // degrees, clockwise
        base::Vec2 slant;  // by which each axis turns further
        Follows follows = Follows::All;
    };
    // What a slot may show: a piece of the picture, whose points hang on bones. Or what cuts the slots after it: then the points are an
    // outline, and nothing shows outside of it.
    struct Shape {
        struct Hold {
            int bone;
            base::Vec2 at;  // in the bone's space
            float weight;
        };
        std::vector<Hold> holds;
        std::vector<uint16_t> ends;   // of each point's holds
        std::vector<base::Vec2> uv;   // of each point, 0 to 1, v downwards
        std::vector<uint16_t> triangles;
        base::Color color;
        int sheet = 0;
        int mesh = -1;    // whose moved points it shows
        int cutsTo = -1;  // the last slot that it cuts, -1: it doesn't
    };
    struct Slot {
        std::string name;
        int bone = 0, shape = -1;
        base::Color color;
        Blend blend = Blend::Normal;
        bool screens = false;  // takes from what is behind as much light as it adds, so that nothing gets brighter than white
    };
    // Bones that heed another one. One or two reach for it, like an upper arm and a forearm; or each takes on what it does.
    struct Tie {
        enum class Kind : uint8_t { Reach, Copy, CopyOwn };  // CopyOwn: as both stand to their parents
        // How much each counts: turn, x, y, width, height, slant. Of those that reach the first, and the second tells whether the
        // joint bends to the left.
        using Pull = std::array<float, 6>;
        Kind kind;
        std::vector<int> bones;
        int target;
        Pull pull;
        float length = 0;   // of the last bone that reaches
        bool stretches = false;  // to a target that is too far
        bool adds = false;  // to what the bone does itself
        base::Vec2 at, size;  // added to the target's
        float turn = 0, slant = 0;
    };

    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Shape> shapes;
    std::vector<Tie> ties;  // one after the other
    std::map<std::string, Animation, std::less<>> animations;
    std::vector<std::string> sheets;  // the pictures that its parts are cut from
    bool isExported = false;          // by a tool: its sheets fit no other figure
    std::string unread;               // what such a one has and isn't shown

    int FindBone(std::string_view name) const;  // -1 when there is none

    // Throw with file and place. They touch nothing but their arguments, so any thread may call them. The atlas is that of an
    // exported skeleton; a file by its real path has it beside it.
    static SkeletonData Read(const std::string& text, const std::string& file, const std::string& atlas = "");
    static SkeletonData ReadPath(const std::string& path, const std::string& file);
};
using SkeletonDataPtr = std::shared_ptr<const SkeletonData>;

// Skeleton data by the file's game name ("skeleton/effect/12/skeleton.json"), read once and kept. Null when the file is
// missing or broken, which is reported.
SkeletonDataPtr LoadSkeletonData(const std::string& file);
void LoadSkeletonDataAsync(const std::string& file, std::function<void()> done);  // fills the same store
void PurgeSkeletonData();  // forgets what no skeleton uses
std::string DescribeSkeletonData();

}  // namespace engine
