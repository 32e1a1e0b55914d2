#include "rules/social/battlereport.h"

#include "rules/economy/dropmanager.h"
#include "rules/social/mailbox.h"

BattleReport::BattleReport(int64_t mailId) : battle(GetMailExParam(mailId)) {
    if (!battle) return;
    constexpr int64_t win = 1;
    defended = battle.Int("isDefence") != 0;
    won = battle.Has("isDefence") && (battle.Int("result") == win) != defended;  // the result is the attacker's
    resources = ReadDrops(battle.Sub("drops"));
    DropManager::SortDropList(resources);
    if (!ReadLosses("atkTeam", "atkDead")) ReadLosses("defTeam", "defDead");
}

// False when the player has no team on that side.
bool BattleReport::ReadLosses(const char* teams, const char* dead) {
    const script::Table side = battle.Sub(teams), lists = battle.Sub(dead);
    bool found = false;
    for (int i = 1; side && i <= side.Length(); ++i) {
        if (side.Sub(i).Int("playerId") != PlayerId()) continue;
        found = true;
        const script::Table list = lists ? lists.Sub(i) : script::Table();
        if (!list) continue;
        DropList& lost = losses.emplace_back();
        for (int k = 1; k <= list.Length(); ++k)
            lost.emplace_back(DROP_TYPE::SoldierCost, list.Sub(k).Int("soldierTmplId"), -list.Sub(k).Number("deadAmount"));
        DropManager::SortDropList(lost);
    }
    return found;
}
