#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/dotscript.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/nexttime.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/views/base/features.h"
#include "app/views/war/country/rewardslots.h"
#include "app/views/war/season/seasonpanel.h"
#include "engine/loadingbar.h"
#include "message/season.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/economy/barrackrefresh.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/wartreasure.h"

using namespace engine;

namespace {

void SetGlow(Node& node, bool on) { SetSkeletonAnima(node, on ? "skeleton/ui/wartreasure" : ""); }

struct TreasureBox : Scope {
    Member<Node> ndBox{*this, "ndBox"}, imgClosed{*this, "imgClosed"}, imgTaken{*this, "imgTaken"};
    Member<Button> btTake{*this, "btTake"}, btGo{*this, "btGo"};
    Member<Text> lbNextTime{*this, "lbNextTime"};

    void Show(int number, const WarTreasure& treasure) const {
        bool isCurrent = number == treasure.current;
        bool taken = number < treasure.current || (isCurrent && treasure.IsSmallBoxTaken());
        bool ready = isCurrent && treasure.CanOpen();
        imgTaken->SetVisible(taken);
        GrayNode(*imgClosed, !ready);
        SetGlow(*ndBox, ready);
        btTake->SetVisible(ready);
        btGo->SetVisible(isCurrent && !taken && !ready);
        const int64_t next = isCurrent ? treasure.NextBoxTime() : 0;
        lbNextTime->SetVisible(next > 0);
        if (next) SetTimeCountDown(*lbNextTime, {}, next);
    }
};

class UIWarTreasure final : public ViewBase {
    Member<LoadingBar> barBoxes{*this, "barBoxes"};
    Members<TreasureBox> lyBox{*this, "lyBox"};
    Members<RewardSlot> lyReward{*this, "lyReward"};
    Member<Node> ndBig{*this, "ndBig"}, lyBigText{*this, "lyBigText"}, lyWishText{*this, "lyWishText"},
        lyContents{*this, "lyContents"}, lyNextWish{*this, "lyNextWish"};
    Member<Text> lbNextWish{*this, "lbNextWish"};
    Member<Button> btBig{*this, "btBig"};

    void onCreate(CallArgs args) override {  // args: function that closes the panel around this view
        for (TreasureBox& box : lyBox) {
            box.btTake->OnClick([this] { TakeSmallTreasure(); });
            box.btGo->OnClick([close = args[0].AsFunction()] {
                const WarTreasure treasure = WarTreasure::Of();
                if (!treasure) return;
                treasure.IsAwaitingNextBox() ? FloatMsg(treasure.NextBoxText(), false)
                                             : ShowOnWarMap(treasure.city, close);
            });
        }
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        WarTreasure treasure = WarTreasure::Of();
        if (!treasure) return;
        float steps = std::max(1.f, static_cast<float>(treasure.boxes - 1));
        barBoxes->SetPercent(static_cast<float>(treasure.current - 1) * 100 / steps);
        for (int i = 1; i <= lyBox.Count(); ++i) {
            lyBox[i].Root().SetVisible(i <= treasure.boxes);
            lyBox[i].Show(i, treasure);
        }
        ShowBigTreasure(treasure);
    }

    void ShowBigTreasure(const WarTreasure& treasure) {
        bool taken = treasure.IsBigBoxTaken(), wished = taken && treasure.HasWished(),
             wishes = taken && !wished;
        lyWishText->SetVisible(wishes);
        lyBigText->SetVisible(!wishes);
        lyContents->SetVisible(!wishes);
        ShowRewards(lyReward, treasure.Contents("bigTreasure"));
        ndBig->SetVisible(!wished);
        SetGlow(*ndBig, wishes || (!taken && treasure.IsBigBoxDue()));
        btBig->SetVisible(!wished);
        btBig->SetTitle(GetDesc(wishes ? "许 愿" : "领 奖"));
        GrayNode(*btBig, !taken && !treasure.IsBigBoxDue());
        btBig->OnClick([this, wishes] {
            wishes ? void(OpenFeature("war.season.uiwartreasurehouse")) : TakeBigTreasure();
        });
        lyNextWish->SetVisible(wished);
        if (wished)
            CountDownToNext(*lbNextWish,
                            [] { return BarrackRefresh::GetNextRefreshTime(BarrackRefresh::daily); });
    }

    void TakeSmallTreasure() {
        WarTreasure treasure = WarTreasure::Of();
        if (!treasure) return;
        if (treasure.IsSmallBoxTaken()) return FloatMsg("已经领取奖励", false);
        auto city = CampaignMapMgr::City(treasure.city);
        if (treasure.inTutorial && city && city->attackCountry() != 0)
            return FloatMsg("交战中无法领取宝箱", false);
        if (!treasure.HasArmy()) return FloatMsg("必须有部队占领在此城市", false);
        Take(false, treasure.Contents("smallTreasure"));
    }

    void TakeBigTreasure() {
        WarTreasure treasure = WarTreasure::Of();
        if (!treasure) return;
        if (treasure.IsBigBoxTaken()) return FloatMsg("已经领取过大宝箱奖励", false);
        if (!treasure.IsBigBoxDue()) return FloatMsg("必须完成所有小宝箱奖励条件", false);
        Take(true, treasure.Contents("bigTreasure"));
    }

    void Take(bool isLarge, const DropList& contents) {
        AskServer(*this, request::War_WarTreasure_GetTreasure{.isLarge = isLarge},
                  [contents] { OpenFeature("activity.uiactivityget", ToValue(contents), 0); });
    }
};

const ViewClass warTreasureView{"war.season.uiwartreasure",
                                {.layout = "ui/campaign_battle/nation_season_treasure.csb"},
                                Make<UIWarTreasure>};
const ViewDot warTreasureDot{"war.season.uiwartreasure", {"wartreasure", "wararmy"}, [] {
                                 WarTreasure treasure = WarTreasure::Of();
                                 if (!treasure || treasure.HasWished() || treasure.IsAwaitingNextBox())
                                     return false;
                                 // During the tutorial, which leads the player to the treasure by itself, the
                                 // dot only shows once the treasure can be opened.
                                 return !treasure.inTutorial || treasure.CanOpen();
                             }};
const DotModule<"war.season.uiwartreasure"> warTreasureModule{"UIWarTreasure"};

}  // namespace
