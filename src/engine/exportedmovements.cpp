#include "engine/exportedmovements.h"

#include <set>
#include <span>

namespace engine {
namespace {

using namespace exported;
using Channel = SkeletonData::Channel;
using Kind = Channel::Kind;

// One animated number of a timeline. It has its initial value until the first key. Between two keys it
// changes evenly, follows a curve, or stays until the second key.
class ValueTrack {
  public:
    // How the value changes from one key to the next. Shares and Handles are curves with two
    // control points. Shares gives the control points as fractions of the distance between the
    // keys, Handles as time and value.
    enum class Interpolation : uint8_t { Even, Jump, Shares, Handles };
    struct Key {
        double time;
        float value;
        Interpolation interpolation = Interpolation::Even;
        float curve[4] = {};
    };

    explicit ValueTrack(float rest) : rest_(rest) {}
    Key& Add(const Key& key) {
        if (!keys_.empty() && key.time < keys_.back().time)
            throw std::runtime_error("its keys go back in time");
        return keys_.emplace_back(key);
    }

    float At(double time) const {
        auto next = std::upper_bound(keys_.begin(), keys_.end(), time,
                                     [](double t, const Key& key) { return t < key.time; });
        if (next == keys_.begin()) return rest_;
        const Key& from = *(next - 1);
        if (next == keys_.end() || from.interpolation == Interpolation::Jump) return from.value;
        const double length = next->time - from.time, rise = next->value - from.value;
        if (from.interpolation == Interpolation::Even)
            return from.value + static_cast<float>(rise * (time - from.time) / length);
        double curve[4] = {from.curve[0], from.curve[1], from.curve[2], from.curve[3]};
        for (int i = 0; i < 4 && from.interpolation == Interpolation::Shares; ++i)
            curve[i] = i % 2 ? from.value + curve[i] * rise : from.time + curve[i] * length;
        const auto along = [](double part, double a, double b, double c, double d) {
            const double rest = 1 - part;
            return rest * rest * rest * a + 3 * rest * rest * part * b + 3 * rest * part * part * c +
                   part * part * part * d;
        };
        double low = 0, high = 1;
        for (int i = 0; i < 20; ++i) {
            const double middle = (low + high) / 2;
            (along(middle, from.time, curve[0], curve[2], next->time) < time ? low : high) = middle;
        }
        return static_cast<float>(along(low, from.value, curve[1], curve[3], next->value));
    }

    // Adds times for keys, so close together that the value changes almost evenly between them.
    void AddTimes(std::set<double>& times) const {
        constexpr int pieces = 12;
        constexpr double moment = 1e-4;
        if (!keys_.empty() && keys_.front().time > moment) times.insert({0, keys_.front().time - moment});
        for (size_t i = 0; i < keys_.size(); ++i) {
            times.insert(keys_[i].time);
            if (i + 1 == keys_.size()) return;
            const double length = keys_[i + 1].time - keys_[i].time;
            if (keys_[i].interpolation == Interpolation::Jump && length > moment)
                times.insert(keys_[i + 1].time - moment);
            for (int piece = 1; keys_[i].interpolation >= Interpolation::Shares && piece < pieces; ++piece)
                times.insert(keys_[i].time + length * piece / pieces);
        }
    }

  private:
    float rest_;
    std::vector<Key> keys_;
};

class MovementReader {
  public:
    MovementReader(ExportedFigure& figure, const json& root)
        : figure_(figure), data_(figure.data), root_(root) {}

    void Read() {
        for (const auto& [name, animation] : JsonMember(root_, "animations").items())
            ReadAnimation(name, animation);
        for (const auto& [name, animation] : JsonMember(root_, "animations").items())
            FinishAnimation(data_.animations[name], animation);
    }

  private:
    void ReadAnimation(const std::string& name, const json& from) {
        figure_.place = "animation " + name;
        SkeletonData::Animation animation;
        animation.name = name;
        for (const auto& [bone, timelines] : JsonMember(from, "bones").items())
            ReadBoneTimelines(animation, figure_.Bone(bone), timelines);
        for (const auto& [slot, timelines] : JsonMember(from, "slots").items())
            if (const auto found = figure_.Slot(slot)) ReadSlotTimelines(animation, *found, timelines);
        for (const char* kind : {"ik", "transform"})
            for (const auto& [name, keys] : JsonMember(from, kind).items())
                if (const auto constraint = figure_.Constraint(kind, name))
                    ReadConstraintTimeline(animation, *constraint, keys);
        for (const json& key : JsonMember(from, from.contains("drawOrder") ? "drawOrder" : "draworder"))
            animation.orders.push_back({KeyTime(key), DrawOrder(JsonMember(key, "offsets"))});
        for (const json& key : JsonMember(from, "events")) {
            const std::string event = TextOf(key, "name");
            animation.events.push_back(
                {KeyTime(key), event,
                 TextOf(key, "string", TextOf(JsonMember(JsonMember(root_, "events"), event), "string"))});
        }
        data_.animations[name] = std::move(animation);
    }

