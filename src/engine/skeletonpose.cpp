#include "engine/skeletonpose.h"

namespace engine {
namespace {

using Channel = SkeletonData::Channel;
using Key = SkeletonData::Key;

// The values of a channel at a time: those of a key, or interpolated between two keys.
void Sample(const Channel& channel, double time, float out[4]) {
    auto next = std::upper_bound(channel.keys.begin(), channel.keys.end(), time,
                                 [](double t, const Key& key) { return t < key.time; });
    const Key& from = next == channel.keys.begin() ? *next : *(next - 1);
    std::copy(from.value, from.value + 4, out);
    if (next == channel.keys.begin() || next == channel.keys.end() || from.ease == SkeletonData::Ease::Hold)
        return;
    auto part = static_cast<float>((time - from.time) / (next->time - from.time));
    if (from.ease == SkeletonData::Ease::Smooth) part = part * part * (3 - 2 * part);
    for (int i = 0; i < 4; ++i) out[i] += (next->value[i] - out[i]) * part;
}

float Interpolate(float from, float to, float weight) { return from + (to - from) * weight; }
base::Vec2 Interpolate(base::Vec2 from, base::Vec2 to, float weight) { return from + (to - from) * weight; }
void MixPoints(std::vector<base::Vec2>& points, const std::vector<base::Vec2>& to, float weight) {
    points.resize(std::max(points.size(), to.size()));
    for (size_t i = 0; i < points.size(); ++i)
        points[i] = Interpolate(points[i], i < to.size() ? to[i] : base::Vec2{}, weight);
}

}  // namespace

SkeletonChanges::SkeletonChanges(const SkeletonData& data)
    : bones(data.bones.size()), slots(data.slots.size()) {
    for (size_t i = 0; i < slots.size(); ++i) {
        const base::Color& own = data.slots[i].color;
        slots[i] = {{own.r / 255.f, own.g / 255.f, own.b / 255.f, own.a / 255.f}, data.slots[i].shape};
    }
    for (const SkeletonData::Constraint& constraint : data.constraints)
        constraints.push_back(constraint.weights);
}

void SkeletonChanges::Apply(const SkeletonData::Animation& animation, double time) {
    for (const Channel& channel : animation.channels) {
        float value[4];
        Sample(channel, time, value);
        switch (channel.kind) {
            case Channel::Kind::At: bones[channel.target].at = {value[0], value[1]}; break;
            case Channel::Kind::Scale: bones[channel.target].scale = {value[0], value[1]}; break;
            case Channel::Kind::Turn: bones[channel.target].turn = value[0]; break;
            case Channel::Kind::Slant: bones[channel.target].slant = {value[0], value[1]}; break;
            case Channel::Kind::Shape: slots[channel.target].shape = static_cast<int>(value[0]); break;
            case Channel::Kind::Color:
                for (int i = 0; i < 4; ++i) slots[channel.target].color[i] *= value[i];
                break;
            case Channel::Kind::OwnColor: std::copy(value, value + 4, slots[channel.target].color); break;
            case Channel::Kind::Points: MovePoints(animation.points[channel.target], value[0]); break;
            case Channel::Kind::Weights:
                std::copy(value, value + 4, constraints[channel.target].begin());
                break;
            case Channel::Kind::MoreWeights:
                std::copy(value, value + 2, constraints[channel.target].begin() + 4);
                break;
        }
    }
    for (const SkeletonData::Order& each : animation.orders)
        if (each.time <= time) order = &each.slots;
}

// Moves the points of a mesh to a frame of an animation. When the number of the frame isn't whole,
// interpolates between two frames.
void SkeletonChanges::MovePoints(const SkeletonData::MovedPoints& moved, float frame) {
    const size_t last = moved.frames.size() - 1,
                 number = std::min(static_cast<size_t>(std::max(frame, 0.f)), last);
    if (points.size() <= static_cast<size_t>(moved.mesh)) points.resize(moved.mesh + 1);
    points[moved.mesh] = moved.frames[number];
    if (const float part = frame - static_cast<float>(number); part > 0)
        MixPoints(points[moved.mesh], moved.frames[std::min(number + 1, last)], part);
}

void SkeletonChanges::Mix(const SkeletonChanges& other, float weight) {
    for (size_t i = 0; i < bones.size(); ++i) {
        BoneChange& bone = bones[i];
        const BoneChange& to = other.bones[i];
        bone = {Interpolate(bone.at, to.at, weight), Interpolate(bone.scale, to.scale, weight),
                Interpolate(bone.turn, to.turn, weight), Interpolate(bone.slant, to.slant, weight)};
    }
    for (size_t i = 0; i < slots.size(); ++i) {
        for (int c = 0; c < 4; ++c)
            slots[i].color[c] = Interpolate(slots[i].color[c], other.slots[i].color[c], weight);
        slots[i].shape = other.slots[i].shape;
    }
    for (size_t i = 0; i < constraints.size(); ++i)
        for (size_t part = 0; part < constraints[i].size(); ++part)
            constraints[i][part] = Interpolate(constraints[i][part], other.constraints[i][part], weight);
    points.resize(std::max(points.size(), other.points.size()));
    for (size_t i = 0; i < points.size(); ++i)
        MixPoints(points[i], i < other.points.size() ? other.points[i] : std::vector<base::Vec2>(), weight);
    order = other.order;
}

// ---- bones

namespace {

constexpr auto degree = static_cast<float>(M_PI / 180);

// In degrees, clockwise from the right.
float DegreesOf(base::Vec2 way) { return -std::atan2(way.y, way.x) / degree; }
float ShortestTurn(float turn) { return std::remainder(turn, 360.f); }

Affine ToAffine(const BoneChange& bone) { return MakeTransform(bone.at, bone.turn, bone.scale, bone.slant); }

// The reverse of ToAffine. A mirrored transform gets a slant of 180 degrees.
BoneChange ToBoneChange(const Affine& place) {
    const base::Vec2 right{place.a, place.b}, up{place.c, place.d};
    const float turn = DegreesOf(right);
    return {{place.tx, place.ty},
            {right.Length(), up.Length()},
            turn,
            {0, ShortestTurn(DegreesOf(up) + 90 - turn)}};
}

// The part of the parent's transform that a bone inherits.
Affine InheritedTransform(const Affine& parent, SkeletonData::Bone::Follows follows) {
    using Follows = SkeletonData::Bone::Follows;
    const float width = std::hypot(parent.a, parent.b), height = std::hypot(parent.c, parent.d);
    if (follows == Follows::PlaceAndScale) return {width, 0, 0, height, 0, 0};
    if (follows == Follows::PlaceAndTurn && width > 0 && height > 0)
        return {parent.a / width, parent.b / width, parent.c / height, parent.d / height, 0, 0};
    return {};
}

class BonePlacer {
  public:
    std::vector<Affine> places;

