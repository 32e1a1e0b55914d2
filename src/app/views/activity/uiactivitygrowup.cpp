#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/usedplaces.h"
#include "app/views/activity/activitypage.h"
#include "app/views/base/dropcell.h"
#include "app/views/base/features.h"
#include "base/log.h"
#include "engine/button.h"
#include "native/tags/goods.h"
#include "rules/economy/activitymgr.h"
#include "rules/tables/bits.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

RecordPtr Plan() { return OneRecord("paygrowplan"); }  // null until the plan is bought

const script::Table& Tier(int number) {
    return Activities().GetGrowupPlanlist().at(static_cast<size_t>(number - 1));
}
int Tiers() { return static_cast<int>(Activities().GetGrowupPlanlist().size()); }
bool Taken(int tier) { return Plan() && HasBit(Plan()->Int("taken"), tier); }
bool Reached(int tier) { return NeedPlayer()->Int("level") >= Tier(tier).Int("playerLv"); }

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
    std::set<int> agreed;

    bool HasTaken(int tier) const { return Taken(tier) || agreed.contains(tier); }

    void onCreate(CallArgs) override {
        const script::Table& product = Activities().payments.GrowPlan();
        if (!product) printMismatch("can't find GrowPlan Tmplate!!!Err！");
        isSold = static_cast<bool>(product);
        if (const std::string price = Payments::PriceText(product); !price.empty())
            lbPurchase->SetText(price);
        btPurchase->OnClick([product] {
            if (Plan()) return FloatMsg("已经购买过成长计划", false);
            Activities().payments.Buy(product);
        });
        for (int i = 1; i <= panelcomp.Count(); ++i) {
            panelcomp[i].Root().SetVisible(i <= Tiers());
            if (i > Tiers()) continue;
            SetLocalString(*panelcomp[i].lbLevel, Tier(i).Int("playerLv"));
            ShowDropCell(*AddDropCell(*panelcomp[i].ndDrop), Drop(Tier(i).Sub("dropList").Sub(1)),
                         {.named = false});
            panelcomp[i].bntget->OnClick([this, i] { Take(i); });
        }
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        btPurchase->SetVisible(isSold && !Plan());
        for (int i = 1; i <= std::min(panelcomp.Count(), Tiers()); ++i) {
            bool open = Plan() && !HasTaken(i) && Reached(i);
            panelcomp[i].hasget->SetVisible(HasTaken(i));
            panelcomp[i].hightlight->SetVisible(open);
            panelcomp[i].bntget->SetVisible(open);
        }
    }

    void Take(int tier) {
        if (!Plan()) return FloatMsg("还未购买成长计划", false);
        if (!Reached(tier)) return FloatMsg("未达到领取条件", false);
        if (HasTaken(tier)) return FloatMsg("已经领取过该", false);
        AskServer(*this, MSG_TAG::Activity_PayGrowPlan, {tier}, [this, tier] {
            agreed.insert(tier);
            OpenFeature("bag.uibagget", Tier(tier).Sub("dropList"), GetDesc("成长计划奖励"));
            Refresh();
        });
    }
};

const ViewClass activityGrowupView{
    "activity.uiactivitygrowup", {.layout = "ui/activity/activity_growup.csb"}, Make<UIActivityGrowup>};
const ActivityPage activityGrowupPage{"growup",
                                      {.shows =
                                           [] {
                                               for (int tier = 1; tier <= Tiers(); ++tier)
                                                   if (!Taken(tier)) return true;
                                               return false;
                                           },
                                       .dot =
                                           [] {
                                               for (int tier = 1; tier <= Tiers(); ++tier)
                                                   if (Plan() && !Taken(tier) && Reached(tier)) return true;
                                               return false;
                                           }}};

}  // namespace
