#include "rules/hero/equipment.h"

#include "config/equipment.h"
#include "record/army.h"
#include "record/goods.h"
#include "rules/economy/artifacts.h"
#include "rules/economy/itemmanager.h"

std::map<int, PtrTo<record::equip>> WornEquipment(int64_t heroId) {
    std::map<int, PtrTo<record::equip>> worn;
    for (const auto& link : AllRecords<record::heroequip>({.heroId = heroId}))
        if (auto piece = GetRecord<record::equip>(link->equipId()))
            worn[static_cast<int>(Items().GetEquipTemplate(piece->tmplId()).type())] = piece;
    return worn;
}

PtrsTo<record::equip> FinishedEquipment(int type) {
    PtrsTo<record::equip> pieces;
    for (const auto& piece : AllRecords<record::equip>({.forgeEndtime = 0}))
        if (Items().GetEquipTemplate(piece->tmplId()).type() == type) pieces.push_back(piece);
    return pieces;
}

PtrsTo<record::equip> UnwornEquipment(int type) {
    PtrsTo<record::equip> pieces = FinishedEquipment(type);
    std::erase_if(pieces, [](const auto& piece) { return piece->heroId() != 0; });
    return pieces;
}

bool CanWearMoreEquipment(int64_t heroId) {
    const std::map<int, PtrTo<record::equip>> worn = WornEquipment(heroId);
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
