// Levels of soldier types as screens show them: a rank and the step inside it.
#include "app/controls/component/viewutil.h"
#include "app/models/soldier/soldiermanager.h"

namespace {
struct OwnColour {
    std::optional<engine::Color> colour;  // before the first extra level
};
}  // namespace

void SoldierManager::SetSoldierLevelTag(int64_t tmplId, int64_t level, const LevelTexts& texts) {
    script::Table row = GetSoldierUpLvTmpl(tmplId, level);
    bool ranked = row && !row["lvTag"].IsNil();
    if (texts.rank) SetLocalString(*texts.rank, ranked ? row.Int("lvTag") : level);
    if (texts.step) {
        int64_t step = row ? row.Int("lvSubTag") : 0;
        texts.step->SetVisible(step > 0);
        if (step > 0) SetLocalString(*texts.step, step);
        if (step > 0 && texts.rank)
            texts.step->SetPosition(texts.rank->GetSize().width, texts.step->Position().y);
    }
    if (texts.whole) SetLocalString(*texts.whole, GetSoldierLevelTag(tmplId, level));
}

void SoldierManager::SetSoldierExLevelTag(int64_t tmplId, int64_t level, double extraLevels,
                                          const LevelTexts& texts) {
    SetSoldierLevelTag(tmplId, level, texts);
    for (engine::Text* text : {texts.rank, texts.step, texts.whole}) {
        if (!text) continue;
        auto& own = text->Attach<OwnColour>().colour;
        if (!own) own = text->TextColor();
        text->SetTextColor(extraLevels > 0 ? engine::Color{45, 203, 112} : *own);
    }
}
