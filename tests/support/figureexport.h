// Exports a figure in the formats of several versions of animation tools.
#pragma once
#include <nlohmann/json.hpp>

#include "base/files.h"
#include "base/format.h"
#include "engine/pixels.h"
#include "engine/skeletonpose.h"

class FigureExport {
  public:
    enum class Version { Three, ThreeEight, Four };

    FigureExport(const engine::SkeletonData& data, Version version) : data_(data), version_(version) {
        for (const engine::SkeletonData::Bone& bone : data.bones) {
            json out{{"name", bone.name},      {"x", bone.at.x},         {"y", bone.at.y},
                     {"rotation", -bone.turn}, {"scaleX", bone.scale.x}, {"scaleY", bone.scale.y}};
            if (bone.parent >= 0) out["parent"] = data.bones[bone.parent].name;
            root_["bones"].push_back(out);
        }
        for (const engine::SkeletonData::Slot& slot : data.slots)
            root_["slots"].push_back({{"name", slot.name},
                                      {"bone", data.bones[slot.bone].name},
                                      {"color", Hex(slot.color)},
                                      {"attachment", ShapeName(slot.shape)}});
        json parts = json::object();
        for (size_t i = 0; i < data.shapes.size(); ++i) parts[ShapeName(int(i))] = Mesh(data.shapes[i]);
        json skin = json::object();
        for (const engine::SkeletonData::Slot& slot : data.slots) skin[slot.name] = parts;
        if (version == Version::Three)
            root_["skins"]["default"] = skin;
        else
            root_["skins"].push_back({{"name", "default"}, {"attachments", skin}});
        root_["animations"] = json::object();
        for (const auto& [name, animation] : data.animations)
            root_["animations"][name] = ExportAnimation(animation);
    }

    std::string Text() const { return root_.dump(); }
    static std::string Atlas() { return "\nskeleton.png\nsize: 1,1\nall\n  xy: 0, 0\n  size: 1, 1\n"; }
    void Write(const std::string& folder) const {
        base::Files::WritePath(folder + "/skeleton.json", Text());
        base::Files::WritePath(folder + "/skeleton.atlas", Atlas());
        engine::WritePng(engine::ReadPixels(data_.sheets[0]), folder + "/skeleton.png");
    }

  private:
    using json = nlohmann::json;
    using Kind = engine::SkeletonData::Channel::Kind;

    static std::string ShapeName(int shape) { return shape < 0 ? "" : "part" + std::to_string(shape); }
    static std::string Hex(const base::Color& color) {
        return base::Format("%02x%02x%02x%02x", color.r, color.g, color.b, color.a);
    }
    static void Append(json& list, std::initializer_list<double> numbers) {
        for (const double number : numbers) list.push_back(number);
    }
    static json Mesh(const engine::SkeletonData::Shape& shape) {
        json mesh{{"type", "mesh"}, {"path", "all"}, {"triangles", shape.triangles}};
        for (const base::Vec2& uv : shape.uv) Append(mesh["uvs"], {uv.x, uv.y});
        for (const auto& hold : shape.holds) Append(mesh["vertices"], {hold.at.x, hold.at.y});
        return mesh;
    }

    // Writes the easing between two keys.
    void Curve(json& key, const engine::SkeletonData::Key& from, const engine::SkeletonData::Key* to,
               const std::vector<float>& values, const std::vector<float>& next) const {
        using Ease = engine::SkeletonData::Ease;
        if (from.ease == Ease::Hold) key["curve"] = "stepped";
        if (from.ease != Ease::Smooth || !to) return;
        constexpr double third = 1 / 3.;
        if (version_ == Version::Three) key["curve"] = {third, 0, 2 * third, 1};
        if (version_ == Version::ThreeEight) key["curve"] = third, key["c3"] = 2 * third;
        if (version_ != Version::Four) return;
        const double length = to->time - from.time;
        for (size_t i = 0; i < values.size(); ++i)
            Append(key["curve"],
                   {from.time + length * third, values[i], from.time + length * 2 * third, next[i]});
    }

