#include "app/views/combat/noderesultsoldier.h"

#include "app/controls/component/portraitutil.h"
#include "app/controls/component/viewutil.h"
#include "app/models/city/citymgr.h"
#include "app/models/soldier/soldiermanager.h"
#include "app/views/combat/battlelosses.h"
#include "app/views/combat/layoutsize.h"
#include "app/views/combat/starrow.h"

namespace {

struct Loss {
    const battle::CombatSoldier* soldier;
    double count;
};

std::vector<Loss> Losses(const battle::CombatTeam& team) {
    std::vector<Loss> losses;
    for (size_t i = 0; i < team.info->soldiers.size(); ++i) {
        const battle::CombatSoldier& soldier = *team.m_tSoldiers[i];
        if (const double lost = team.info->soldiers[i].count - soldier.count; lost > 0) losses.push_back({&soldier, lost});
    }
    return losses;
}

std::string HeadOf(const battle::CombatSoldier& soldier) { return "head/" + std::to_string(soldier.info.resid); }

const ViewClass view{"combat.noderesultsoldier", {.layout = "ui/combat/node_result_soldier.csb"}, Make<NodeResultSoldier>};

}  // namespace

void NodeResultSoldier::Show(const Round& round) {
    ShowSide(nodeTeam[1], round.attacker);
    ShowSide(nodeTeam[2], round.defender);
    for (int i = 1; i <= batresult.Count(); ++i) batresult[i].SetVisible(i == round.result);
    const battle::CombatTeam* own = !round.isAttacker ? nullptr : *round.isAttacker ? round.attacker : round.defender;
    nodeChurch->SetVisible(own && (round.protectRate > 0 || round.protect > 0));
    if (nodeChurch->IsVisible()) ShowSaved(*own, round);
    TakeLayoutSize(*this);
}

void NodeResultSoldier::ShowSide(Side& side, const battle::CombatTeam* team) {
    const std::vector<Loss> losses = team ? Losses(*team) : std::vector<Loss>();
    size_t next = 0;
    for (Cell& cell : side.nodeSoldier) {
        const bool used = next < losses.size();
        cell.labelCount->SetVisible(used);
        cell.soldierLevel->SetVisible(used);
        cell.soldierStar->SetVisible(used);
        SetIcon(*cell.nodeIcon, used ? HeadOf(*losses[next].soldier) : "");
        if (!used) continue;
        const auto& [soldier, count] = losses[next++];
        cell.labelCount->SetText("-" + LossText(count));
        Soldiers().SetSoldierLevelTag(soldier->tmplid, static_cast<int64_t>(soldier->info.level), {.whole = &*cell.soldierLevel});
        ShowStars(*cell.soldierStar, soldier->info.star);
    }
    const battle::CombatHero* hero = team ? team->m_tHero.get() : nullptr;
    side.lyHero->SetVisible(hero != nullptr);
    if (!hero) return;
    side.HeroLook::Show(hero, team->isOut);
    SetLocalString(*side.heroLevel, hero->info.level);
}

void NodeResultSoldier::ShowSaved(const battle::CombatTeam& team, const Round& round) {
    int next = 0;
    for (const auto& [soldier, lost] : Losses(team)) {
        const double saved = SavedSoldiers(lost, round.protectRate, round.protect);
        if (saved <= 0 || soldier->info.level > static_cast<double>(City().GetChurchSoldierLv()) || next == churchSoldier.Count()) continue;
        Saved& cell = churchSoldier[++next];
        SetIcon(*cell.ndIcon, HeadOf(*soldier));
        cell.lbAmt->SetText("+" + LossText(saved));
    }
    while (next < churchSoldier.Count()) churchSoldier[++next].Root().SetVisible(false);
    SetLocalString(*labelChurch, round.protect);
}
