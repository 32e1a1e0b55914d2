#pragma once
#include "app/models/editor/kindcatalogue.h"

// The targets of a skill.
inline const KindCatalogue TargetTemplates{
    {1, {"最近的一个敌人"}},
    {2,
     {"攻击范围内相邻敌人最多的敌人",
      ParameterFields("enemynum range"),
      "{enemynum=3,range=1}",
      {{"enemynum", "目标总数，包括主目标"}, {"range", "视为相邻的格数"}}}},
    {3, {"攻击范围内随机n个敌人", ParameterFields("enemynum"), "{enemynum=3}", {{"enemynum", "目标总数"}}}},
};
