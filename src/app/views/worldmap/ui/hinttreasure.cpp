#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "app/controls/portraitutil.h"
#include "engine/button.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/dropmanager.h"

using namespace engine;

namespace {

// What a treasure on the map holds: a single currency by its name, anything else as a box.
class HintTreasure final : public HintBase {
    Member<Node> nodeRes{*this, "nodeRes"}, nodeResIcon{*this, "nodeResIcon"}, nodeBox{*this, "nodeBox"};
    Member<Text> labelRes{*this, "labelRes"};
    Member<Button> btnGo{*this, "btnGo"}, btnGet{*this, "btnGet"};

    void onCreate(CallArgs args) override {  // args: drops, function of the button that leads there
        const script::Table drops = args[0].AsTable(), drop = drops.Length() == 1 ? drops.Sub(1) : nullptr;
        const bool isCurrency = drop && drop.Int("droptype") == DROP_TYPE::Currency;
        nodeRes->SetVisible(isCurrency);
        nodeBox->SetVisible(!isCurrency);
        if (isCurrency) {
            SetIcon(*nodeResIcon, CurrencyIcon(drop.Int("dropparam")));
            SetLocalString(*labelRes, Currencies().GetCurrencyName(drop.Int("dropparam")));
        }
        const script::Function go = args[1].AsFunction();
        if (!go) return;
        btnGo->SetVisible(true);
        btnGet->SetVisible(false);
        btnGo->OnClick([this, go] {
            HideHint();
            go();
        });
    }
};

const ViewClass hintTreasureView{
    "worldmap.ui.hinttreasure", {.layout = "ui/worldmap/hint_treasure.csb"}, Make<HintTreasure>};

}  // namespace
