// Screens hold the record of the battle that they show: it tells which one has ended once the store has
// dropped it.
#pragma once
#include "engine/node.h"
#include "rules/records/records.h"

// The battle that is held, or any at the city; null when it is over.
RecordPtr CityBattle(const RecordPtr& held, int64_t cityId);
// Its result, once, when the city's own record says who holds it now; closing it leads back to the war map. `defender`: the
// country that held the city when the screen opened: a capital's battle has rewards of its own.
void ShowBattleResult(const engine::Node& screen, RecordPtr& held, int64_t defender);