    // Reads how an animation moves the points of meshes, and finds its length. Called once all animations
    // were read, because only then all their meshes are known.
    void FinishAnimation(SkeletonData::Animation& animation, const json& from) {
        figure_.place = "animation " + animation.name;
        for (const char* kind : {"ffd", "deform", "attachments"})
            for (const auto& [skin, slots] : JsonMember(from, kind).items())
                for (const auto& [slot, meshes] : slots.items())
                    for (const auto& [name, timelines] : meshes.items()) {
                        if (!JsonMember(timelines, "sequence").empty())
                            figure_.NoteUnsupported("image sequences");
                        if (const auto* mesh = figure_.FindMesh(skin, slot, name))
                            ReadMovedPoints(
                                animation, *mesh,
                                timelines.is_array() ? timelines : JsonMember(timelines, "deform"));
                    }
        for (const Channel& channel : animation.channels)
            animation.seconds = std::max(animation.seconds, channel.keys.back().time);
        if (!animation.events.empty())
            animation.seconds = std::max(animation.seconds, animation.events.back().time);
        if (!animation.orders.empty())
            animation.seconds = std::max(animation.seconds, animation.orders.back().time);
    }

    static double KeyTime(const json& key) { return NumberOf(key, "time"); }

    // Adds a key with its curve to a track. `number` is the index of the value within the timeline: newer
    // export tools write a separate curve for each value.
    ValueTrack::Key& AddKey(ValueTrack& track, const json& key, float value, size_t number,
                            float factor = 1) const {
        ValueTrack::Key out{KeyTime(key), value * factor};
        const json& curve = JsonMember(key, "curve");
        if (curve == "stepped") out.interpolation = ValueTrack::Interpolation::Jump;
        if (curve.is_number()) {
            out.interpolation = ValueTrack::Interpolation::Shares;
            const float shares[] = {AsNumber(curve), NumberOf(key, "c2"), NumberOf(key, "c3", 1),
                                    NumberOf(key, "c4", 1)};
            std::copy(shares, shares + 4, out.curve);
        } else if (curve.is_array()) {
            out.interpolation =
                hasHandles_ ? ValueTrack::Interpolation::Handles : ValueTrack::Interpolation::Shares;
            const size_t first = out.interpolation == ValueTrack::Interpolation::Handles ? 4 * number : 0;
            for (size_t i = 0; i < 4 && first + i < curve.size(); ++i)
                out.curve[i] =
                    AsNumber(curve[first + i]) *
                    (out.interpolation == ValueTrack::Interpolation::Handles && i % 2 ? factor : 1);
        }
        return track.Add(out);
    }

    static void AddChannel(SkeletonData::Animation& animation, Kind kind, size_t target,
                           std::span<const ValueTrack> tracks) {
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
        for (const char* kind : {"flipX", "flipY", "inherit"})
            if (!JsonMember(timelines, kind).empty())
                figure_.NoteUnsupported(std::string("changes of bones (") + kind + ")");
        ValueTrack turn(0);
        const json& angles = JsonMember(timelines, "rotate");
        // Older export tools write an "angle", to which the bone turns the shorter way round. Newer ones
        // write a "value", which may be more than a full turn.
        const bool isShort =
            std::ranges::any_of(angles, [](const json& key) { return key.contains("angle"); });
        float last = 0;
        for (const json& key : angles) {
            last = isShort ? last + std::remainder(NumberOf(key, "angle") - last, 360.f)
                           : NumberOf(key, "value");
            AddKey(turn, key, last, 0, -1);
        }
        AddChannel(animation, Kind::Turn, bone, {&turn, 1});
        for (const auto& [kind, name, rest, factor] :
             {std::tuple{Kind::At, "translate", 0.f, 1.f}, std::tuple{Kind::Scale, "scale", 1.f, 1.f},
              std::tuple{Kind::Slant, "shear", 0.f, -1.f}}) {
            std::vector<ValueTrack> both(2, ValueTrack(rest));
            for (size_t i = 0; i < 2; ++i) {
                const char* axis = i == 0 ? "x" : "y";
                for (const json& key : JsonMember(timelines, name))
                    AddKey(both[i], key, NumberOf(key, axis, rest), i, factor);
                for (const json& key : JsonMember(timelines, std::string(name) + axis))
                    AddKey(both[i], key, NumberOf(key, "value", rest), 0, factor);
            }
            AddChannel(animation, kind, bone, both);
        }
    }

