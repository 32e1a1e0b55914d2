#include "app/views/bag/equipdetails.h"

#include "app/controls/common/localization.h"
#include "app/controls/component/portraitutil.h"
#include "app/controls/component/qualityutil.h"
#include "app/controls/component/viewutil.h"
#include "app/models/item/itemmanager.h"
#include "app/views/bag/equiptexts.h"

void EquipDetails::ShowEquip(const RecordPtr& piece) {
    script::Table tmpl = Items().GetEquipTemplate(piece->Int("tmplId"));
    int quality = static_cast<int>(tmpl.Int("quality"));
    lbName->SetText(tmpl.Text("name"));
    SetTextQuality(*lbName, quality);
    SetIcon(*ndIcon, "item/" + tmpl.Text("icon"), {.async = false});
    SetQuality(*imgQuality, quality);
    stars.Show(static_cast<int>(tmpl.Int("star")), static_cast<int>(tmpl.Int("maxstar")));
    script::Table base = tmpl.Sub("baseAttr");
    for (int i = 1; i <= lbBaseAttr.Count(); ++i) {
        script::Table entry = base.Sub(i);
        lbBaseAttr[i].SetVisible(bool(entry));
        if (entry) lbBaseAttr[i].SetText(AttributeText(entry));
    }
    ShowSet(tmpl.Int("symp"));
    ShowExtras(piece->dataId());
}

void EquipDetails::ShowSet(int64_t set) {
    script::Table tmpl = set > 0 ? Items().GetEquipSympTemplate(set) : nullptr;
    SetLocalString(*lbSympName, tmpl ? tmpl.Text("name") : GetDesc("套装属性"));
    lbSympEmpty->SetVisible(!tmpl);
    int line = 0;
    for (int count = 1; tmpl && count <= 6 && line < lbSympAttr.Count(); ++count) {
        script::Table bonus = tmpl.Sub("attr").Sub(count);
        if (!bonus) continue;
        SetLine& shown = lbSympAttr[++line];
        shown.Root().SetVisible(true);
        SetLocalString(*shown.lbCount, count);
        shown.lbValue->SetText(SetBonusText(bonus));
    }
    while (line < lbSympAttr.Count()) lbSympAttr[++line].Root().SetVisible(false);
    lyScrollSymp->ScrollToStart();
}

void EquipDetails::ShowExtras(int64_t equipId) {
    RecordList extras = AllRecords("equipExAttr", {{"equipId", equipId}});
    lbExAttrEmpty->SetVisible(extras.empty());
    if (extraTemplate.empty()) extraTemplate = lbExAttr[1].GetText();
    for (int i = 1; i <= lbExAttr.Count(); ++i) {
        bool used = i <= static_cast<int>(extras.size());
        lbExAttr[i].SetVisible(used);
        if (!used) continue;
        const RecordPtr& extra = extras[static_cast<size_t>(i - 1)];
        script::Table tmpl = Items().GetEquipExAttrTemplate(extra->Int("tmplId"));
        lbExAttr[i].SetText(
            GetDesc(extraTemplate, ExtraAttributeText(tmpl, extra->Number("value")), tmpl["attrValueMax"]));
    }
    lyScrollExAttr->ScrollToStart();
}
