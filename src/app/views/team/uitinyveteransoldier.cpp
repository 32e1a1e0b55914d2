#include "app/views/team/uitinyveteransoldier.h"

#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/models/askforpayment.h"
#include "app/views/base/modelinits.h"
#include "app/views/base/soldierwidgets.h"
#include "config/heroes.h"
#include "message/soldiers.h"
#include "record/army.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/soldierprices.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

using script::Table;

namespace {

std::string LevelRaiseText(const Table& group, int amount) {
    int64_t tmplId = group.Int("tmplId"), level = group.Int("soldierLv");
    std::string name = Soldiers().GetSoldierTemplate(tmplId).name();
    auto row = Soldiers().GetSoldierUpLvTmpl(tmplId, level);
    if (row.lvTag().empty()) return GetDesc("{1}个{2}成功升级到了Lv{3}", amount, name, level);
    if (row.lvSubTag() > 0)
        return GetDesc("{1}个{2}成功升级到了Lv{3}(+{4})", amount, name, row.lvTag(), row.lvSubTag());
    return GetDesc("{1}个{2}成功升级到了Lv{3}", amount, name, row.lvTag());
}

bool IsSameGroup(const Table& former, const Table& group) {
    return former && std::ranges::all_of(group.Entries(), [&](const script::Entry& field) {
               return former[field.key.Text()] == field.value;
           });
}

}  // namespace

void UITinyVeteranSoldier::Show(const Table& group) {
    const bool isSame = IsSameGroup(std::exchange(veteranSoldier, group), group);
    int64_t tmplId = group.Int("tmplId"), teamId = group.Int("teamId");
    auto amount = static_cast<int>(group.Int("amount"));
    auto tmpl = Soldiers().GetSoldierTemplate(tmplId);
    SetIcon(*soldierIcon, "head/" + tmpl.resid());
    soldierName->SetText(tmpl.name());
    SetSoldierLevelTag(tmplId, group.Int("level"), {&*soldierLevel, &*soldierSubLv});
    SetSoldierLevelTag(tmplId, group.Int("soldierLv"), {&*soldierLevelNext, &*soldierSubLvNext});
    CenterWithParent({&*soldierLevel, &*soldierSubLv, &*soldierLevelNext, &*soldierSubLvNext});
    auto team = teamId ? GetRecord<record::team>(teamId) : nullptr;
    auto hero = team ? GetRecord<record::hero>(team->heroId()) : nullptr;
    SetLocalString(*heroName, hero ? Heroes().GetHeroTemplate(hero->tmplId()).name() : GetDesc("家园"));

    lyHomeSoldier->SetVisible(teamId == 0);
    lyTeamSoldier->SetVisible(teamId != 0);
    btUpgrade->OnClick([this] { Upgrade(); });
    if (teamId) return ShowCosts(amount);
    if (!homeSoldierSlider)
        homeSoldierSlider.emplace(*this,
                                  UISliderBar::Parts{*btnMinus, *btnPlus, &*sliderBuy, nullptr, &*btnMax},
                                  amount, [this](int chosen) { ShowCosts(chosen); });
    homeSoldierSlider->setMaxAmount(amount);
    // If the row still shows the same soldiers, the number that the player has chosen is kept.
    if (!isSame) homeSoldierSlider->setCurAmount(amount);
}

void UITinyVeteranSoldier::ShowCosts(int amount) {
    count_ = amount;
    needCosts = LevelRaisePrice(veteranSoldier.Int("tmplId"), veteranSoldier.Int("level"),
                                veteranSoldier.Int("soldierLv"), amount);
    SetLocalString(*soldierAmt, amount);
    ShowPrices(veteranSoldier.Int("teamId") ? *teamSoldierCost : *homeSoldierCost, needCosts);
}

void UITinyVeteranSoldier::Upgrade() {
    if (!AskForPayment(needCosts)) return;
    const Table group = veteranSoldier;
    int64_t teamId = group.Int("teamId"), tmplId = group.Int("tmplId");
    int amount = teamId ? static_cast<int>(group.Int("amount")) : count_;
    PtrTo<record::homesoldier> stack =
        teamId ? nullptr : OneRecord<record::homesoldier>({.tmplId = tmplId, .level = group.Int("level")});
    if (!teamId && !stack) return;
    const TqrNetMsg request =
        teamId ? TqrNetMsg(request::Team_SoldierUpLv{.teamId = teamId, .tmplId = tmplId})
               : request::Team_HomeSoldierUpLv{.homesoldierId = stack->dataId(), .amount = amount};
    RefuseHastyNextTap();  // the next group takes this row's place
    AskServer(*this, request, [text = LevelRaiseText(group, amount)] { FloatMsg(text, true); });
}

namespace {
const ViewClass tinyVeteranSoldierView{
    "team.uitinyveteransoldier", {.layout = "ui/troops/troops_veteran_node.csb"}, Make<UITinyVeteranSoldier>};
}
