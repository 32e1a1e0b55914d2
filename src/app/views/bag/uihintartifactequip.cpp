#include "app/views/bag/treasurehint.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

namespace {

class UIHintArtifactEquip final : public TreasureHint {
    void onCreate(CallArgs args) override {  // the rune's item template
        const script::Table item = args[0].AsTable(),
                            symbol = Items().GetEquipSymbolExAttrTemplate(item.Int("param"));
        ShowPiece(item);
        std::vector<std::string> texts;
        for (int i = 1; symbol && i <= symbol.Sub("attr").Length(); ++i) {
            const script::Table entry = symbol.Sub("attr").Sub(i);
            const auto [text, description] = Items().GetEquipAttrTypeDescHtml(
                entry.Int("type"), entry.Int("param"), entry.Number("value"));
            texts.push_back(description.empty() ? text : description);  // a skill tells what it does
        }
        ShowLines(lbAttr, texts);
    }
};

const ViewClass hintArtifactEquipView{"bag.uihintartifactequip",
                                      {.layout = "ui/treasure/hint_equip_treasure_a.csb"},
                                      Make<UIHintArtifactEquip>};

}  // namespace
