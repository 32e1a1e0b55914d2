#include "app/controls/hintbase.h"
#include "app/controls/listening.h"
#include "app/controls/askserver.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/saycolors.h"
#include "app/controls/sliderbar.h"
#include "app/views/base/features.h"
#include "engine/button.h"
#include "native/tags/lands.h"
#include "rules/army/soldiermanager.h"
#include "rules/world/bootcamp.h"

using namespace engine;

namespace {

// Soldiers of a camp for coins: as many as the player can pay, or the news that none are left.
class UIBootCamp final : public ViewBase {
    Member<Button> buttonBuy{*this, "buttonBuy"}, buttonClose{*this, "buttonClose"},
        buttonCancel{*this, "buttonCancel"}, btnMinus{*this, "btnMinus"}, btnPlus{*this, "btnPlus"};
    Member<Slider> sliderBuy{*this, "sliderBuy"};
    Member<engine::Text> labelRemain{*this, "labelRemain"}, labelPrice{*this, "labelPrice"},
        txtName{*this, "txtName"}, txtDesc{*this, "txtDesc"}, txtSoldierName{*this, "txtSoldierName"};
    Member<Node> recruit{*this, "recruit"}, wait{*this, "wait"}, headIcon{*this, "headIcon"};
    Member<Widget> head{*this, "head"};
    std::optional<UISliderBar> amount;
    int64_t building = 0;
    double price = 0;  // of one soldier

    void onCreate(CallArgs args) override {  // the building's template, parent or nil
        const script::Table tmpl = args[0].AsTable(), camp = BootCamps().GetBootCampTmpl(tmpl.Int("param"));
        building = tmpl.Int("id");
        const int64_t kind = camp.Int("soldierTmplId");
        const script::Table soldier = Soldiers().GetSoldierTemplate(kind),
                            shown = script::Table::New({{"tmplId", kind}, {"level", camp["level"]}});
        price = camp.Sub("price").Sub(camp.Int("level")).Sub(1).Number("value");
        txtName->SetText(tmpl.Text("name"));
        txtSoldierName->SetText(soldier.Text("name"));
        txtDesc->SetText(soldier.Text("desc"));
        SetIcon(*headIcon, "head/" + soldier.Text("resid"));
        head->OnClick([this, shown] { OpenHint(*head, HintSide::Right, "hint.hintsoldier", shown); });
        amount.emplace(
            *this, UISliderBar::Parts{*btnMinus, *btnPlus, &*sliderBuy, &*labelRemain}, 0,
            [this](int chosen) { ShowPrice(chosen); }, 0);
        buttonBuy->OnClick(
            [this] { AskServer(MSG_TAG::Building_BootCampBuy, {building, amount->Amount()}); });
        for (Button* button : {&*buttonClose, &*buttonCancel})
            button->OnClick([this] { CloseSecondaryView(*this); });
        Refresh();
        ListenPlayerDataChange(*this, {}, [this] { Refresh(); });
        if (!args[1].IsNil()) OpenSecondaryView(*args.Need<Node>(1, "a node"), *this);
    }

    static double Coins() {
        const RecordPtr player = OneRecord("player");
        return player ? player->Number("coin") : 0;
    }

    void Refresh() {
        const auto left = static_cast<int>(BootCamps().GetMaxAmount(building));
        recruit->SetVisible(left > 0);
        wait->SetVisible(left <= 0);
        amount->setMaxAmount(left);
        amount->setCurAmount(price > 0 ? static_cast<int>(std::min<double>(left, std::floor(Coins() / price)))
                                       : left);
    }

    void ShowPrice(int chosen) {
        const bool canPay = chosen * price <= Coins();
        labelPrice->SetText(std::to_string(static_cast<int64_t>(chosen * price)));
        labelPrice->SetSignalColor(canPay ? Color{255, 255, 255} : lackingColor);
        buttonBuy->SetEnabled(canPay);
        buttonBuy->SetBright(canPay);
    }
};

const ViewClass bootCampView{"worldmap.uibootcamp", {.layout = "ui/uirecruit.csb"}, Make<UIBootCamp>};

}  // namespace
