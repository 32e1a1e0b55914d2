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
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/geometry.h"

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
        enum class Kind : uint8_t { At, Turn, Scale, Color, Picture };
        Kind kind;
        int target;  // index of the bone or slot
        std::vector<Key> keys;
    };
    struct Event {
        double time;
        std::string name, text;
    };
    struct Animation {
        std::string name;
        double seconds = 0;
        std::vector<Channel> channels;
        std::vector<Event> events;  // by time
    };
    struct Bone {
        std::string name;
        int parent = -1;  // always an earlier one
        base::Vec2 at, scale{1, 1};
        float turn = 0;  // degrees, clockwise
    };
    struct Slot {
        std::string name;
        int bone = 0, picture = -1;
        base::Vec2 at, anchor{0.5f, 0.5f}, scale{1, 1};
        float turn = 0;
        base::Color color;
    };

    base::Size sheet;
    std::vector<base::Rect> pictures;  // y from the top
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::map<std::string, Animation, std::less<>> animations;
    std::string picture;  // the file that all parts are cut from

    int FindBone(std::string_view name) const;  // -1 when there is none

    // Throws with file and place. Touches nothing but its arguments, so any thread may call it.
    static SkeletonData Read(const std::string& text, const std::string& file);
};
using SkeletonDataPtr = std::shared_ptr<const SkeletonData>;

// Skeleton data by the file's game name ("skeleton/effect/12/skeleton.json"), read once and kept. Null when the file is
// missing or broken, which is reported.
SkeletonDataPtr LoadSkeletonData(const std::string& file);
void LoadSkeletonDataAsync(const std::string& file, std::function<void()> done);  // fills the same store
void PurgeSkeletonData();  // forgets what no skeleton uses
std::string DescribeSkeletonData();

}  // namespace engine
