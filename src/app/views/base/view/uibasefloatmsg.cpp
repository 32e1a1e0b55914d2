#include "app/controls/listening.h"
#include "engine/engine.h"
#include "engine/standin.h"
#include "engine/text.h"
#include "engine/timeline.h"
#include "packages/mvc/viewbase.h"

using namespace engine;

namespace {

// A floating message. It ends with the layout's animation; layouts without one show it for a fixed time.
class UIBaseFloatMsg final : public ViewBase {
    void onCreate(CallArgs args) override {  // text, {r, g, b} or nil, callback for its end
        constexpr double reading = 2;
        constexpr float fewWords = 350;  // width in pixels; longer texts are shown for longer
        auto& words = FindPart<Text>(*getResourceNode(), "FloatMsg");
        words.SetText(args[0].Text());
        const double longer = std::max(1.F, words.GetSize().width / fewWords);
        const float most = TheEngine().VisibleSize().width - 160;  // texts from the server may be long
        if (words.GetSize().width > most) {
            words.SetAlign(Text::Align::Center);
            words.SetWrapWidth(most);
        }
        if (script::Table color = args[1].AsTable()) {
            auto part = [&](int index) { return static_cast<uint8_t>(color.Int(index)); };
            words.SetTextColor({part(1), part(2), part(3)});
        }
        const auto ended = [ended = args[2].AsFunction()] { ended(); };
        Timeline& timeline = Timeline::Of(*getResourceNode());
        if (timeline.FirstFreeFrame() == 0) return CallLater(WeakCallback(ended), reading * longer);
        timeline.SetSpeed(1 / longer);
        timeline.PlayWithEvents("", {{"", ended}});
    }
};

const ViewClass baseFloatMsgView{
    "base.view.uibasefloatmsg", {.layout = "ui/uibasefloatmsg.csb"}, Make<UIBaseFloatMsg>};

}  // namespace
