#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/dotscript.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/qualityutil.h"
#include "app/controls/signalcolors.h"
#include "app/controls/tab.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedplaces.h"
#include "app/models/askforpayment.h"
#include "app/views/barrack/goodsbuying.h"
#include "app/views/base/animationutil.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/dropflight.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/features.h"
#include "engine/loadingbar.h"
#include "engine/timeline.h"
#include "message/shops.h"
#include "record/goods.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/dropmanager.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/warshop.h"

using namespace engine;

namespace {

constexpr const char* tierTexts[] = {"库存充盈", "出售过半", "略显吃紧", "极其紧张", "弹尽粮绝"};

struct WarSlot : Scope {
    Member<Text> lbName{*this, "lbName"}, lbAmt{*this, "lbAmt"}, lbVal{*this, "lbVal"};
    Member<Widget> lyIcon{*this, "lyIcon"};
    Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"}, imgSpecial{*this, "imgSpecial"},
        ndType{*this, "ndType"}, lbBuy{*this, "lbBuy"}, lbHot{*this, "lbHot"};
    Member<Button> btBuy{*this, "btBuy"};
};

// Tells how much luck a purchase has brought.
class UICountryWarshopFloatMsg final : public ViewBase {
  public:
    Member<Text> lbGain{*this, "lbGain"}, lbCount{*this, "lbCount"};
};

class UICountryWarshop final : public ViewBase {
    Member<Text> lbCritical{*this, "lbCritical"}, lbTier{*this, "lbTier"}, lbRise{*this, "lbRise"},
        lbMidnight{*this, "lbMidnight"}, lbCooling{*this, "lbCooling"}, lbClearPrice{*this, "lbClearPrice"};
    Member<LoadingBar> barCritical{*this, "barCritical"};
    Member<Button> btRule{*this, "btRule"}, btSpecialty{*this, "btSpecialty"}, btClear{*this, "btClear"};
    Member<Node> lyClearPrice{*this, "lyClearPrice"}, ndClearIcon{*this, "ndClearIcon"};
    Members<WarSlot> lyGoods{*this, "lyGoods"};
    std::optional<int64_t> luck;  // last shown value
    bool isBlocked = false;

    void onCreate(CallArgs) override {
        BindFeature(*btRule, "war.country.uicountrywarshoprule");
        BindFeature(*btSpecialty, "war.country.uicountrywarshopspecialty");
        btClear->OnClick([this] { ClearCooldown(); });
        Redraw();
    }

    void Redraw() {
        const KeepCurrent kept(*this, [this] { Redraw(); });
        const auto shop = OneRecord<record::warshop>();
        ShowLuck(shop ? shop->specialCount() : 0);
        isBlocked = warshop::IsBlocked();
        SetTimeCountDown(*lbCooling, {}, shop ? shop->buyCdTime() : 0);
        ShowCooldownPrice();
        ShowTier();
        ShowInPlaces(lyGoods, warshop::Offers(),
                     [this](WarSlot& slot, const warshop::Offer& offer) { Fill(slot, offer); });
    }

    void ShowLuck(int64_t now) {
        int64_t full = std::max<int64_t>(1, LogicGlobalDef.Int("WarShop_CriticalMax"));
        barCritical->SetPercent(100.f * static_cast<float>(now) / static_cast<float>(full));
        SetLocalString(*lbCritical, now * 100 / full);
        int64_t before = std::exchange(luck, now).value_or(now), gain = now - before;
        ViewPtr panel = FindSceneView("war.country.uicountry");
        if (gain == 0 || !panel) return;
        if (gain < 0) gain += full;  // the bar was full and has started again
        auto notice = std::static_pointer_cast<UICountryWarshopFloatMsg>(
            AppStatic->createView("war.country.uicountrywarshopfloatmsg"));
        SetLocalString(*notice->lbGain, gain * 100 / full);
        SetLocalString(*notice->lbCount, gain);
        notice->lbCount->SetVisible(gain > 1);
        notice->SetPosition(500, 300);
        constexpr int above = 10;
        panel->AddChild(notice, above);
        Timeline::Of(*notice->getResourceNode()).PlayWithEvents("", {{"over", [view = notice.get()] {
                                                                          view->RemoveFromParent();
                                                                      }}});
    }

    void ShowCooldownPrice() {
        int64_t price = warshop::CooldownPrice();
        lbCooling->SetSignalColor(isBlocked ? unmetColor : metColor);
        GrayNode(*btClear, price == 0);
        lyClearPrice->SetVisible(price > 0);
        SetCostComp({&*ndClearIcon, &*lbClearPrice},
                    {DROP_TYPE::Currency, CURRENCY_TYPE::RMB, static_cast<double>(price)});
    }

    void ShowTier() {
        size_t tier = warshop::CurrentTier();
        double factor = warshop::Tiers()[tier].factor;
        lbTier->SetText(GetDesc(tierTexts[std::min(tier, std::size(tierTexts) - 1)]));
        SetLocalString(*lbRise, std::round((factor - 1) * 100));
        lbRise->SetVisible(factor > 1);
        lbMidnight->SetVisible(factor > 1);
        if (warshop::BoughtToday() == 0) return StopTimeCountDown(*lbMidnight);
        SetTimeCountDown(*lbMidnight, {}, TodayAt(24));
    }

    void Fill(WarSlot& slot, const warshop::Offer& offer) {
        SetDrop(offer.drop, {.icon = &*slot.ndIcon, .amount = &*slot.lbAmt, .click = &*slot.lyIcon});
        SetQuality(*slot.imgQuality, offer.tmpl.quality());
        slot.lbName->SetText(Drops().GetDropName(offer.drop));
        slot.imgSpecial->SetVisible(offer.tmpl.isSpecial() > 0);
        SetCostComp({&*slot.ndType, &*slot.lbVal}, offer.price);
        slot.lbBuy->SetVisible(!isBlocked);
        slot.lbHot->SetVisible(isBlocked);
        GrayUnlessPayable(*slot.btBuy, {offer.price}, isBlocked);
        slot.btBuy->OnClick([this, &slot, offer] {
            if (IsGray(*slot.btBuy) || !AskForPayment(offer.price)) return;
            AskServer(*this, request::WarShop_Buy{.goodsId = offer.record->dataId()},
                      [&slot, drop = offer.drop] {
                          FloatMsg("购买成功", true);
                          Flip(slot.Root());
                          FlyDrop(drop, slot.ndIcon->ToWorld({}));
                      });
        });
    }

    void ClearCooldown() {
        if (IsGray(*btClear)) return;
        auto price = static_cast<double>(warshop::CooldownPrice());
        if (!AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price})) return;
        AskServer(*this, request::WarShop_CdClear(), [] { FloatMsg("加速冷却成功", true); });
    }
};

const ViewClass notice{"war.country.uicountrywarshopfloatmsg",
                       {.layout = "ui/country/warshop_gain.csb"},
                       Make<UICountryWarshopFloatMsg>};
const ViewClass countryWarshopView{
    "war.country.uicountrywarshop", {.layout = "ui/country/warshop.csb"}, Make<UICountryWarshop>};
const ViewDot countryWarshopDot{"war.country.uicountrywarshop", warshop::CanBuyAnything};
const DotModule<"war.country.uicountrywarshop"> countryWarshopModule{"UICountryWarshop", "IsDot"};

}  // namespace
