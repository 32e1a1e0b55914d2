// The options of a city as buttons in an arc: "campaignmap.uiwarcityopt" (a list of {type = {icon, title},
// isGray}, the city, callback for the selected option).
#include "app/controls/colorutil.h"
#include "app/controls/portraitutil.h"
#include "app/controls/usedplaces.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/views/base/optionarc.h"
#include "app/views/campaignmap/uicampaigncity.h"
#include "engine/action.h"
#include "engine/text.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

constexpr double frame = 1 / 60.0;

class UIWarCityOpt final : public OptionView {
    struct Option : Scope {
        Member<engine::Text> lbTitle{*this, "lbTitle"};
        Member<Node> ndIcon{*this, "ndIcon"};
    };
    Member<Node> optContainer{*this, "optContainer"}, optBtBg{*this, "optBtBg"};
    PlacesInOrder<Option> btOpt{*this, "btOpt"};
    OptionArc arc;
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
            GrayNode(button, option.IsTrue("isGray"));
            button.OnClick([icon = type.Text("icon"), title = type.Text("title"), city = args[1].Int(),
                            chosen = args[2].AsFunction()] {
                Campaign().triggerWarCityOpt({icon.c_str(), title.c_str()}, city);
                if (chosen) chosen();
            });
            openBtAry.push_back(&button);
        }
        for (Node* node : {&*optContainer, &*optBtBg}) node->SetCascadeOpacity(true);
        playStyleAnimation(nullptr);
    }

    void playStyleAnimation(const std::function<void()>& ended) {
        for (Node* node : {&*optContainer, &*optBtBg}) {
            node->SetOpacity(style ? 0 : 255);
            node->Run(FadeTo(14 * frame, style ? 255 : 0));
        }
        if (style)
            arc.Show(openBtAry);
        else
            arc.Hide();
        if (ended) Run(Sequence({Wait(8 * frame), Call(ended)}));  // runs when the first button is hidden
    }

    void doClose() override {
        if (std::exchange(style, 0)) playStyleAnimation([this] { RemoveFromParent(); });
    }

    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{
            {{"playStyleAnimation", script::Method<&UIWarCityOpt::playStyleAnimation>},
             {"style", script::Field<&UIWarCityOpt::style>}},
            OptionView::ScriptMethods()};
        return &methods;
    }
};

const ViewClass warCityOptView{
    "campaignmap.uiwarcityopt", {.layout = "ui/campaign_battle/nation/holycity_opt.csb"}, Make<UIWarCityOpt>};

}  // namespace
