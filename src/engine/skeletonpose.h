// The state of a skeleton's bones and slots at one moment.
#pragma once
#include "engine/affine.h"
#include "engine/renderer.h"
#include "engine/skeletondata.h"

namespace engine {

// What animations change, over the skeleton's own build.
struct BoneChange {
    base::Vec2 at, scale{1, 1};
    float turn = 0;
    base::Vec2 slant;
};
struct SlotChange {
    float color[4];
    int shape = -1;
};

struct SkeletonChanges {
    explicit SkeletonChanges(const SkeletonData& data);
    void Apply(const SkeletonData::Animation& animation, double time);
    void Mix(const SkeletonChanges& other, float weight);  // weight 1: all of the other

    std::vector<BoneChange> bones;
    std::vector<SlotChange> slots;
    std::vector<SkeletonData::Tie::Pull> ties;
    std::vector<std::vector<base::Vec2>> points;  // moved ones, by their mesh; as long as they need to be
    const std::vector<uint16_t>* order = nullptr;  // null: as the slots stand

  private:
    void MovePoints(const SkeletonData::MovedPoints& moved, float frame);
};

// Position, clockwise turn in degrees, scale and slant as one transform.
Affine Placed(base::Vec2 at, float turn, base::Vec2 scale, base::Vec2 slant = {});

// For each bone the transform into the skeleton's own space.
std::vector<Affine> PlaceBones(const SkeletonData& data, const SkeletonChanges& changes);

// The shown slots as triangles of the skeleton's pictures, in its own space.
struct SkeletonMesh {
    struct Run {  // drawn at once
        Blend blend;
        bool screens;  // as its slots do
        int sheet;
        int cut;  // the outline outside of which nothing shows, -1: none
        size_t from, vertices = 0;      // its part of them
        size_t fromIndex, indices = 0;  // which count from its first vertex
        bool IsDrawnAs(const Run& other) const {
            return blend == other.blend && screens == other.screens && sheet == other.sheet && cut == other.cut;
        }
    };
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
    std::vector<Run> runs;
    std::vector<std::vector<base::Vec2>> outlines;
};
SkeletonMesh MakeMesh(const SkeletonData& data, const SkeletonChanges& changes, const std::vector<Affine>& bones);

}  // namespace engine
