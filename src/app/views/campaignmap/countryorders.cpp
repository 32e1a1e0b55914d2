#include "app/views/campaignmap/countryorders.h"

#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/cityoption.h"
#include "record/country.h"
#include "record/player.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/markedcity.h"

using namespace engine;

namespace {

bool IsOwnCity(int64_t city) {
    const auto record = War().City(city);
    return record && record->countryId() == War().CountryId();
}

}  // namespace

class CountryOrders::MarkedCityTarget final : public Node, public PointedMap {
  public:
    explicit MarkedCityTarget(CountryOrders& orders) : orders_(orders) {}
    int64_t city = 0;

    std::optional<Vec2> PointerTarget() override {
        const WarMapConfig::City* entry = War().GetCityConfig(city);
        if (!entry) return {};
        orders_.btnPointerRed->SetVisible(!IsOwnCity(city));
        orders_.btnPointerBlue->SetVisible(IsOwnCity(city));
        return orders_.map_->ScreenPosition(entry->pos);
    }
    void GoToPointerTarget() override { orders_.GoToMarkedCity(city); }

  private:
    CountryOrders& orders_;
};

void CountryOrders::Start(CampaignMap& map) {
    map_ = &map;
    pointer_.emplace(*playerPointer, *pointerAnchor, route);
    marked_ = New<MarkedCityTarget>(*this);
    btnPointer->OnClick([this] { pointer_->GoToTarget(); });
    circle_ = CreateUIView(FindOrAddCenterNode(*btnPointer), "ui/worldmap/anima_taskcircle.csb", "loop");
    circle_->SetScale(0.9f);
    CreateUIView(FindOrAddCenterNode(*btOrders), "ui/worldmap/anima_taskcircle.csb", "loop")->SetScale(1.1f);
    btAssemble->OnClick([this] { GoToAssembly(); });
    updateSignCityPoint();
    RefreshAssembly();
}

void CountryOrders::updateSignCityPoint() {
    const KeepCurrent kept(scene_, [this] { updateSignCityPoint(); });
    const auto country = War().Country();
    const MarkedCity mark = country ? MarkedCity(*country) : MarkedCity();
    marked_->city = !WarTutorial().isGuide && mark.IsStillMarked() ? mark.city : 0;
    pointer_->SetMap(marked_->city ? marked_ : nullptr);
    const int64_t since = country ? country->signCityTime() : 0;
    circle_->SetVisible(IsInFuture(since + LogicGlobalDef.Int("War_WarCitySignCityEffectTime")));
}

void CountryOrders::GoToMarkedCity(int64_t city) {
    map_->MoveCameraToCity(
        city, {.tap = true, .waits = true, .arrived = [city](UICampaignCity*, const ViewPtr& opened) {
                   const bool defends = IsOwnCity(city);
                   HighlightOption(opened, defends ? CityOptionButton::Dispatch : CityOptionButton::Fight);
                   FloatMsg(defends ? "响应国王号令，派遣部队守下该城！" : "响应国王号令，派遣部队夺下该城！",
                            false);
               }});
}

// ---- the assembly

void CountryOrders::RefreshAssembly() {
    const KeepCurrent kept(scene_, [this] { RefreshAssembly(); });
    const auto country = War().Country();
    const auto player = OneRecord<record::player>();
    const int64_t end = country && country->assembleCityId() ? country->assembleEndTime() : 0;
    const bool calls = !WarTutorial().isGuide && War().CountryId() > 0 && player &&
                       player->warGuide() != TutorialState::Running && IsInFuture(end);
    btOrders->SetVisible(calls);
    StopTimeCountDown(*lbAssemble);
    if (calls) SetTimeCountDown(*lbAssemble, {}, end);
}

void CountryOrders::GoToAssembly() {
    const auto country = War().Country();
    const int64_t city = country ? country->assembleCityId() : 0;
    if (!city) return;
    map_->MoveCameraToCity(city, {.arrived = [city](UICampaignCity*, const ViewPtr&) {
                               Campaign().triggerWarCityOpt(CITY_OPT_TYPE::MOVEARMY, city);
                           }});
}