    BonePlacer(const SkeletonData& data, const SkeletonChanges& changes) : data_(data) {
        places.reserve(data.bones.size());
        if (!data.constraints.empty()) own_.reserve(data.bones.size());
        for (size_t i = 0; i < data.bones.size(); ++i) {
            const SkeletonData::Bone& bone = data.bones[i];
            const BoneChange& change = changes.bones[i];
            const BoneChange own{bone.at + change.at,
                                 {bone.scale.x * change.scale.x, bone.scale.y * change.scale.y},
                                 bone.turn + change.turn,
                                 bone.slant + change.slant};
            places.push_back(bone.parent < 0 ? ToAffine(own) : BoneFrame(bone, own.at) * ToAffine(own));
            if (!data.constraints.empty()) own_.push_back(own);
        }
    }

    // Turns one or two bones towards the target. With two, the joint between them bends.
    void Reach(const SkeletonData::Constraint& constraint, float strength, bool bendsLeft) {
        const int first = constraint.bones.front(), second = constraint.bones.back();
        BoneChange& upper = own_[first];
        const base::Vec2 target = places[constraint.target] * base::Vec2{};
        const base::Vec2 way = BoneFrame(data_.bones[first], upper.at).Inverse() * target - upper.at;
        const Affine before = ToAffine(upper);
        const auto stretch = [&](float length) {
            if (constraint.stretches && length > 0 && way.Length() > length)
                upper.scale.x *= 1 + (way.Length() / length - 1) * strength;
        };
        if (first == second) {
            stretch(constraint.length * base::Vec2{before.a, before.b}.Length());
            upper.turn += ShortestTurn(DegreesOf(way) - DegreesOf({before.a, before.b})) * strength;
            return Place(first);
        }
        BoneChange& lower = own_[second];
        const base::Vec2 joint = before * lower.at - upper.at;
        const base::Vec2 tip =
            before * (ToAffine(lower) * base::Vec2{constraint.length, 0}) - upper.at - joint;
        const float a = joint.Length(), b = tip.Length(), c = way.Length();
        if (a < 1e-3f || b < 1e-3f || c < 1e-3f) return;
        const float corner = std::acos(std::clamp((a * a + c * c - b * b) / (2 * a * c), -1.f, 1.f)) / degree;
        const float turn = ShortestTurn(DegreesOf(way) + (bendsLeft ? corner : -corner) - DegreesOf(joint));
        stretch(a + b);
        BoneChange reached = upper;
        reached.turn += turn;
        const Affine forearm = ToAffine(lower);
        const base::Vec2 rest = ToAffine(reached).Inverse() * (way + upper.at) - lower.at;
        lower.turn += ShortestTurn(DegreesOf(rest) - DegreesOf({forearm.a, forearm.b})) * strength;
        upper.turn += turn * strength;
        Place(first);
    }

