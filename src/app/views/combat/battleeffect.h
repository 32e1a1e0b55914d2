// Skeletons of battles: figures and effects whose events "sound" are heard.
#pragma once
#include <functional>
#include <string>

#include "engine/skeleton.h"

using SkeletonPtr = std::shared_ptr<engine::Skeleton>;

// `sounds`: the folder below "audio/sound/combat/" that the events name files of; "" keeps it silent.
SkeletonPtr NewSkeleton(const std::string& folder, const std::string& sounds = "");
inline SkeletonPtr NewBattleEffect(const std::string& id) {
    return NewSkeleton("skeleton/effect/" + id, "effect");
}

// Plays it once; a frame after its end it leaves, and then the function runs.
void PlayAndLeave(engine::Skeleton& skeleton, const std::string& animation = "Effect",
                  std::function<void()> then = nullptr);
// Plays it once, then "idle" for good.
void PlayThenIdle(engine::Skeleton& skeleton, const std::string& animation);
