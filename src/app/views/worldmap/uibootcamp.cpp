#include "app/controls/askserver.h"
#include "app/controls/hastytap.h"
#include "app/controls/hintbase.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/signalcolors.h"
#include "app/controls/sliderbar.h"
#include "app/controls/usedup.h"
#include "app/views/base/features.h"
#include "base/log.h"
#include "config/lands.h"
#include "engine/button.h"
#include "engine/standin.h"
#include "message/lands.h"
#include "record/player.h"
#include "rules/army/soldiermanager.h"
#include "rules/world/bootcamp.h"

using namespace engine;

namespace {

// Sells a camp's soldiers for coins, as many as the player can pay, or says that none are left.
class UIBootCamp final : public ViewBase {
    template <class T = Node>
    T& PartNamed(const char* name) const {
        return FindPart<T>(*getResourceNode(), name);
    }
    std::optional<UISliderBar> amount;
    int64_t building = 0;
    double price = 0;  // price of one soldier
    int offered = -1;  // number of soldiers, -1 before the first refresh

    void onCreate(CallArgs args) override {  // args: building template, parent or nil
        const config::landplace tmpl = args[0].AsTable();
        const config::camp camp = BootCamps().GetBootCampTmpl(tmpl.param());
        building = tmpl.id();
        const int64_t kind = camp.soldierTmplId();
        const auto soldier = Soldiers().GetSoldierTemplate(kind);
        const script::Table shown = script::Table::New({{"tmplId", kind}, {"level", camp.level()}});
        price = Cost(camp.price().Sub(camp.level()).Sub(1)).value;
        PartNamed<engine::Text>("Txt_Name").SetText(tmpl.name());
        PartNamed<engine::Text>("Txt_SoldierName").SetText(soldier.name());
        PartNamed<engine::Text>("Txt_Desc").SetText(soldier.desc());
        auto& head = PartNamed<Widget>("head");
        const NodePtr icon = head.Find("headIcon");
        SetIcon(icon ? *icon : head, "head/" + soldier.resid());
        head.OnClick([&head, shown] { OpenHint(head, HintSide::Right, "hint.hintsoldier", shown); });
        amount.emplace(
            *this,
            UISliderBar::Parts{PartNamed<Button>("button_minus"), PartNamed<Button>("button_plus"),
                               &PartNamed<Slider>("slider_buy"), &PartNamed<engine::Text>("label_remain")},
            0, [this](int chosen) { ShowPrice(chosen); }, 0);
        PartNamed<Button>("button_buy").OnClick([this] {
            if (IsHastyTap()) return;
            if (!OneRecord<record::player>()) return printInfo("Can't find player data!!");
            if (amount->Amount() * price > Coins()) return printInfo("Not Enough Money!!");
            ExpectRecordChange("player");
            AskServer(request::Building_BootCampBuy{.buildId = building, .amount = amount->Amount()});
        });
        for (const char* button : {"button_close", "button_cancel"})
            PartNamed<Button>(button).OnClick([this] { CloseSecondaryView(*this); });
        Refresh();
        ListenPlayerDataChange(*this, {}, [this] { Refresh(); });
        if (!args[1].IsNil()) OpenSecondaryView(*args.GetOrThrow<Node>(1, "a node"), *this);
    }

    static double Coins() {
        const auto player = OneRecord<record::player>();
        return player ? player->coin() : 0;
    }

    void Refresh() {
        const auto left = static_cast<int>(BootCamps().GetMaxAmount(building));
        PartNamed("recruit").SetVisible(left > 0);
        PartNamed("wait").SetVisible(left <= 0);
        if (std::exchange(offered, left) == left) return ShowPrice(amount->Amount());
        amount->setMaxAmount(left);
        amount->setCurAmount(price > 0 ? static_cast<int>(std::min<double>(left, std::floor(Coins() / price)))
                                       : left);
    }

    void ShowPrice(int chosen) {
        const bool canPay = chosen * price <= Coins();
        auto& label = PartNamed<engine::Text>("label_price");
        label.SetText(std::to_string(static_cast<int64_t>(chosen * price)));
        label.SetSignalColor(canPay ? Color{255, 255, 255} : lackingColor);
        auto& buy = PartNamed<Button>("button_buy");
        buy.SetEnabled(canPay);
        buy.SetBright(canPay);
    }
};

const ViewClass bootCampView{"worldmap.uibootcamp", {.layout = "ui/uirecruit.csb"}, Make<UIBootCamp>};

}  // namespace
