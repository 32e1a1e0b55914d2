#include "app/views/base/soldierwidgets.h"

#include "app/controls/binding.h"
#include "app/controls/rowplaces.h"
#include "app/controls/signalcolors.h"
#include "rules/army/soldiermanager.h"

namespace {
struct OriginalColour {
    std::optional<engine::Color> colour;  // the text's colour while the soldier has no extra levels
};
}  // namespace

void SetSoldierLevelTag(int64_t tmplId, int64_t level, const SoldierLevelTexts& texts) {
    auto row = Soldiers().GetSoldierUpLvTmpl(tmplId, level);
    bool ranked = !row.lvTag().empty();
    if (texts.rank) SetLocalString(*texts.rank, ranked ? row.lvTag() : std::to_string(level));
    if (texts.step) {
        int64_t step = row.lvSubTag();
        texts.step->SetVisible(step > 0);
        if (step > 0) SetLocalString(*texts.step, step);
        if (step > 0 && texts.rank) PlaceAfter(*texts.step, *texts.rank);
    }
    if (texts.whole) SetLocalString(*texts.whole, Soldiers().GetSoldierLevelTag(tmplId, level));
}

void SetSoldierExLevelTag(int64_t tmplId, int64_t level, double extraLevels, const SoldierLevelTexts& texts) {
    SetSoldierLevelTag(tmplId, level, texts);
    for (engine::Text* text : {texts.rank, texts.step, texts.whole}) {
        if (!text) continue;
        auto& own = text->Attach<OriginalColour>().colour;
        if (!own) own = text->TextColor();
        text->SetTextColor(extraLevels > 0 ? raisedSoldierColor : *own);
    }
}
