// Levels of soldier types as screens show them: a rank and the step inside it.
#pragma once
#include "engine/text.h"

struct SoldierLevelTexts {
    engine::Text *rank = nullptr, *step = nullptr, *whole = nullptr;
};
void SetSoldierLevelTag(int64_t tmplId, int64_t level, const SoldierLevelTexts& texts);
// The level with its extra levels, green when there are any.
void SetSoldierExLevelTag(int64_t tmplId, int64_t level, double extraLevels, const SoldierLevelTexts& texts);
