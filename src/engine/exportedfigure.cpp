#include "engine/exportedfigure.h"

#include "engine/skeletonpose.h"

namespace engine {
namespace exported {

const json& JsonMember(const json& from, std::string_view key) {
    static const json none;
    if (!from.is_object()) return none;
    const auto found = from.find(key);
    return found == from.end() ? none : *found;
}
float AsNumber(const json& value) {
    // Larger than any figure, and small enough for a float to hold whole numbers exactly.
    constexpr double most = 1e6;
    return static_cast<float>(std::clamp(value.get<double>(), -most, most));
}
float NumberOf(const json& from, std::string_view key, float fallback) {
    const json& value = JsonMember(from, key);
    return value.is_number() ? AsNumber(value) : fallback;
}
std::string TextOf(const json& from, std::string_view key, const std::string& fallback) {
    const json& value = JsonMember(from, key);
    return value.is_string() ? value.get<std::string>() : fallback;
}
std::vector<float> ListOf(const json& list) {
    std::vector<float> numbers;
    for (const json& each : list) numbers.push_back(AsNumber(each));
    return numbers;
}
base::Color ColorOf(const std::string& hex) {
    if (hex.size() < 6 || hex.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos) return {};
    const auto part = [&](size_t at) {
        return static_cast<uint8_t>(at < hex.size() ? std::stoul(hex.substr(at, 2), nullptr, 16) : 255);
    };
    return {part(0), part(2), part(4), part(6)};
}

}  // namespace exported

using namespace exported;
using Follows = SkeletonData::Bone::Follows;

void ExportedFigure::NoteUnsupported(const std::string& what) {
    constexpr size_t enough = 500;  // limit in characters, because the list is one line in the log
    if (data.unread.size() < enough && data.unread.find(what) == std::string::npos)
        data.unread += (data.unread.empty() ? "" : ", ") + what.substr(0, enough);
}

void ExportedFigure::DeductFromSizeLimit(size_t amount) {
    if (amount > budget_) throw std::runtime_error("the figure is too large");
    budget_ -= amount;
}

void ExportedFigure::Read(const json& root) {
    ReadSheets();
    for (const json& bone : JsonMember(root, "bones")) ReadBone(bone);
    if (data.bones.empty()) data.bones.push_back({"root"});
    ReadSkins(JsonMember(root, "skins"));
    const json& slots = JsonMember(root, "slots");
    for (const json& slot : slots) ReadSlot(slot);
    if (data.slots.size() >= UINT16_MAX) throw std::runtime_error("the figure has too many slots");
    for (size_t slot = 0; slot < data.slots.size(); ++slot) {
        place = "slot " + data.slots[slot].name;
        data.slots[slot].shape = Shape(slot, TextOf(slots[slot], "attachment"));
    }
    ReadConstraints(root);
    for (const char* kind : {"path", "physics", "constraints"})
        if (!JsonMember(root, kind).empty()) NoteUnsupported(std::string("constraints (") + kind + ")");
}

void ExportedFigure::ReadSheets() {
    DeductFromSizeLimit(atlas_.sheets.size() * 100'000);
    const std::string folder = data.sheets[0].substr(0, data.sheets[0].rfind('/') + 1);
    for (size_t i = 1; i < atlas_.sheets.size(); ++i) data.sheets.push_back(folder + atlas_.sheets[i].name);
}

// ---- bones

int ExportedFigure::Bone(const std::string& name) const {
    const auto bone = bones_.find(name);
    if (bone == bones_.end()) throw std::runtime_error("no bone is called " + name);
    return bone->second;
}

void ExportedFigure::ReadBone(const json& from) {
    SkeletonData::Bone bone;
    bone.name = TextOf(from, "name");
    place = "bone " + bone.name;
    if (const std::string parent = TextOf(from, "parent"); !parent.empty()) bone.parent = Bone(parent);
    bone.at = {NumberOf(from, "x"), NumberOf(from, "y")};
    bone.scale = {NumberOf(from, "scaleX", 1), NumberOf(from, "scaleY", 1)};
    bone.turn = -NumberOf(from, "rotation");
    const std::string follows = TextOf(from, "inherit", TextOf(from, "transform", "normal"));
    const bool turns = !follows.starts_with("noRotation") && JsonMember(from, "inheritRotation") != false;
    const bool scales = !follows.starts_with("noScale") && JsonMember(from, "inheritScale") != false;
    bone.follows = follows == "onlyTranslation" || (!turns && !scales) ? Follows::Place
                   : !turns                                            ? Follows::PlaceAndScale
                   : !scales                                           ? Follows::PlaceAndTurn
                                                                       : Follows::All;
    if (JsonMember(from, "flipX") == true || JsonMember(from, "flipY") == true)
        NoteUnsupported("flipped bones");
    bone.slant = {-NumberOf(from, "shearX"), -NumberOf(from, "shearY")};
    lengths_.push_back(NumberOf(from, "length"));
    bones_[bone.name] = static_cast<int>(data.bones.size());
    data.bones.push_back(bone);
}

// ---- slots and their shapes

std::optional<size_t> ExportedFigure::Slot(const std::string& name) const {
    const auto found = slots_.find(name);
    return found == slots_.end() ? std::nullopt : std::optional(found->second);
}

void ExportedFigure::ReadSlot(const json& from) {
    SkeletonData::Slot slot;
    slot.name = TextOf(from, "name");
    place = "slot " + slot.name;
    slot.bone = Bone(TextOf(from, "bone"));
    slot.color = ColorOf(TextOf(from, "color"));
    const std::string blend =
        TextOf(from, "blend", JsonMember(from, "additive") == true ? "additive" : "normal");
    slot.blend = blend == "multiply" ? Blend::Multiply : blend == "normal" ? Blend::Normal : Blend::Add;
    slot.screens = blend == "screen";
    if (from.contains("dark")) NoteUnsupported("dark tints");
    slots_[slot.name] = data.slots.size();
    data.slots.push_back(slot);
}

// Shows the default skin and, for slots where it has nothing, the first of the other skins.
void ExportedFigure::ReadSkins(const json& skins) {
    const json* other = nullptr;
    for (const auto& [key, skin] : skins.items()) {
        const std::string name = skins.is_array() ? TextOf(skin, "name") : key;
        const json& slots = skins.is_array() ? JsonMember(skin, "attachments") : skin;
        skins_[name] = &slots;
        if (!other && name != "default") other = &slots;
    }
    if (skins_.contains("default")) shown_.push_back(skins_["default"]);
    if (other) shown_.push_back(other);
}

const json* ExportedFigure::FindAttachmentEntry(const std::string& slot, const std::string& name,
                                                const std::string& skin) const {
    const auto named = skins_.find(skin);
    for (const json* each : named == skins_.end() ? shown_ : std::vector{named->second})
        if (const json& found = JsonMember(JsonMember(*each, slot), name); found.is_object()) return &found;
    return nullptr;
}

const ExportedFigure::MovingMesh* ExportedFigure::FindMesh(const std::string& skin, const std::string& slot,
                                                           const std::string& name) const {
    const auto mesh = meshes_.find(FindAttachmentEntry(slot, name, skin));
    return mesh == meshes_.end() ? nullptr : &mesh->second;
}

int ExportedFigure::Shape(size_t slot, const std::string& name) {
    const json* from = name.empty() ? nullptr : FindAttachmentEntry(data.slots[slot].name, name);
    if (!from) return -1;
    const auto [known, isNew] = shapes_.try_emplace({slot, name}, -1);
    if (!isNew) return known->second;
    const std::string kind = TextOf(*from, "type", "region");
    const bool isMesh = kind.find("mesh") != std::string::npos;
    SkeletonData::Shape shape;
    if (kind == "clipping") {
        shape = ReadClippingShape(*from, slot);
    } else if (kind == "region" || isMesh) {
        const SkeletonAtlas::Region* region = PictureOf(*from, name);
        if (!region) return -1;
        shape = isMesh ? ReadMeshShape(from, *region, slot)
                       : ReadQuadShape(*from, *region, data.slots[slot].bone);
        shape.color = ColorOf(TextOf(*from, "color"));
        shape.sheet = region->sheet;
    } else {
        return -1;  // outlines, paths and points aren't drawn
    }
    data.shapes.push_back(std::move(shape));
    return known->second = static_cast<int>(data.shapes.size()) - 1;
}

const SkeletonAtlas::Region* ExportedFigure::PictureOf(const json& from, const std::string& name) {
    std::string picture = TextOf(from, "path", TextOf(from, "name", name));
    if (const json& row = JsonMember(from, "sequence"); !row.empty()) {  // a sequence of numbered pictures
        const std::string number =
            std::to_string(static_cast<int>(NumberOf(row, "start", 1) + NumberOf(row, "setup")));
        picture +=
            std::string(std::clamp(static_cast<int>(NumberOf(row, "digits")) - std::ssize(number), 0L, 9L),
                        '0') +
            number;
    }
    const SkeletonAtlas::Region* region = atlas_.Find(picture);
    if (!region) NoteUnsupported("picture " + picture);
    return region;
}

SkeletonData::Shape ExportedFigure::ReadQuadShape(const json& from, const SkeletonAtlas::Region& region,
                                                  int bone) {
    const Affine place =
        MakeTransform({NumberOf(from, "x"), NumberOf(from, "y")}, -NumberOf(from, "rotation"),
                      {NumberOf(from, "scaleX", 1), NumberOf(from, "scaleY", 1)});
    const float width = NumberOf(from, "width", region.whole.width),
                height = NumberOf(from, "height", region.whole.height);
    SkeletonData::Shape shape;
    // The corners of what is left of the picture after the export tool has trimmed it.
    for (uint16_t corner = 0; corner < 4; ++corner) {
        const float right = (region.kept.x + (corner & 1 ? region.kept.width : 0)) / region.whole.width;
        const float down = (region.kept.y + (corner & 2 ? 0 : region.kept.height)) / region.whole.height;
        shape.holds.push_back({bone, place * base::Vec2{(right - 0.5f) * width, (0.5f - down) * height}, 1});
        shape.ends.push_back(corner + 1);
        shape.uv.push_back(region.At({right, down}));
    }
    shape.triangles = {0, 1, 2, 2, 1, 3};
    return shape;
}

SkeletonData::Shape ExportedFigure::ReadMeshShape(const json* from, const SkeletonAtlas::Region& region,
                                                  size_t slot) {
    const json* moving = from;  // the mesh whose points the animations move
    for (int links = 0;; ++links) {
        const std::string source = TextOf(*from, "parent", TextOf(*from, "source"));
        if (source.empty()) break;
        const json* next =
            links < 10 ? FindAttachmentEntry(data.slots[slot].name, source, TextOf(*from, "skin")) : nullptr;
        if (!next) throw std::runtime_error("no mesh is called " + source);
        const bool movesAlike = JsonMember(*from, "deform") != false && JsonMember(*from, "ffd") != false &&
                                JsonMember(*from, "timelines") != false;
        if (moving == from && movesAlike) moving = next;
        from = next;
    }
    for (const char* list : {"uvs", "triangles"}) DeductFromSizeLimit(JsonMember(*from, list).size());
    const std::vector<float> uv = ListOf(JsonMember(*from, "uvs"));
    SkeletonData::Shape shape;
    for (size_t i = 0; i + 1 < uv.size(); i += 2) shape.uv.push_back(region.At({uv[i], uv[i + 1]}));
    ReadVertices(shape, JsonMember(*from, "vertices"), shape.uv.size(), slot, moving);
    for (const json& corner : JsonMember(*from, "triangles")) {
        const float point = AsNumber(corner);
        if (point < 0 || point >= static_cast<float>(shape.uv.size()))
            throw std::runtime_error("a mesh has a triangle with unknown points");
        shape.triangles.push_back(static_cast<uint16_t>(point));
    }
    return shape;
}

SkeletonData::Shape ExportedFigure::ReadClippingShape(const json& from, size_t slot) {
    constexpr float most = 200;  // limits the work: the outline is split into triangles in every frame
    const float points = NumberOf(from, "vertexCount");
    if (points < 0 || points > most) throw std::runtime_error("an outline has too many points");
    SkeletonData::Shape shape;
    ReadVertices(shape, JsonMember(from, "vertices"), static_cast<size_t>(points), slot, &from);
    shape.cutsTo = static_cast<int>(Slot(TextOf(from, "end")).value_or(data.slots.size()));
    return shape;
}

// Reads the points of a mesh. A point is either x and y relative to the slot's bone, or a list of bones:
// their count, then bone, x, y and weight of each.
void ExportedFigure::ReadVertices(SkeletonData::Shape& shape, const json& vertices, size_t count, size_t slot,
                                  const json* moving) {
    DeductFromSizeLimit(vertices.size());
    const std::vector<float> numbers = ListOf(vertices);
    const bool isPlain = numbers.size() == count * 2;
    const size_t each = isPlain ? 2 : 4;
    for (size_t at = 0; shape.ends.size() < count;) {
        const auto bones =
            isPlain ? 1 : static_cast<size_t>(at < numbers.size() ? std::max(0.f, numbers[at++]) : 0);
        if (bones == 0 || at + bones * each > numbers.size())
            throw std::runtime_error("a mesh has too few points");
        for (size_t i = 0; i < bones; ++i, at += each)
            shape.holds.push_back(
                isPlain ? SkeletonData::Shape::Hold{data.slots[slot].bone, {numbers[at], numbers[at + 1]}, 1}
                        : SkeletonData::Shape::Hold{static_cast<int>(numbers[at]),
                                                    {numbers[at + 1], numbers[at + 2]},
                                                    numbers[at + 3]});
        shape.ends.push_back(static_cast<uint16_t>(shape.holds.size()));
    }
    if (shape.holds.size() > UINT16_MAX) throw std::runtime_error("a mesh has too many points");
    for (const SkeletonData::Shape::Hold& hold : shape.holds)
        if (hold.bone < 0 || hold.bone >= std::ssize(data.bones))
            throw std::runtime_error("a mesh is attached to an unknown bone");
    shape.mesh = meshes_.try_emplace(moving, MovingMesh{static_cast<int>(meshes_.size()), shape.holds.size()})
                     .first->second.number;
}

// ---- constraints between bones

std::optional<size_t> ExportedFigure::Constraint(const std::string& kind, const std::string& name) const {
    const auto found = constraints_.find({kind, name});
    return found == constraints_.end() ? std::nullopt : std::optional(found->second);
}

void ExportedFigure::ReadConstraints(const json& root) {
    std::vector<std::pair<std::string, const json*>> sorted;
    for (const char* kind : {"ik", "transform"})
        for (const json& each : JsonMember(root, kind)) sorted.emplace_back(kind, &each);
    std::ranges::stable_sort(sorted, {}, [](const auto& each) { return NumberOf(*each.second, "order"); });
    for (const auto& [kind, each] : sorted) ReadConstraint(kind, *each);
}

void ExportedFigure::ReadConstraint(const std::string& kind, const json& from) {
    using Kind = SkeletonData::Constraint::Kind;
    const std::string name = TextOf(from, "name");
    place = "constraint " + name;
    const bool reaches = kind == "ik";
    SkeletonData::Constraint constraint{.kind = reaches                             ? Kind::Reach
                                                : JsonMember(from, "local") == true ? Kind::CopyOwn
                                                                                    : Kind::Copy,
                                        .target = Bone(TextOf(from, "target")),
                                        .weights = ReadWeights(from, reaches)};
    for (const json& bone : JsonMember(from, from.contains("bones") ? "bones" : "bone"))
        constraint.bones.push_back(Bone(bone.get<std::string>()));
    DeductFromSizeLimit(constraint.bones.size() * data.bones.size());
    const bool isLimb =
        constraint.bones.size() == 1 ||
        (constraint.bones.size() == 2 && data.bones[constraint.bones[1]].parent == constraint.bones[0]);
    if (constraint.bones.empty() || (reaches && !isLimb)) return NoteUnsupported("constraint " + name);
    constraint.length = lengths_[constraint.bones.back()];
    constraint.adds = JsonMember(from, "relative") == true;
    constraint.stretches = JsonMember(from, "stretch") == true;
    constraint.at = {NumberOf(from, "x"), NumberOf(from, "y")};
    constraint.size = {NumberOf(from, "scaleX"), NumberOf(from, "scaleY")};
    constraint.turn = -NumberOf(from, "rotation");
    constraint.slant = -NumberOf(from, "shearY");
    constraints_[{kind, name}] = data.constraints.size();
    data.constraints.push_back(constraint);
}

// Reads the weights of a constraint. Older export tools write one number for both axes.
SkeletonData::Constraint::Weights ExportedFigure::ReadWeights(const json& from, bool reaches) {
    if (reaches) return {NumberOf(from, "mix", 1), JsonMember(from, "bendPositive") == false ? 0.f : 1.f};
    const float x = NumberOf(from, "mixX", NumberOf(from, "translateMix", 1));
    const float width = NumberOf(from, "mixScaleX", NumberOf(from, "scaleMix", 1));
    return {NumberOf(from, "mixRotate", NumberOf(from, "rotateMix", 1)),
            x,
            NumberOf(from, "mixY", x),
            width,
            NumberOf(from, "mixScaleY", width),
            NumberOf(from, "mixShearY", NumberOf(from, "shearMix", 1))};
}

}  // namespace engine
