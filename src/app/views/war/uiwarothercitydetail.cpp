#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedplaces.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/views/base/currencywidgets.h"
#include "app/views/base/features.h"
#include "app/views/war/citylooks.h"
#include "config/warmap.h"
#include "engine/button.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/economy/currencymanager.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"

using namespace engine;

namespace {

// Any city except for the big ones of the player's own country.
class UIWarOtherCityDetail final : public ViewBase {
    struct Fief : Scope {
        Member<Node> ndIcon{*this, "ndIcon"};
        Member<Text> lbName{*this, "lbName"};
    };
    CityState state{*this};
    Member<Node> ndIcon{*this, "ndIcon"}, ndDurable{*this, "ndDurable"}, lyBigCity{*this, "lyBigCity"},
        lyActivity{*this, "lyActivity"}, lbHoly{*this, "lbHoly"}, ndHolyRwdType{*this, "ndHolyRwdType"};
    Member<Text> lbCountryName{*this, "lbCountryName"}, lbHolyRwdVal{*this, "lbHolyRwdVal"},
        lbHolyTime{*this, "lbHolyTime"};
    Members<Fief> lyFarm{*this, "lyFarm"};
    Member<Button> btClose{*this, "btClose"};
    Maybe<Button> btMove{*this, "btMove"};
    int64_t cityId = 0;

    void onCreate(CallArgs args) override {  // args: city
        cityId = args[0].Int();
        state.Start(cityId);
        ShowCityPicture(*ndIcon, cityId);
        Refresh();
        // The reply also brings the city's public buildings.
        RequestTakenFiefCount(*this, cityId, [this](int64_t) { Refresh(); });
        btMove->OnClick([this] { Campaign().triggerWarCityOpt(CITY_OPT_TYPE::MOVECITY, cityId); });
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const auto city = War().City(cityId);
        state.Show();
        lbCountryName->SetText(War().GetHomePlaceName(city ? city->countryId() : 0));
        ndDurable->SetVisible(War().GetWarMapTmpl(cityId).durable() > 0);
        btMove->SetVisible(city && city->countryId() == War().CountryId() &&
                           War().GetPlayerHomeCityId() != cityId);
        const bool isBig = War().IsWarBigCity(cityId);
        lyBigCity->SetVisible(isBig);
        lyActivity->SetVisible(!isBig && city && city->activityType() > 0);
        if (isBig) ShowFiefs();
        if (lyActivity->IsVisible()) ShowHoly(HolyCity(cityId));
    }

    void ShowFiefs() {
        const auto buildings = War().GetWarCityBuildingTmpls(cityId, WarTables::Buildings::Private);
        ShowInPlaces(lyFarm, buildings, [](Fief& fief, const config::warbuilding& building) {
            const int64_t id = building.tmplid();
            const WarMapConfig::Plot* plot = War().GetWarCitySubTmpl(id);
            SetIcon(*fief.ndIcon, plot ? "#" + plot->icon : "");
            fief.lbName->SetText(GetDesc(building.name()));
            fief.RootAs<Widget>().OnClick([&fief, building, id] {
                OpenHint(fief.Root(), HintSide::Down, "campaignmap.hintcityfarm", building,
                         War().GetWarCityBuildingUpgradeTmpl(id).Length());
            });
        });
    }

    void ShowHoly(const PtrTo<record::holycity>& holy) {
        lbHoly->SetVisible(holy != nullptr);
        if (!holy) return StopTimeCountDown(*lbHolyTime);
        SetCurrency(holy->rwdParam(), holy->rwdAmount(), {.icon = &*ndHolyRwdType, .value = &*lbHolyRwdVal});
        SetTimeCountDown(*lbHolyTime, "%.2mm:%.2ss", holy->endTime());
    }
};

const ViewClass warOtherCityDetailView{
    "war.uiwarothercitydetail",
    {.layout = "ui/campaign_battle/nation/nation_cityinfo_brief.csb", .popup = true},
    Make<UIWarOtherCityDetail>};

}  // namespace
