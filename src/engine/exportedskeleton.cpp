#include "engine/exportedskeleton.h"

#include <nlohmann/json.hpp>
#include <set>
#include <span>

#include "base/format.h"
#include "engine/skeletonatlas.h"
#include "engine/skeletonpose.h"

namespace engine {
namespace {

using nlohmann::json;
using Channel = SkeletonData::Channel;
using Kind = Channel::Kind;
using Tie = SkeletonData::Tie;
using Follows = SkeletonData::Bone::Follows;

const json noPart;

const json& PartOf(const json& from, std::string_view key) {
    if (!from.is_object()) return noPart;
    const auto found = from.find(key);
    return found == from.end() ? noPart : *found;
}
float AsNumber(const json& value) {
    constexpr double most = 1e6;  // no figure is as large, and whole numbers stay what they are
    return static_cast<float>(std::clamp(value.get<double>(), -most, most));
}
float NumberOf(const json& from, std::string_view key, float fallback = 0) {
    const json& value = PartOf(from, key);
    return value.is_number() ? AsNumber(value) : fallback;
}
std::string TextOf(const json& from, std::string_view key, const std::string& fallback = "") {
    const json& value = PartOf(from, key);
    return value.is_string() ? value.get<std::string>() : fallback;
}
std::vector<float> ListOf(const json& list) {
    std::vector<float> numbers;
    for (const json& each : list) numbers.push_back(AsNumber(each));
    return numbers;
}
base::Color ColorOf(const std::string& hex) {  // with or without its opacity
    if (hex.size() < 6 || hex.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos) return {};
    const auto part = [&](size_t at) { return static_cast<uint8_t>(at < hex.size() ? std::stoul(hex.substr(at, 2), nullptr, 16) : 255); };
    return {part(0), part(2), part(4), part(6)};
}

// One number of a timeline. Between two keys it goes evenly, along a curve, or jumps.
class ValueTrack {
  public:
    enum class Way : uint8_t { Even, Jump, Shares, Handles };  // a curve's handles as shares of the way, or as time and value
    struct Key {
        double time;
        float value;
        Way way = Way::Even;
        float curve[4] = {};
    };

    explicit ValueTrack(float rest) : rest_(rest) {}
    Key& Add(const Key& key) {
        if (!keys_.empty() && key.time < keys_.back().time) throw std::runtime_error("its keys go back in time");
        return keys_.emplace_back(key);
    }

    float At(double time) const {
        if (keys_.empty()) return rest_;
        auto next = std::upper_bound(keys_.begin(), keys_.end(), time, [](double t, const Key& key) { return t < key.time; });
        if (next == keys_.begin()) return next->value;
        const Key& from = *(next - 1);
        if (next == keys_.end() || from.way == Way::Jump) return from.value;
        const double length = next->time - from.time, rise = next->value - from.value;
        if (from.way == Way::Even) return from.value + static_cast<float>(rise * (time - from.time) / length);
        double curve[4] = {from.curve[0], from.curve[1], from.curve[2], from.curve[3]};
        for (int i = 0; i < 4 && from.way == Way::Shares; ++i) curve[i] = i % 2 ? from.value + curve[i] * rise : from.time + curve[i] * length;
        const auto along = [](double part, double a, double b, double c, double d) {
            const double rest = 1 - part;
            return rest * rest * rest * a + 3 * rest * rest * part * b + 3 * rest * part * part * c + part * part * part * d;
        };
        double low = 0, high = 1;
        for (int i = 0; i < 20; ++i) {
            const double middle = (low + high) / 2;
            (along(middle, from.time, curve[0], curve[2], next->time) < time ? low : high) = middle;
        }
        return static_cast<float>(along(low, from.value, curve[1], curve[3], next->value));
    }

    // Between these times it is as good as even.
    void AddTimes(std::set<double>& times) const {
        constexpr int pieces = 8;
        constexpr double moment = 1e-4;
        for (size_t i = 0; i < keys_.size(); ++i) {
            times.insert(keys_[i].time);
            if (i + 1 == keys_.size()) return;
            const double length = keys_[i + 1].time - keys_[i].time;
            if (keys_[i].way == Way::Jump && length > moment) times.insert(keys_[i + 1].time - moment);
            for (int piece = 1; keys_[i].way >= Way::Shares && piece < pieces; ++piece) times.insert(keys_[i].time + length * piece / pieces);
        }
    }

