#include "rules/hero/bonussources.h"

#include <map>

#include "config/equipment.h"
#include "config/heroes.h"
#include "record/army.h"
#include "record/goods.h"
#include "rules/economy/itemmanager.h"
#include "rules/hero/heromanager.h"
#include "rules/records/records.h"

void VisitTalentBonuses(const config::hero& heroTemplate, int star, int64_t heroId, const BonusVisitor& to) {
    int level = Heroes().GetTalentLv(heroTemplate.quality(), star);
    for (const config::talentplace& place : heroTemplate.talent().Rows())
        if (int64_t skill = place.skill()) to.talent(skill, level);
    if (!heroId) return;
    for (const auto& rolled : AllRecords<record::herotalent>({.heroId = heroId})) {
        if (int64_t skill = rolled->tmplId()) to.talent(skill, level);
        if (int64_t skill = rolled->hTmplId(); skill > 0) to.talent(skill, level);
    }
}

namespace {

void VisitBonusRows(const ConfigTable<config::equipmentattribute>& list, const BonusVisitor& to) {
    for (const config::equipmentattribute& row : list.Rows())
        to.equipment({row.type(), row.param(), row.value()});
}

void VisitPieceBonuses(int64_t equipId, const config::equipment& piece, const BonusVisitor& to) {
    VisitBonusRows(piece.baseAttr(), to);
    for (const auto& extra : AllRecords<record::equipExAttr>({.equipId = equipId}))
        if (const config::extraattribute row = Items().GetEquipExAttrTemplate(extra->tmplId()))
            to.equipment({row.attrType(), row.attrParam(), static_cast<double>(extra->value())});
    for (const auto& symbol : AllRecords<record::equipSymbol>({.equipId = equipId}))
        VisitBonusRows(Items().GetEquipSymbolExAttrTemplate(symbol->tmplId()).attr(), to);
}

}  // namespace

void VisitEquipmentBonuses(int64_t heroId, const BonusVisitor& to) {
    std::map<int64_t, int> pieces;  // number of worn pieces by set
    for (const auto& worn : AllRecords<record::heroequip>({.heroId = heroId})) {
        auto record = GetRecord<record::equip>(worn->equipId());
        const config::equipment piece = record ? Items().GetEquipTemplate(record->tmplId()) : nullptr;
        if (!piece) continue;
        VisitPieceBonuses(record->dataId(), piece, to);
        if (int64_t set = piece.symp(); set > 0) ++pieces[set];
    }
    for (const auto& [set, count] : pieces)
        for (const script::Entry& step : Items().GetEquipSympTemplate(set).attr().Entries())
            if (step.key.Number() <= count) VisitBonusRows(step.value.AsTable(), to);
}
