#include "engine/skeletonpose.h"

namespace engine {
namespace {

using Channel = SkeletonData::Channel;
using Key = SkeletonData::Key;

// The values of a channel at a time: those of a key, or between two of them.
void Sample(const Channel& channel, double time, float out[4]) {
    auto next = std::upper_bound(channel.keys.begin(), channel.keys.end(), time, [](double t, const Key& key) { return t < key.time; });
    const Key& from = next == channel.keys.begin() ? *next : *(next - 1);
    std::copy(from.value, from.value + 4, out);
    if (next == channel.keys.begin() || next == channel.keys.end() || from.ease == SkeletonData::Ease::Hold) return;
    auto part = static_cast<float>((time - from.time) / (next->time - from.time));
    if (from.ease == SkeletonData::Ease::Smooth) part = part * part * (3 - 2 * part);
    for (int i = 0; i < 4; ++i) out[i] += (next->value[i] - out[i]) * part;
}

float Mixed(float from, float to, float weight) { return from + (to - from) * weight; }
base::Vec2 Mixed(base::Vec2 from, base::Vec2 to, float weight) { return from + (to - from) * weight; }

}  // namespace

SkeletonChanges::SkeletonChanges(const SkeletonData& data) : bones(data.bones.size()), slots(data.slots.size()) {
    for (size_t i = 0; i < slots.size(); ++i) slots[i].picture = data.slots[i].picture;
}

void SkeletonChanges::Apply(const SkeletonData::Animation& animation, double time) {
    for (const Channel& channel : animation.channels) {
        float value[4];
        Sample(channel, time, value);
        switch (channel.kind) {
            case Channel::Kind::At: bones[channel.target].at = {value[0], value[1]}; break;
            case Channel::Kind::Scale: bones[channel.target].scale = {value[0], value[1]}; break;
            case Channel::Kind::Turn: bones[channel.target].turn = value[0]; break;
            case Channel::Kind::Picture: slots[channel.target].picture = static_cast<int>(value[0]); break;
            case Channel::Kind::Color:
                for (int i = 0; i < 4; ++i) slots[channel.target].color[i] *= value[i];
                break;
        }
    }
}

void SkeletonChanges::Mix(const SkeletonChanges& other, float weight) {
    for (size_t i = 0; i < bones.size(); ++i) {
        BoneChange& bone = bones[i];
        const BoneChange& to = other.bones[i];
        bone = {Mixed(bone.at, to.at, weight), Mixed(bone.scale, to.scale, weight), Mixed(bone.turn, to.turn, weight)};
    }
    for (size_t i = 0; i < slots.size(); ++i) {
        for (int c = 0; c < 4; ++c) slots[i].color[c] = Mixed(slots[i].color[c], other.slots[i].color[c], weight);
        slots[i].picture = other.slots[i].picture;
    }
}

Affine Placed(base::Vec2 at, float turn, base::Vec2 scale) {
    float angle = -turn * static_cast<float>(M_PI / 180), cosine = std::cos(angle), sine = std::sin(angle);
    return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, at.x, at.y};
}

std::vector<Affine> PlaceBones(const SkeletonData& data, const SkeletonChanges& changes) {
    std::vector<Affine> places;
    places.reserve(data.bones.size());
    for (size_t i = 0; i < data.bones.size(); ++i) {
        const SkeletonData::Bone& bone = data.bones[i];
        const BoneChange& change = changes.bones[i];
        Affine own = Placed(bone.at + change.at, bone.turn + change.turn, {bone.scale.x * change.scale.x, bone.scale.y * change.scale.y});
        places.push_back(bone.parent < 0 ? own : places[bone.parent] * own);
    }
    return places;
}

SkeletonMesh MakeMesh(const SkeletonData& data, const SkeletonChanges& changes, const std::vector<Affine>& bones) {
    SkeletonMesh mesh;
    for (size_t i = 0; i < data.slots.size(); ++i) {
        const SkeletonData::Slot& slot = data.slots[i];
        const SlotChange& change = changes.slots[i];
        const float own[4] = {slot.color.r / 255.f, slot.color.g / 255.f, slot.color.b / 255.f, slot.color.a / 255.f};
        uint8_t color[4];
        for (int c = 0; c < 4; ++c) color[c] = static_cast<uint8_t>(std::lround(std::clamp(own[c] * change.color[c], 0.f, 1.f) * 255));
        if (change.picture < 0 || color[3] == 0) continue;
        const base::Rect& box = data.pictures[change.picture];
        Affine place = bones[slot.bone] * Placed(slot.at, slot.turn, slot.scale);
        auto first = static_cast<uint16_t>(mesh.vertices.size());
        for (int corner = 0; corner < 4; ++corner) {
            auto right = static_cast<float>(corner & 1), up = static_cast<float>(corner >> 1);
            base::Vec2 point{(right - slot.anchor.x) * box.width, (up - slot.anchor.y) * box.height};
            base::Vec2 uv{(box.x + right * box.width) / data.sheet.width, (box.y + (1 - up) * box.height) / data.sheet.height};
            mesh.vertices.push_back({place * point, uv, {color[0], color[1], color[2], color[3]}});
        }
        for (int corner : {0, 1, 2, 2, 1, 3}) mesh.indices.push_back(static_cast<uint16_t>(first + corner));
    }
    return mesh;
}

}  // namespace engine
