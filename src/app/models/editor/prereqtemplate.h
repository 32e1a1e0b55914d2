#pragma once
#include "app/models/editor/kindcatalogue.h"

// The conditions for using a skill.
inline const KindCatalogue PreReqTemplates{{0, {"总是可用"}}, {1, {"攻击范围内有敌人"}}};
