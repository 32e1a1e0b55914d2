// Experience that heroes can still gain, and heroes that can be given up.
#pragma once
#include "record/names/army.h"
#include "rules/records/records.h"

bool IsHeroBusy(int64_t heroId);  // true if the hero leads a team or is in training
bool HasRoomForHeroes(int64_t more);
// A hero that no team needs and that can be dismissed for soldierium; null if none.
PtrTo<record::hero> FindSpareHero();
constexpr const char* noRoomForHeroes = "你无法获得那么那么多的英雄了";

int64_t ExpOfItem(int64_t itemId);  // 0 if the item gives no experience
bool HasExperienceItems();                    // true if the player has items that give heroes experience
// True if the hero is below the lord's level and the player has items that give experience.
bool CanLearnFromItems(const PtrTo<record::hero>& hero);
bool CanAnyHeroLearn();  // true if a hero below the lord's level can learn from items or by training
int64_t ExpToLordsLevel(const PtrTo<record::hero>& hero);  // 0 if the hero has reached the lord's level
// True if the hero can't gain any more experience until the lord's level rises.
bool IsCappedByLordsLevel(const PtrTo<record::hero>& hero);
// Experience from training for this time. `level` is the level of the drill ground; -1 means its current
// level.
int64_t ExpOfTraining(int64_t seconds, int64_t level = -1);
int64_t TrainingExpSoFar(const record::herotrain& training);  // experience that it has given so far
