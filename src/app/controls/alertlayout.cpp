#include "app/controls/alertlayout.h"

#include "engine/button.h"
#include "engine/engine.h"
#include "engine/richtext.h"
#include "engine/scrollview.h"
#include "engine/standin.h"
#include "engine/text.h"

using namespace engine;

namespace {

void SetButton(Node& layout, const std::string& name, const std::string& title,
               const std::function<void()>& answer) {
    if (!title.empty()) PartOf<Text>(layout, name + "Title").SetText(title);
    PartOf<Button>(layout, name).OnClick(answer);
}

}  // namespace

void FillAlert(Node& layout, const AlertWords& words) {
    constexpr float lowest = 320, around = 160, skipRow = 80;
    auto& text = PartOf<RichText>(layout, "alertDesc");
    text.SetText(words.text);
    PartOf(layout, "nodeAlert").SetVisible(!words.asks);
    PartOf(layout, "nodeConfirm").SetVisible(words.asks);
    PartOf(layout, "ndSkipTag").SetVisible(words.canSkip);
    SetButton(layout, words.asks ? "btSure" : "btAlertSure", words.sureTitle, words.sure);
    SetButton(layout, "btCancel", words.cancelTitle, words.cancel);

    const float more = around + (words.canSkip ? skipRow : 0);
    const float shown = std::min(text.GetSize().height, TheEngine().VisibleSize().height - 20 - more);
    auto& scroll = PartOf<ScrollView>(layout, "scText");
    scroll.SetSize({scroll.GetSize().width, shown});
    layout.SetSize({layout.GetSize().width, std::max(lowest, shown + more)});
}
