#include "app/controls/app.h"
#include "app/views/worldmap/ui/buildinghints.h"
#include "config/lands.h"
#include "rules/tables/localization.h"
#include "rules/tasks/openfuncs.h"
#include "rules/world/buildingmanager.h"

namespace {

// The player's city on the world map.
class HintCity final : public HintBase {
    Member<engine::Text> labelTitle{*this, "labelTitle"}, labelDesc{*this, "labelDesc"};
    Member<engine::Button> btnEnter{*this, "btnEnter"}, btnGo{*this, "btnGo"};

    void onCreate(CallArgs args) override {  // args: building id, `go` for ReplaceActions()
        const config::landplace building = Buildings().GetBuildingTmpl(args[0].Int());
        if (!building) return;
        labelTitle->SetText(building.name());
        const bool isFree = IsFuncOpen(FuncDef_City);
        labelDesc->SetText(isFree ? building.enemyDesc()
                                  : GetDesc("黑暗军团切断了进城的道路，请先夺回附近的两座据点。"));
        labelDesc->SetVisible(!isFree || building.Has("enemyDesc"));
        btnEnter->SetVisible(!ReplaceActions(*this, *btnGo, args[1]) && isFree);
        btnEnter->OnClick([this] {
            HideHint();
            AppStatic->enterScene("city.uicity");
        });
    }
};

const ViewClass hintCityView{"worldmap.ui.hintcity", {.layout = "ui/worldmap/hint_city.csb"}, Make<HintCity>};

}  // namespace
