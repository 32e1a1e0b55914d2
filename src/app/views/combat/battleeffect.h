// Skeletons for figures and effects in battles. Their "sound" events play sounds.
#pragma once
#include <functional>
#include <string>

#include "engine/skeleton.h"

using SkeletonPtr = std::shared_ptr<engine::Skeleton>;

// `sounds`: folder below "audio/sound/combat/" with the files that the events name; "" for no sounds.
SkeletonPtr NewSkeleton(const std::string& folder, const std::string& sounds = "");
inline SkeletonPtr NewBattleEffect(const std::string& id) {
    return NewSkeleton("skeleton/effect/" + id, "effect");
}

// Plays the animation once, removes the skeleton one frame after the end, then runs `then`.
void PlayAndRemove(engine::Skeleton& skeleton, const std::string& animation = "Effect",
                   std::function<void()> then = nullptr);
// Plays the animation once, then "idle" in a loop.
void PlayThenIdle(engine::Skeleton& skeleton, const std::string& animation);
