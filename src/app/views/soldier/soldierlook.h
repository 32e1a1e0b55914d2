// Functions that several screens of soldier types share.
#pragma once
#include "engine/particles.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"

// From six stars on, only the stars above five are visible.
void ShowSoldierStars(const Members<engine::Node>& stars, int64_t count);

// Life, attack, defence and damage at the soldier's level plus `levelsAbove`.
std::vector<std::string> SoldierAttributeTexts(const script::Value& soldier, int levelsAbove);
std::vector<std::string> SoldierGainTexts(const script::Value& soldier);  // increase by the latest level
void ExplainSoldierAttribute(engine::Node& row, const std::string& key);  // `key`: for example "兵种生命"

enum class RaisedBy { Star = 1, Level };
// Opens the celebration of a new star or level. Waits until the record's value has risen above `former`.
void CelebrateSoldier(const script::Value& soldier, RaisedBy how, int64_t former);
// Plays an animation. Its events "startParticle1", "startParticle2", ... start the particles, and
// "close" calls `closable`.
void PlayCelebration(ViewBase& view, const Members<engine::Particles>& particles,
                     const std::string& animation, std::function<void()> closable);