  private:
    float rest_;
    std::vector<Key> keys_;
};

class ExportReader {
  public:
    ExportReader(SkeletonData& data, const std::string& atlas) : data_(data), atlas_(atlas) {}

    void Read(const json& root) {
        try {
            ReadFigure(root);
            for (const auto& [name, animation] : PartOf(root, "animations").items()) ReadAnimation(root, name, animation);
            for (const auto& [name, animation] : PartOf(root, "animations").items()) End(data_.animations[name], animation);
        } catch (const std::exception& error) {
            throw std::runtime_error(place_ + ": " + error.what());
        }
    }

  private:
    struct MovingMesh {
        int number;
        size_t holds;
    };

    void Lack(const std::string& what) {
        constexpr size_t enough = 500;  // letters, for a line in the log
        if (data_.unread.size() < enough && data_.unread.find(what) == std::string::npos)
            data_.unread += (data_.unread.empty() ? "" : ", ") + what.substr(0, enough);
    }
    int Bone(const std::string& name) const {
        const auto bone = bones_.find(name);
        if (bone == bones_.end()) throw std::runtime_error("no bone is called " + name);
        return bone->second;
    }
    // A few letters of a file can ask for much memory, or much work in every frame.
    void Take(size_t amount) {
        if (amount > room_) throw std::runtime_error("the figure is too large");
        room_ -= amount;
    }

    // ---- the figure

