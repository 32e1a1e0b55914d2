#include "rules/world/treasurebits.h"

#include "record/world.h"

bool TreasureBoxId::IsThere() const {
    const auto map = Map();
    const Datum* taken = map ? map->Find(Field()) : nullptr;
    return taken && !(taken->AsInt() & Mask());
}

void TreasureBoxId::SetTaken() const {
    const auto map = Map();
    if (const Datum* taken = map ? map->Find(Field()) : nullptr) map->Set(Field(), taken->AsInt() | Mask());
}
