#include "app/models/combat/modebattle.h"

#include "app/controls/recordwait.h"
#include "app/models/screens.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "native/tags/army.h"
#include "record/army.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/combatteammgr.h"
#include "rules/records/notifydispatch.h"
#include "rules/tables/logicglobaldef.h"

script::Table ListOf(const TeamInfoList& teams) {
    script::Table list = script::Table::New();
    for (const script::Table& team : teams) list.Append(team);
    return list;
}

TeamInfoList ReadTeams(const script::Table& list) {
    TeamInfoList teams;
    for (int i = 1; i <= list.Length(); ++i) teams.push_back(list.Sub(i));
    return teams;
}

std::vector<int64_t> TeamIds(const TeamInfoList& teams) {
    std::vector<int64_t> ids;
    for (const script::Table& team : teams) ids.push_back(team.Int("teamId"));
    return ids;
}

MultiFight::operator ViewArgs() const {  // the fifth argument isn't used
    script::Table teams = script::Table::New();
    for (const auto& team : own)
        if (const script::Table info = CombatTeams().GetTeamInfoByData(team->dataId())) teams.Append(info);
    return {teams, ListOf(enemies), costs, start, {}, allowsBusy, onTeam, next};
}

void ModeBattle::Prepare(const Rules& rules, TeamInfoList enemies) {
    setup_ = {.map = CombatMaps().GetMapTemplate(rules.map),
              .rules = rules.rules,
              .source = static_cast<int>(LogicGlobalDef.Int(rules.source)),
              .maxTime = rules.seconds,
              .gathersLog = true,
              .isReported = true};
    enemies_ = std::move(enemies);
    isUnseen = false;
    Combats().field = Combats().NewField(*setup_);
}

// Whether the server has replied to all of the player's changes to teams. Until then, the client doesn't know
// the teams with which the server would fight.
static bool AreTeamChangesAnswered() {
    const int changes[] = {MSG_TAG::Team_AddSoldier, MSG_TAG::Team_ChangePos, MSG_TAG::Team_RemoteSoldier};
    return std::ranges::none_of(changes, [](int tag) { return MsgDelegate.HasPendingRequest(tag); });
}

void ModeBattle::OpenTeamChoice(const script::Function& start, const script::Function& onTeam,
                                const script::Function& next) const {
    if (!IsPrepared() || !Screens().addToScene) return;
    const auto choose = [this, start, onTeam, next] {
        Screens().addToScene("combat.uimultiprepare",
                             MultiFight{.own = AllRecords<record::team>(),
                                        .enemies = enemies_,
                                        .start = start,
                                        .onTeam = onTeam,
                                        .next = next},
                             0);
    };
    AwaitRecords(AreTeamChangesAnswered, choose, WaitMode::PlayerWaits);
}

bool ModeBattle::IsPrepared() const {
    if (!setup_) printError("no combat field!!!!");
    return setup_.has_value();
}

void ModeBattle::Start(uint32_t seed, const TeamInfoList& teams, const Kept<void(bool)>& answer) const {
    const bool ready = base::RunGuarded("armies", [&] {
        battle::FightSetup setup = *setup_;
        setup.seed = seed;
        setup.isAuto = isUnseen;
        setup.defence = Battles().Read(enemies_);
        for (const script::Table& team : teams) FillAllStacks(team);
        setup.attack = Battles().Read(teams);
        Combats().field = Combats().NewField(setup);
    });
    answer(ready);
    if (!ready) return;
    script::Table ids = script::Table::New();
    for (const int64_t id : TeamIds(teams)) ids.Append(id);
    NotifyDispatch.AddNotification({NOTIFY_TAG::COMBAT_REAL_START, {ids}, nullptr});
}
