#include "rules/world/treasurebits.h"

bool TreasureBoxId::IsThere() const {
    const RecordPtr map = Map();
    const Datum* taken = map ? map->Find(Field()) : nullptr;
    return taken && !(taken->AsInt() & Mask());
}

void TreasureBoxId::SetTaken() const {
    const RecordPtr map = Map();
    if (const Datum* taken = map ? map->Find(Field()) : nullptr) map->Set(Field(), taken->AsInt() | Mask());
}