    void Copy(const SkeletonData::Constraint& constraint, const SkeletonData::Constraint::Weights& weights) {
        const bool isOwn = constraint.kind == SkeletonData::Constraint::Kind::CopyOwn;
        for (const int number : constraint.bones) {
            const BoneChange model =
                isOwn ? own_[constraint.target] : ToBoneChange(places[constraint.target]);
            const base::Vec2 at =
                isOwn ? model.at + constraint.at : places[constraint.target] * constraint.at;
            BoneChange bone = isOwn ? own_[number] : ToBoneChange(places[number]);
            // 0: adds to the bone's own transform, 1: replaces it.
            const float kept = constraint.adds ? 0 : 1;
            bone.turn += ShortestTurn(model.turn + constraint.turn - bone.turn * kept) * weights[0];
            bone.at += {(at.x - bone.at.x * kept) * weights[1], (at.y - bone.at.y * kept) * weights[2]};
            bone.slant.y += ShortestTurn(model.slant.y + constraint.slant - bone.slant.y * kept) * weights[5];
            const auto sized = [&](float own, float wanted, float share) {
                return constraint.adds ? own * (1 + (wanted - 1) * share) : Interpolate(own, wanted, share);
            };
            bone.scale = {sized(bone.scale.x, model.scale.x + constraint.size.x, weights[3]),
                          sized(bone.scale.y, model.scale.y + constraint.size.y, weights[4])};
            if (!isOwn) {
                const SkeletonData::Bone& drawn = data_.bones[number];
                bone = ToBoneChange(BoneFrame(drawn, own_[number].at).Inverse() * ToAffine(bone));
            }
            own_[number] = bone;
            Place(number);
        }
    }

  private:
    // The transform of the space in which the bone is placed.
    Affine BoneFrame(const SkeletonData::Bone& bone, base::Vec2 at) const {
        if (bone.parent < 0) return {};
        const Affine& parent = places[bone.parent];
        if (bone.follows == SkeletonData::Bone::Follows::All) return parent;
        Affine frame = InheritedTransform(parent, bone.follows);
        const base::Vec2 moved = parent * at - frame * at;
        frame.tx = moved.x;
        frame.ty = moved.y;
        return frame;
    }

    // Updates the places of a bone and of all its descendants.
    void Place(int first) {
        moved_.assign(places.size(), false);
        for (size_t i = first; i < places.size(); ++i) {
            const SkeletonData::Bone& bone = data_.bones[i];
            moved_[i] = i == static_cast<size_t>(first) || (bone.parent >= 0 && moved_[bone.parent]);
            if (moved_[i]) places[i] = BoneFrame(bone, own_[i].at) * ToAffine(own_[i]);
        }
    }

    const SkeletonData& data_;
    std::vector<BoneChange> own_;  // the transform of each bone in its frame, which constraints may change
    std::vector<bool> moved_;
};

}  // namespace

Affine MakeTransform(base::Vec2 at, float turn, base::Vec2 scale, base::Vec2 slant) {
    const float angle = -(turn + slant.x) * degree, cosine = std::cos(angle), sine = std::sin(angle);
    if (slant.x == slant.y)
        return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, at.x, at.y};
    const float other = -(turn + slant.y) * degree;
    return {cosine * scale.x,          sine * scale.x, -std::sin(other) * scale.y,
            std::cos(other) * scale.y, at.x,           at.y};
}

