#pragma once
#include "app/models/editor/kindcatalogue.h"

// Whom a skill hits. `enemynum` counts the main target too; `range` is what counts as near it, in hexes.
inline const KindCatalogue TargetTemplates{
    {1, {"最近的一个敌人"}},
    {2, {"攻击范围内相邻敌人最多的敌人", Parameters("enemynum range"), "{enemynum=3,range=1}"}},
    {3, {"攻击范围内随机n个敌人", Parameters("enemynum"), "{enemynum=3}"}},
};
