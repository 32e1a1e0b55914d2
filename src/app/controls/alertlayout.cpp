#include "app/controls/alertlayout.h"

#include "engine/button.h"
#include "engine/engine.h"
#include "engine/richtext.h"
#include "engine/scrollview.h"
#include "engine/text.h"

using namespace engine;

namespace {

template <class T>
T& Part(Node& layout, const char* name) {
    auto part = layout.Find<T>(name);
    if (!part) throw std::runtime_error(std::string("the alert's layout has no ") + name);
    return *part;
}

void SetButton(Node& layout, const std::string& name, const std::string& title,
               const std::function<void()>& answer) {
    if (!title.empty()) Part<Text>(layout, (name + "Title").c_str()).SetText(title);
    Part<Button>(layout, name.c_str()).OnClick(answer);
}

}  // namespace

void FillAlert(Node& layout, const AlertWords& words) {
    constexpr float lowest = 320, around = 160, skipRow = 80;
    auto& text = Part<RichText>(layout, "alertDesc");
    text.SetText(words.text);
    Part<Node>(layout, "nodeAlert").SetVisible(!words.asks);
    Part<Node>(layout, "nodeConfirm").SetVisible(words.asks);
    Part<Node>(layout, "ndSkipTag").SetVisible(words.canSkip);
    SetButton(layout, words.asks ? "btSure" : "btAlertSure", words.sureTitle, words.sure);
    SetButton(layout, "btCancel", words.cancelTitle, words.cancel);

    const float more = around + (words.canSkip ? skipRow : 0);
    const float shown = std::min(text.GetSize().height, TheEngine().VisibleSize().height - 20 - more);
    auto& scroll = Part<ScrollView>(layout, "scText");
    scroll.SetSize({scroll.GetSize().width, shown});
    layout.SetSize({layout.GetSize().width, std::max(lowest, shown + more)});
}
