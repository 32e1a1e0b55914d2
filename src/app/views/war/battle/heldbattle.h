// Screens hold the record of the battle that they show: it tells which one has ended once the store has
// dropped it.
#pragma once
#include "rules/records/records.h"

// The battle that is held, or any at the city; null when it is over.
RecordPtr CityBattle(const RecordPtr& held, int64_t cityId);
// Its result, once; closing it leads back to the war map. `defender`: the country that held the city, 0
// unknown.
void ShowBattleResult(RecordPtr& held, int64_t defender = 0);
