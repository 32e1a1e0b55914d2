#include "app/controls/keepcurrent.h"
#include "app/controls/rowplaces.h"
#include "app/models/occupying.h"
#include "app/views/base/features.h"
#include "app/views/worldmap/ui/buildinghints.h"
#include "config/lands.h"
#include "rules/tables/localization.h"
#include "rules/world/buildingmanager.h"

namespace {

// A transfer circle. Once active, it leads to the other circles.
class HintTransfer final : public HintBase {
    Member<engine::Text> labelTitle{*this, "labelTitle"}, labelOccupy{*this, "labelOccupy"},
        labelInfo{*this, "labelInfo"};
    Member<engine::Button> btnActive{*this, "btnActive"}, btnTransfer{*this, "btnTransfer"},
        btnGo{*this, "btnGo"};
    int64_t id = 0;
    script::Value ground;
    bool onlyGoes = false, awaitsActivation = false;

    void onCreate(CallArgs args) override {  // args: building id, ground, `go` for ReplaceActions()
        id = args[0].Int();
        ground = args[1];
        const config::landplace building = Buildings().GetBuildingTmpl(id);
        if (!building) return;
        labelTitle->SetText(building.name());
        onlyGoes = ReplaceActions(*this, *btnGo, args[2]);
        btnActive->OnClick([this] { Activate(); });
        btnTransfer->OnClick([this] { OpenList(false); });
        Fill();
    }

    void Fill() {
        const KeepCurrent kept(*this, [this] {
            Fill();
            UpdateContentSize();
        });
        const bool isHeld = Buildings().IsBuildingOccupied(id);
        if (isHeld && std::exchange(awaitsActivation, false)) return OpenList(true);
        labelOccupy->SetVisible(isHeld);
        AvoidOverlap(*labelOccupy, *labelTitle);
        labelInfo->SetText(GetDesc(isHeld ? "可传送到其他传送点" : "访问后可激活传送门"));
        btnActive->SetVisible(!isHeld && !onlyGoes);
        btnTransfer->SetVisible(isHeld && !onlyGoes);
    }

    void Activate() {
        awaitsActivation = OccupyBuilding(id) == OccupyResult::Requested;
        if (!awaitsActivation) HideHint();
    }

    void OpenList(bool isNew) {
        HideHint();
        OpenFeature("worldmap.ui.uitransfer", id, isNew, ground);
    }
};

const ViewClass hintTransferView{
    "worldmap.ui.hinttransfer", {.layout = "ui/worldmap/hint_transfer.csb"}, Make<HintTransfer>};

}  // namespace
