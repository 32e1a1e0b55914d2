#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/tab.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/features.h"
#include "app/views/liveness/chestpicture.h"
#include "config/liveness.h"
#include "engine/engine.h"
#include "engine/loadingbar.h"
#include "engine/timeline.h"
#include "message/activity.h"
#include "rules/economy/dropmanager.h"
#include "rules/tables/localization.h"
#include "rules/war/livenessmgr.h"
#include "script/bind.h"

using namespace engine;

namespace {

struct TierMark : Scope {
    Member<Node> imgBonus{*this, "imgBonus"}, ndGray{*this, "ndGray"}, lbTaken{*this, "lbTaken"};
    Member<engine::Text> lbKeyAmt{*this, "lbKeyAmt"}, lbLivValue{*this, "lbLivValue"};
};

struct ChestSlot : Scope {
    Member<Node> ndIcon{*this, "ndIcon"};
    Member<engine::Text> lbOpenbaoxiang{*this, "lbOpenbaoxiang"};
    Member<Button> btHint{*this, "btHint"}, btOpen{*this, "btOpen"};
    ViewPtr chest;
};

// Shows the activity score, its tiers and the chests of the reached tiers.
class UILivenessBonus final : public ViewBase {
    Members<TierMark> lyLivKey{*this, "lyLivKey"};
    Members<ChestSlot> ndLivBonus{*this, "ndLivBonus"};
    Member<engine::Text> lbLiveness{*this, "lbLiveness"};
    Member<LoadingBar> pgLiveness{*this, "pgLiveness"};

    void onCreate(CallArgs) override {
        TellServer(request::Liveness_Open());
        RegisterGuidePlace(*this, "chest", [this](int64_t) {
            for (int kind = 1; kind <= ndLivBonus.Count(); ++kind)
                if (TheLiveness().ChestsToOpen(kind) > 0) return GuidePlace{ndLivBonus[kind].btOpen->Self()};
            return GuidePlace{};
        });
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        LivenessMgr::Liveness liveness = TheLiveness().GetLivenessValue();
        lbLiveness->SetText(std::to_string(liveness.value));
        if (liveness.ceiling > 0)
            pgLiveness->SetPercent(100.f * static_cast<float>(liveness.value) /
                                   static_cast<float>(liveness.ceiling));
        ShowTiers(liveness);
        int64_t kind = 0;
        for (ChestSlot& slot : ndLivBonus) ShowChest(slot, ++kind);
    }

    void ShowTiers(const LivenessMgr::Liveness& liveness) {
        const std::vector<config::activitytier>& tiers = TheLiveness().GetLivenessTmpls();
        float left = pgLiveness->Position().x - pgLiveness->Anchor().x * pgLiveness->GetSize().width;
        size_t index = 0;
        for (TierMark& mark : lyLivKey) {
            bool used = index < tiers.size();
            mark.Root().SetVisible(used);
            if (!used) continue;
            const config::activitytier& tier = tiers[index++];
            int64_t needed = tier.liveValue();
            float share = static_cast<float>(needed) / static_cast<float>(liveness.ceiling);
            mark.Root().SetPosition(left + pgLiveness->GetSize().width * share, mark.Root().Position().y);
            const bool isLast = static_cast<int>(index) == lyLivKey.Count();
            if (!isLast)
                SetChestPicture(*mark.imgBonus, tier.bonusId());
            else if (!dynamic_cast<Image*>(&*mark.imgBonus))  // if the layout has a picture here, it is kept
                SetIcon(*mark.imgBonus, "liveness/baoxiang", {.async = false});
            mark.lbKeyAmt->SetText(isLast ? "1" : std::to_string(tier.bonusAmt()));
            mark.lbLivValue->SetText(std::to_string(needed));
            mark.lbTaken->SetVisible(needed <= liveness.value);
            GrayNode(*mark.ndGray, needed > liveness.value);
        }
    }

    void ShowChest(ChestSlot& slot, int64_t kind) {
        bool exists = bool(TheLiveness().GetLiveBonusTmpls(kind));
        slot.Root().SetVisible(exists);
        if (!exists) return;
        if (!slot.chest) {
            slot.chest = AppStatic->createView("base.view.uiemptyview",
                                               "ui/campaign_battle/nation_season_active_node.csb");
            slot.ndIcon->AddChild(slot.chest);
            SetChestPicture(slot.chest->Part("ndIcon"), kind);
            slot.btHint->OnClick([kind] { OpenFeature("liveness.uilivenessbonustaken", kind); });
            slot.btOpen->OnClick([this, &slot, kind] { OpenChests(slot, kind); });
        }
        int64_t amount = TheLiveness().ChestsToOpen(kind);
        SetLocalString(*slot.lbOpenbaoxiang, amount);
        Timeline& timeline = Timeline::Of(*slot.chest->getResourceNode());
        if (amount == 0)
            timeline.GoTo(0);
        else if (!timeline.IsPlaying())
            timeline.Play("shake", true);
    }

    void OpenChests(ChestSlot& slot, int64_t kind) {
        if (TheLiveness().ChestsToOpen(kind) == 0) return FloatMsg("宝箱数量不足", false);
        AskServer(*this, request::Liveness_Take{.kind = kind}, [&slot](const reply::Liveness_Take& chest) {
            ShowGain(slot, Drops().PopRemoteDrop(chest.rewardsKey), chest.multiplier);
        });
    }

    // Shows what the player got from a chest. The content can be multiplied at random.
    static void ShowGain(ChestSlot& slot, const DropList& drops, int64_t multiple) {
        constexpr double touchBlock = 0.5;
        if (ViewPtr former = FindSceneView("bag.uibaggetfloat")) former->RemoveFromParent();
        bool lucky = multiple > 1;
        AppStatic->createView("bag.uibaggetfloat", ToValue(drops),
                              lucky ? GetDesc("{1}倍暴击", multiple) : "", lucky ? touchBlock : 0);
        if (!lucky) return;
        auto effect = New<Node>();
        slot.ndIcon->AddChild(effect);
        SetSkeletonAnima(*effect, "skeleton/ui/livenessbonus", "Effect" + std::to_string(multiple),
                         [node = effect.get()] { node->RemoveFromParent(); });
    }
};

const ViewClass livenessBonusView{"liveness.uilivenessbonus",
                                  {.layout = "ui/campaign_battle/nation_season_active.csb"},
                                  Make<UILivenessBonus>};
const std::vector<std::string> chestTags{"liveness", "livenessBonus", "warcountry"};
const ViewDot livenessBonusDot{"liveness.uilivenessbonus", chestTags,
                               [] { return TheLiveness().HasChestToOpen(); }};
const ScriptModule livenessBonusModule{
    "UILivenessBonus",
    {{"IsHaveDot", script::Method<[] { return TheLiveness().HasChestToOpen(); }>},
     {"ListenTag", script::Method<[] { return chestTags; }>}}};

}  // namespace
