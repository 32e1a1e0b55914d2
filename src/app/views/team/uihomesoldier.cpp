#include "app/views/team/uihomesoldier.h"

#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/views/base/soldierwidgets.h"
#include "app/views/team/uiteamsoldier.h"
#include "config/skills.h"
#include "record/army.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/amounttext.h"

void UIHomeSoldier::Update(const std::optional<Formation::Troop>& stack, const PtrTo<record::hero>& hero) {
    const KeepCurrent kept(*this, [this] { Update(homeSoldierData, heroData); });
    homeSoldierData = stack;
    heroData = hero;
    if (!stack) return;
    auto [tmplId, level] = stack->kind;
    auto type = Soldiers().GetSoldierDataByTmplId(tmplId);
    int64_t star = type ? type->star() : 0;
    isVeteran = type && level < type->level();
    nodeLvUp->SetVisible(isVeteran);
    SetSkeletonAnima(*nodeLvUp, "skeleton/ui/lvuparrow");

    auto tmpl = Soldiers().GetSoldierTemplate(tmplId);
    SetIcon(*nodeIcon, "head/" + tmpl.resid());
    cardBg.ShowOnly(tmpl.grade());
    SetSoldierLevelTag(tmplId, level, {&*labelLv, &*lbSubLevel});
    labelStar->SetText(std::to_string(star));
    SetLocalString(*labelAmount, SoldierAmountText(static_cast<double>(stack->amount)));
    const config::skill talent = hero ? Soldiers().GetMatchingTalent(hero, tmpl, level, star) : nullptr;
    imgSkillMatch->SetVisible(static_cast<bool>(talent));
    if (talent) SetIcon(*ndSkillIcon, "skill/" + talent.icon() + "b");
}

namespace {
const ViewClass homeSoldierView{
    "team.uihomesoldier", {.layout = "ui/troops/troops_soldier_node.csb"}, Make<UIHomeSoldier>};
}
