#include "app/controls/hintbase.h"
#include "app/controls/layoutlook.h"
#include "app/views/bag/equiplines.h"
#include "config/equipment.h"

using namespace engine;

namespace {

// Tooltip for an equipment template, that is for a piece that the player doesn't own yet.
class HintEquipTmpl final : public HintBase {
    Member<Node> iconBg{*this, "iconBg"}, ndSymp{*this, "ndSymp"}, ndExAttr{*this, "ndExAttr"};
    Member<Node> btRandExAttr{*this, "btRandExAttr"}, btEquip{*this, "btEquip"};
    EquipLines lines{*this};

    void onCreate(CallArgs args) override {  // the template
        config::equipment tmpl = args[0].AsTable();
        lines.ShowPiece(tmpl, *iconBg);
        ndSymp->SetVisible(lines.ShowSetBonuses(tmpl.symp()));
        ndExAttr->SetVisible(tmpl.exAttr() > 0);
        lines.ShowExtraAttributeCount(tmpl.exAttr());
        ShowWithBackground({&*btRandExAttr, &*btEquip}, false);
    }
};

const ViewClass hintEquipTmplView{
    "bag.hintequiptmpl", {.layout = "ui/hero/hint_equip_hero.csb"}, Make<HintEquipTmpl>};

}  // namespace
