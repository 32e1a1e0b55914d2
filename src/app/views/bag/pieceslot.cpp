#include "app/views/bag/pieceslot.h"

#include "app/controls/portraitutil.h"
#include "app/views/base/itemwidgets.h"
#include "config/equipment.h"
#include "rules/economy/itemmanager.h"

void PieceSlot::Show(int64_t id, engine::Color empty) {
    if (imgPlus) imgPlus->SetVisible(id == 0);
    lbName->SetVisible(id != 0);
    const config::item item = id ? Items().GetItemTemplate(id) : nullptr;
    const config::equipment equipment = id && !item ? Items().GetEquipTemplate(id) : nullptr;
    const bool isDrawing = item.type() == ItemManager::Tp_EquipChart;
    const int64_t lit = isDrawing ? Items().GetEquipChart(item.param()).star() : equipment.star();
    stars.Show(lit, equipment ? equipment.maxstar() : lit);
    if (id) return SetItemInfo(id, "", {.icon = &*ndIcon, .name = &*lbName, .quality = &*imgQuality});
    SetIcon(*ndIcon, "");
    imgQuality->SetTint(empty);
}
