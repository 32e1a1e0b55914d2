#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/usedplaces.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/features.h"
#include "app/views/base/soldierwidgets.h"
#include "app/views/war/barrierteams.h"
#include "base/log.h"
#include "config/lands.h"
#include "engine/button.h"
#include "record/army.h"
#include "record/warmap.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/dropmanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// A closed road barrier: its guards, and the rewards for breaking through.
class UIHintWarPathBreak final : public HintBase {
    struct Reward : Scope {
        Member<Node> ndIcon{*this, "ndIcon"};
        Member<Text> lbAmt{*this, "lbAmt"};
    };
    Member<Text> labelEnemyLv{*this, "labelEnemyLv"}, labelEnemyNum{*this, "labelEnemyNum"},
        lbName{*this, "lbName"}, lbDesc{*this, "lbDesc"};
    Members<Reward> ndDrop{*this, "ndDrop"};
    Member<Button> btDispatch{*this, "btDispatch"};

    void onCreate(CallArgs args) override {  // args: table row of the barrier
        const Barrier barrier(args[0]);
        lbName->SetText(GetDesc(barrier.row.name()));
        lbDesc->SetText(GetDesc(barrier.row.desc()));
        ShowGuards(barrier.row.monsterId());
        const DropList drops = ReadDrops(barrier.row.dropList());
        ShowInPlaces(ndDrop, drops, [](Reward& slot, const Drop& drop) {
            SetDrop(drop, {.icon = &*slot.ndIcon, .amount = &*slot.lbAmt});
        });
        btDispatch->OnClick([this, barrier] {
            HideHint();
            Attack(barrier);
        });
    }

    void ShowGuards(int64_t monsterId) {
        const config::guards monster = CombatTeams().GetMonsterTemplate(monsterId);
        if (!monster) return printMismatch("can't find monster template %d", monsterId);
        constexpr int64_t levelsOf = 1101;  // the guards' level is shown like a level of this soldier type
        SetSoldierLevelTag(levelsOf, monster.level(), {.whole = &*labelEnemyLv});
        int teams = 0;
        for (const char* team : {"team1", "team2", "team3"}) teams += monster.Int(team) > 0;
        SetLocalString(*labelEnemyNum, teams);
    }

    static void Attack(const Barrier& barrier) {
        bool hasTeam = false;
        for (const auto& army : AllRecords<record::wararmy>({.armyPlayerId = PlayerId()})) {
            const auto team = GetRecord<record::team>(army->teamId());
            hasTeam = hasTeam || (team && barrier.CanBeAttackedBy(*team, *army));
        }
        if (!hasTeam) return FloatMsg("需要有部队在相邻城市才能发起攻击", false);
        if (OneRecord<record::warpathbreakarmy>({.pathKey = barrier.road}))
            return FloatMsg(GetDesc("{1}正在被其他部队进攻，无法再派出部队", GetDesc(barrier.row.name())),
                            false);
        OpenFeature("war.uiwardispatchteampathbreak", barrier.row);
    }
};

const ViewClass hintWarPathBreakView{"war.uihintwarpathbreak",
                                     {.layout = "ui/campaign_battle/nation/hint_pathbreak.csb"},
                                     Make<UIHintWarPathBreak>};

}  // namespace
