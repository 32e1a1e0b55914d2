#include "app/views/bag/equiptexts.h"
#include "app/views/bag/treasurehint.h"
#include "config/equipment.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

namespace {

class UIHintArtifactEquip final : public TreasureHint {
    void onCreate(CallArgs args) override {  // the rune's item template
        const config::item item = args[0].AsTable();
        const config::rune symbol = Items().GetEquipSymbolExAttrTemplate(item.param());
        ShowPiece(item);
        std::vector<std::string> texts;
        for (int i = 1; symbol && i <= symbol.attr().Length(); ++i)
            texts.push_back(PlainAttributeText(symbol.attr().Sub(i)));
        ShowLines(lbAttr, texts);
    }
};

const ViewClass hintArtifactEquipView{"bag.uihintartifactequip",
                                      {.layout = "ui/treasure/hint_equip_treasure_a.csb"},
                                      Make<UIHintArtifactEquip>};

}  // namespace
