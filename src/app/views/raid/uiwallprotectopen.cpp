#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/hastytap.h"
#include "app/controls/popup.h"
#include "app/controls/timeutil.h"
#include "app/models/askforpayment.h"
#include "app/views/base/costwidgets.h"
#include "config/city.h"
#include "engine/button.h"
#include "message/raids.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/world/raidreport.h"

using namespace engine;

namespace {

// Puts the castle under protection. This is possible a few times per day.
class UIWallProtectOpen final : public ViewBase {
    Member<Node> ndProtected{*this, "ndProtected"}, ndUnprotected{*this, "ndUnprotected"},
        ndFree{*this, "ndFree"}, ndPaid{*this, "ndPaid"};
    Member<Text> lbRemain{*this, "lbRemain"}, lbTimes{*this, "lbTimes"}, lbCost{*this, "lbCost"},
        lbRefresh{*this, "lbRefresh"}, lbTime{*this, "lbTime"};
    Member<Button> btnSure{*this, "btnSure"}, btnCancel{*this, "btnCancel"};

    void onCreate(CallArgs) override {
        SetTimeCountDown(
            *lbRemain, {}, WallProtectedUntil(), [this] { ShowProtected(false); },
            [this](int64_t left) { ShowProtected(left > 0); });
        const CityMgr::WallProtect next = City().GetWallProtectTmpl();
        SetLocalString(*lbTimes, std::max<int64_t>(0, DailyUses() - next.used));
        const CostList costs = ReadCosts(config::wallprotection(next.row).cost());
        ndFree->SetVisible(next.row && costs.empty());
        ndPaid->SetVisible(next.row && !costs.empty());
        if (next.row)
            ShowPrice(costs, next.row);
        else
            ShowNoUsesLeft();
        btnSure->OnClick([this, costs, open = static_cast<bool>(next.row)] {
            if (!open || IsHastyTap() || !AskForPayment(costs)) return;
            AskServer(request::Raid_SetProtect{.playerId = PlayerId(), .isOn = true});
            CloseSecondaryView(*this);
        });
        btnCancel->OnClick([this] { CloseSecondaryView(*this); });
    }

    // The table's first row has the key 0, which Length() doesn't count.
    static int64_t DailyUses() { return City().GetWallProtectTmplAll().Length() + 1; }

    void ShowProtected(bool on) {
        ndProtected->SetVisible(on);
        ndUnprotected->SetVisible(!on);
    }

    void ShowPrice(const CostList& costs, const config::wallprotection& row) {
        lbCost->SetText("0");
        for (const Cost& cost : costs)
            if (cost.type == DROP_TYPE::Currency && cost.param == CURRENCY_TYPE::RMB)
                SetCostComp({.amount = &*lbCost}, cost);
        GrayUnlessPayable(*btnSure, costs);
        if (!costs.empty()) SetTimeCountDown(*lbRefresh, {}, TodayAt(24));
        lbTime->SetText(ClockText(row.protectTime(City().GetWallTmpl().protectTime())));
    }

    void ShowNoUsesLeft() {
        lbCost->SetText("???");
        lbTime->SetText("0");
        GrayUnlessPayable(*btnSure, {}, true);
    }
};

const ViewClass wallProtectOpenView{"raid.uiwallprotectopen",
                                    {.layout = "ui/campaign_battle/raid_boot_alert.csb", .popup = true},
                                    Make<UIWallProtectOpen>};

}  // namespace
