// Shows levels of soldier types, which consist of a rank and a step within it.
#pragma once
#include "engine/text.h"

struct SoldierLevelTexts {
    engine::Text *rank = nullptr, *step = nullptr, *whole = nullptr;
};
void SetSoldierLevelTag(int64_t tmplId, int64_t level, const SoldierLevelTexts& texts);
// `level` includes the extra levels. The texts are green when there are extra levels.
void SetSoldierExLevelTag(int64_t tmplId, int64_t level, double extraLevels, const SoldierLevelTexts& texts);
