#include "app/views/bag/pieceslot.h"

#include "app/controls/portraitutil.h"
#include "app/views/base/itemwidgets.h"
#include "rules/economy/itemmanager.h"

void PieceSlot::Show(int64_t id, engine::Color empty) {
    if (imgPlus) imgPlus->SetVisible(id == 0);
    lbName->SetVisible(id != 0);
    const script::Table item = id ? Items().GetItemTemplate(id) : script::Table();
    const script::Table equipment = id && !item ? Items().GetEquipTemplate(id) : script::Table();
    const bool isDrawing = item && item.Int("type") == ItemManager::Tp_EquipChart;
    const script::Table starred = isDrawing ? Items().GetEquipChart(item.Int("param")) : equipment;
    const int lit = starred ? static_cast<int>(starred.Int("star")) : 0;
    stars.Show(lit, equipment ? static_cast<int>(equipment.Int("maxstar")) : lit);
    if (id) return SetItemInfo(id, "", {.icon = &*ndIcon, .name = &*lbName, .quality = &*imgQuality});
    SetIcon(*ndIcon, "");
    imgQuality->SetTint(empty);
}
