#include "app/views/abyss/uiabyssnode.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/hintbase.h"
#include "app/controls/portraitutil.h"
#include "app/models/abyssfight.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/features.h"
#include "message/modes.h"
#include "record/modes.h"
#include "rules/economy/dropmanager.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

using namespace engine;

namespace {
const ViewClass abyssNodeView{"abyss.uiabyssnode", {.layout = "ui/abyss/abyss_node.csb"}, Make<UIAbyssNode>};
}

void UIAbyssNode::onUpdate(int64_t tierId) {
    id = tierId;
    const AbyssMgr::Tier tier = Abyss().GetTier(id);
    const AbyssMgr::Lock lock = Abyss().isLocked(id);
    const std::string season = Abyss().WarLevelName(id);
    SetLocalString(*lbName, GetDesc(tier.tmpl.name()));
    SetIcon(*ndIcon, "abyss/" + tier.tmpl.icon(), {.async = false});
    lyLock->SetVisible(lock.locked);
    lyReward->SetVisible(!lock.locked);
    GrayNode(*lyMain, lock.locked);
    SetLocalString(*lbLock, season);
    SetLocalString(*lbLayer, tier.CurrentLayer() - 1, tier.layerTmpl.Length());
    passed->SetVisible(tier.IsCleared());

    for (Node* part : std::initializer_list<Node*>{&lbReward[1], &lbReward[2], &*btReward})
        part->SetVisible(false);
    reward.clear();
    if (!lock.locked) ShowReward(tier, lock.warLevel != tier.tmpl.warLevel());
    btEnter->SetVisible(!lock.locked && !tier.IsCleared());
    btEnter->OnClick([this] {
        AbyssFight().setCurrentAbyss(id);
        AppStatic->enterScene("abyss.uiabysslayer");
    });
    btReward->OnClick([this] { TakeReward(); });
    SetHintString(
        *btHint,
        GetDesc("在{1}赛季全通该深渊，可得100%全通奖励；超过该赛季段通关，只可获得50%全通奖励。", season),
        *btHint, HintSide::Up, 360);
}

void UIAbyssNode::ShowReward(const AbyssMgr::Tier& tier, bool isPast) {
    const bool waits = tier.IsCleared() && tier.data->rwdRatio() != 0, taken = tier.IsCleared() && !waits;
    lbReward[1].SetVisible(taken);
    lbReward[2].SetVisible(!tier.IsCleared() && isPast);
    btReward->SetVisible(waits);
    Drop first(tier.tmpl.dropList().Sub(1));
    if (isPast) first.amount *= (1000 - LogicGlobalDef.Number("Abyss_NotQuickPassReduce")) / 1000;
    reward = {first};
    SetDrop(first, {.icon = &*ndRewardIcon, .amount = &*lbRewardNum});
    if (taken) lbRewardNum->SetVisible(false);  // the paid amount is unknown: it may have been reduced
}

void UIAbyssNode::TakeReward() {
    // The reward is copied because the list can reuse this cell for another tier before the reply arrives.
    AskServer(*this, request::Abyss_TakeReward{.tier = id},
              [taken = reward] { OpenFeature("bag.uibagget", ToValue(taken)); });
}