    void ReadSlotTimelines(SkeletonData::Animation& animation, size_t slot, const json& timelines) {
        if (const json& keys = JsonMember(timelines, "attachment"); !keys.empty()) {
            Channel channel{Kind::Shape, static_cast<int>(slot), {}};
            if (KeyTime(*keys.begin()) > 0)
                channel.keys.push_back(
                    {0, {static_cast<float>(data_.slots[slot].shape)}, SkeletonData::Ease::Hold});
            for (const json& key : keys)
                channel.keys.push_back({KeyTime(key),
                                        {static_cast<float>(figure_.Shape(slot, TextOf(key, "name")))},
                                        SkeletonData::Ease::Hold});
            animation.channels.push_back(std::move(channel));
        }
        const base::Color& own = data_.slots[slot].color;
        std::vector<ValueTrack> colors{ValueTrack(own.r / 255.f), ValueTrack(own.g / 255.f),
                                       ValueTrack(own.b / 255.f), ValueTrack(own.a / 255.f)};
        const auto read = [&](const char* timeline, const char* field, size_t count) {
            for (const json& key : JsonMember(timelines, timeline)) {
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
        for (const json& key : JsonMember(timelines, "alpha"))
            AddKey(colors[3], key, NumberOf(key, "value", 1), 0);
        AddChannel(animation, Kind::OwnColor, slot, colors);
    }

    void ReadConstraintTimeline(SkeletonData::Animation& animation, size_t constraint,
                                const json& keys) const {
        const bool reaches = data_.constraints[constraint].kind == SkeletonData::Constraint::Kind::Reach;
        std::vector<ValueTrack> tracks;
        for (size_t i = 0; i < (reaches ? 2 : 6); ++i)
            tracks.emplace_back(data_.constraints[constraint].weights[i]);
        for (const json& key : keys) {
            const SkeletonData::Constraint::Weights weights = ExportedFigure::ReadWeights(key, reaches);
            for (size_t i = 0; i < tracks.size(); ++i) {
                ValueTrack::Key& added = AddKey(tracks[i], key, weights[i], i);
                if (reaches && i == 1) added.interpolation = ValueTrack::Interpolation::Jump;
            }
        }
        const std::span all(tracks);
        AddChannel(animation, Kind::Weights, constraint, all.first(std::min<size_t>(4, all.size())));
        if (!reaches) AddChannel(animation, Kind::MoreWeights, constraint, all.last(2));
    }

    void ReadMovedPoints(SkeletonData::Animation& animation, const ExportedFigure::MovingMesh& mesh,
                         const json& keys) {
        SkeletonData::MovedPoints moved{mesh.number, {}};
        ValueTrack frames(0);
        if (!keys.empty() && KeyTime(*keys.begin()) > 0) moved.frames.emplace_back();  // the undeformed mesh
        for (const json& key : keys) {
            const auto number = static_cast<float>(moved.frames.size());
            ValueTrack::Key& added = AddKey(frames, key, number, 0);
            if (added.interpolation == ValueTrack::Interpolation::Handles)
                added.curve[1] += number, added.curve[3] += number;
            const std::vector<float> numbers = ListOf(JsonMember(key, "vertices"));
            const auto first =
                numbers.empty() ? 0 : static_cast<size_t>(std::max(0.f, NumberOf(key, "offset")));
            const size_t end = std::min(first + numbers.size(), mesh.holds * 2);
            figure_.DeductFromSizeLimit(std::min(first, end));
            std::vector<base::Vec2>& frame = moved.frames.emplace_back((end + 1) / 2);
            for (size_t i = first; i < end; ++i)
                (i % 2 ? frame[i / 2].y : frame[i / 2].x) = numbers[i - first];
        }
        AddChannel(animation, Kind::Points, animation.points.size(), {&frames, 1});
        animation.points.push_back(std::move(moved));
    }

    // The order in which the slots are drawn. `offsets` lists the slots that move and by how many places; the
    // others keep their order in the places that remain.
    std::vector<uint16_t> DrawOrder(const json& offsets) {
        figure_.DeductFromSizeLimit(data_.slots.size());
        constexpr uint16_t free = UINT16_MAX;
        std::vector<uint16_t> order(data_.slots.size(), free);
        std::vector<bool> isPlaced(order.size());
        for (const json& each : offsets) {
            const auto slot = figure_.Slot(TextOf(each, "slot"));
            if (!slot) continue;
            const int64_t place = static_cast<int64_t>(*slot) + static_cast<int>(NumberOf(each, "offset"));
            if (place < 0 || place >= std::ssize(order) || order[place] != free || isPlaced[*slot]) continue;
            order[place] = static_cast<uint16_t>(*slot);
            isPlaced[*slot] = true;
        }
        uint16_t next = 0;
        for (uint16_t& place : order) {
            if (place != free) continue;
            while (next < isPlaced.size() && isPlaced[next]) ++next;
            place = next++;
        }
        return order;
    }

    ExportedFigure& figure_;
    SkeletonData& data_;
    const json& root_;
    // Whether curves that are written as lists contain times and values. This is so in version 4,
    // which is recognised by its list of skins. Version 3.8 has a list of skins, too, but never
    // writes a curve as a list.
    const bool hasHandles_ = JsonMember(root_, "skins").is_array();
};

}  // namespace

void ReadMovements(ExportedFigure& figure, const json& root) { MovementReader(figure, root).Read(); }

}  // namespace engine
