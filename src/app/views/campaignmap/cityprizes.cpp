#include "app/views/campaignmap/cityprizes.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/views/base/features.h"
#include "config/country.h"
#include "config/season.h"
#include "engine/widget.h"
#include "message/warmap.h"
#include "record/country.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/economy/droptypes.h"
#include "rules/records/pastrecords.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityjewels.h"
#include "rules/war/countryresourcemgr.h"
#include "rules/war/guidewarmgr.h"

using namespace engine;

namespace {

void RemoveView(ViewPtr& view) {
    if (const ViewPtr gone = std::exchange(view, nullptr)) gone->RemoveFromParent();
}
void OnTap(const ViewPtr& view, std::function<void()> function) {
    view->Part<Widget>("collectContainer").OnClick(std::move(function));
}
engine::Text& TextOf(const ViewPtr& view, const char* name) { return view->Part<engine::Text>(name); }

bool IsAttacked(int64_t city) {
    const auto record = War().City(city);
    return record && record->attackCountry();
}

// Returns the tutorial city that contains the treasure box, or 0. Only the first boxes during the war
// tutorial are in tutorial cities.
int64_t TutorialBoxCity(const record::wartreasure& treasure) {
    const auto player = OneRecord<record::player>();
    const std::vector<double> cities = LogicGlobalDef.List("War_Guide_Mapping_FirstBoxCityId").Numbers();
    const size_t found = static_cast<size_t>(treasure.smallNum());
    return found < cities.size() && treasure.status() == 0 && player &&
                   player->warGuide() == TutorialState::Running
               ? static_cast<int64_t>(cities[found])
               : 0;
}

}  // namespace

ViewPtr CityPrizes::FindOrAddView(ViewPtr& view, const char* layout) {
    if (!view)
        PutInto(holder_, view = AppStatic->createView("base.view.uiemptyview",
                                                      std::string("ui/campaign_battle/nation/") + layout));
    return view;
}

void CityPrizes::Clear() {
    for (ViewPtr* view : {&yield_, &jewel_, &box_}) RemoveView(*view);
    HideYieldTime();
}

void CityPrizes::HideYieldTime() {
    StopTimeCountDown(yieldTime_);
    yieldTime_.SetVisible(false);
}

void CityPrizes::Refresh(int64_t city) {
    city_ = city;
    ShowYield(city);
    const auto jewel = FindRecordWhere<record::cityjewel>({.cityId = city}, CanTakeJewel);
    const auto treasure = OneRecord<record::wartreasure>({.warPlayerId = PlayerId(), .cityId = city});
    if (jewel) {
        RemoveView(box_);
        return ShowJewel(*jewel, War().GetWarJewelTmpl(jewel->tmplId()));
    }
    RemoveView(jewel_);
    if (treasure && treasure->smallIsGet() == 0) return ShowBox();
    RemoveView(box_);
}

void CityPrizes::ShowYield(int64_t city) {
    HideYieldTime();
    const auto resource = Treasury().ResourceOfCity(city);
    const auto owner = War().City(city);
    if (!resource || !owner) return RemoveView(yield_);
    const int64_t start = resource->startTime(),
                  ready = start + LogicGlobalDef.Int("WarCountryRes_BuildTime"),
                  end = start + LogicGlobalDef.Int("WarCountryRes_TotalTime");
    const bool isFree = owner->countryId() == 0;
    if (!isFree && !IsInFuture(end)) return RemoveView(yield_);
    const ViewPtr view = FindOrAddView(yield_, "holycity_city_respoint_exchange.csb");
    SetIcon(view->Part("collectIcon"),
            "countryresource/" + Treasury().getResourceTmpl(resource->rwdParam()).icon());
    SetLocalString(TextOf(view, "lbNum"), resource->rwdAmount());
    if (const NodePtr time = view->BoundNode("ndTime")) time->SetVisible(!isFree);
    if (isFree) return OnTap(view, [] { FloatMsg("占领该城后，资源将全部进入国库", true); });
    const bool isGrowing = IsInFuture(ready);
    // In layouts without "lbTime" the time is shown beside the city's name.
    engine::Text& label = view->BoundNode("lbTime") ? TextOf(view, "lbTime") : yieldTime_;
    label.SetVisible(true);
    SetTimeCountDown(label, {}, isGrowing ? ready : end, nullptr, [&label, isGrowing](int64_t left) {
        SetLocalString(label, GetDesc(isGrowing ? "生产期" : "征收期"), ClockText(left));
    });
    OnTap(view, [city] { OpenFeature("war.country.uicountryexchequeraward", city); });
}

void CityPrizes::ShowJewel(const record::cityjewel& jewel, const config::cityjewel& kind) {
    const ViewPtr view = FindOrAddView(jewel_, "holycity_city_respoint_luckybag.csb");
    const bool isBox = kind.isbox() == 1;
    view->Part("lySmall").SetVisible(!isBox);
    view->Part("lyBig").SetVisible(isBox);
    if (!isBox) SetIcon(view->Part("ndIconSmall"), "item/" + kind.icon());
    SetTimeCountDown(TextOf(view, "lbTime"), "%.2mm:%.2ss", jewel.endTime());
    OnTap(view, [this, id = jewel.dataId()] { TakeJewel(id); });
}

void CityPrizes::TakeJewel(int64_t jewel) const {
    if (IsAttacked(city_)) return FloatMsg("城市交战中，无法领取", false);
    if (!OneRecord<record::wararmy>({.armyPlayerId = PlayerId(), .cityId = city_}))
        return FloatMsg("需派遣部队到此城，才可领取", false);
    AskServer(request::War_CityJewelTaken{.cityjewelId = jewel}, [](const reply::War_CityJewelTaken& taken) {
        OpenFeature("bag.uibagget", ToValue(taken.prizes));
    });
}

void CityPrizes::ShowBox() {
    OnTap(FindOrAddView(box_, "holycity_city_respoint_house.csb"), [this] { OpenBox(); });
    box_->SetName("treasureBox");  // guides refer to this name
}

void CityPrizes::OpenBox() const {
    const auto treasure = OneRecord<record::wartreasure>({.warPlayerId = PlayerId()});
    if (!treasure) return;
    const int64_t tutorialCity = TutorialBoxCity(*treasure);
    if (IsAttacked(city_) || (tutorialCity && IsAttacked(tutorialCity)))
        return FloatMsg("交战中无法领取宝箱", false);
    if (treasure->smallIsGet() > 0) return FloatMsg("已经领取奖励", false);
    const bool hasArmy =
        tutorialCity
            ? OneRecord<record::warguidearmy>(
                  {.armyPlayerId = PlayerId(), .cityId = tutorialCity, .moveEndTime = 0}) != nullptr
            : OneRecord<record::wararmy>({.armyPlayerId = PlayerId(), .cityId = treasure->cityId()}) !=
                  nullptr;
    if (!hasArmy) {
        const auto city = War().City(city_);
        const bool isOwn = city && city->countryId() == War().CountryId();
        return FloatMsg(isOwn ? "请先派遣部队到此城，才可开启宝箱" : "请先占领此城，才可开启宝箱", false);
    }
    constexpr int treasureTab = 6;
    OpenFeature("war.season.uiseason", treasureTab);
}
