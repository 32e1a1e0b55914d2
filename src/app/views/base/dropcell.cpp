#include "app/views/base/dropcell.h"

#include "app/controls/app.h"
#include "app/controls/specialinits.h"
#include "app/views/base/dropwidgets.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

ViewPtr AddDropCell(Node& parent) {
    ViewPtr cell = AppStatic->createView("base.view.uiemptyview", "ui/base/base_drop.csb");
    cell->SetPosition(parent.GetSize().width / 2, parent.GetSize().height / 2);
    parent.AddChild(cell);
    return cell;
}

void ShowDropCell(ViewBase& cell, const Drop& drop, const DropLook& look) {
    auto text = [&](const char* name) { return dynamic_cast<Text*>(cell.Bound(name).get()); };
    SetDrop(drop, {.icon = cell.Bound("ndIcon").get(),
                   .amount = text("lbAmt"),
                   .name = look.named ? text("lbName") : nullptr,
                   .quality = look.showsQuality ? cell.Bound("imgQuality").get() : nullptr,
                   .keepsAmount = look.keepsAmount});
    text("lbName")->SetVisible(look.named);
    cell.Bound("imgTaken")->SetVisible(look.taken);
    bool isItem = GetRootDropType(drop.type) == DROP_TYPE::Item;
    script::Table equip =
        isItem && !Items().GetItemTemplate(drop.param) ? Items().GetEquipTemplate(drop.param) : nullptr;
    Node& stars = *cell.Bound("ndStar");
    stars.SetVisible(bool(equip));
    if (equip) SetStar(stars, static_cast<int>(equip.Int("star")));
}
