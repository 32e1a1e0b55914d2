// What several screens of soldier types show alike.
#pragma once
#include "engine/particles.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"

void ShowSoldierStars(const Members<engine::Node>& stars,
                      int64_t count);  // more than five replace the first five

// Life, attack, defence and damage, at the soldier's level or some levels above it.
std::vector<std::string> SoldierNumbers(const script::Value& soldier, int levelsAbove);
std::vector<std::string> SoldierGains(const script::Value& soldier);      // by its last level
void ExplainSoldierAttribute(engine::Node& row, const std::string& key);  // "兵种生命"

enum class RaisedBy { Star = 1, Level };
void CelebrateSoldier(const script::Value& soldier, RaisedBy how, int64_t former);  // once it is above that
// An animation whose events "startParticle1", "startParticle2" and "close" do what they say.
void PlayCelebration(ViewBase& view, const Members<engine::Particles>& particles,
                     const std::string& animation, std::function<void()> closable);
