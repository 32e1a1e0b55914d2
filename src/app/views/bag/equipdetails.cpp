#include "app/views/bag/equipdetails.h"

#include "app/controls/binding.h"
#include "config/equipment.h"
#include "record/goods.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/localization.h"

void EquipDetails::ShowEquip(const PtrTo<record::equip>& piece) {
    config::equipment tmpl = Items().GetEquipTemplate(piece->tmplId());
    lines.ShowPiece(tmpl, *imgQuality);
    stars.Show(tmpl.star(), tmpl.maxstar());
    bool inSet = lines.ShowSetBonuses(tmpl.symp());
    if (!inSet) SetLocalString(lines.EquipSetLabel(), GetDesc("套装属性"));
    lbSympEmpty->SetVisible(!inSet);
    lyScrollSymp->ScrollToStart();
    // Height of the list of extra attributes: below the bonuses of a set, and for a piece without a set. Most
    // attributes take two lines.
    constexpr float belowSet = 120, belowNone = 192;
    ndExtras->SetSize({ndExtras->GetSize().width, inSet ? belowSet : belowNone});
    lbExAttrEmpty->SetVisible(!lines.ShowExtraAttributes(piece->dataId()));
    lyScrollExAttr->ScrollToStart();
}
