#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/timeutil.h"
#include "app/models/askforpayment.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/features.h"
#include "app/views/war/country/inspires.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "message/country.h"
#include "record/country.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/markedcity.h"
#include "rules/war/officemgr.h"

using namespace engine;

namespace {

// An official's orders for one city. Some seasons have no inspiration, and their layout lacks those parts.
class UICountryOfficeOrder final : public ViewBase {
    Member<Node> imgAttack{*this, "imgAttack"}, imgDefend{*this, "imgDefend"}, lbNotOwn{*this, "lbNotOwn"},
        lbFree{*this, "lbFree"};
    Member<Text> lbSign{*this, "lbSign"}, lbAssembleTime{*this, "lbAssembleTime"};
    Member<Button> btSign{*this, "btSign"}, btAssemble{*this, "btAssemble"};
    Member<Node> lyCost{*this, "lyCost"}, ndType{*this, "ndType"};
    Member<Text> lbVal{*this, "lbVal"};
    Maybe<Text> lbInspireCount{*this, "lbInspireCount"};
    Maybe<Node> lyInspires{*this, "lyInspires"}, lbNoInspire{*this, "lbNoInspire"};
    Maybe<Button> btInspire{*this, "btInspire"}, btInspireInfo{*this, "btInspireInfo"};
    int64_t city = 0;

    void onCreate(CallArgs args) override {  // args: city
        city = args[0].Int();
        btSign->OnClick([this] {
            if (IsHastyTap()) return;
            ConfirmMarkCity();
            RefuseHastyNextTap();  // a second tap would remove the mark
        });
        btAssemble->OnClick([this] { Assemble(); });
        if (btInspire) {
            btInspire->OnClick([this] { Inspire(); });
            btInspireInfo->OnClick([] { OpenFeature("war.country.uicountryinspireinfo"); });
        }
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        auto record = CampaignMapMgr::City(city);
        auto country = CampaignMapMgr::Country();
        if (!country) return;
        bool isOwn = record && record->countryId() == country->countryId();
        imgDefend->SetVisible(isOwn);
        imgAttack->SetVisible(!isOwn);
        MarkedCity mark(*country);
        bool isMarked = mark.IsStillMarked() && mark.city == city;
        SetLocalString(*lbSign, GetDesc(isMarked ? "取消标记" : "标记该城"));
        ShowAssembly(isOwn, country->assembleEndTime());
        if (btInspire) ShowInspires(*country);
    }

    void ShowAssembly(bool isOwn, int64_t end) {
        bool runs = IsInFuture(end);
        GrayNode(*btAssemble, !isOwn || runs);
        lbNotOwn->SetVisible(!isOwn);
        lbAssembleTime->SetVisible(isOwn && runs);
        if (isOwn && runs) SetTimeCountDown(*lbAssembleTime, {}, end);
        Cost cost = Offices().AssemblyCost();
        lbFree->SetVisible(cost.value == 0);
        lyCost->SetVisible(cost.value > 0);
        SetCostComp({.icon = &*ndType, .amount = &*lbVal}, cost);
    }

    void ShowInspires(const record::warcountry& country) {
        SetLocalString(*lbInspireCount, country.inspireCount());
        GrayNode(*btInspire, country.inspireCount() <= 0);
        lbNoInspire->SetVisible(!ShowRunningInspires(*lyInspires));
    }

    void ConfirmMarkCity() {
        auto country = CampaignMapMgr::Country();
        if (!country) return;
        MarkedCity mark(*country);
        if (!mark.IsStillMarked() || mark.city == city) return MarkCity(mark);
        Confirm({.text = GetDesc("标记该城会取消其他城市的标记，是否确认？"),
                 .ok = WeakCallback([this, mark] { MarkCity(mark); })});
    }

    void MarkCity(const MarkedCity& mark) {
        bool cancels = mark.IsStillMarked() && mark.city == city;
        AskServer(*this,
                  request::War_ServantSignCity{.markedCityId = mark.city, .cityId = cancels ? 0 : city},
                  [cancels] { FloatMsg(cancels ? "已经取消标记" : "已标记该城！", false); });
    }

    void Assemble() {
        if (IsGray(*btAssemble) || IsHastyTap()) return;
        Cost cost = Offices().AssemblyCost();
        if (cost.value > 0 && !AskForPayment(cost)) return;
        AskServer(*this, request::War_ServantAssembleCity{.cityId = city},
                  [] { FloatMsg("成功开启快速集结！", false); });
    }

    void Inspire() {
        if (!IsGray(*btInspire) && !IsHastyTap())
            AskServer(*this, request::War_ServantInspire{.cityId = city},
                      [] { FloatMsg("全国鼓舞开启", true); });
    }
};

const ViewClass countryOfficeOrderView{"war.country.uicountryofficeorder",
                                       {.layout = "ui/country/order.csb", .popup = true},
                                       Make<UICountryOfficeOrder>};
const ViewClass withoutInspiring{"war.country.uicountryofficeorder2",
                                 {.layout = "ui/country/order2.csb", .popup = true},
                                 Make<UICountryOfficeOrder>};

}  // namespace
