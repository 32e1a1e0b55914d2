#pragma once
#include "app/models/editor/kindcatalogue.h"

inline const std::map<std::string, std::string> skillTypes{
    {"skilltype", "技能类型：1普通攻击，2士兵的其他技能，3英雄魔法，4无技能"}};

// Conditions of buff triggers.
inline const KindCatalogue TriggerTemplates{
    {0, {"无条件"}},
    {1,
     {"自身状态",
      ParameterFields("grouplist:a buffnum"),
      "{}",
      {{"grouplist", "计数的状态组"}, {"buffnum", "至少拥有的状态数"}}}},
    {2, {"自身技能", ParameterFields("skilltype"), "{}", skillTypes}},
    {3, {"敌人技能", ParameterFields("skilltype"), "{}", skillTypes}},
};
script::Table TriggerDefault();  // a new trigger, without its id
