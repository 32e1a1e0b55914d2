#include "engine/skeletondata.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "base/files.h"
#include "base/format.h"
#include "engine/exportedskeleton.h"
#include "engine/skeletonpose.h"

namespace engine {
namespace {

using nlohmann::json;
using Channel = SkeletonData::Channel;
using Kind = Channel::Kind;

// Reads the game's own format. Its error messages name the place of the error.
class Reader {
  public:
    explicit Reader(SkeletonData& data) : data_(data) {}

    void Read(const json& root) {
        CheckFields(root, "skeleton", {"sheet", "pictures", "bones", "slots", "animations"});
        sheet_ = Point(root, "sheet", {1, 1}, "skeleton");
        for (const auto& [name, box] : Get(root, "pictures").items()) {
            std::vector<float> v = Numbers(box, 4, "picture " + name);
            pictures_[name] = {v[0], v[1], v[2], v[3]};
        }
        for (const json& bone : Get(root, "bones")) ReadBone(bone);
        if (data_.bones.empty()) data_.bones.push_back({"root"});
        for (const json& slot : Get(root, "slots")) ReadSlot(slot);
        for (const auto& [name, animation] : Get(root, "animations").items()) ReadAnimation(name, animation);
    }

  private:
    [[noreturn]] static void Fail(const std::string& place, const std::string& cause) {
        throw std::runtime_error(place + ": " + cause);
    }

    static const json& Get(const json& from, const char* key) {
        static const json nothing;
        auto found = from.find(key);
        return found == from.end() ? nothing : *found;
    }
    static void CheckFields(const json& object, const std::string& place,
                            std::initializer_list<std::string_view> known) {
        if (!object.is_object()) Fail(place, "an object is expected");
        for (const auto& [key, value] : object.items())
            if (std::find(known.begin(), known.end(), key) == known.end())
                Fail(place, "unknown field " + key);
    }
    static std::vector<float> Numbers(const json& list, size_t count, const std::string& place) {
        if (!list.is_array() || list.size() != count)
            Fail(place, base::Format("%d numbers are expected", count));
        std::vector<float> out;
        for (const json& element : list) {
            if (!element.is_number()) Fail(place, "not a number: " + element.dump());
            out.push_back(element.get<float>());
        }
        return out;
    }
    static float Number(const json& from, const char* key, float fallback, const std::string& place) {
        const json& value = Get(from, key);
        if (value.is_null()) return fallback;
        if (!value.is_number()) Fail(place, std::string(key) + " isn't a number: " + value.dump());
        return value.get<float>();
    }
    static base::Vec2 Point(const json& from, const char* key, base::Vec2 fallback,
                            const std::string& place) {
        const json& value = Get(from, key);
        if (value.is_null()) return fallback;
        std::vector<float> v = Numbers(value, 2, place + " " + key);
        return {v[0], v[1]};
    }
    static std::string Text(const json& from, const char* key, const std::string& place) {
        const json& value = Get(from, key);
        if (value.is_null()) return {};
        if (!value.is_string()) Fail(place, std::string(key) + " isn't a text: " + value.dump());
        return value.get<std::string>();
    }
    static base::Color Color(const std::string& text, const std::string& place) {
        bool good = text.size() == 7 && text[0] == '#' &&
                    text.find_first_not_of("0123456789abcdefABCDEF", 1) == std::string::npos;
        if (!good) Fail(place, "not a #hex colour: " + text);
        unsigned value = std::stoul(text.substr(1), nullptr, 16);
        return {static_cast<uint8_t>(value >> 16), static_cast<uint8_t>(value >> 8),
                static_cast<uint8_t>(value), 255};
    }
    int Bone(const std::string& name, const std::string& place) const {
        int bone = data_.FindBone(name);
        if (bone < 0) Fail(place, "no bone is called " + name);
        return bone;
    }
    // The index of the shape that shows this picture in this slot; -1 for no picture.
    int Shape(size_t slot, const std::string& name, const std::string& place) {
        if (name.empty()) return -1;
        auto found = pictures_.find(name);
        if (found == pictures_.end()) Fail(place, "no picture is called " + name);
        const auto [known, isNew] = shapes_.try_emplace({slot, name}, static_cast<int>(data_.shapes.size()));
        if (isNew) data_.shapes.push_back(MakeQuadShape(found->second, slot));
        return known->second;
    }
    SkeletonData::Shape MakeQuadShape(const base::Rect& box, size_t slot) const {
        const SlotAttachment& attachment = attachments_[slot];
        SkeletonData::Shape shape;
        for (uint16_t corner = 0; corner < 4; ++corner) {
            auto right = static_cast<float>(corner & 1), up = static_cast<float>(corner >> 1);
            const base::Vec2 point{(right - attachment.anchor.x) * box.width,
                                   (up - attachment.anchor.y) * box.height};
            shape.holds.push_back({data_.slots[slot].bone, attachment.place * point, 1});
            shape.ends.push_back(corner + 1);
            shape.uv.push_back(
                {(box.x + right * box.width) / sheet_.x, (box.y + (1 - up) * box.height) / sheet_.y});
        }
        shape.triangles = {0, 1, 2, 2, 1, 3};
        return shape;
    }

