// Reports about a lord's battles: one after each battle, and one summary of all fights at a city.
#pragma once
#include "devserver/features/citybattle.h"
#include "row/names/battles.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {

// Returns the record of a battle in which players give no commands. It contains the teams as they enter.
// FightToTheEnd() simulates the battle from it, and so does the client for the replay.
script::Table BattleRecord(Realm& realm, int64_t source, const TeamInfoList& attackers,
                           const TeamInfoList& defenders,
                           int64_t board = LogicGlobalDef.Int("War_CombatFieldId"),
                           int64_t seconds = LogicGlobalDef.Int("War_CombatTurnTime"));
// Returns the record of a fight for a castellan's seat or the throne. Copies of the teams fight by the rules
// of RULES::BO3, so no soldiers are lost.
script::Table DuelRecord(Realm& realm, int64_t source, const TeamInfoList& attackers,
                         const TeamInfoList& defenders);
FieldPtr FightToTheEnd(const script::Table& record);
// The losses of one team, as a report lists them.
script::Table LossesTable(const DropList& lost, const char* kind = "soldierTmplId");

void MailFightReport(Lord& lord, const std::string& name, const std::string& text, script::Table battle,
                     bool defended);

// A fight between two teams at a city. NoteFight() adds it to the summary that each lord with a team there
// has during the battle. When the battle ends, the summary is sent as a mail.
struct CityFight {
    const std::string& record;
    const battle::CombatField& fought;
    const DropList& loot;  // what the winner gets
};
void NoteFight(RealmView& world, int64_t battle, const row::warbattleteam& attacker,
               const row::warbattleteam& defender, const CityFight& fight);
// Adds a reward for the whole battle to the lord's summary.
void NoteReward(Lord& lord, int64_t battle, int64_t city, const DropList& won);
// `defender` is the country that held the city.
void CloseSummaries(RealmView& world, int64_t defender, int64_t battle, bool cityFell);

}  // namespace dev
