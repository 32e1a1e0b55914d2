#include "app/controls/hintbase.h"
#include "app/views/city/effectlines.h"
#include "app/views/city/uicity.h"
#include "config/city.h"
#include "engine/button.h"
#include "rules/city/citywork.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Tooltip with the effects of a building in the list and the reason why it can't be upgraded now.
class HintHallBuilding final : public HintBase {
    Member<engine::Text> labelTitle{*this, "labelTitle"}, labelEffectName{*this, "labelEffectName"},
        lbUpgradeErr{*this, "lbUpgradeErr"};
    Members<RichText> upgradeEffect{*this, "upgradeEffect"};
    Member<Button> btGo{*this, "btGo"};

    void onCreate(CallArgs args) override {  // the building's id or template, callback that closes the list
        const script::Table tmpl = args[0].AsTable();
        const BuildingState building = tmpl ? BuildingState(tmpl) : BuildingStateOf(args[0].Int());
        labelTitle->SetText(GetDesc(building.tmpl.name()));
        ShowEffects(*labelEffectName, upgradeEffect, building);
        std::string unmet =
            building.NextLevelRow() ? UnmetCondition(building, false) : GetDesc(building.tmpl.maxLvHint());
        if (int64_t other = BuildingNeededFirst(building))
            unmet = GetDesc("需要{1}{2}级", GetDesc(City().GetBuildingTmpl(other).name()),
                            building.NextLevelRow().condition().build().level());
        lbUpgradeErr->SetText(unmet);
        lbUpgradeErr->SetVisible(!unmet.empty());
        btGo->SetVisible(building.NextLevelRow() && unmet.empty());
        btGo->OnClick([this, id = building.tmpl.id(), closeList = args[1].AsFunction()] {
            HideHint();
            if (closeList) closeList();
            GoToCityBuilding(id);
        });
    }
};

const ViewClass hintHallBuildingView{
    "city.hinthallbuilding", {.layout = "ui/city/hint_building.csb"}, Make<HintHallBuilding>};

}  // namespace
