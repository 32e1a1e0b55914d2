#include "app/views/soldier/uitinysoldier.h"

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/controls/pressaction.h"
#include "app/controls/signalcolors.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/features.h"
#include "app/views/base/itemwidgets.h"
#include "app/views/base/soldierwidgets.h"
#include "app/views/soldier/soldierentry.h"
#include "engine/panel.h"
#include "record/army.h"
#include "rules/city/citymgr.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/localization.h"

using namespace engine;

void UITinySoldier::onCreate(CallArgs) {
    hasBarracks_ = City().LevelOfFunc(CityMgr::BuildingFunc_Soldier) > 0;
    GrayNode(*btTrain, !hasBarracks_);
    btTrain->OnClick([this] { Train(); });
    ndBg->OnClick([this] { Open(); });
    AddPressFeedback(*ndBg);
}

void UITinySoldier::Show(const script::Value& entry, bool isNew) {
    entry_ = entry;
    auto tmpl = TemplateOf(entry);
    int64_t grade = tmpl.grade(1);
    SetIcon(*nodeIcon, "head/" + tmpl.resid(), {.async = false});
    lbName->SetText(tmpl.name());
    SetSoldierLevelTag(entry["tmplId"].Int(), entry["level"].Int(), {&*labelLevel, &*lbSubLevel});
    if (UsesNewDesign(*ndBg)) cardBg.ShowOnly(grade);
    gradeBadge.ShowOnly(grade);
    stars_.Show(*getResourceNode(), nodeStar, static_cast<int>(entry["star"].Int()));
    const Reserve reserve = ReserveOf(entry);
    SetLocalString(*labelAmount, reserve.ready);
    SetLocalString(*lbFormer, reserve.former);
    imgNew->SetVisible(isNew);

    bool owned = IsOwned(entry);
    GrayNode(*ndBg, !owned);
    for (Node* lively : {&*imgDot, &*ndUnlock, &*ndObtain}) GrayNode(*lively, false);
    labelAmount->SetVisible(owned);
    lbFormer->SetVisible(owned && reserve.former > 0);
    btTrain->SetVisible(owned);
    ndUnlock->SetVisible(!owned && tmpl.itemid() != 0);
    ndObtain->SetVisible(!owned && tmpl.itemid() == 0);
    if (owned)
        ShowOwned();
    else
        ShowMissing(tmpl);
}

void UITinySoldier::ShowOwned() {
    if (!hasBarracks_) GrayNode(*btTrain, true);
    int64_t tmplId = entry_["tmplId"].Int();
    auto type = Soldiers().GetSoldierDataByTmplId(tmplId);
    imgDot->SetVisible(type && Soldiers().SoldierIsOnTeam(tmplId) &&
                       (Soldiers().CanSoldierUpgrade(type) || Soldiers().CanSoldierUpgradeUniteSkill(type)));
}

void UITinySoldier::ShowMissing(const config::soldiertype& tmpl) {
    int64_t item = tmpl.itemid(), amount = tmpl.amount();
    imgDot->SetVisible(Soldiers().CanSoldierUnlock(entry_["tmplId"].Int()));
    lbObtain->SetSignalColor(lackingColor);
    if (item == 0) return lbObtain->SetText(GetDesc("{1}", tmpl.desc1()));
    ShowUnlockBadges(tmpl, *ndItem, *lbItemAmount);
    lbUnlock->SetSignalColor(CostMgr::CheckCost(DROP_TYPE::Item, item, static_cast<double>(amount)).ok
                                 ? enoughColor
                                 : lackingColor);
}

void UITinySoldier::Open() {
    MarkSeen(entry_);
    AppStatic->enterScene("soldier.uisoldier", entry_);
}

void UITinySoldier::Train() {
    if (!hasBarracks_) return FloatMsg("尚未建造兵营，无法训练", false);
    OpenFeature("soldier.uisoldierrecruit", entry_);
}

namespace {
const ViewClass tinySoldierView{
    "soldier.uitinysoldier", {.layout = "ui/soldier/solider_list_node.csb"}, Make<UITinySoldier>};
}
