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
// "picture". Values change smoothly between keys; after a key that ends in "line" they change evenly, after "hold" they jump.
//
// Files that animation tools export are read as well: exportedskeleton.h.
#pragma once
#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/kept.h"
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
        // OwnColor replaces the slot's colour, while Color multiplies it. Points is the frame number
        // of an animation's moved points. Weights and MoreWeights are the first four and the last two
        // of a constraint's `weights`.
        enum class Kind : uint8_t {
            At,
            Turn,
            Scale,
            Slant,
            Color,
            OwnColor,
            Shape,
            Points,
            Weights,
            MoreWeights
        };
        Kind kind;
        int target;  // index of the bone, slot, constraint or, for Points, of the animation's moved points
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
        int mesh;  // number of the mesh; every shape with this number moves
        // For each frame, offsets for the first of the mesh's `holds`; the others don't move.
        std::vector<std::vector<base::Vec2>> frames;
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
        // What it inherits from its parent.
        enum class Follows : uint8_t { All, Place, PlaceAndScale, PlaceAndTurn };
        std::string name;
        int parent = -1;  // always earlier in the list; -1: none
        base::Vec2 at, scale{1, 1};
        float turn = 0;  // degrees, clockwise
        base::Vec2 slant;  // additional turn of each axis
        Follows follows = Follows::All;
    };
    // Something that a slot can show: a part of the picture, whose points are attached to bones. Or a
    // clipping shape: then the points are an outline, and the following slots show nothing outside of it.
    struct Shape {
        struct Hold {  // attaches a point to a bone; a point may have several
            int bone;
            base::Vec2 at;  // in the bone's space
            float weight;
        };
        std::vector<Hold> holds;
        std::vector<uint16_t> ends;  // for each point, the end of its part of `holds`
        std::vector<base::Vec2> uv;  // of each point, 0 to 1, v downwards
        std::vector<uint16_t> triangles;
        base::Color color;
        int sheet = 0;
        int mesh = -1;  // number of the mesh whose moved points it shows
        int cutsTo = -1;  // for a clipping shape, the last slot that it clips; else -1
    };
    struct Slot {
        std::string name;
        int bone = 0, shape = -1;
        base::Color color;
        Blend blend = Blend::Normal;
        // Removes as much light from the background as it adds, so that nothing gets brighter than white.
        bool screens = false;
    };
    // A constraint: bones that follow a target bone. Either one or two bones reach for it (inverse
    // kinematics), like an upper arm and a forearm, or each bone copies its transform.
    struct Constraint {
        // CopyOwn: copies the transform relative to the parent.
        enum class Kind : uint8_t { Reach, Copy, CopyOwn };
        // The weights of turn, x, y, width, height and slant. For Reach, only the first is a weight, and the
        // second tells whether the joint bends to the left.
        using Weights = std::array<float, 6>;
        Kind kind;
        std::vector<int> bones;
        int target;
        Weights weights;
        float length = 0;  // length of the last bone that reaches for the target
        bool stretches = false;  // lengthens the bones when the target is too far away
        bool adds = false;  // adds to the bone's own transform instead of replacing it
        base::Vec2 at, size;  // added to the target's position and scale
        float turn = 0, slant = 0;
    };

    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Shape> shapes;
    std::vector<Constraint> constraints;  // applied in this order
    std::map<std::string, Animation, std::less<>> animations;
    std::vector<std::string> sheets;  // the pictures that its parts are cut from
    bool isExported = false;  // whether a tool has exported it; then its sheets fit no other figure
    std::string unread;  // features of an exported skeleton that aren't shown

    int FindBone(std::string_view name) const;  // -1 when there is none

    // Both throw with the file and the place of the error, and may be called on any thread. `atlas` is the
    // content of an exported skeleton's atlas file; ReadPath finds it beside the skeleton.
    static SkeletonData Read(const std::string& text, const std::string& file, const std::string& atlas = "");
    static SkeletonData ReadPath(const std::string& path, const std::string& file);
};
using SkeletonDataPtr = std::shared_ptr<const SkeletonData>;

// Skeleton data by the file's game path ("skeleton/effect/12/skeleton.json"), read once and cached. Null when
// the file is missing or broken, which is logged.
SkeletonDataPtr LoadSkeletonData(const std::string& file);
void LoadSkeletonDataAsync(const std::string& file, Kept<void()> done);  // loads into the same cache
void PurgeSkeletonData();  // frees data that no skeleton uses
std::string DescribeSkeletonData();

}  // namespace engine
