#include "app/controls/alertlayout.h"

#include "engine/button.h"
#include "engine/engine.h"
#include "engine/placement.h"
#include "engine/scrollview.h"
#include "engine/standin.h"
#include "engine/text.h"

using namespace engine;

namespace {

struct ButtonNames {
    const char *button, *title;
};
constexpr ButtonNames alone{"btAlertSure", "btAlertSureTitle"}, sure{"btSure", "btSureTitle"},
    cancel{"btCancel", "btCancelTitle"};

void SetButton(Node& layout, const ButtonNames& names, const std::string& title,
               const std::function<void()>& answer) {
    if (!title.empty()) FindPart<Text>(layout, names.title).SetText(title);
    FindPart<Button>(layout, names.button).OnClick(answer);
}

}  // namespace

void ShowInMiddle(RichText& text, const std::string& markup) {
    struct OriginalPlace {
        std::optional<float> x;
    };
    text.SetText(markup);
    const auto* place = text.Attached<Placement>();
    if (text.Anchor().x != 0 || text.MaximumWidth() <= 0 || (place && place->PlacesX())) return;
    const float room = text.MaximumWidth() * text.ScaleX() - text.Box().width;
    auto& begin = text.Attach<OriginalPlace>().x;
    if (!begin) begin = text.Position().x;
    text.SetPosition(*begin + room / 2, text.Position().y);
}

void FillAlert(Node& layout, const AlertWords& words) {
    constexpr float lowest = 320, around = 160, skipRow = 80;
    auto& text = FindPart<RichText>(layout, "alertDesc");
    ShowInMiddle(text, words.text);
    FindPart(layout, "nodeAlert").SetVisible(!words.asks);
    FindPart(layout, "nodeConfirm").SetVisible(words.asks);
    FindPart(layout, "ndSkipTag").SetVisible(words.canSkip);
    SetButton(layout, words.asks ? sure : alone, words.sureTitle, words.sure);
    SetButton(layout, cancel, words.cancelTitle, words.cancel);

    auto* scroll = FindNodeOfType<ScrollView>(layout, "scText");
    if (!scroll) return;  // the layout has a fixed height
    const float more = around + (words.canSkip ? skipRow : 0);
    const float shown = std::min(text.Box().height, TheEngine().VisibleSize().height - 20 - more);
    scroll->SetSize({scroll->GetSize().width, shown});
    layout.SetSize({layout.GetSize().width, std::max(lowest, shown + more)});
}