    void ReadBone(const json& from) {
        std::string place = base::Format("bone %d", data_.bones.size() + 1);
        CheckFields(from, place, {"name", "parent", "at", "turn", "scale"});
        SkeletonData::Bone bone;
        bone.name = Text(from, "name", place);
        place = "bone " + bone.name;
        if (std::string parent = Text(from, "parent", place); !parent.empty())
            bone.parent = Bone(parent, place);
        bone.at = Point(from, "at", {}, place);
        bone.scale = Point(from, "scale", {1, 1}, place);
        bone.turn = Number(from, "turn", 0, place);
        data_.bones.push_back(bone);
    }

    void ReadSlot(const json& from) {
        std::string place = base::Format("slot %d", data_.slots.size() + 1);
        CheckFields(from, place,
                    {"name", "bone", "picture", "at", "anchor", "scale", "turn", "color", "alpha"});
        SkeletonData::Slot slot;
        std::string bone = Text(from, "bone", place);
        slot.name = Text(from, "name", place);
        if (slot.name.empty()) slot.name = bone;
        place = "slot " + slot.name;
        slot.bone = bone.empty() ? 0 : Bone(bone, place);
        attachments_.push_back({MakeTransform(Point(from, "at", {}, place), Number(from, "turn", 0, place),
                                              Point(from, "scale", {1, 1}, place)),
                                Point(from, "anchor", {0.5f, 0.5f}, place)});
        if (std::string color = Text(from, "color", place); !color.empty()) slot.color = Color(color, place);
        slot.color.a = static_cast<uint8_t>(std::clamp(Number(from, "alpha", 1, place), 0.f, 1.f) * 255);
        data_.slots.push_back(slot);
        data_.slots.back().shape = Shape(data_.slots.size() - 1, Text(from, "picture", place), place);
    }

    void ReadAnimation(const std::string& name, const json& from) {
        std::string place = "animation " + name;
        CheckFields(from, place, {"seconds", "bones", "slots", "events"});
        SkeletonData::Animation animation;
        animation.name = name;
        for (const auto& [bone, channels] : Get(from, "bones").items()) {
            std::string inside = place + ", bone " + bone;
            CheckFields(channels, inside, {"at", "turn", "scale"});
            for (const auto& [channel, keys] : channels.items()) {
                Kind kind = channel == "at" ? Kind::At : channel == "turn" ? Kind::Turn : Kind::Scale;
                ReadChannel(animation, kind, Bone(bone, inside), keys, kind == Kind::Turn ? 1 : 2,
                            inside + " " + channel);
            }
        }
        for (const auto& [slot, channels] : Get(from, "slots").items()) {
            std::string inside = place + ", slot " + slot;
            CheckFields(channels, inside, {"alpha", "color", "picture"});
            auto found = std::find_if(data_.slots.begin(), data_.slots.end(),
                                      [&](const auto& s) { return s.name == slot; });
            if (found == data_.slots.end()) Fail(inside, "there is no such slot");
            for (const auto& [channel, keys] : channels.items()) {
                Kind kind = channel == "picture" ? Kind::Shape : Kind::Color;
                ReadChannel(animation, kind, static_cast<int>(found - data_.slots.begin()), keys, 1,
                            inside + " " + channel);
            }
        }
        for (const json& event : Get(from, "events")) {
            if (!event.is_array() || event.size() < 2 || !event[0].is_number() || !event[1].is_string())
                Fail(place, "an event is [time, name, text]");
            animation.events.push_back({event[0].get<double>(), event[1].get<std::string>(),
                                        event.size() > 2 ? event[2].get<std::string>() : ""});
        }
        std::stable_sort(animation.events.begin(), animation.events.end(),
                         [](const auto& a, const auto& b) { return a.time < b.time; });
        double last = animation.events.empty() ? 0 : animation.events.back().time;
        for (const Channel& channel : animation.channels) last = std::max(last, channel.keys.back().time);
        animation.seconds = Number(from, "seconds", static_cast<float>(last), place);
        if (animation.seconds < last - 1e-6) Fail(place, "something happens after its end");
        data_.animations[name] = std::move(animation);
    }

