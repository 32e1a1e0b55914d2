// Functions shared by the academy's views, for showing skills and for selecting heroes to sacrifice.
#pragma once
#include "app/controls/tableviewutil.h"
#include "rules/records/records.h"

// A "skill" record merged with its template; nil if the template is missing.
script::Value MakeSkillEntry(const RecordPtr& skill);
// Shows the skill's icon and that of its school. Nil removes both.
void ShowSkillIcons(engine::Node& icon, engine::Node& school, const script::Value& entry);

RecordList HeroesWithoutTeam();  // from best to worst

struct HeroRowOptions {
    std::function<bool(const RecordPtr& hero)> isChosen, isGray;
    std::function<void(const RecordPtr& hero)> touched;
};
// Adds a horizontal list of heroes to the area.
std::shared_ptr<ListView> AddHeroRow(engine::Node& area, HeroRowOptions options);
