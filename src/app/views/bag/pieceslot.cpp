#include "app/views/bag/pieceslot.h"

#include "app/controls/portraitutil.h"
#include "app/views/base/itemwidgets.h"
#include "config/equipment.h"
#include "rules/economy/itemmanager.h"

void PieceSlot::Show(int64_t id, engine::Color empty) {
    if (imgPlus) imgPlus->SetVisible(id == 0);
    lbName->SetVisible(id != 0);
    const config::item item = id ? Items().GetItemTemplate(id) : script::Table();
    const config::equipment equipment = id && !item ? Items().GetEquipTemplate(id) : script::Table();
    const bool isDrawing = item && item.type() == ItemManager::Tp_EquipChart;
    const int lit = static_cast<int>(isDrawing   ? Items().GetEquipChart(item.param()).star()
                                     : equipment ? equipment.star()
                                                 : 0);
    stars.Show(lit, equipment ? equipment.maxstar() : lit);
    if (id) return SetItemInfo(id, "", {.icon = &*ndIcon, .name = &*lbName, .quality = &*imgQuality});
    SetIcon(*ndIcon, "");
    imgQuality->SetTint(empty);
}
