#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/controls/usedplaces.h"
#include "app/views/activity/activitypage.h"
#include "app/views/base/dropcell.h"
#include "app/views/base/dropflight.h"
#include "app/views/base/features.h"
#include "app/views/hero/uiherohead.h"
#include "app/views/tavern/rarehero.h"
#include "config/activities.h"
#include "config/heroes.h"
#include "engine/button.h"
#include "message/activity.h"
#include "record/activity.h"
#include "record/player.h"
#include "rules/economy/activitymgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/findrow.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

bool HasPaid() { return PlayerRecord()->payment() > 0; }
bool IsRewardTaken() {
    auto reward = OneRecord<record::firstpay>();
    return reward && reward->amount() > 0;
}

// The reward for the first payment, which includes a hero.
class UIFirstBlood final : public ViewBase {
    PlacesInOrder<Node> ndReward{*this, "ndReward"};
    Maybe<Node> ndHeroIcon{*this, "ndHeroIcon"};
    Member<Node> ndItem{*this, "ndItem"};
    Member<Button> btPurchase{*this, "btPurchase"};
    Member<engine::Text> lbdesc{*this, "lbdesc"};
    DropList rewards;
    script::Table hero;

    void onCreate(CallArgs) override {
        const config::firstpurchase row = FirstRow(Config<config::firstpurchase>());
        rewards = ReadDrops(row.dropList());
        for (int i = 1; i <= ndReward.Count() && i <= static_cast<int>(rewards.size()); ++i) {
            const ViewPtr cell = AddDropCell(ndReward[i], "ui/activity/activity_sales_node.csb");
            ShowDropCell(*cell, rewards[static_cast<size_t>(i - 1)]);
            if (i == 1) SetSkeletonAnima(cell->Part<Node>("nodeskeleton"), "skeleton/ui/activity", "Effect");
        }
        for (const Drop& reward : rewards)  // all rewards, because the layout may have no slot for the hero
            if (reward.type == DROP_TYPE::Hero) hero = Heroes().GetHeroTemplate(reward.param);
        if (hero && ndHeroIcon) ShowHeroPortrait(*ndHeroIcon, hero);
        btPurchase->OnClick([this] {
            if (HasPaid()) return TakeReward();
            OpenFeature("activity.uipurchase");
        });
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        btPurchase->SetVisible(!IsRewardTaken());
        lbdesc->SetText(GetDesc(HasPaid() ? "领 奖" : "充 值"));
    }

    void TakeReward() {
        if (IsRewardTaken()) return FloatMsg("已经领取该奖励", false);
        AskServer(*this, request::Activity_FirstPay(), [this] {
            Vec2 from = ndItem->ToWorld({});
            for (const Drop& reward : rewards) FlyDrop(reward, from);
            btPurchase->SetVisible(false);
            if (!hero) return;
            FloatMsg("兑换成功", true);
            ShowRareHero(hero, 1, ToWorld({}));
        });
    }
};

const ViewClass firstBloodView{
    "activity.uiactivityfirstblood", {.layout = "ui/activity/activity_firstblood.csb"}, Make<UIFirstBlood>};
const ActivityPage firstBloodPage{
    "firstblood",
    {.shows = [] { return !IsRewardTaken(); }, .dot = [] { return HasPaid() && !IsRewardTaken(); }}};

}  // namespace
