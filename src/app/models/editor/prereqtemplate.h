#pragma once
#include "app/models/editor/kindcatalogue.h"

// When a skill may be used.
inline const KindCatalogue PreReqTemplates{{0, {"总是可用"}}, {1, {"攻击范围内有敌人"}}};
