// What can be done with a city, as buttons in an arc: "campaignmap.uiwarcityopt" (a list of {type = {icon,
// title}, isGray}, the city, what follows a choice).
#include "app/controls/common/localization.h"
#include "app/controls/component/colorutil.h"
#include "app/controls/component/portraitutil.h"
#include "app/models/campaignmap/campaignmapmgr.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

using namespace engine;

namespace {

constexpr double frame = 1 / 60.0;

std::vector<Vec2> Places(size_t count) {
    if (count == 1) return {{0, -60}};
    if (count == 2) return {{-60, -52}, {60, -52}};
    if (count == 3) return {{-92, -38}, {0, -60}, {92, -38}};
    if (count == 4) return {{-113, -16}, {-42, -61}, {42, -61}, {113, -16}};
    return {};
}

class UIWarCityOpt final : public ViewBase {
    struct Option : Scope {
        Member<engine::Text> lbTitle{*this, "lbTitle"};
        Member<Node> ndIcon{*this, "ndIcon"};
    };
    Member<Node> optContainer{*this, "optContainer"}, optBtBg{*this, "optBtBg"};
    Members<Option> btOpt{*this, "btOpt"};
    std::vector<Button*> openBtAry;
    int style = 1;  // 0 while it closes

    void onCreate(CallArgs args) override {
        const std::vector<script::Entry> options = args[0].AsTable().Entries();
        for (int i = 1; i <= btOpt.Count(); ++i) {
            Button& button = btOpt[i].RootAs<Button>();
            button.SetVisible(static_cast<size_t>(i) <= options.size());
            if (!button.IsVisible()) continue;
            const script::Table option = options[static_cast<size_t>(i - 1)].value.AsTable(),
                                type = option.Sub("type");
            btOpt[i].lbTitle->SetText(GetDesc(type.Text("title")));
            SetIcon(*btOpt[i].ndIcon, type.Text("icon"));
            GrayNode(button, option.Truth("isGray"));
            button.OnClick([icon = type.Text("icon"), title = type.Text("title"), city = args[1].Int(),
                            chosen = args[2].AsFunction()] {
                War().triggerWarCityOpt({icon.c_str(), title.c_str()}, city);
                if (chosen) chosen();
            });
            openBtAry.push_back(&button);
        }
        const std::vector<Vec2> places = Places(openBtAry.size());
        for (size_t i = 0; i < places.size(); ++i) openBtAry[i]->SetPosition(places[i]);
        for (Node* node : {&*optContainer, &*optBtBg}) node->SetCascadeOpacity(true);
        playStyleAnimation();
    }

    void playStyleAnimation() {
        for (Node* node : {&*optContainer, &*optBtBg}) {
            node->SetOpacity(style ? 0 : 255);
            node->Run(FadeTo(14 * frame, style ? 255 : 0));
        }
        for (size_t i = 0; i < openBtAry.size(); ++i) {
            Button& button = *openBtAry[i];
            const Vec2 place = button.Position();
            button.SetCascadeOpacity(true);
            if (style) {
                button.SetOpacity(0);
                button.Run(Sequence({Wait(static_cast<double>(2 * i) * frame),
                                     Parallel({FadeIn(13 * frame), MoveTo(13 * frame, place + Vec2{0, 13})}),
                                     MoveTo(6 * frame, place - Vec2{0, 20}), MoveTo(2 * frame, place)}));
            } else {  // the last one first
                button.SetEnabled(false);
                button.Run(Sequence(
                    {Wait(static_cast<double>(openBtAry.size() - 1 - i) * frame),
                     Parallel({FadeOut(8 * frame),
                               Sequence({MoveTo(3 * frame, place - Vec2{0, 10}),
                                         MoveTo(frame, place - Vec2{0, 20}), MoveTo(4 * frame, place)})}),
                     Hide()}));
            }
        }
    }

    void doClose() {
        if (!std::exchange(style, 0)) return;
        playStyleAnimation();
        Run(Sequence({Wait(static_cast<double>(8 + openBtAry.size()) * frame), RemoveSelf()}));
    }

    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{
            {{"doClose", script::Method<&UIWarCityOpt::doClose>},
             {"playStyleAnimation", script::Method<&UIWarCityOpt::playStyleAnimation>}},
            ViewBase::ScriptMethods()};
        return &methods;
    }
};

const ViewClass view{
    "campaignmap.uiwarcityopt", {.layout = "ui/campaign_battle/nation/holycity_opt.csb"}, Make<UIWarCityOpt>};

}  // namespace
