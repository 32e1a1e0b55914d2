#include "app/views/soldier/uisoldiermain.h"

#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/pager.h"
#include "app/controls/portraitutil.h"
#include "app/controls/signalcolors.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/itemwidgets.h"
#include "app/views/base/soldierwidgets.h"
#include "app/views/soldier/soldierentry.h"
#include "record/army.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/localization.h"

using namespace engine;
using script::Table;
using script::Value;

void UISoldierMain::onCreate(CallArgs args) {  // args: the entry, the node to fill
    const Size drawn = getResourceNode()->GetSize();
    if (const auto place = args[1].As<Node>(); place && drawn.width > 0) {
        getResourceNode()->SetAnchor({0, 0});
        getResourceNode()->SetSize(EnsureSize(*place, drawn));
    }
    SkillTabs::Parts parts{*lyTableview, *lyTableviewUnite, {}};
    for (Button& button : effectTab) parts.buttons.push_back(&button);
    tabs_.emplace(std::move(parts));
    for (int row = 1; row <= soldierAttr.Count(); ++row)
        soldierAttr[row].RootAs<Widget>().OnClick([this, row] { ExplainAttribute(row); });
    soldierAttr[5].btHint->OnClick([this] { ExplainAttribute(5); });
    btnUpLv->OnClick([this] { OpenUpgrade("soldier.uisoldieruplv"); });
    btnUpStar->OnClick([this] { OpenUpgrade("soldier.uisoldierupstar"); });
    btResetLv->OnClick([this] { ResetLevelOrStar(true); });
    btResetStar->OnClick([this] { ResetLevelOrStar(false); });
    btUnlock->OnClick([this] { Unlock(); });
    RegisterGuidePlace(*this, "rise", [this](int64_t) {
        const auto type = Soldiers().GetSoldierDataByTmplId(soldierData["tmplId"].Int());
        return type && Soldiers().CanRaiseLevel(type) ? GuidePlace{btnUpLv->Self()} : GuidePlace{};
    });
    RegisterGuidePlace(*this, "star", [this](int64_t) {
        return Soldiers().CanRaiseStar(soldierData) ? GuidePlace{btnUpStar->Self()} : GuidePlace{};
    });
    RegisterGuidePlace(*this, "unlock", [this](int64_t) {
        const auto tmpl = TemplateOf(soldierData);
        const Cost badges{DROP_TYPE::Item, tmpl.itemid(), static_cast<double>(tmpl.amount())};
        return CostMgr::CanPay({badges}) ? GuidePlace{btUnlock->Self()} : UnaffordablePlace({badges});
    });
    onUpdateInfo(args[0]);
}

void UISoldierMain::onUpdateInfo(const Value& entry) {
    int64_t race = entry["raceId"].Int(), tmplId = entry["tmplId"].Int();
    allSoldier = RaceEntries(race ? static_cast<int>(race) : SoldierManager::AllRaces);
    auto found = std::find_if(allSoldier.begin(), allSoldier.end(),
                              [&](const Value& other) { return other["tmplId"].Int() == tmplId; });
    SetSwapDataAction({.view = *this,
                       .left = *btSwapLeft,
                       .right = *btSwapRight,
                       .count = static_cast<int>(allSoldier.size()),
                       .show =
                           [this](int index) {
                               soldierData = allSoldier.at(static_cast<size_t>(index));
                               onUpdate();
                           },
                       .start = found == allSoldier.end() ? 0 : static_cast<int>(found - allSoldier.begin()),
                       .swipes = true});
}

void UISoldierMain::swapToSoldierTmpl(int64_t tmplId) {
    for (size_t i = 0; i < allSoldier.size(); ++i)
        if (allSoldier[i]["tmplId"].Int() == tmplId)
            return SlideToPage(*this, static_cast<int>(i), [this, i] {
                soldierData = allSoldier[i];
                onUpdate();
            });
    SlideToPage(*this, -1, [this, tmplId] {
        soldierData = MakeSoldierEntry(tmplId);
        onUpdate();
    });
}

void UISoldierMain::onUpdate() {
    const KeepCurrent kept(*this, [this] { onUpdate(); });
    MarkSeen(soldierData);
    auto tmpl = TemplateOf(soldierData);
    auto star = static_cast<int>(soldierData["star"].Int());
    bool isOther = soldierData["dataId"].Int() != lastSoldierId;
    if (isOther) {
        lastSoldierId = soldierData["dataId"].Int();
        lastSoldierStar = star;
        SetFrequenceCall(*this, 0, nullptr);
        if (Node* former = std::exchange(sparkling_, nullptr)) PlayTimePartical(*former, "");
    }
    ShowFigure(tmpl);
    ShowAttributes(tmpl);
    ShowStars(tmpl);
    if (std::exchange(lastSoldierStar, star) != star) CelebrateStar(star);
    const Reserve reserve = ReserveOf(soldierData);
    SetLocalString(*lbReserve, reserve.ready);
    SetLocalString(*lbFormer, reserve.former);
    bool owned = IsOwned(soldierData);
    lbFormer->SetVisible(owned && reserve.former > 0);
    for (Node* part : {static_cast<Node*>(&*btnUpLv), static_cast<Node*>(&*btnUpStar),
                       static_cast<Node*>(&*lbReserve), &*ndReset})
        part->SetVisible(owned);
    if (owned) {
        ShowUpgradeButtons();
        ShowResetButtons(tmpl);
    }
    ShowHowToGet(tmpl);
    tabs_->Show(soldierData, star, isOther);
}

