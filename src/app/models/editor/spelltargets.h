#pragma once
#include "app/models/editor/kindcatalogue.h"

// The tiles that a spell affects.
inline const KindCatalogue SpellTargetTemplates{
    {0, {"单个格子"}}, {1, {"圆形范围", ParameterFields("range"), "{range=1}", {{"range", "范围的半径"}}}}};
