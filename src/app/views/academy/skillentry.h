// Functions shared by the academy's views, for showing skills and for selecting heroes to sacrifice.
#pragma once
#include "app/controls/tableviewutil.h"
#include "record/names/army.h"
#include "rules/records/records.h"

// A "skill" record merged with its template; nil if the template is missing.
script::Value MakeSkillEntry(const PtrTo<record::skill>& skill);
// Shows the skill's icon and that of its school. Nil removes both.
void ShowSkillIcons(engine::Node& icon, engine::Node& school, const script::Value& entry);

PtrsTo<record::hero> HeroesWithoutTeam();  // from best to worst

struct HeroRowOptions {
    std::function<bool(const PtrTo<record::hero>& hero)> isChosen, isGray;
    std::function<void(const PtrTo<record::hero>& hero)> touched;
};
// Adds a horizontal list of heroes to the area.
std::shared_ptr<ListView> AddHeroRow(engine::Node& area, HeroRowOptions options);
