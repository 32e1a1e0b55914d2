// Reads the figure of an exported skeleton: bones, slots, what the slots show, and constraints between bones.
// The reader of the animations (exportedmovements.h) looks them up by name.
#pragma once
#include <map>
#include <nlohmann/json.hpp>

#include "engine/skeletonatlas.h"
#include "engine/skeletondata.h"

namespace engine {

// Access to values of the file. Export tools leave out default values.
namespace exported {

using nlohmann::json;

const json& JsonMember(const json& from, std::string_view key);  // a JSON null when there is none
float AsNumber(const json& value);
float NumberOf(const json& from, std::string_view key, float fallback = 0);
std::string TextOf(const json& from, std::string_view key, const std::string& fallback = "");
std::vector<float> ListOf(const json& list);
base::Color ColorOf(const std::string& hex);  // "rrggbb" or "rrggbbaa"

}  // namespace exported

class ExportedFigure {
  public:
    using json = nlohmann::json;
    struct MovingMesh {
        int number;
        size_t holds;  // number of the bone weights of all its points
    };

    ExportedFigure(SkeletonData& data, const std::string& atlas) : data(data), atlas_(atlas) {}
    void Read(const json& root);

    int Bone(const std::string& name) const;  // throws when there is none
    std::optional<size_t> Slot(const std::string& name) const;
    std::optional<size_t> Constraint(const std::string& kind, const std::string& name) const;
    // The index of the shape that the slot shows under this name, or -1 for none. A shape is read
    // when it is first asked for.
    int Shape(size_t slot, const std::string& name);
    // The mesh whose points an animation moves. Null until a shape with this mesh has been read.
    const MovingMesh* FindMesh(const std::string& skin, const std::string& slot,
                               const std::string& name) const;

    static SkeletonData::Constraint::Weights ReadWeights(const json& from, bool reaches);

    // Deducts `amount` from the number of values that a file may contain, and throws when it is used up.
    // Without this limit, a few characters in a file could demand much memory, or much work in every frame.
    void DeductFromSizeLimit(size_t amount);
    void NoteUnsupported(const std::string& what);  // adds to the list of what isn't shown

    SkeletonData& data;
    std::string place = "skeleton";  // what is being read, for error messages

  private:
    void ReadSheets();
    void ReadBone(const json& from);
    void ReadSkins(const json& skins);
    void ReadSlot(const json& from);
    const json* FindAttachmentEntry(const std::string& slot, const std::string& name,
                                    const std::string& skin = "") const;
    // Null when the atlas has none.
    const SkeletonAtlas::Region* PictureOf(const json& from, const std::string& name);
    static SkeletonData::Shape ReadQuadShape(const json& from, const SkeletonAtlas::Region& region, int bone);
    SkeletonData::Shape ReadMeshShape(const json* from, const SkeletonAtlas::Region& region, size_t slot);
    SkeletonData::Shape ReadClippingShape(const json& from, size_t slot);
    void ReadVertices(SkeletonData::Shape& shape, const json& vertices, size_t count, size_t slot,
                      const json* moving);
    void ReadConstraints(const json& root);
    void ReadConstraint(const std::string& kind, const json& from);

    SkeletonAtlas atlas_;
    size_t budget_ = 4'000'000;
    std::map<std::string, int> bones_;
    std::map<std::string, size_t> slots_;
    std::vector<float> lengths_;  // lengths of the bones
    std::map<std::string, const json*> skins_;
    std::vector<const json*> shown_;  // skins, the preferred one first
    std::map<std::pair<size_t, std::string>, int> shapes_;
    std::map<const json*, MovingMesh> meshes_;
    std::map<std::pair<std::string, std::string>, size_t> constraints_;  // by kind and name
};

}  // namespace engine
