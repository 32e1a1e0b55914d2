#include "app/views/bag/equiplines.h"

#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/rowplaces.h"
#include "app/controls/usedplaces.h"
#include "app/views/bag/equiptexts.h"
#include "app/views/base/itemwidgets.h"
#include "config/equipment.h"
#include "record/goods.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/localization.h"

void EquipLines::ShowPiece(const config::equipment& tmpl, engine::Node& quality) {
    SetPiece(tmpl, *icon_, *name_, quality);
    for (int i = 1; i <= base_.Count(); ++i) {
        const config::equipmentattribute entry = tmpl.baseAttr().Sub(i);
        base_[i].SetVisible(bool(entry));
        if (entry) base_[i].SetText(AttributeText(entry));
    }
}

bool EquipLines::ShowSetBonuses(int64_t set, std::optional<int> worn) {
    config::equipmentset tmpl = set > 0 ? Items().GetEquipSympTemplate(set) : nullptr;
    if (tmpl) SetLocalString(*setName_, tmpl.name());
    const TextStack lines(NodesOf(set_));
    int line = 0;
    for (int count = 1; tmpl && count <= 6 && line < set_.Count(); ++count) {
        script::Table bonus = tmpl.attr().Sub(count);
        if (!bonus) continue;
        SetLine& shown = set_[++line];
        shown.Root().SetVisible(true);
        SetLocalString(shown.lbCount ? *shown.lbCount : shown.RootAs<engine::Text>(), count);
        if (shown.lbCount) AvoidOverlap(*shown.lbValue, *shown.lbCount);
        shown.lbValue->SetText(SetBonusText(bonus));
        if (worn) GrayNode(shown.Root(), *worn < count);
    }
    while (line < set_.Count()) set_[++line].Root().SetVisible(false);
    lines.Place();
    return bool(tmpl);
}

bool EquipLines::ShowExtraAttributes(int64_t equipId) {
    auto extras = AllRecords<record::equipExAttr>({.equipId = equipId});
    if (extraTemplate_.empty()) extraTemplate_ = extras_[1].GetText();
    const TextStack lines(NodesOf(extras_));
    ShowInPlaces(extras_, extras, [this](engine::RichText& line, const auto& extra) {
        const config::extraattribute tmpl = Items().GetEquipExAttrTemplate(extra->tmplId());
        line.SetText(GetDesc(extraTemplate_, ExtraAttributeText(tmpl, extra->value()), tmpl.attrValueMax()));
    });
    lines.Place();
    return !extras.empty();
}

void EquipLines::ShowExtraAttributeCount(int64_t count) {
    extras_.ShowOnly(1);
    extras_[1].SetText(GetDesc("随机{1}条", count));
}
