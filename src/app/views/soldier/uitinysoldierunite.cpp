#include "app/views/soldier/uitinysoldierunite.h"

#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/markup.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/views/soldier/uisoldiermain.h"
#include "battle/buff/magicnumber.h"
#include "config/skills.h"
#include "config/soldiers.h"
#include "message/soldiers.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"
#include "rules/tables/localization.h"

using namespace engine;
using script::Table;

namespace {
// Describes the effect at one of its levels. Each level can be a skill of its own or a level of the same
// skill.
std::string EffectText(const config::soldierskill& level) {
    const double number = level.skLv(1);
    return ApplyDesc(Skills().GetSkillTmpl(level.skId()).desc(),
                     {{"lv", number}, {"magicNum", battle::GetNum(std::max(1.0, number))}});
}
}  // namespace

void UITinySoldierUnite::Show(const Table& row) {
    const ConfigTable<config::soldierskill> levels = row.Sub("conditions");
    const int64_t level = row.Int("level");
    const config::soldierskill current = level > 0 ? levels.Sub(level) : nullptr,
                               next = levels.Sub(level + 1);
    lbName->SetText(Skills().GetSkillTmpl(row.Int("id")).name());
    lbDesc->SetText(EffectText(level > 0 ? current : next));
    btLvup->SetTitle(GetDesc(level == 0 ? "激活" : "升级"));

    SoldierManager::Condition partner = Soldiers().checkUniteSkillCondition(current ? current : next);
    SoldierManager::Condition needed =
        next ? Soldiers().checkUniteSkillCondition(next) : SoldierManager::Condition{};
    lbCondition->SetVisible(static_cast<bool>(next));
    bool canRaise = next && needed.isMet;
    btLvup->SetVisible(canRaise && row.Int("istmpl") != 1);
    constexpr float wide = 450, narrow = 400;
    lbName->SetWrapWidth(wide);
    lbDesc->SetMaximumWidth(wide);
    lbCondition->SetMaximumWidth(narrow);
    if (canRaise) {
        lbCondition->SetText(GetDesc(level == 0 ? "可激活" : "可升级"));
    } else if (next) {
        std::string other = Soldiers().GetSoldierTemplate(needed.soldier).name();
        lbCondition->SetText(level == 0 ? GetDesc("{1}星{2}可激活", needed.star, other)
                                        : GetDesc("{1}星{2}后,", needed.star, other) + EffectText(next));
    }
    ShowPartner(partner.soldier, partner.star);
    bool active = level > 0;
    for (Node* part : {&*ndPartner, static_cast<Node*>(&*lbName), static_cast<Node*>(&*lbDesc)})
        GrayNode(*part, !active);
    bgActive->SetVisible(active);
    bgInactive->SetVisible(!active);
    btLvup->OnClick([this, row] { UpgradeSkill(row); });
}

void UITinySoldierUnite::ShowPartner(int64_t tmplId, int64_t stars) {
    auto tmpl = Soldiers().GetSoldierTemplate(tmplId);
    SetIcon(*ndIcon, "head/" + tmpl.resid());
    ndStars->SetVisible(stars > 0);
    for (int i = 1; i <= imgStar.Count(); ++i) imgStar[i].SetVisible(i <= stars);
    SetSoliderQuality(*imgFrame, tmpl.grade(1), false);
    imgFrame->OnClick([tmplId] {
        if (auto screen = std::dynamic_pointer_cast<UISoldierMain>(SearchUINode("soldier.uisoldiermain")))
            screen->swapToSoldierTmpl(tmplId);
    });
}

void UITinySoldierUnite::UpgradeSkill(const Table& row) {
    if (IsHastyTap()) return;
    AskServer(
        *this, request::Soldier_UnitedSkill{.tmplId = row.Int("tmplId"), .pos = row.Int("pos")},
        [isFirst = row.Int("level") == 0] { FloatMsg(isFirst ? "激活效果成功" : "升级效果成功", true); });
}

namespace {
const ViewClass tinySoldierUniteView{"soldier.uitinysoldierunite",
                                     {.layout = "ui/soldier/solider_collocation_node.csb"},
                                     Make<UITinySoldierUnite>};
}
