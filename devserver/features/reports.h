// What lords read of their battles: a report after each, and one summary of all fights at a city.
#pragma once
#include "devserver/features/citybattle.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {

// A battle that nobody leads: how teams go in, and who is left when all rounds are fought. The client shows it again from the record.
script::Table BattleRecord(Realm& realm, int64_t source, const TeamInfoList& attackers, const TeamInfoList& defenders,
                           int64_t board = LogicGlobalDef.Int("War_CombatFieldId"), int64_t seconds = LogicGlobalDef.Int("War_CombatTurnTime"));
// For a castellan's seat or the throne doubles fight, by turns: nobody falls for good.
script::Table DoublesRecord(Realm& realm, int64_t source, const TeamInfoList& attackers, const TeamInfoList& defenders);
FieldPtr FightToTheEnd(const script::Table& record);
script::Table FallenOf(const DropList& lost, const char* kind = "soldierTmplId");  // one team's

void Report(Lord& lord, const std::string& name, const std::string& text, script::Table battle, bool defended);

// At a city each lord with a team has a summary that grows with his fights. The battle's end makes it a mail.
struct CityFight {
    const std::string& record;
    const battle::CombatField& fought;
    const DropList& loot;  // the winner's
};
void NoteFight(World& world, int64_t battle, const Row& attacker, const Row& defender, const CityFight& fight);
void NoteReward(Lord& lord, int64_t battle, int64_t city, const DropList& won);  // for what he did in all of it
void CloseSummaries(World& world, int64_t defender, int64_t battle, bool cityFell);  // the country that held the city

}  // namespace dev