    void ReadFigure(const json& root) {
        hasHandles_ = PartOf(root, "skins").is_array();  // version 3.8 has such a list, too, but writes no curve as a list
        Take(atlas_.sheets.size() * 100'000);
        for (const SkeletonAtlas::Sheet& sheet : atlas_.sheets) {
            if (sheet.isMultiplied) Lack("clean edges (colours multiplied with opacity)");
            if (&sheet != &atlas_.sheets.front()) data_.sheets.push_back(data_.sheets[0].substr(0, data_.sheets[0].rfind('/') + 1) + sheet.name);
        }
        for (const json& bone : PartOf(root, "bones")) ReadBone(bone);
        if (data_.bones.empty()) data_.bones.push_back({"root"});
        ReadSkins(PartOf(root, "skins"));
        for (const json& slot : PartOf(root, "slots")) ReadSlot(slot);
        if (data_.slots.size() >= UINT16_MAX) throw std::runtime_error("the figure has too many slots");
        ReadTies(root);
        for (const char* kind : {"path", "physics", "constraints"})
            if (!PartOf(root, kind).empty()) Lack(std::string("constraints (") + kind + ")");
    }

    void ReadBone(const json& from) {
        SkeletonData::Bone bone;
        bone.name = TextOf(from, "name");
        place_ = "bone " + bone.name;
        if (const std::string parent = TextOf(from, "parent"); !parent.empty()) bone.parent = Bone(parent);
        bone.at = {NumberOf(from, "x"), NumberOf(from, "y")};
        bone.scale = {NumberOf(from, "scaleX", 1), NumberOf(from, "scaleY", 1)};
        bone.turn = -NumberOf(from, "rotation");
        const std::string follows = TextOf(from, "inherit", TextOf(from, "transform", "normal"));
        const bool turns = !follows.starts_with("noRotation") && PartOf(from, "inheritRotation") != false;
        const bool scales = !follows.starts_with("noScale") && PartOf(from, "inheritScale") != false;
        bone.follows = follows == "onlyTranslation" || (!turns && !scales) ? Follows::Place
                       : !turns                                            ? Follows::PlaceAndScale
                       : !scales                                           ? Follows::PlaceAndTurn
                                                                           : Follows::All;
        bone.slant = {-NumberOf(from, "shearX"), -NumberOf(from, "shearY")};
        lengths_.push_back(NumberOf(from, "length"));
        bones_[bone.name] = static_cast<int>(data_.bones.size());
        data_.bones.push_back(bone);
    }

    // The default skin is shown and, where it has nothing, the first of the others.
    void ReadSkins(const json& skins) {
        const json* other = nullptr;
        for (const auto& [key, skin] : skins.items()) {
            const std::string name = skins.is_array() ? TextOf(skin, "name") : key;
            const json& slots = skins.is_array() ? PartOf(skin, "attachments") : skin;
            skins_[name] = &slots;
            if (!other && name != "default") other = &slots;
        }
        if (skins_.contains("default")) shown_.push_back(skins_["default"]);
        if (other) shown_.push_back(other);
    }
    const json* Attachment(const std::string& slot, const std::string& name, const std::string& skin = "") const {
        const auto named = skins_.find(skin);
        for (const json* each : named == skins_.end() ? shown_ : std::vector{named->second})
            if (const json& found = PartOf(PartOf(*each, slot), name); found.is_object()) return &found;
        return nullptr;
    }

    void ReadSlot(const json& from) {
        SkeletonData::Slot slot;
        slot.name = TextOf(from, "name");
        place_ = "slot " + slot.name;
        slot.bone = Bone(TextOf(from, "bone"));
        slot.color = ColorOf(TextOf(from, "color"));
        const std::string blend = TextOf(from, "blend", "normal");
        slot.glows = blend == "additive" || PartOf(from, "additive") == true;
        if (!slot.glows && blend != "normal") Lack("light (" + blend + ")");
        if (from.contains("dark")) Lack("dark tints");
        slots_[slot.name] = data_.slots.size();
        data_.slots.push_back(slot);
        data_.slots.back().shape = Shape(data_.slots.size() - 1, TextOf(from, "attachment"));
    }

    int Shape(size_t slot, const std::string& name) {
        const json* from = name.empty() ? nullptr : Attachment(data_.slots[slot].name, name);
        if (!from) return -1;
        const auto [known, isNew] = shapes_.try_emplace({slot, name}, -1);
        if (!isNew) return known->second;
        const std::string kind = TextOf(*from, "type", "region");
        if (kind == "clipping") Lack("clipping");
        if (kind != "region" && kind.find("mesh") == std::string::npos) return -1;  // outlines, paths and points show nothing
        std::string picture = TextOf(*from, "path", TextOf(*from, "name", name));
        if (const json& row = PartOf(*from, "sequence"); !row.empty()) {  // of pictures with numbers
            const std::string number = std::to_string(static_cast<int>(NumberOf(row, "start", 1) + NumberOf(row, "setup")));
            picture += std::string(std::clamp(static_cast<int>(NumberOf(row, "digits")) - std::ssize(number), 0L, 9L), '0') + number;
        }
        const SkeletonAtlas::Region* region = atlas_.Find(picture);
        if (!region) {
            Lack("picture " + picture);
            return -1;
        }
        data_.shapes.push_back(kind == "region" ? Quad(*from, *region, data_.slots[slot].bone) : Mesh(from, *region, slot));
        data_.shapes.back().color = ColorOf(TextOf(*from, "color"));
        data_.shapes.back().sheet = region->sheet;
        return known->second = static_cast<int>(data_.shapes.size()) - 1;
    }

    static SkeletonData::Shape Quad(const json& from, const SkeletonAtlas::Region& region, int bone) {
        const Affine place = Placed({NumberOf(from, "x"), NumberOf(from, "y")}, -NumberOf(from, "rotation"),
                                    {NumberOf(from, "scaleX", 1), NumberOf(from, "scaleY", 1)});
        const float width = NumberOf(from, "width", region.whole.width), height = NumberOf(from, "height", region.whole.height);
        SkeletonData::Shape shape;
        for (uint16_t corner = 0; corner < 4; ++corner) {  // of what the tool has left of the picture
            const float right = (region.kept.x + (corner & 1 ? region.kept.width : 0)) / region.whole.width;
            const float down = (region.kept.y + (corner & 2 ? 0 : region.kept.height)) / region.whole.height;
            shape.holds.push_back({bone, place * base::Vec2{(right - 0.5f) * width, (0.5f - down) * height}, 1});
            shape.ends.push_back(corner + 1);
            shape.uv.push_back(region.At({right, down}));
        }
        shape.triangles = {0, 1, 2, 2, 1, 3};
        return shape;
    }

    SkeletonData::Shape Mesh(const json* from, const SkeletonAtlas::Region& region, size_t slot) {
        const json* moving = from;  // the one whose points animations move
        for (int links = 0;; ++links) {
            const std::string source = TextOf(*from, "parent", TextOf(*from, "source"));
            if (source.empty()) break;
            const json* next = links < 10 ? Attachment(data_.slots[slot].name, source, TextOf(*from, "skin")) : nullptr;
            if (!next) throw std::runtime_error("no mesh is called " + source);
            const bool movesAlike = PartOf(*from, "deform") != false && PartOf(*from, "ffd") != false && PartOf(*from, "timelines") != false;
            if (moving == from && movesAlike) moving = next;
            from = next;
        }
        for (const char* list : {"uvs", "vertices", "triangles"}) Take(PartOf(*from, list).size());
        const std::vector<float> uv = ListOf(PartOf(*from, "uvs")), points = ListOf(PartOf(*from, "vertices"));
        SkeletonData::Shape shape;
        for (size_t i = 0; i + 1 < uv.size(); i += 2) shape.uv.push_back(region.At({uv[i], uv[i + 1]}));
        const bool isPlain = points.size() == uv.size();  // else each point names its bones: count, then bone, x, y, weight
        for (size_t at = 0; shape.ends.size() < shape.uv.size();) {
            const auto bones = isPlain ? 1 : static_cast<size_t>(at < points.size() ? std::max(0.f, points[at++]) : 0);
            const size_t numbers = isPlain ? 2 : 4;
            if (bones == 0 || at + bones * numbers > points.size()) throw std::runtime_error("a mesh lacks points");
            for (size_t i = 0; i < bones; ++i, at += numbers)
                shape.holds.push_back(
                    isPlain ? SkeletonData::Shape::Hold{data_.slots[slot].bone, {points[at], points[at + 1]}, 1}
                            : SkeletonData::Shape::Hold{static_cast<int>(points[at]), {points[at + 1], points[at + 2]}, points[at + 3]});
            shape.ends.push_back(static_cast<uint16_t>(shape.holds.size()));
        }
        if (shape.holds.size() > UINT16_MAX) throw std::runtime_error("a mesh has too many points");
        shape.mesh = meshes_.try_emplace(moving, MovingMesh{static_cast<int>(meshes_.size()), shape.holds.size()}).first->second.number;
        for (const SkeletonData::Shape::Hold& hold : shape.holds)
            if (hold.bone < 0 || hold.bone >= std::ssize(data_.bones)) throw std::runtime_error("a mesh hangs on an unknown bone");
        for (const json& corner : PartOf(*from, "triangles")) {
            const float point = AsNumber(corner);
            if (point < 0 || point >= static_cast<float>(shape.uv.size())) throw std::runtime_error("a mesh has a triangle without points");
            shape.triangles.push_back(static_cast<uint16_t>(point));
        }
        return shape;
    }

    void ReadTies(const json& root) {
        std::vector<std::pair<std::string, const json*>> sorted;
        for (const char* kind : {"ik", "transform"})
            for (const json& each : PartOf(root, kind)) sorted.emplace_back(kind, &each);
        std::ranges::stable_sort(sorted, {}, [](const auto& each) { return NumberOf(*each.second, "order"); });
        for (const auto& [kind, each] : sorted) ReadTie(kind, *each);
    }

    void ReadTie(const std::string& kind, const json& from) {
        const std::string name = TextOf(from, "name");
        place_ = "constraint " + name;
        const bool reaches = kind == "ik";
        Tie tie{.kind = reaches                         ? Tie::Kind::Reach
                        : PartOf(from, "local") == true ? Tie::Kind::CopyOwn
                                                        : Tie::Kind::Copy,
                .target = Bone(TextOf(from, "target")),
                .pull = PullOf(from, reaches)};
        for (const json& bone : PartOf(from, from.contains("bones") ? "bones" : "bone")) tie.bones.push_back(Bone(bone.get<std::string>()));
        Take(tie.bones.size() * data_.bones.size());
        const bool isLimb = tie.bones.size() == 1 || (tie.bones.size() == 2 && data_.bones[tie.bones[1]].parent == tie.bones[0]);
        if (tie.bones.empty() || (reaches && !isLimb)) return Lack("constraint " + name);
        tie.length = lengths_[tie.bones.back()];
        tie.adds = PartOf(from, "relative") == true;
        tie.stretches = PartOf(from, "stretch") == true;
        tie.at = {NumberOf(from, "x"), NumberOf(from, "y")};
        tie.size = {NumberOf(from, "scaleX"), NumberOf(from, "scaleY")};
        tie.turn = -NumberOf(from, "rotation");
        tie.slant = -NumberOf(from, "shearY");
        ties_[{kind, name}] = data_.ties.size();
        data_.ties.push_back(tie);
    }

    // Older tools have one number for both axes.
    static Tie::Pull PullOf(const json& from, bool reaches) {
        if (reaches) return {NumberOf(from, "mix", 1), PartOf(from, "bendPositive") == false ? 0.f : 1.f};
        const float x = NumberOf(from, "mixX", NumberOf(from, "translateMix", 1));
        const float width = NumberOf(from, "mixScaleX", NumberOf(from, "scaleMix", 1));
        return {NumberOf(from, "mixRotate", NumberOf(from, "rotateMix", 1)), x, NumberOf(from, "mixY", x), width, NumberOf(from, "mixScaleY", width),
                NumberOf(from, "mixShearY", NumberOf(from, "shearMix", 1))};
    }

    // ---- its animations

    void ReadAnimation(const json& root, const std::string& name, const json& from) {
        place_ = "animation " + name;
        SkeletonData::Animation animation;
        animation.name = name;
        for (const auto& [bone, timelines] : PartOf(from, "bones").items()) ReadBoneTimelines(animation, Bone(bone), timelines);
        for (const auto& [slot, timelines] : PartOf(from, "slots").items())
            if (const auto found = slots_.find(slot); found != slots_.end()) ReadSlotTimelines(animation, found->second, timelines);
        for (const char* kind : {"ik", "transform"})
            for (const auto& [name, keys] : PartOf(from, kind).items())
                if (const auto tie = ties_.find({kind, name}); tie != ties_.end()) ReadTieTimeline(animation, tie->second, keys);
        for (const json& key : PartOf(from, from.contains("drawOrder") ? "drawOrder" : "draworder"))
            animation.orders.push_back({Time(key), Order(PartOf(key, "offsets"))});
        for (const json& key : PartOf(from, "events")) {
            const std::string event = TextOf(key, "name");
            animation.events.push_back({Time(key), event, TextOf(key, "string", TextOf(PartOf(PartOf(root, "events"), event), "string"))});
        }
        data_.animations[name] = std::move(animation);
    }

    // When all meshes are known that any animation shows.
    void End(SkeletonData::Animation& animation, const json& from) {
        place_ = "animation " + animation.name;
        for (const char* kind : {"ffd", "deform", "attachments"})
            for (const auto& [skin, slots] : PartOf(from, kind).items())
                for (const auto& [slot, meshes] : slots.items())
                    for (const auto& [name, timelines] : meshes.items()) {
                        if (!PartOf(timelines, "sequence").empty()) Lack("rows of pictures");
                        const auto mesh = meshes_.find(Attachment(slot, name, skin));
                        if (mesh != meshes_.end())
                            ReadMovedPoints(animation, mesh->second, timelines.is_array() ? timelines : PartOf(timelines, "deform"));
                    }
        for (const Channel& channel : animation.channels) animation.seconds = std::max(animation.seconds, channel.keys.back().time);
        if (!animation.events.empty()) animation.seconds = std::max(animation.seconds, animation.events.back().time);
        if (!animation.orders.empty()) animation.seconds = std::max(animation.seconds, animation.orders.back().time);
    }

    static double Time(const json& key) { return NumberOf(key, "time"); }

    // `number` counts the timeline's values: newer tools give each a curve of its own.
    ValueTrack::Key& AddKey(ValueTrack& track, const json& key, float value, size_t number, float factor = 1) const {
        ValueTrack::Key out{Time(key), value * factor};
        const json& curve = PartOf(key, "curve");
        if (curve == "stepped") out.way = ValueTrack::Way::Jump;
        if (curve.is_number()) {
            out.way = ValueTrack::Way::Shares;
            const float shares[] = {AsNumber(curve), NumberOf(key, "c2"), NumberOf(key, "c3", 1), NumberOf(key, "c4", 1)};
            std::copy(shares, shares + 4, out.curve);
        } else if (curve.is_array()) {
            out.way = hasHandles_ ? ValueTrack::Way::Handles : ValueTrack::Way::Shares;
            const size_t first = out.way == ValueTrack::Way::Handles ? 4 * number : 0;
            for (size_t i = 0; i < 4 && first + i < curve.size(); ++i)
                out.curve[i] = AsNumber(curve[first + i]) * (out.way == ValueTrack::Way::Handles && i % 2 ? factor : 1);
        }
        return track.Add(out);
    }

    static void AddChannel(SkeletonData::Animation& animation, Kind kind, size_t target, std::span<const ValueTrack> tracks) {
        std::set<double> times;
        for (const ValueTrack& track : tracks) track.AddTimes(times);
        Channel channel{kind, static_cast<int>(target), {}};
        for (const double time : times) {
            SkeletonData::Key key{time, {1, 1, 1, 1}, SkeletonData::Ease::Line};
            for (size_t i = 0; i < tracks.size(); ++i) key.value[i] = tracks[i].At(time);
            channel.keys.push_back(key);
        }
        if (!channel.keys.empty()) animation.channels.push_back(std::move(channel));
    }

    void ReadBoneTimelines(SkeletonData::Animation& animation, int bone, const json& timelines) {
        ValueTrack turn(0);
        float last = 0;
        for (const json& key : PartOf(timelines, "rotate")) {
            const json& angle = PartOf(key, "angle");  // older tools mean the short way
            last = angle.is_number() ? last + std::remainder(AsNumber(angle) - last, 360.f) : NumberOf(key, "value");
            AddKey(turn, key, last, 0, -1);
        }
        AddChannel(animation, Kind::Turn, bone, {&turn, 1});
        for (const auto& [kind, name, rest, factor] :
             {std::tuple{Kind::At, "translate", 0.f, 1.f}, std::tuple{Kind::Scale, "scale", 1.f, 1.f}, std::tuple{Kind::Slant, "shear", 0.f, -1.f}}) {
            std::vector<ValueTrack> both(2, ValueTrack(rest));
            for (size_t i = 0; i < 2; ++i) {
                const char* axis = i == 0 ? "x" : "y";
                for (const json& key : PartOf(timelines, name)) AddKey(both[i], key, NumberOf(key, axis, rest), i, factor);
                for (const json& key : PartOf(timelines, std::string(name) + axis)) AddKey(both[i], key, NumberOf(key, "value", rest), 0, factor);
            }
            AddChannel(animation, kind, bone, both);
        }
    }

    void ReadSlotTimelines(SkeletonData::Animation& animation, size_t slot, const json& timelines) {
        if (const json& keys = PartOf(timelines, "attachment"); !keys.empty()) {
            Channel channel{Kind::Shape, static_cast<int>(slot), {}};
            if (Time(*keys.begin()) > 0) channel.keys.push_back({0, {static_cast<float>(data_.slots[slot].shape)}, SkeletonData::Ease::Hold});
            for (const json& key : keys)
                channel.keys.push_back({Time(key), {static_cast<float>(Shape(slot, TextOf(key, "name")))}, SkeletonData::Ease::Hold});
            animation.channels.push_back(std::move(channel));
        }
        const base::Color& own = data_.slots[slot].color;
        std::vector<ValueTrack> colors{ValueTrack(own.r / 255.f), ValueTrack(own.g / 255.f), ValueTrack(own.b / 255.f), ValueTrack(own.a / 255.f)};
        const auto read = [&](const char* timeline, const char* field, size_t count) {
            for (const json& key : PartOf(timelines, timeline)) {
                const base::Color color = ColorOf(TextOf(key, field));
                const uint8_t parts[] = {color.r, color.g, color.b, color.a};
                for (size_t i = 0; i < count; ++i) AddKey(colors[i], key, parts[i] / 255.f, i);
            }
        };
        read("color", "color", 4);
        read("rgba", "color", 4);
        read("rgb", "color", 3);
        read("twoColor", "light", 4);
        read("rgba2", "light", 4);
        read("rgb2", "light", 3);
        for (const json& key : PartOf(timelines, "alpha")) AddKey(colors[3], key, NumberOf(key, "value", 1), 0);
        AddChannel(animation, Kind::OwnColor, slot, colors);
    }

    void ReadTieTimeline(SkeletonData::Animation& animation, size_t tie, const json& keys) const {
        const bool reaches = data_.ties[tie].kind == Tie::Kind::Reach;
        std::vector<ValueTrack> tracks(reaches ? 2 : 6, ValueTrack(1));
        for (const json& key : keys) {
            const Tie::Pull pull = PullOf(key, reaches);
            for (size_t i = 0; i < tracks.size(); ++i) {
                ValueTrack::Key& added = AddKey(tracks[i], key, pull[i], i);
                if (reaches && i == 1) added.way = ValueTrack::Way::Jump;
            }
        }
        const std::span all(tracks);
        AddChannel(animation, Kind::Pull, tie, all.first(std::min<size_t>(4, all.size())));
        if (!reaches) AddChannel(animation, Kind::PullRest, tie, all.last(2));
    }

    void ReadMovedPoints(SkeletonData::Animation& animation, const MovingMesh& mesh, const json& keys) {
        SkeletonData::MovedPoints moved{mesh.number, {}};
        ValueTrack frames(0);
        for (const json& key : keys) {
            const auto number = static_cast<float>(moved.frames.size());
            ValueTrack::Key& added = AddKey(frames, key, number, 0);
            if (added.way == ValueTrack::Way::Handles) added.curve[1] += number, added.curve[3] += number;
            const std::vector<float> numbers = ListOf(PartOf(key, "vertices"));
            const auto first = numbers.empty() ? 0 : static_cast<size_t>(std::max(0.f, NumberOf(key, "offset")));
            const size_t end = std::min(first + numbers.size(), mesh.holds * 2);
            Take(std::min(first, end));
            std::vector<base::Vec2>& frame = moved.frames.emplace_back((end + 1) / 2);
            for (size_t i = first; i < end; ++i) (i % 2 ? frame[i / 2].y : frame[i / 2].x) = numbers[i - first];
        }
        AddChannel(animation, Kind::Points, animation.points.size(), {&frames, 1});
        animation.points.push_back(std::move(moved));
    }

    // The slots that moved say by how much; the others keep their order around them.
    std::vector<uint16_t> Order(const json& offsets) {
        Take(data_.slots.size());
        constexpr uint16_t free = UINT16_MAX;
        std::vector<uint16_t> order(data_.slots.size(), free);
        std::vector<bool> isPlaced(order.size());
        for (const json& each : offsets) {
            const auto slot = slots_.find(TextOf(each, "slot"));
            if (slot == slots_.end()) continue;
            const int64_t place = static_cast<int64_t>(slot->second) + static_cast<int>(NumberOf(each, "offset"));
            if (place < 0 || place >= std::ssize(order) || order[place] != free || isPlaced[slot->second]) continue;
            order[place] = static_cast<uint16_t>(slot->second);
            isPlaced[slot->second] = true;
        }
        uint16_t next = 0;
        for (uint16_t& place : order) {
            if (place != free) continue;
            while (next < isPlaced.size() && isPlaced[next]) ++next;
            place = next++;
        }
        return order;
    }

    SkeletonData& data_;
    SkeletonAtlas atlas_;
    std::string place_ = "skeleton";  // that is being read
    size_t room_ = 4'000'000;
    bool hasHandles_ = false;  // curves that are lists: since version 4
    std::map<std::string, int> bones_;
    std::map<std::string, size_t> slots_;
    std::vector<float> lengths_;  // of bones
    std::map<std::string, const json*> skins_;
    std::vector<const json*> shown_;  // skins, the one that counts first
    std::map<std::pair<size_t, std::string>, int> shapes_;
    std::map<const json*, MovingMesh> meshes_;
    std::map<std::pair<std::string, std::string>, size_t> ties_;  // by kind and name
};

}  // namespace

bool IsExportedSkeleton(const json& root) { return root.is_object() && root.contains("skins"); }

void ReadExportedSkeleton(SkeletonData& data, const json& root, const std::string& atlas) {
    if (atlas.empty()) throw std::runtime_error("its \".atlas\" is missing");
    ExportReader(data, atlas).Read(root);
}

}  // namespace engine
