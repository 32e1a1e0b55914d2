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
};
struct SlotChange {
    float color[4] = {1, 1, 1, 1};
    int picture = -1;
};

struct SkeletonChanges {
    explicit SkeletonChanges(const SkeletonData& data);
    void Apply(const SkeletonData::Animation& animation, double time);
    void Mix(const SkeletonChanges& other, float weight);  // weight 1: all of the other

    std::vector<BoneChange> bones;
    std::vector<SlotChange> slots;
};

// Position, clockwise turn in degrees and scale as one transform.
Affine Placed(base::Vec2 at, float turn, base::Vec2 scale);

// For each bone the transform into the skeleton's own space.
std::vector<Affine> PlaceBones(const SkeletonData& data, const SkeletonChanges& changes);

// The shown slots as triangles of the skeleton's picture, in its own space.
struct SkeletonMesh {
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
};
SkeletonMesh MakeMesh(const SkeletonData& data, const SkeletonChanges& changes, const std::vector<Affine>& bones);

}  // namespace engine
