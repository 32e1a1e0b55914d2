#include "app/views/combat/teamlosses.h"

#include "app/controls/binding.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/views/base/soldierwidgets.h"
#include "app/views/combat/battlelosses.h"
#include "app/views/combat/starrow.h"
#include "app/views/hero/uiherohead.h"
#include "rules/army/soldiermanager.h"

using engine::Node;

std::string HeadIconOf(const battle::CombatSoldier& soldier) {
    return "head/" + std::to_string(soldier.info.resid);
}

void TeamLosses::Cell::SetUsed(bool used) {
    if (!panelCount) return Root().SetVisible(used);
    if (!used) SetIcon(*nodeIcon, "");
    for (Node* part : {&*panelCount, &*imgStar, &*soldierStar, static_cast<Node*>(&*soldierLevel),
                       static_cast<Node*>(&*lbSubLevel), &*nodeShow, &*notShow})
        part->SetVisible(used);
}

void TeamLosses::Show(const battle::CombatTeam* team) {
    Root().SetVisible(team != nullptr);
    const std::vector<Loss> losses = team ? LossesOf(*team) : std::vector<Loss>();
    size_t next = 0;
    for (Cell& cell : nodeSoldier) {
        const bool used = next < losses.size();
        cell.SetUsed(used);
        if (!used) continue;
        const auto& [soldier, count] = losses[next++];
        SetIcon(*cell.nodeIcon, HeadIconOf(*soldier));
        SetLocalString(*cell.labelCount, LossText(count));
        SetSoldierLevelTag(soldier->tmplid, static_cast<int64_t>(soldier->info.level),
                           cell.lbSubLevel
                               ? SoldierLevelTexts{.rank = &*cell.soldierLevel, .step = &*cell.lbSubLevel}
                               : SoldierLevelTexts{.whole = &*cell.soldierLevel});
        cell.grade.ShowOnly(Soldiers().GetSoldierTemplate(soldier->tmplid).grade(1));
        if (auto* number = dynamic_cast<engine::Text*>(&*cell.soldierStar))
            number->SetText(std::to_string(static_cast<int>(soldier->info.star)));
        else
            ShowStars(*cell.soldierStar, soldier->info.star);
    }
    if (lbNoLoss) lbNoLoss->SetVisible(team && losses.empty());
    const battle::CombatHero* hero = team ? team->m_tHero.get() : nullptr;
    lyHero->SetVisible(hero != nullptr);
    if (!hero) return;
    if (UsesNewDesign(*lyHero))
        return void(ShowHero(
            *this, *lyHero,
            script::Table::New(
                {{"tmplId", hero->info.tmplid}, {"star", hero->info.star}, {"level", hero->info.level}})));
    HeroLook::Show(hero, team->isOut);
}
