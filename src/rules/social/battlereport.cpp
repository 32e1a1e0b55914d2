#include "rules/social/battlereport.h"

#include "rules/economy/dropmanager.h"
#include "rules/social/mailbox.h"

BattleReport::BattleReport(int64_t mailId) : battle(GetMailExParam(mailId)) {
    if (!battle) return;
    defended = battle.Int("isDefence") != 0;
    // `result` is from the attacker's point of view.
    won = battle.Has("isDefence") && (battle.Int("result") == BattleResult::Won) != defended;
    resources = ReadDrops(battle.Sub("drops"));
    DropManager::SortDropList(resources);
    if (!ReadLosses("atkTeam", "atkDead")) ReadLosses("defTeam", "defDead");
}

static void AddDeadSoldiers(DropList& losses, const script::Table& list) {
    for (int i = 1; list && i <= list.Length(); ++i)
        losses.emplace_back(DROP_TYPE::SoldierCost, list.Sub(i).Int("soldierTmplId"),
                            -list.Sub(i).Number("deadAmount"));
    DropManager::SortDropList(losses);
}

DropList BattleReport::DeadSoldiers(const char* dead) const {
    DropList all;
    for (const char* part : {"fieldId", "atkTeam", "defTeam"})
        if (!battle || !battle.Has(part)) return all;
    const script::Table lists = battle.Sub(dead);
    for (int team = 1; lists && team <= lists.Length(); ++team) AddDeadSoldiers(all, lists.Sub(team));
    return all;
}

// Returns false if the player has no team on that side.
bool BattleReport::ReadLosses(const char* teams, const char* dead) {
    const script::Table side = battle.Sub(teams), lists = battle.Sub(dead);
    bool found = false;
    for (int i = 1; side && i <= side.Length(); ++i) {
        if (side.Sub(i).Int("playerId") != PlayerId()) continue;
        found = true;
        const script::Table list = lists ? lists.Sub(i) : script::Table();
        if (list) AddDeadSoldiers(losses.emplace_back(), list);
    }
    return found;
}
