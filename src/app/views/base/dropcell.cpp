#include "app/views/base/dropcell.h"

#include "app/controls/app.h"
#include "app/views/base/dropwidgets.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

ViewPtr AddDropCell(Node& parent, const char* layout) {
    ViewPtr cell = AppStatic->createView("base.view.uiemptyview", layout);
    cell->SetPosition(parent.GetSize().width / 2, parent.GetSize().height / 2);
    parent.AddChild(cell);
    return cell;
}

void ShowDropCell(ViewBase& cell, const Drop& drop, const DropLook& look) {
    auto text = [&](const char* name) { return &cell.Part<Text>(name); };
    SetDrop(drop, {.icon = &cell.Part("ndIcon"),
                   .amount = text("lbAmt"),
                   .name = look.named ? text("lbName") : nullptr,
                   .quality = look.showsQuality ? &cell.Part("imgQuality") : nullptr,
                   .keepsAmount = look.keepsAmount});
    text("lbName")->SetVisible(look.named);
    if (const NodePtr taken = cell.Bound("imgTaken")) taken->SetVisible(look.taken);
    const NodePtr stars = cell.Bound("lyStar");
    if (!stars) return;
    bool isItem = GetRootDropType(drop.type) == DROP_TYPE::Item;
    script::Table equip =
        isItem && !Items().GetItemTemplate(drop.param) ? Items().GetEquipTemplate(drop.param) : nullptr;
    const int64_t most = equip ? equip.Int("maxstar") : 0,
                  lit = equip ? std::min(equip.Int("star"), most) : 0;
    stars->SetVisible(look.missingStars ? most > 0 : lit > 0);
    for (int i = 1; i <= 3; ++i) {
        PartOf(*stars, "star_" + std::to_string(i)).SetVisible(i <= lit);
        PartOf(*stars, "starGray_" + std::to_string(i)).SetVisible(look.missingStars && i > lit && i <= most);
    }
}
