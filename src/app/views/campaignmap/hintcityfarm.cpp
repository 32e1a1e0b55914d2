// Tooltip with the effects of a fief's building: "campaignmap.hintcityfarm" (the building's row, level).
#include "app/controls/hintbase.h"
#include "app/views/campaignmap/buildinglines.h"
#include "config/warmap.h"
#include "engine/richtext.h"
#include "rules/war/campaignmapmgr.h"

namespace {

class HintCityFarm final : public HintBase {
    Member<engine::RichText> lbDesc{*this, "lbDesc"};

    void onCreate(CallArgs args) override {
        constexpr const char* aboutNext = "<font color='#23EC39'>";
        std::string text;
        for (int number = 1;; ++number) {
            const std::string line = GetUpgradeInfo(args[0].AsTable(), args[1].Int(), number);
            if (line.empty()) break;
            text += (text.empty() ? "" : "<br/>") + line.substr(0, line.find(aboutNext));
        }
        lbDesc->SetText(text);
    }
};

const ViewClass hintCityFarmView{"campaignmap.hintcityfarm",
                                 {.layout = "ui/campaign_battle/nation/hint_holycity_leader.csb"},
                                 Make<HintCityFarm>};

}  // namespace
