#pragma once
#include "app/models/editor/kindcatalogue.h"

// The ways to use a skill.
inline const KindCatalogue UsageTemplates{
    {1, {"普通攻击，计算连击"}},
    {2, {"主动技能的默认方式，无连击，无特殊效果"}},
    {4, {"使用法术，无使用动画"}},
    {5,
     {"攻击多个目标，伤害倍率各不相同",
      ParameterFields("dmgtimes:a"),
      "{dmgtimes={10000,8000}}",
      {{"dmgtimes", "主目标和其后每个目标的伤害倍率，万分比"}}}},
};
