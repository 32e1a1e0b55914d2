#include "app/views/war/battle/assassinshow.h"

#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/musicutil.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "record/battles.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

AssassinShow::AssassinShow(ViewBase& view, GateLines& lines)
    : lines_(lines),
      attackNode_(view, "attackNode"),
      defNode_(view, "defNode"),
      critNode_(view, "critNode"),
      critblastNode_(view, "critblastNode") {
    view.AfterCreate([this, &view] {
        attackNode_->SetUpdate([this](double elapsed) { Step(elapsed); });
        ListenPlayerDataChange(view, {"assasinpos"}, [this] { UpdateAssassinMarks(); });
    });
}

void AssassinShow::Step(double elapsed) {
    // How many seconds to wait for the records of an assassination's team and result, which may arrive after
    // the record of its fight.
    constexpr double patience = 5;
    if (playing_) return;
    const double waited = std::exchange(waited_, 0) + elapsed;
    WarNotices& notices = Campaign().Notices();
    const WarNotices::Assassination* first = notices.AssasinBattleTeamFront();
    if (shownTeam_ && (!first || first->battleTeamId != shownTeam_)) return PlayDefeat();
    if (!first) return;
    if (shownTeam_ && first->isKnown) {
        constexpr int64_t won = 1;
        const WarNotices::Assassination over = *notices.AssasinBattleTeamPop();
        return over.result == won ? PlayVictory(over.devote) : PlayDefeat();
    }
    const auto team = GetRecord<record::warbattleteam>(first->battleTeamId);
    const bool runs = OneRecord<record::warcitygatebattle>({.atkDataId = first->battleTeamId}) != nullptr;
    if (!shownTeam_ && team && (runs || first->isKnown)) return ShowAssassin(team);
    if (runs) return;
    if (waited > patience)
        notices.AssasinBattleTeamPop();  // the assassination ended while the player wasn't watching
    else
        waited_ = waited;
}

void AssassinShow::ShowAssassin(const PtrTo<record::warbattleteam>& team) {
    playing_ = true;
    shownTeam_ = team->dataId();
    lines_.RemoveAttacker(team->showPos(), attackNode_->WeakCallback([this, team] {
        assassin_ = lines_.Make(team, lines_.PositionOf(*attackNode_));
        assassin_->setDefaultAnima("attack");
        assassin_->doTeamShow([this] { playing_ = false; });
    }));
    UIWarOutWardNode* defender = lines_.FirstDefender();
    if (!defender) return;
    defender->setDefaultAnima("attack");
    defender->doTeamTrans(lines_.PositionOf(*defNode_));
}

void AssassinShow::RemoveAssassin(std::function<void()> ended) {
    if (const auto node = std::exchange(assassin_, nullptr))
        node->doTeamDead(std::move(ended));
    else if (ended)
        ended();
}

void AssassinShow::PlayVictory(int64_t devote) {
    playing_ = true;
    FloatMsg(GetDesc("贡献+{1}", devote), true);
    if (UIWarOutWardNode* defender = lines_.FirstDefender()) {
        const Vec2 home = lines_.FirstDefenderPosition();
        defender->setDefaultAnima("idle");
        defender->doTeamTrans({home.x + 2 * lines_.ColumnWidth(), home.y},
                              [defender, home] { defender->doTeamMove(home); });
    }
    PlayOnce(*critNode_, "skeleton/ui/warcrit", [this] {
        shownTeam_ = 0;
        onBlow();
        PlayEffect("audio/sound/world/critblast.mp3");
        PlayOnce(*critblastNode_, "skeleton/ui/warcritblast", [this] {
            RemoveAssassin(attackNode_->WeakCallback([this] {
                playing_ = false;
                onEnd();
            }));
        });
    });
}

void AssassinShow::PlayDefeat() {
    playing_ = true;
    RemoveAssassin(nullptr);
    const std::function<void()> over = attackNode_->WeakCallback([this] {
        shownTeam_ = 0;
        playing_ = false;
        onEnd();
    });
    UIWarOutWardNode* defender = lines_.FirstDefender();
    if (!defender) return over();
    defender->doTeamVictory([this, defender, over] {
        defender->setDefaultAnima("idle");
        defender->doTeamTrans(lines_.FirstDefenderPosition(), over);
    });
}

void AssassinShow::UpdateMark(int64_t battleTeam) {
    const auto team = GetRecord<record::warbattleteam>(battleTeam);
    UIWarOutWardNode* node = team ? lines_.AttackerAt(team->showPos()) : nullptr;
    if (node) node->onUpdateAssasin();
}

void AssassinShow::UpdateAssassinMarks() {
    std::map<int64_t, int64_t> marks;
    for (const auto& mark : AllRecords<record::assasinpos>()) marks[mark->dataId()] = mark->defDataId();
    const auto former = std::exchange(marks_, marks);
    for (const auto& list : {former, marks})
        for (const auto& [mark, battleTeam] : list) UpdateMark(battleTeam);
}