std::vector<Affine> PlaceBones(const SkeletonData& data, const SkeletonChanges& changes) {
    BonePlacer placing(data, changes);
    for (size_t i = 0; i < data.constraints.size(); ++i) {
        const SkeletonData::Constraint::Weights& weights = changes.constraints[i];
        if (data.constraints[i].kind != SkeletonData::Constraint::Kind::Reach)
            placing.Copy(data.constraints[i], weights);
        else if (weights[0] > 0)
            placing.Reach(data.constraints[i], weights[0], weights[1] > 0.5f);
    }
    return std::move(placing.places);
}

// ---- mesh

namespace {

class MeshMaker {
  public:
    SkeletonMesh mesh;

    MeshMaker(const SkeletonData& data, const SkeletonChanges& changes, const std::vector<Affine>& bones)
        : data_(data), changes_(changes), bones_(bones) {
        mesh.vertices.reserve(data.slots.size() * 4);  // most are pictures with four corners
        mesh.indices.reserve(data.slots.size() * 6);
        for (size_t i = 0; i < data.slots.size(); ++i) {
            const size_t slot = changes.order ? (*changes.order)[i] : i;
            if (const int shape = changes.slots[slot].shape; shape >= 0) Show(slot, data.shapes[shape]);
            if (static_cast<int>(slot) == cutsTo_) cut_ = cutsTo_ = -1;
        }
    }

  private:
    void Show(size_t slot, const SkeletonData::Shape& shape) {
        if (shape.cutsTo < 0) return AddTriangles(slot, shape);
        if (cut_ >= 0) return;  // only one outline clips at a time
        cut_ = static_cast<int>(mesh.outlines.size());
        cutsTo_ = shape.cutsTo;
        std::vector<base::Vec2>& outline = mesh.outlines.emplace_back();
        ForEachPoint(shape, [&](size_t, base::Vec2 place) { outline.push_back(place); });
    }

    void AddTriangles(size_t slot, const SkeletonData::Shape& shape) {
        const float own[4] = {shape.color.r / 255.f, shape.color.g / 255.f, shape.color.b / 255.f,
                              shape.color.a / 255.f};
        uint8_t color[4];
        for (int c = 0; c < 4; ++c)
            color[c] = static_cast<uint8_t>(
                std::lround(std::clamp(own[c] * changes_.slots[slot].color[c], 0.f, 1.f) * 255));
        if (color[3] == 0) return;
        const SkeletonMesh::Run next{.blend = data_.slots[slot].blend,
                                     .screens = data_.slots[slot].screens,
                                     .sheet = shape.sheet,
                                     .cut = cut_,
                                     .from = mesh.vertices.size(),
                                     .fromIndex = mesh.indices.size()};
        if (mesh.runs.empty() || !mesh.runs.back().HasSameStyle(next)) mesh.runs.push_back(next);
        SkeletonMesh::Run& run = mesh.runs.back();
        const auto first = static_cast<uint16_t>(run.vertices);
        ForEachPoint(shape, [&](size_t point, base::Vec2 place) {
            mesh.vertices.push_back({place, shape.uv[point], {color[0], color[1], color[2], color[3]}});
        });
        for (uint16_t corner : shape.triangles) mesh.indices.push_back(static_cast<uint16_t>(first + corner));
        run.vertices = mesh.vertices.size() - run.from;
        run.indices = mesh.indices.size() - run.fromIndex;
    }

    void ForEachPoint(const SkeletonData::Shape& shape, const auto& take) const {
        const bool moves = shape.mesh >= 0 && static_cast<size_t>(shape.mesh) < changes_.points.size();
        const std::span<const base::Vec2> moved =
            moves ? std::span(changes_.points[shape.mesh]) : std::span<const base::Vec2>();
        size_t hold = 0;
        for (size_t point = 0; point < shape.ends.size(); ++point) {
            base::Vec2 place;
            for (; hold < shape.ends[point]; ++hold) {
                const SkeletonData::Shape::Hold& each = shape.holds[hold];
                place +=
                    bones_[each.bone] * (hold < moved.size() ? each.at + moved[hold] : each.at) * each.weight;
            }
            take(point, place);
        }
    }

    const SkeletonData& data_;
    const SkeletonChanges& changes_;
    const std::vector<Affine>& bones_;
    int cut_ = -1, cutsTo_ = -1;  // the active clipping outline, and the last slot that it clips
};

}  // namespace

SkeletonMesh MakeMesh(const SkeletonData& data, const SkeletonChanges& changes,
                      const std::vector<Affine>& bones) {
    return std::move(MeshMaker(data, changes, bones).mesh);
}

}  // namespace engine
