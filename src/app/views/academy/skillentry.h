// What the academy's views share: skills as they show them, and the heroes that may be given up for one.
#pragma once
#include "app/controls/tableviewutil.h"
#include "rules/records/records.h"

// A "skill" record and its template as one; nil without a template.
script::Value SkillEntry(const RecordPtr& skill);
void ShowSkillIcons(engine::Node& icon, engine::Node& school, const script::Value& entry);  // nil: none

RecordList HeroesWithoutTeam();  // the best first

// A row of heroes in the middle of the area.
struct HeroRowOptions {
    std::function<bool(const RecordPtr& hero)> isChosen, isGray;
    std::function<void(const RecordPtr& hero)> touched;
};
std::shared_ptr<ListView> AddHeroRow(engine::Node& area, HeroRowOptions options);