    // Splits long rotations, because older tools support at most half a turn between two keys.
    static std::vector<engine::SkeletonData::Key> SplitRotations(
        const engine::SkeletonData::Channel& channel) {
        std::vector<engine::SkeletonData::Key> keys;
        for (const engine::SkeletonData::Key& key : channel.keys) {
            constexpr int parts = 12;
            const engine::SkeletonData::Key from = keys.empty() ? key : keys.back();
            if (const float way = key.value[0] - from.value[0]; std::abs(way) >= 180) {
                keys.back().ease = engine::SkeletonData::Ease::Line;
                for (float part = 1; part < parts; ++part) {
                    const float time = part / parts, share = time * time * (3 - 2 * time);
                    keys.push_back({from.time + (key.time - from.time) * time,
                                    {from.value[0] + way * share},
                                    engine::SkeletonData::Ease::Line});
                }
            }
            keys.push_back(key);
        }
        return keys;
    }

    json ExportAnimation(const engine::SkeletonData::Animation& animation) const {
        json out = json::object();
        out["bones"][data_.bones[0].name]["shear"] = {{{"time", 0}},
                                                      {{"time", animation.seconds}}};  // sets the length
        std::set<int> colored;
        for (const auto& channel : animation.channels) {
            if (channel.kind == Kind::Color) {
                colored.insert(channel.target);
                continue;
            }
            const bool turns = channel.kind == Kind::Turn, shows = channel.kind == Kind::Shape;
            const std::string timeline = turns                      ? "rotate"
                                         : shows                    ? "attachment"
                                         : channel.kind == Kind::At ? "translate"
                                                                    : "scale";
            json& keys = shows ? out["slots"][data_.slots[channel.target].name][timeline]
                               : out["bones"][data_.bones[channel.target].name][timeline];
            const auto all = turns && version_ != Version::Four ? SplitRotations(channel) : channel.keys;
            for (size_t i = 0; i < all.size(); ++i) {
                const auto& key = all[i];
                const auto* next = i + 1 < all.size() ? &all[i + 1] : nullptr;
                json written{{"time", key.time}};
                const auto values = [&](const engine::SkeletonData::Key& of) {
                    return turns ? std::vector{-of.value[0]} : std::vector{of.value[0], of.value[1]};
                };
                if (shows) {
                    written["name"] = key.value[0] < 0 ? json() : json(ShapeName(int(key.value[0])));
                } else {
                    Curve(written, key, next, values(key), values(next ? *next : key));
                    if (turns && version_ == Version::Four) written["value"] = -key.value[0];
                    if (turns && version_ != Version::Four && key.value[0] != 0)
                        written["angle"] = std::remainder(-key.value[0], 360.f);
                    if (!turns) written["x"] = key.value[0], written["y"] = key.value[1];
                }
                keys.push_back(written);
            }
        }
        for (const int slot : colored) {
            const char* timeline = version_ == Version::Four ? "rgba" : "color";
            constexpr double step = 1 / 60.;
            for (double time = 0; time <= animation.seconds + step / 2; time += step) {
                engine::SkeletonChanges changes(data_);
                changes.Apply(animation, time);
                base::Color color;
                uint8_t* parts[] = {&color.r, &color.g, &color.b, &color.a};
                for (int i = 0; i < 4; ++i)
                    *parts[i] =
                        uint8_t(std::lround(std::clamp(changes.slots[slot].color[i], 0.f, 1.f) * 255));
                out["slots"][data_.slots[slot].name][timeline].push_back(
                    {{"time", time}, {"color", Hex(color)}});
            }
        }
        for (const auto& event : animation.events)
            out["events"].push_back({{"time", event.time}, {"name", event.name}, {"string", event.text}});
        return out;
    }

    const engine::SkeletonData& data_;
    const Version version_;
    json root_;
};
