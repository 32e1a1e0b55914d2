#include "rules/hero/equipment.h"

#include "record/army.h"
#include "rules/economy/artifacts.h"
#include "rules/economy/itemmanager.h"

std::map<int, RecordPtr> WornEquipment(int64_t heroId) {
    std::map<int, RecordPtr> worn;
    for (const auto& link : AllRecords<record::heroequip>({.heroId = heroId}))
        if (RecordPtr piece = GetRecord("equip", link->equipId()))
            worn[static_cast<int>(Items().GetEquipTemplate(piece->Int("tmplId")).Int("type"))] = piece;
    return worn;
}

RecordList FinishedEquipment(int type) {
    RecordList pieces;
    for (const RecordPtr& piece : AllRecords("equip", {{"forgeEndtime", 0}}))
        if (Items().GetEquipTemplate(piece->Int("tmplId")).Int("type") == type) pieces.push_back(piece);
    return pieces;
}

RecordList UnwornEquipment(int type) {
    RecordList pieces = FinishedEquipment(type);
    std::erase_if(pieces, [](const RecordPtr& piece) { return piece->Int("heroId") != 0; });
    return pieces;
}

bool CanWearMoreEquipment(int64_t heroId) {
    const std::map<int, RecordPtr> worn = WornEquipment(heroId);
    for (int type = 1; type < treasureType; ++type)
        if (!worn.contains(type) && !UnwornEquipment(type).empty()) return true;
    return false;
}

bool LacksHeroForEquipment() {
    for (const auto& hero : AllRecords<record::hero>())
        if (CanWearMoreEquipment(hero->dataId())) return false;
    for (int type = 1; type < treasureType; ++type)
        if (!UnwornEquipment(type).empty()) return true;
    return false;
}
