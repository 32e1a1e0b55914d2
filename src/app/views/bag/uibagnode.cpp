#include "app/views/bag/uibagnode.h"

#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/views/base/itemwidgets.h"
#include "config/equipment.h"
#include "rules/economy/itemmanager.h"

void UIBagNode::Update(const RecordPtr& entry, bool selected) {
    bool isItem = entry->tag() == "item";
    int64_t id = entry->Int("tmplId");
    lbAmt->SetVisible(isItem);
    if (isItem) {
        const config::item tmpl = Items().GetItemTemplate(id);
        SetItemInfo(id, std::to_string(entry->Int("stack")),
                    {.icon = &*ndIcon, .amount = &*lbAmt, .quality = &*imgQuality});
        const bool isDrawing = tmpl.type() == ItemManager::Tp_EquipChart;
        const int64_t lit = isDrawing ? Items().GetEquipChart(tmpl.param()).star() : 0;
        stars.Show(lit, lit);
    } else {
        config::equipment tmpl = Items().GetEquipTemplate(id);
        SetIcon(*ndIcon, "item/" + tmpl.icon(), {.async = false});
        SetQuality(*imgQuality, tmpl.quality());
        stars.Show(tmpl.star(), tmpl.maxstar());
    }
    MarkNew(false);
    imgWorn->SetVisible(!isItem && entry->Int("heroId") != 0);
    SetSelect(selected);
}

namespace {
const ViewClass bagNodeView{"bag.uibagnode", {.layout = "ui/bag/bag_node.csb"}, Make<UIBagNode>};
const ViewClass choice{"bag.uiequipselectnode", {.layout = "ui/hero/hero_equip_node.csb"}, Make<UIBagNode>};
}  // namespace
