#include "app/controls/app.h"
#include "app/controls/fillwords.h"
#include "app/controls/layoutlook.h"
#include "app/controls/rowplaces.h"
#include "app/views/war/outcome.h"
#include "engine/button.h"
#include "rules/tables/localization.h"

namespace {

// The result of the capital's defence in the war's tutorial.
class UIWarResultGuide final : public ViewBase {
    Member<engine::Button> btClose{*this, "btClose"}, btDevoteRank{*this, "btDevoteRank"};
    Member<engine::Node> ndStatusView{*this, "ndStatusView"};
    Maybe<engine::Node> lbNext{*this, "lbNext"};
    CityOutcome outcome{*this};

    void onCreate(CallArgs args) override {  // args: city, function of the close button
        outcome.ShowCity(args[0].Int());
        outcome.Show(true, "守住城池");
        lbNext->SetVisible(false);
        const ViewPtr status =
            AppStatic->createView("base.view.uiemptyview", "ui/campaign_battle/campaign_result_notjoin.csb");
        if (auto* words = FindText(*status, "lbDesc")) words->SetText(GetDesc("在您的支援下，首都守住了！"));
        status->Part<engine::Text>("lbDevoteRank").SetVisible(true);
        PutInto(*ndStatusView, status);
        btDevoteRank->SetVisible(false);
        CenterVisibleNodes({&*btClose}, btClose->Parent()->GetSize().width / 2);
        btClose->OnClick([close = args[1].AsFunction()] { close(); });
    }
};

const ViewClass warResultGuideView{"war.uiwarresultguide",
                                   {.layout = "ui/campaign_battle/campaign_result.csb", .popup = true},
                                   Make<UIWarResultGuide>};

}  // namespace
