// Reports about a lord's battles: one after each battle, and one summary of all fights at a city.
#pragma once
#include "devserver/features/citybattle.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {

// The record of a battle without players' commands. It contains the teams as they enter. FightToTheEnd() fights the battle, and the client replays
// it.
script::Table BattleRecord(Realm& realm, int64_t source, const TeamInfoList& attackers, const TeamInfoList& defenders,
                           int64_t board = LogicGlobalDef.Int("War_CombatFieldId"), int64_t seconds = LogicGlobalDef.Int("War_CombatTurnTime"));
// For a castellan's seat or the throne. Copies of the teams fight by the rules of RULES::BO3, so no soldiers are lost.
script::Table DoublesRecord(Realm& realm, int64_t source, const TeamInfoList& attackers, const TeamInfoList& defenders);
FieldPtr FightToTheEnd(const script::Table& record);
script::Table FallenOf(const DropList& lost, const char* kind = "soldierTmplId");  // the losses of one team, as a report lists them

void Report(Lord& lord, const std::string& name, const std::string& text, script::Table battle, bool defended);

// During a battle at a city, each lord with a team there has a summary of all their fights. When the battle ends, it is sent as a mail.
struct CityFight {
    const std::string& record;
    const battle::CombatField& fought;
    const DropList& loot;  // the winner's
};
void NoteFight(World& world, int64_t battle, const Row& attacker, const Row& defender, const CityFight& fight);
void NoteReward(Lord& lord, int64_t battle, int64_t city, const DropList& won);  // a reward for the whole battle
void CloseSummaries(World& world, int64_t defender, int64_t battle, bool cityFell);  // `defender` is the country that held the city

}  // namespace dev