void UISoldierMain::ShowFigure(const config::soldiertype& tmpl) {
    SetSoldierModel(*modelNode, tmpl.resid(), &*modelTouch);
    soldierName->SetText(tmpl.name());
    SetSoldierLevelTag(soldierData["tmplId"].Int(), soldierData["level"].Int(), {&*labelLevel, &*lbSubLevel});
    int64_t grade = tmpl.grade(1);
    gradeBadge.ShowOnly(grade);
    gradeRibbon.ShowOnly(grade);
}

void UISoldierMain::ShowAttributes(const config::soldiertype& tmpl) {
    AttributeMap values =
        Soldiers().GetSoldierAttrs(soldierData["tmplId"].Int(), static_cast<int>(soldierData["star"].Int()),
                                   static_cast<int>(soldierData["level"].Int()));
    auto number = [&](const char* name) { return Value(values[name]).Text(); };
    const std::pair<int, std::string> rows[] = {{1, number("hp")},
                                                {2, number("attack")},
                                                {3, number("defence")},
                                                {4, number("dmgMin") + "-" + number("dmgMax")},
                                                {6, GetDesc("soldierType", tmpl.type())},
                                                {7, GetDesc("soldierSpeed", values["speed"])},
                                                {8, GetDesc("soldierRace", tmpl.race())}};
    for (const auto& [row, text] : rows) SetLocalString(*soldierAttr[row].attrVal, text);
    ndTypeAttr.ShowOnly(tmpl.type());
    SetIcon(*soldierAttr[6].nodeIcon, "soldiertype/type_" + std::to_string(tmpl.type()));
    SetIcon(*soldierAttr[8].nodeIcon, "soldiertype/race_" + std::to_string(tmpl.race()));
}

void UISoldierMain::ShowStars(const config::soldiertype&) {
    int64_t star = soldierData["star"].Int();
    if (labelStar) labelStar->SetText(std::to_string(star));
    for (int i = 1; i <= soldierStar.Count(); ++i)
        soldierStar[i].SetVisible(i <= star && (star <= 5 || i > 5));
}

// Waits until no popup covers the screen.
void UISoldierMain::CelebrateStar(int star) {
    SetFrequenceCall(*this, 0.1, [this, star] {
        if (!IsSoldierScreenOnTop()) return;
        SetFrequenceCall(*this, 0, nullptr);
        if (star < 1 || star > soldierStar.Count()) return;
        sparkling_ = &soldierStar[star];
        PlayTimePartical(*sparkling_, "particles/open_star.plist");
    });
}

void UISoldierMain::ShowUpgradeButtons() {
    auto show = [](Button& button, bool canRise, bool allowed, const CostList& price) {
        button.SetEnabled(canRise);
        button.SetBright(canRise);
        ShowDot(button, canRise && allowed && CostMgr::CanPay(price));
    };
    show(*btnUpLv, HasNextLevel(soldierData), IsLevelAllowed(soldierData["level"].Int() + 1),
         NextLevelPrice(soldierData));
    show(*btnUpStar, HasNextStar(soldierData), IsStarAllowed(soldierData["star"].Int() + 1),
         NextStarPrice(soldierData));
}

void UISoldierMain::ShowResetButtons(const config::soldiertype& tmpl) {
    SetLocalString(*lbReset, Soldiers().GetSoldierLevelTag(soldierData["tmplId"].Int(), tmpl.initLv(1)),
                   tmpl.initStar());
    bool open = IsResetOpen();
    GrayNode(*btResetLv, !open || soldierData["level"].Int() <= tmpl.initLv(1));
    GrayNode(*btResetStar, !open || soldierData["star"].Int() <= tmpl.initStar());
}

void UISoldierMain::ShowHowToGet(const config::soldiertype& tmpl) {
    constexpr Color white{255, 255, 255};
    bool owned = IsOwned(soldierData);
    int64_t item = tmpl.itemid(), amount = tmpl.amount();
    ndObtain->SetVisible(!owned && item == 0);
    ndUnlock->SetVisible(!owned && item != 0);
    if (owned) return;
    if (item == 0) return lbObtain->SetText(GetDesc("{1}", tmpl.desc2()));
    bool canPay = CostMgr::CheckCost(DROP_TYPE::Item, item, static_cast<double>(amount)).ok;
    ShowUnlockBadges(tmpl, *ndItem, *lbItemAmount);
    lbItemAmount->SetSignalColor(canPay ? white : lackingColor);
    unlockDot->SetVisible(canPay && tmpl.race() == SoldierManager::SpRace);
}

script::Value UISoldierMain::ScriptGet(std::string_view name) {
    if (name != "uniteTable") return ViewBase::ScriptGet(name);
    return tabs_ && tabs_->UniteTable() ? script::Value(tabs_->UniteTable()) : script::Value();
}

namespace {
const ViewClass soldierMainView{
    "soldier.uisoldiermain", {.layout = "ui/soldier/solider_main.csb"}, Make<UISoldierMain>};
}
