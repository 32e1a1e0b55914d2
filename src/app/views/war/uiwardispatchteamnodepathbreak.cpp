#include "app/views/war/teampicker.h"
#include "app/views/war/teamrow.h"
#include "config/warmap.h"
#include "record/army.h"
#include "record/country.h"
#include "record/warmap.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"

namespace {

// A team that can attack a road barrier. The chosen one shows where it is and how long it takes.
class UIWarDispatchTeamNodePathBreak final : public TeamRow, public PickedTeam {
    void onCreate(CallArgs args) override {
        TeamRow::onCreate(args);
        PrepareForList();
    }
    void onUpdate(const PtrTo<record::team>& team, bool chosen) override {
        ShowTeam(team);
        ShowTiredness(team);
        ShowChosen(chosen);
        lbLocate->SetVisible(chosen);
        lbTimeBg->SetVisible(chosen);
        if (!chosen) return;
        const auto army = WarArmyOf(*team);
        const auto country = War().Country();
        const int64_t city = army ? army->cityId() : country ? country->homeCity() : 0;
        lbLocate->SetText(GetDesc("驻扎于{1}", GetDesc(War().GetWarMapTmpl(city).name())));
        ShowMarchTime(LogicGlobalDef.Int("War_PathBreakMoveTime"));
    }
};

const ViewClass warDispatchTeamNodePathBreakView{
    "war.uiwardispatchteamnodepathbreak",
    {.layout = "ui/campaign_battle/campaign_expedition_node.csb"},
    Make<UIWarDispatchTeamNodePathBreak>};

}  // namespace
