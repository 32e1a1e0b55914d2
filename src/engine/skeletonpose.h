// The state of a skeleton's bones and slots at one moment.
#pragma once
#include "engine/affine.h"
#include "engine/renderer.h"
#include "engine/skeletondata.h"

namespace engine {

// Changes by animations, relative to the skeleton's rest pose.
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
    void Mix(const SkeletonChanges& other, float weight);  // weight 1: replaces all changes by `other`

    std::vector<BoneChange> bones;
    std::vector<SlotChange> slots;
    std::vector<SkeletonData::Constraint::Weights> constraints;
    // For each mesh up to the last one that moves, the offsets of its points.
    std::vector<std::vector<base::Vec2>> points;
    // The order in which slots are drawn; null: as they are listed.
    const std::vector<uint16_t>* order = nullptr;

  private:
    void MovePoints(const SkeletonData::MovedPoints& moved, float frame);
};

// Combines position, clockwise turn in degrees, scale and slant into one transform.
Affine MakeTransform(base::Vec2 at, float turn, base::Vec2 scale, base::Vec2 slant = {});

// For each bone the transform into the skeleton's own space.
std::vector<Affine> PlaceBones(const SkeletonData& data, const SkeletonChanges& changes);

// The shown slots as triangles of the skeleton's pictures, in its own space.
struct SkeletonMesh {
    struct Run {  // drawn in one call
        Blend blend;
        bool screens;  // drawn with the "screen" blend mode; see SkeletonData::Slot
        int sheet;
        int cut;  // the outline that clips it, -1: none
        size_t from, vertices = 0;      // its part of the vertices
        size_t fromIndex, indices = 0;  // its part of the indices, which count from its first vertex
        bool HasSameStyle(const Run& other) const {
            return blend == other.blend && screens == other.screens && sheet == other.sheet &&
                   cut == other.cut;
        }
    };
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
    std::vector<Run> runs;
    std::vector<std::vector<base::Vec2>> outlines;
};
SkeletonMesh MakeMesh(const SkeletonData& data, const SkeletonChanges& changes,
                      const std::vector<Affine>& bones);

}  // namespace engine
