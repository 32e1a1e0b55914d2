// Screens hold the record of the battle that they show. It still identifies the battle after the store has
// deleted it.
#pragma once
#include "engine/node.h"
#include "record/names/battles.h"
#include "rules/records/records.h"

// The current record of the held battle, or of any battle at the city if none is held. Null when the battle
// is over.
PtrTo<record::warcitybattle> FindCityBattle(const PtrTo<record::warcitybattle>& held, int64_t cityId);
// Shows the battle's result as soon as the city's record names the present owner. Closing it leads back to
// the war map. `defender` is the country that held the city when the screen opened; it decides whether this is
// a capital's battle, which has rewards of its own.
void ShowBattleResult(const engine::Node& screen, const RecordPtr& battle, int64_t defender);
