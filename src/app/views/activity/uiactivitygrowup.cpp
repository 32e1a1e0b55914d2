#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/usedplaces.h"
#include "app/models/purchase.h"
#include "app/views/activity/activitypage.h"
#include "app/views/base/dropcell.h"
#include "app/views/base/features.h"
#include "base/log.h"
#include "config/shops.h"
#include "engine/button.h"
#include "message/activity.h"
#include "record/activity.h"
#include "record/player.h"
#include "rules/economy/activitymgr.h"
#include "rules/tables/bits.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Null until the plan is bought.
PtrTo<record::paygrowplan> BoughtPlan() { return OneRecord<record::paygrowplan>(); }

const config::growthstep& TierTmpl(int number) {
    return Activities().GetGrowupPlanlist().at(static_cast<size_t>(number - 1));
}
int TierCount() { return static_cast<int>(Activities().GetGrowupPlanlist().size()); }
bool IsRecordedAsTaken(int tier) { return BoughtPlan() && HasBit(BoughtPlan()->taken(), tier); }
bool HasReachedLevel(int tier) { return PlayerRecord()->level() >= TierTmpl(tier).playerLv(); }

struct TierPanel : Scope {
    Member<Button> bntget{*this, "bntget"};
    Member<Node> hasget{*this, "hasget"}, hightlight{*this, "hightlight"};
    Maybe<Node> ndDrop{*this, "ndDrop"};
    Maybe<engine::Text> lbLevel{*this, "lbLevel"};
};

// The growth plan: a single purchase that pays diamonds at certain player levels.
class UIActivityGrowup final : public ViewBase {
    PlacesInOrder<TierPanel> panelcomp{*this, "panelcomp"};
    Member<Button> btPurchase{*this, "btPurchase"};
    Member<engine::Text> lbPurchase{*this, "lbPurchase"};
    bool isSold = false;
    // Tiers whose claim the server has accepted. The server's reply arrives before the changed record.
    std::set<int> acceptedTiers;

    bool IsTierTaken(int tier) const { return IsRecordedAsTaken(tier) || acceptedTiers.contains(tier); }

    void onCreate(CallArgs) override {
        const script::Table& product = Activities().payments.GrowPlan();
        if (!product) printMismatch("can't find GrowPlan Tmplate!!!Err！");
        isSold = static_cast<bool>(product);
        if (const std::string price = PriceText(product); !price.empty()) lbPurchase->SetText(price);
        btPurchase->OnClick([product] {
            if (BoughtPlan()) return FloatMsg("已经购买过成长计划", false);
            BuyProduct(product);
        });
        for (int i = 1; i <= panelcomp.Count(); ++i) {
            panelcomp[i].Root().SetVisible(i <= TierCount());
            if (i > TierCount()) continue;
            SetLocalString(*panelcomp[i].lbLevel, TierTmpl(i).playerLv());
            ShowDropCell(*AddDropCell(*panelcomp[i].ndDrop), Drop(TierTmpl(i).dropList().Sub(1)),
                         {.named = false});
            panelcomp[i].bntget->OnClick([this, i] { TakeReward(i); });
        }
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        btPurchase->SetVisible(isSold && !BoughtPlan());
        for (int i = 1; i <= std::min(panelcomp.Count(), TierCount()); ++i) {
            bool open = BoughtPlan() && !IsTierTaken(i) && HasReachedLevel(i);
            panelcomp[i].hasget->SetVisible(IsTierTaken(i));
            panelcomp[i].hightlight->SetVisible(open);
            panelcomp[i].bntget->SetVisible(open);
        }
    }

    void TakeReward(int tier) {
        if (!BoughtPlan()) return FloatMsg("还未购买成长计划", false);
        if (!HasReachedLevel(tier)) return FloatMsg("未达到领取条件", false);
        if (IsTierTaken(tier)) return FloatMsg("已经领取过该", false);
        AskServer(*this, request::Activity_PayGrowPlan{.tier = tier}, [this, tier] {
            acceptedTiers.insert(tier);
            OpenFeature("bag.uibagget", TierTmpl(tier).dropList(), GetDesc("成长计划奖励"));
            Refresh();
        });
    }
};

const ViewClass activityGrowupView{
    "activity.uiactivitygrowup", {.layout = "ui/activity/activity_growup.csb"}, Make<UIActivityGrowup>};
const ActivityPage activityGrowupPage{
    "growup",
    {.shows =
         [] {
             for (int tier = 1; tier <= TierCount(); ++tier)
                 if (!IsRecordedAsTaken(tier)) return true;
             return false;
         },
     .dot =
         [] {
             for (int tier = 1; tier <= TierCount(); ++tier)
                 if (BoughtPlan() && !IsRecordedAsTaken(tier) && HasReachedLevel(tier)) return true;
             return false;
         }}};

}  // namespace
