#include "rules/hero/bonussources.h"

#include <map>

#include "record/army.h"
#include "record/goods.h"
#include "rules/economy/itemmanager.h"
#include "rules/hero/heromanager.h"
#include "rules/records/records.h"

void VisitTalentBonuses(const script::Table& heroTemplate, int star, int64_t heroId, const BonusVisitor& to) {
    int level = Heroes().GetTalentLv(heroTemplate.Int("quality"), star);
    for (const script::Entry& place : heroTemplate.Sub("talent").Entries())
        if (int64_t skill = place.value.AsTable().Int("skill")) to.talent(skill, level);
    if (!heroId) return;
    for (const auto& rolled : AllRecords<record::herotalent>({.heroId = heroId})) {
        if (int64_t skill = rolled->tmplId()) to.talent(skill, level);
        if (int64_t skill = rolled->hTmplId(); skill > 0) to.talent(skill, level);
    }
}

namespace {

void VisitBonusRows(const script::Table& list, const BonusVisitor& to) {
    if (!list) return;
    for (const script::Entry& entry : list.Entries()) {
        script::Table row = entry.value.AsTable();
        if (row) to.equipment({row.Int("type"), row.Int("param"), row.Number("value")});
    }
}

void VisitPieceBonuses(int64_t equipId, const script::Table& piece, const BonusVisitor& to) {
    VisitBonusRows(piece.Sub("baseAttr"), to);
    for (const auto& extra : AllRecords<record::equipExAttr>({.equipId = equipId}))
        if (script::Table row = Items().GetEquipExAttrTemplate(extra->tmplId()))
            to.equipment({row.Int("attrType"), row.Int("attrParam"), static_cast<double>(extra->value())});
    for (const auto& symbol : AllRecords<record::equipSymbol>({.equipId = equipId}))
        if (script::Table row = Items().GetEquipSymbolExAttrTemplate(symbol->tmplId()))
            VisitBonusRows(row.Sub("attr"), to);
}

}  // namespace

void VisitEquipmentBonuses(int64_t heroId, const BonusVisitor& to) {
    std::map<int64_t, int> pieces;  // number of worn pieces by set
    for (const auto& worn : AllRecords<record::heroequip>({.heroId = heroId})) {
        auto record = GetRecord<record::equip>(worn->equipId());
        script::Table piece = record ? Items().GetEquipTemplate(record->tmplId()) : nullptr;
        if (!piece) continue;
        VisitPieceBonuses(record->dataId(), piece, to);
        if (int64_t set = piece.Int("symp"); set > 0) ++pieces[set];
    }
    for (const auto& [set, count] : pieces) {
        script::Table row = Items().GetEquipSympTemplate(set);
        if (!row) continue;
        for (const script::Entry& step : row.Sub("attr").Entries())
            if (step.key.Number() <= count) VisitBonusRows(step.value.AsTable(), to);
    }
}
