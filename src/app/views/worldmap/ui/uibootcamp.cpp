#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/sliderbar.h"
#include "app/controls/timeutil.h"
#include "app/models/askforpayment.h"
#include "app/models/occupying.h"
#include "app/views/base/modelinits.h"
#include "app/views/base/soldierwidgets.h"
#include "base/log.h"
#include "config/lands.h"
#include "engine/button.h"
#include "message/lands.h"
#include "record/army.h"
#include "record/world.h"
#include "rules/army/soldiermanager.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/tables/localization.h"
#include "rules/world/bootcamp.h"
#include "rules/world/buildingmanager.h"

using namespace engine;

namespace {

// Sells a camp's soldiers until none are left and new ones arrive.
class UIBootCamp final : public ViewBase {
    Member<Node> nodeIcon{*this, "nodeIcon"}, nodeTrain{*this, "nodeTrain"}, nodeEmpty{*this, "nodeEmpty"},
        costNode{*this, "costNode"};
    Member<Widget> nodeHead{*this, "nodeHead"};
    Member<Text> soldierName{*this, "soldierName"}, labelLevel{*this, "labelLevel"},
        labelStar{*this, "labelStar"}, labelAmount{*this, "labelAmount"},
        labelRemainTime{*this, "labelRemainTime"};
    Member<Slider> sliderBuy{*this, "sliderBuy"};
    Member<Button> btnClose{*this, "btnClose"}, btnTrain{*this, "btnTrain"}, btnMinus{*this, "btnMinus"},
        btnPlus{*this, "btnPlus"}, btnMax{*this, "btnMax"};
    int64_t id = 0;
    config::camp camp;
    CostList price;  // price of one soldier
    std::optional<UISliderBar> slider;

    void onCreate(CallArgs args) override {  // args: building id
        RefreshSoldier();
        id = args[0].Int();
        const config::landplace building = Buildings().GetBuildingTmpl(id);
        if (building) camp = BootCamps().GetBootCampTmpl(building.param());
        if (building && !camp) printMismatch("can't find bootcamp template %d", building.param());
        if (!camp) return CloseSecondaryView(*this);
        price = ReadCosts(camp.price().Sub(camp.level()));
        ShowSoldier();
        btnClose->OnClick([this] { CloseSecondaryView(*this); });
        btnMax->OnClick([this] {
            if (slider) slider->setCurAmount(AffordableCount());
        });
        btnTrain->OnClick([this] { Recruit(); });
        onUpdate();
        ListenPlayerDataChange(*this, {"bootcamp"}, [this] { onUpdate(); });
        SetFrequenceCall(*this, 1, [this] { ShowTime(); });
    }

    void ShowSoldier() {
        const int64_t kind = camp.soldierTmplId();
        const auto tmpl = Soldiers().GetSoldierTemplate(kind);
        const auto own = OneRecord<record::soldier>({.tmplId = kind});
        SetSoldierModel(*nodeIcon, tmpl.resid(), &*nodeHead);
        soldierName->SetText(tmpl.name());
        SetSoldierLevelTag(kind, own ? own->level() : 0, {&*labelLevel});
        labelStar->SetText(std::to_string(own ? own->star() : 0));
    }

    int AffordableCount() const {
        auto amount = static_cast<double>(BootCamps().GetMaxAmount(id));
        for (const Cost& cost : price)
            amount = std::min(amount, CostMgr::GetCanCostAmount(cost.type, cost.param, cost.value));
        return std::max(1, static_cast<int>(amount));
    }
    CostList Price(int amount) const {
        CostList costs = price;
        for (Cost& cost : costs) cost.value *= amount;
        return costs;
    }

    void onUpdate() {
        const int offered = static_cast<int>(BootCamps().GetMaxAmount(id));
        nodeTrain->SetVisible(offered > 0);
        nodeEmpty->SetVisible(offered <= 0);
        btnTrain->SetVisible(offered > 0);
        if (offered <= 0) return ShowTime();
        if (slider)
            slider->setMaxAmount(offered);
        else
            slider.emplace(*this, UISliderBar::Parts{*btnMinus, *btnPlus, &*sliderBuy, &*labelAmount},
                           offered, [this](int amount) { ShowPrices(*costNode, Price(amount)); });
        slider->setCurAmount(AffordableCount());
    }

    void ShowTime() {
        const auto record = OneRecord<record::bootcamp>({.buildId = id});
        if (!nodeEmpty->IsVisible() || !record) return;
        const int64_t period = camp.time(secondsPerDay),
                      left = std::max<int64_t>(0, period - (ServerTime() - record->freshTime()));
        labelRemainTime->SetText(ClockText(left));
        if (left == 0) RefreshSoldier();
    }

    void Recruit() {
        const int amount = slider ? slider->Amount() : 0;
        if (amount < 1) return;
        if (BootCamps().GetMaxAmount(id) == 0) return FloatMsg("士兵已经招募完了", false);
        if (!AskForPayment(Price(amount))) return;
        const std::string name = Soldiers().GetSoldierTemplate(camp.soldierTmplId()).name();
        AskServer(request::Building_BootCampBuy{.buildId = id, .amount = amount},
                  [name, amount] { FloatMsg(GetDesc("成功招募{1}x{2}", name, amount), true); });
    }
};

const ViewClass bootCampView{
    "worldmap.ui.uibootcamp", {.layout = "ui/worldmap/map_recruit.csb", .popup = true}, Make<UIBootCamp>};

}  // namespace