    void ReadChannel(SkeletonData::Animation& animation, Kind kind, int target, const json& keys,
                     size_t count, const std::string& place) {
        Channel channel{kind, target, {}};
        if (!keys.is_array() || keys.empty()) Fail(place, "a list of keys is expected");
        for (const json& key : keys) {
            if (!key.is_array() || key.size() < 1 + count || !key[0].is_number())
                Fail(place, "a key is [time, value...]: " + key.dump());
            SkeletonData::Key out{key[0].get<double>(), {1, 1, 1, 1}, SkeletonData::Ease::Smooth};
            if (!channel.keys.empty() && out.time < channel.keys.back().time)
                Fail(place, "keys go back in time: " + key.dump());
            if (key.size() > 1 + count) out.ease = Ease(key[1 + count], place);
            if (kind == Kind::Shape) {
                if (!key[1].is_string()) Fail(place, "a picture's name is expected: " + key.dump());
                out.value[0] = static_cast<float>(Shape(target, key[1], place));
                out.ease = SkeletonData::Ease::Hold;
            } else if (kind == Kind::Color && key[1].is_string()) {
                base::Color color = Color(key[1], place);
                for (int i = 0; i < 3; ++i)
                    out.value[i] = (i == 0 ? color.r : i == 1 ? color.g : color.b) / 255.f;
            } else {
                float* place0 = out.value + (kind == Kind::Color ? 3 : 0);
                for (size_t i = 0; i < count; ++i) {
                    if (!key[1 + i].is_number()) Fail(place, "not a number: " + key.dump());
                    place0[i] = key[1 + i].get<float>();
                }
            }
            channel.keys.push_back(out);
        }
        animation.channels.push_back(std::move(channel));
    }
    static SkeletonData::Ease Ease(const json& name, const std::string& place) {
        if (name == "line") return SkeletonData::Ease::Line;
        if (name == "hold") return SkeletonData::Ease::Hold;
        Fail(place, "neither \"line\" nor \"hold\": " + name.dump());
    }

    struct SlotAttachment {  // how a slot's pictures are attached, in the space of its bone
        Affine place;
        base::Vec2 anchor;
    };

    SkeletonData& data_;
    base::Vec2 sheet_;
    std::map<std::string, base::Rect> pictures_;  // y from the top
    std::vector<SlotAttachment> attachments_;
    std::map<std::pair<size_t, std::string>, int> shapes_;
};

}  // namespace

int SkeletonData::FindBone(std::string_view name) const {
    for (size_t i = 0; i < bones.size(); ++i)
        if (bones[i].name == name) return static_cast<int>(i);
    return -1;
}

SkeletonData SkeletonData::Read(const std::string& text, const std::string& file, const std::string& atlas) {
    SkeletonData data;
    data.sheets = {file.substr(0, file.find_last_of('.')) + ".png"};
    try {
        const json root = json::parse(text);
        data.isExported = IsExportedSkeleton(root);
        if (data.isExported)
            ReadExportedSkeleton(data, root, atlas);
        else
            Reader(data).Read(root);
    } catch (const std::exception& error) {  // the parser's messages have line and column
        throw std::runtime_error(file + ": " + error.what());
    }
    return data;
}

SkeletonData SkeletonData::ReadPath(const std::string& path, const std::string& file) {
    const auto text = base::Files::ReadPath(path);
    if (!text) throw std::runtime_error("can't find skeleton " + file);
    SkeletonData data =
        Read(*text, file, base::Files::ReadPath(path.substr(0, path.rfind('.')) + ".atlas").value_or(""));
    if (!data.isExported) return data;
    for (const std::string& sheet : data.sheets) {
        const std::filesystem::path name = std::filesystem::path(sheet).filename();
        if (!exists(std::filesystem::path(path).replace_filename(name)))
            throw std::runtime_error(file + ": its folder doesn't contain " + name.string());
    }
    return data;
}

}  // namespace engine
