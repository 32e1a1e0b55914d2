#pragma once
#include "app/models/editor/kindcatalogue.h"

// Conditions of buff triggers. `skilltype`: 1 a soldier's normal attack, 2 its other skills, 3 a hero's
// magic, 4 no skill.
inline const KindCatalogue TriggerTemplates{
    {0, {"无条件"}},
    {1, {"自身状态", Parameters("grouplist:a buffnum")}},
    {2, {"自身技能", Parameters("skilltype")}},
    {3, {"敌人技能", Parameters("skilltype")}},
};
script::Table TriggerDefault();  // a new trigger, without its number
