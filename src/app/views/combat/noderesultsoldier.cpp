#include "app/views/combat/noderesultsoldier.h"

#include "app/controls/binding.h"
#include "app/controls/portraitutil.h"
#include "app/views/combat/battlelosses.h"
#include "app/views/combat/layoutsize.h"
#include "rules/army/soldiermanager.h"
#include "rules/city/citymgr.h"

namespace {

const ViewClass nodeResultSoldierView{
    "combat.noderesultsoldier", {.layout = "ui/combat/node_result_soldier.csb"}, Make<NodeResultSoldier>};

}  // namespace

void NodeResultSoldier::Show(const Round& round) {
    nodeTeam[1].Show(round.attacker);
    nodeTeam[2].Show(round.defender);
    ndResult->SetVisible(batresult.ShowOnly(round.result));
    const battle::CombatTeam* own = !round.isAttacker   ? nullptr
                                    : *round.isAttacker ? round.attacker
                                                        : round.defender;
    nodeChurch->SetVisible(own && (round.protectRate > 0 || round.protect > 0));
    if (nodeChurch->IsVisible()) ShowSavedSoldiers(*own, round);
    AdoptLayoutSize(*this);
}

void NodeResultSoldier::ShowSavedSoldiers(const battle::CombatTeam& team, const Round& round) {
    int next = 0;
    for (const auto& [soldier, lost] : LossesOf(team)) {
        const double saved = RecoveredSoldierCount(lost, round.protectRate, round.protect);
        if (saved <= 0 || soldier->info.level > static_cast<double>(City().GetChurchSoldierLv()) ||
            next == churchSoldier.Count())
            continue;
        SavedSoldiers& cell = churchSoldier[++next];
        SetIcon(*cell.ndIcon, HeadIconOf(*soldier));
        cell.lbAmt->SetText(LossText(saved));
        cell.grade.ShowOnly(Soldiers().GetSoldierTemplate(soldier->tmplid).grade(1));
    }
    while (next < churchSoldier.Count()) {
        SavedSoldiers& cell = churchSoldier[++next];
        if (cell.notShow) {
            cell.notShow->SetVisible(false);
        } else {
            SetIcon(*cell.ndIcon, "");
            cell.lbAmt->SetVisible(false);
            cell.grade.ShowOnly(0);
        }
    }
    SetLocalString(*labelChurch, round.protect);
}
