// The figure of a skeleton as animation tools export it: bones, slots, what they show, and bones that heed others. Its animations
// (exportedmovements.h) ask for them by name.
#pragma once
#include <map>
#include <nlohmann/json.hpp>

#include "engine/skeletonatlas.h"
#include "engine/skeletondata.h"

namespace engine {

// Tools leave out what is as usual.
namespace exported {

using nlohmann::json;

const json& PartOf(const json& from, std::string_view key);  // null when there is none
float AsNumber(const json& value);
float NumberOf(const json& from, std::string_view key, float fallback = 0);
std::string TextOf(const json& from, std::string_view key, const std::string& fallback = "");
std::vector<float> ListOf(const json& list);
base::Color ColorOf(const std::string& hex);  // with or without its opacity

}  // namespace exported

class ExportedFigure {
  public:
    using json = nlohmann::json;
    struct MovingMesh {
        int number;
        size_t holds;  // of all its points
    };

    ExportedFigure(SkeletonData& data, const std::string& atlas) : data(data), atlas_(atlas) {}
    void Read(const json& root);

    int Bone(const std::string& name) const;  // throws when there is none
    std::optional<size_t> Slot(const std::string& name) const;
    std::optional<size_t> Tie(const std::string& kind, const std::string& name) const;
    // What the slot shows by this name: its place among the shapes, -1 for nothing. One that is new is read now.
    int Shape(size_t slot, const std::string& name);
    const MovingMesh* FindMesh(const std::string& skin, const std::string& slot, const std::string& name) const;  // of all shapes read so far

    static SkeletonData::Tie::Pull PullOf(const json& from, bool reaches);

    // A few letters of a file can ask for much memory, or much work in every frame.
    void Take(size_t amount);
    void Lack(const std::string& what);  // notes what isn't shown

    SkeletonData& data;
    std::string place = "skeleton";  // that is being read, for messages

  private:
    void ReadSheets();
    void ReadBone(const json& from);
    void ReadSkins(const json& skins);
    void ReadSlot(const json& from);
    const json* Attachment(const std::string& slot, const std::string& name, const std::string& skin = "") const;
    const SkeletonAtlas::Region* PictureOf(const json& from, const std::string& name);  // null when the atlas has none
    static SkeletonData::Shape Quad(const json& from, const SkeletonAtlas::Region& region, int bone);
    SkeletonData::Shape Mesh(const json* from, const SkeletonAtlas::Region& region, size_t slot);
    SkeletonData::Shape Cutting(const json& from, size_t slot);
    void Hang(SkeletonData::Shape& shape, const json& vertices, size_t count, size_t slot, const json* moving);
    void ReadTies(const json& root);
    void ReadTie(const std::string& kind, const json& from);

    SkeletonAtlas atlas_;
    size_t room_ = 4'000'000;
    std::map<std::string, int> bones_;
    std::map<std::string, size_t> slots_;
    std::vector<float> lengths_;  // of bones
    std::map<std::string, const json*> skins_;
    std::vector<const json*> shown_;  // skins, the one that counts first
    std::map<std::pair<size_t, std::string>, int> shapes_;
    std::map<const json*, MovingMesh> meshes_;
    std::map<std::pair<std::string, std::string>, size_t> ties_;  // by kind and name
};

}  // namespace engine
