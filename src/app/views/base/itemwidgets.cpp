#include "app/views/base/itemwidgets.h"

#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "base/log.h"
#include "config/equipment.h"
#include "rules/economy/forgemanager.h"
#include "rules/economy/itemmanager.h"

void SetItemInfo(int64_t id, const std::string& amount, const ItemNodes& nodes) {
    const config::item row = Items().GetItemOrEquip(id);
    if (id && !row) printMismatch("can't find item tmpl %d", id);  // the nodes are cleared below
    if (nodes.icon) SetIcon(*nodes.icon, row ? "item/" + row.icon() : "", {.async = false});
    if (nodes.amount) nodes.amount->SetText(row ? amount : "");
    if (nodes.name) nodes.name->SetText(row.name());
    if (nodes.quality) SetQuality(*nodes.quality, row.quality());
}

void SetPiece(const script::Value& row, engine::Node& icon, engine::Text& name, engine::Node& quality) {
    const int64_t colour = row["quality"].Int();
    name.SetText(row["name"].Text());
    SetTextQuality(name, colour);
    SetIcon(icon, "item/" + row["icon"].Text(), {.async = false});
    SetQuality(quality, colour);
}

void SetForgeInfo(int64_t index, const ItemNodes& nodes) {
    const config::forging row = Forge().GetForgeTemplate(index);
    if (!row) return;
    if (nodes.icon) SetIcon(*nodes.icon, "item/" + row.icon(), {.async = false});
    if (nodes.name) nodes.name->SetText(row.name());
    if (nodes.quality) SetQuality(*nodes.quality, row.quality());
}
