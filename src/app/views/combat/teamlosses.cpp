#include "app/views/combat/teamlosses.h"

#include "app/controls/binding.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/views/base/soldierwidgets.h"
#include "app/views/combat/battlelosses.h"
#include "app/views/combat/starrow.h"
#include "app/views/hero/uiherohead.h"
#include "rules/army/soldiermanager.h"

std::string HeadOf(const battle::CombatSoldier& soldier) {
    return "head/" + std::to_string(soldier.info.resid);
}

void TeamLosses::Show(const battle::CombatTeam* team) {
    Root().SetVisible(team != nullptr);
    const std::vector<Loss> losses = team ? LossesOf(*team) : std::vector<Loss>();
    size_t next = 0;
    for (Cell& cell : nodeSoldier) {
        const bool used = next < losses.size();
        cell.Root().SetVisible(used);
        if (!used) continue;
        SetIcon(*cell.nodeIcon, HeadOf(*losses[next].soldier));
        const auto& [soldier, count] = losses[next++];
        cell.labelCount->SetText(LossText(count));
        SetSoldierLevelTag(soldier->tmplid, static_cast<int64_t>(soldier->info.level),
                           cell.lbSubLevel
                               ? SoldierLevelTexts{.rank = &*cell.soldierLevel, .step = &*cell.lbSubLevel}
                               : SoldierLevelTexts{.whole = &*cell.soldierLevel});
        cell.grade.ShowOnly(Soldiers().GetSoldierTemplate(soldier->tmplid).Int("grade", 1));
        ShowStars(*cell.soldierStar, soldier->info.star);
    }
    if (lbNoLoss) lbNoLoss->SetVisible(team && losses.empty());
    const battle::CombatHero* hero = team ? team->m_tHero.get() : nullptr;
    lyHero->SetVisible(hero != nullptr);
    if (!hero) return;
    if (IsNewLook(*lyHero))
        return void(ShowHero(
            *this, *lyHero,
            script::Table::New(
                {{"tmplId", hero->info.tmplid}, {"star", hero->info.star}, {"level", hero->info.level}})));
    HeroLook::Show(hero, team->isOut);
}
