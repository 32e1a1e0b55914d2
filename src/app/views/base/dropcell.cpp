#include "app/views/base/dropcell.h"

#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "app/views/base/dropwidgets.h"
#include "config/equipment.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

ViewPtr AddDropCell(Node& parent, const char* layout) {
    ViewPtr cell = AppStatic->createView("base.view.uiemptyview", layout);
    PutInto(parent, cell);
    return cell;
}

static NodePtr FindFirstNamed(Node& slot, std::initializer_list<const char*> names) {
    for (const char* name : names)
        if (NodePtr node = slot.Find(name)) return node;
    return nullptr;
}
NodePtr FindQualityNode(Node& slot) { return FindFirstNamed(slot, {"imgQuality", "itemQuality", "imgBg"}); }
NodePtr FindAmountBackground(Node& slot) { return FindFirstNamed(slot, {"bgAmt", "amtBgImg"}); }

void ShowDropStars(Node& slot, const Drop& drop, bool missingToo) {
    const NodePtr row = FindFirstNamed(slot, {"lyStar", "equipStar"});
    if (!row) return;
    bool isItem = GetRootDropType(drop.type) == DROP_TYPE::Item;
    const config::equipment equip =
        isItem && !Items().GetItemTemplate(drop.param) ? Items().GetEquipTemplate(drop.param) : nullptr;
    const int64_t most = equip.maxstar(), lit = std::min(equip.star(), most);
    row->SetVisible(missingToo ? most > 0 : lit > 0);
    for (int i = 1; i <= 3; ++i) {
        const std::string number = std::to_string(i);
        if (const NodePtr star = slot.Find("star_" + number)) star->SetVisible(i <= lit);
        if (const NodePtr grey = slot.Find("starGray_" + number))
            grey->SetVisible(missingToo && i > lit && i <= most);
    }
}

void ShowDropCell(ViewBase& cell, const Drop& drop, const DropLook& look) {
    auto text = [&](const char* name) { return &cell.Part<Text>(name); };
    const NodePtr quality = look.showsQuality ? FindQualityNode(cell) : nullptr,
                  many = FindAmountBackground(cell);
    SetDrop(drop, {.icon = &cell.Part("ndIcon"),
                   .amount = text("lbAmt"),
                   .name = look.named ? text("lbName") : nullptr,
                   .quality = quality.get(),
                   .keepsAmount = look.keepsAmount,
                   .many = many.get()});
    text("lbName")->SetVisible(look.named);
    if (const NodePtr taken = FindFirstNamed(cell, {"imgTaken", "getIcon"})) taken->SetVisible(look.taken);
    ShowDropStars(cell, drop, look.missingStars);
}
