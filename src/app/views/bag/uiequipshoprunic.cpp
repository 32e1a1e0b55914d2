#include "app/views/bag/synthesispage.h"

namespace {

class UIEquipShopRunic final : public SynthesisPage {
    int64_t VendorKind() const override { return 1; }
    const char* MissingMaterialText() const override { return "符文不足，无法合成"; }
};

const ViewClass equipShopRunicView{
    "bag.uiequipshoprunic", {.layout = "ui/treasure/treasure_runicsynthesis.csb"}, Make<UIEquipShopRunic>};

}  // namespace
