#include "app/models/arenafight.h"

#include "app/controls/recordwait.h"
#include "app/models/screens.h"
#include "base/log.h"
#include "config/arena.h"
#include "engine/engine.h"
#include "message/modes.h"
#include "record/modes.h"
#include "rules/war/arenamgr.h"
#include "rules/war/arenateams.h"

namespace {

constexpr int unseenSteps = 9;  // combat steps per frame in a fight that isn't shown

using script::Method;
const ManagerPart<ArenaMgr> arenaMgrPart{
    nullptr,
    {{"battlePrepare", Method<&ArenaBattle::battlePrepare>},
     {"PumpCombatListener", Method<&ArenaBattle::PumpCombatListener>},
     {"CombatSetAtkArmy", script::Calling<Method<&ArenaBattle::CombatSetAtkArmy>, 1>},
     {"battleEnd", Method<&ArenaBattle::battleEnd>},
     {"isAuto", script::Variable<&ArenaBattle::isAuto>}}};

// A bracket that only a newer server knows is treated as the highest known one.
script::Table BracketOrHighestKnown(int64_t id) {
    constexpr int64_t most = 100;
    for (id = std::min(id, most); id > 0; --id)
        if (const script::Table bracket = Arena().getArenaTmpl(id)) return bracket;
    return nullptr;
}

}  // namespace

ArenaBattle& ArenaBattle::Instance() {
    static auto* fight = new ArenaBattle;
    return *fight;
}

void ArenaBattle::battlePrepare(const TeamInfoList& opponents, std::vector<int64_t> buffs) {
    const auto own = OneRecord<record::lsarenaplayer>();
    const config::arena bracket = own ? BracketOrHighestKnown(own->arenaTmplId()) : nullptr;
    if (!bracket) return;
    TeamInfoList enemies;
    for (const script::Table& team : opponents) enemies.push_back(BuildArenaOpponent(team, *own));
    buffList_ = std::move(buffs);
    battle_.Prepare({.rules = battle::RULES::BO3,
                     .source = "CombatSource_WarArena",
                     .map = static_cast<int>(bracket.combatFieldId()),
                     .seconds = bracket.combatMaxTime()},
                    std::move(enemies));
    PumpCombatListener();
}

void ArenaBattle::PumpCombatListener() {
    const auto native = script::Function::Native;
    const script::Function start = native([this](script::Args args) {
        Start(ReadTeams(args[0].AsTable()), args[1].IsTrue(), args[2].AsFunction());
        return script::Value();
    });
    const script::Function buff = native([this](script::Args args) {
        if (const auto own = OneRecord<record::lsarenaplayer>())
            AddArenaSkills(args[0].AsTable(), *own, buffList_);
        return script::Value();
    });
    const script::Function next =
        native([this](script::Args) { return FightWithoutScene(), script::Value(); });
    battle_.OpenTeamChoice(start, buff, next);
}

// Starts the fight with the teams that the player has chosen. Their buffs are already included.
void ArenaBattle::Start(const TeamInfoList& teams, bool unseen, const script::Function& answer) {
    const auto own = OneRecord<record::lsarenaplayer>();
    battle_.isUnseen = unseen;
    CombatSetAtkArmy(teams, [this, unseen, answer, before = own ? Snapshot(*own) : nullptr](bool ok) {
        if (answer) answer(ok);
        if (!ok) return;
        const auto showResult = [before](const FieldPtr& field) {
            // Whether the records of the player's next fight and its cost have arrived.
            const auto isTold = [before] {
                const auto own = OneRecord<record::lsarenaplayer>();
                return !own || !before || own->fightCount() != before->fightCount() || own->fightResult() > 0;
            };
            const auto show = [before, won = field->m_nResult == battle::RESULT::WIN] {
                PopUp("arena.uiarenaroundresult", {won, before});
            };
            AwaitRecords(isTold, show, WaitMode::PlayerWaits);
        };
        if (!unseen) return Combats().ShowFight(Combats().field, showResult);
        Combats().callback = showResult;
        FightWithoutScene();
    });
}

void ArenaBattle::CombatSetAtkArmy(const TeamInfoList& teams, Kept<void(bool)> answer) {
    battle_.RequestStart(request::Arena_FightStart{.teamIds = TeamIds(teams), .buffs = buffList_}, teams,
                         std::move(answer));
}

// Computes the next round without showing it, some steps in each frame.
void ArenaBattle::FightWithoutScene() {
    base::Scheduler& scheduler = engine::TheEngine().scheduler;
    scheduler.Cancel(std::exchange(backgroundTimer_, 0));
    const FieldPtr field = Combats().field;
    if (!field || field->CheckBattleEnd()) return;
    printInfo("start auto combat");
    field->PrepareCombat();
    field->StartCombat(field->m_bSyncRecord);
    backgroundTimer_ = scheduler.Every(0, [this, weak = std::weak_ptr(field)](double) {
        const FieldPtr runs = weak.lock();
        for (int i = 0; runs && i < unseenSteps && !runs->m_bCombatEnd; ++i)
            runs->Update(battle::FIELD_CONFIG::UPDATE_DT);
        if (!runs || runs->m_bCombatEnd)
            engine::TheEngine().scheduler.Cancel(std::exchange(backgroundTimer_, 0));
    });
}
