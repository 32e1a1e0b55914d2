#include "app/views/bag/equiptexts.h"
#include "app/views/bag/treasurehint.h"
#include "config/equipment.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

namespace {

class UIHintArtifactEquip final : public TreasureHint {
    void onCreate(CallArgs args) override {  // the rune's item template
        const config::item item = args[0].AsTable();
        const config::rune rune = Items().GetEquipSymbolExAttrTemplate(item.param());
        ShowPiece(item);
        ShowLines(lbAttr, AttributeTexts(rune.attr(), PlainAttributeText));
    }
};

const ViewClass hintArtifactEquipView{"bag.uihintartifactequip",
                                      {.layout = "ui/treasure/hint_equip_treasure_a.csb"},
                                      Make<UIHintArtifactEquip>};

}  // namespace
