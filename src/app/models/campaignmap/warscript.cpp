// What scripts can use of the war's course and its screens.
#include "app/controls/scriptmodule.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/campaignmap/warentry.h"
#include "app/models/campaignmap/warnotices.h"
#include "app/models/screens.h"
#include "engine/engine.h"
#include "record/warmap.h"
#include "script/points.h"

namespace {

using script::Args;
using script::Field;
using script::Method;
using script::Object;
using script::Table;
using script::Value;
using script::Variable;

const std::pair<const char*, const CityOption*> cityOptions[] = {
    {"MOVEARMY", &CITY_OPT_TYPE::MOVEARMY},         {"MOVEARMYATK", &CITY_OPT_TYPE::MOVEARMYATK},
    {"MOVEARMYDEF", &CITY_OPT_TYPE::MOVEARMYDEF},   {"VISITBATTLE", &CITY_OPT_TYPE::VISITBATTLE},
    {"VISITCITY", &CITY_OPT_TYPE::VISITCITY},       {"MOVECITY", &CITY_OPT_TYPE::MOVECITY},
    {"MOVECITYSTOP", &CITY_OPT_TYPE::MOVECITYSTOP}, {"CITYPOWER", &CITY_OPT_TYPE::CITYPOWER},
    {"CITYBUILD", &CITY_OPT_TYPE::CITYBUILD},       {"CITYTRANS", &CITY_OPT_TYPE::CITYTRANS}};

// Returns the same tables at every call, since scripts compare them.
const Table& CityOptions() {
    static const auto* options = [] {
        auto* made = new Table(Table::New());
        for (const auto& [name, option] : cityOptions)
            made->Set(name, Table::New({{"icon", option->icon}, {"title", option->title}}));
        return made;
    }();
    return *options;
}

auto TeamDropCallback() { return WarNotices::Instance().battleTeamDropCallBack; }
void SetTeamDropCallback(const script::Function& told) {
    WarNotices::Instance().battleTeamDropCallBack = nullptr;
    if (told)
        WarNotices::Instance().battleTeamDropCallBack = [told](int64_t team, const DropList& drops,
                                                               int64_t keepWin) {
            told(team, ToValue(drops), keepWin);
        };
}

const ManagerPart<CampaignMapMgr> campaignMapMgrPart{
    nullptr,
    {// The season's course
     {"PopWarCountryUpgrade", Method<&CampaignCourse::PopWarCountryUpgrade>},
     {"SetUnderAttackWarning", Method<&CampaignCourse::SetUnderAttackWarning>},
     {"_pathBreakOpeningFront", Method<&CampaignCourse::PathBreakOpeningFront>},
     {"_pathBreakOpeningPop", Method<&CampaignCourse::PathBreakOpeningPop>},
     {"IsCityCantReachByBarrier", Method<&CampaignCourse::IsCityCantReachByBarrier>},
     {"isOverCampaignView", Method<&CampaignCourse::isOverCampaignView>},
     {"destroyWarCampaignData", Method<&CampaignCourse::destroyWarCampaignData>},
     {"checkExitSeason", Method<&CampaignCourse::checkExitSeason>},
     {"markSurrender", Method<&CampaignCourse::markSurrender>},
     {"isSurrender", Method<&CampaignCourse::isSurrender>},

     // Cities and their battles
     {"CITY_OPT_TYPE", Field<&CityOptions>},
     {"VIEW_EVENT", Field<[] { return Table::New({{"CLOSEOPTVIEW", CampaignCourse::CLOSEOPTVIEW}}); }>},
     {"openCityId", Variable<&CampaignCourse::openCityId>},
     {"GoToCity", Method<[](int64_t cityId) { Campaign().GoToCity(cityId); }>},
     {"triggerWarCityOpt", Method<&CampaignCourse::triggerWarCityOpt>},
     {"onTouchCity",  // a city of the map's configuration, and the position for its tooltip
      Method<[](const Table& city, base::Vec2 place) {
          constexpr int64_t castle = 1;
          if (city.Int("type") == castle) ShowHint("campaignmap.hintraid", {city.Int("tmplid")}, place, true);
      }>},
     {"SetWarCityIconScale", Method<&CampaignCourse::SetWarCityIconScale>},
     {"EnterCityBattle", Method<&CampaignCourse::EnterCityBattle>},
     {"WatchCityBattle", Method<&CampaignCourse::WatchCityBattle>},
     {"VisitPlayerArmy", Method<&CampaignCourse::VisitPlayerArmy>},
     {"checkAttackWarCityGuide", Method<&CampaignCourse::checkAttackWarCityGuide>},

     // Notices and pushes
     {"OnWarMoveArmySent", Method<&WarNotices::OnWarMoveArmySent>},
     {"SetAssasinBattleTeam", Method<&WarNotices::SetAssasinBattleTeam>},
     {"AssasinBattleTeamFront", Method<[]() -> Value {
          const WarNotices::Assassination* first = WarNotices::Instance().AssasinBattleTeamFront();
          return first ? Value(*first) : Value();
      }>},
     {"AssasinBattleTeamPop", Method<&WarNotices::AssasinBattleTeamPop>},
     {"battleTeamDropCallBack", Variable<&TeamDropCallback, &SetTeamDropCallback>},
     {"GetBattleScreenChangeId", Method<&WarNotices::GetBattleScreenChangeId>},
     {"ClearBattleScreenChangeId", Method<&WarNotices::ClearBattleScreenChangeId>},
     // Set before a castellan is challenged
     {"heroData", Variable<[] { return WarNotices::Instance().castellan.heroData; },
                           [](const Table& hero) { WarNotices::Instance().castellan.heroData = hero; }>},
     {"cityId", Variable<[] { return WarNotices::Instance().castellan.cityId; },
                         [](int64_t city) { WarNotices::Instance().castellan.cityId = city; }>},
     {"waitView", Variable<[] { return Value(WarNotices::Instance().castellan.waitView.lock()); },
                           [](const Value& view) {
                               WarNotices::Instance().castellan.waitView = view.As<CastellanWait>();
                           }>},
     {"mailExItem", Field<&WarNotices::mailExItem>},
     {"CheckCountryBoxRefresh", Method<&WarNotices::CheckCountryBoxRefresh>},
     {"CheckHasBox", Method<&WarNotices::CheckHasBox>},
     {"OnNoticeRefreshTreasure", Method<&WarNotices::OnNoticeRefreshTreasure>},
     {"IsCommunicateDot", Method<&CampaignCourse::IsCommunicateDot>}}};

// Without a view, the running scene is used.
engine::Node& ViewOrRunningScene(engine::Node* view) {
    return view ? *view : *engine::TheEngine().RunningScene();
}

const ScriptModule warGate{
    "UIMain",
    {{"CheckHaveCountry",  // the function is called once the player may enter the war
      script::Calling<Method<[](std::function<void()> pass, engine::Node* view) {
                          CheckHaveCountry(ViewOrRunningScene(view), std::move(pass));
                      }>,
                      0>},
     {"doEnterWorld", Method<[](engine::Node* view) { doEnterWorld(ViewOrRunningScene(view)); }>}}};

}  // namespace

const CityOption& CityOption::From(const Value& entry) {
    for (const auto& [name, option] : cityOptions)
        if (entry["icon"] == Value(option->icon)) return *option;
    throw script::Error("a city has no option with this icon");
}

WarNotices::Assassination::operator Value() const {
    Table entry = Table::New({{"battleTeamId", battleTeamId}});
    if (isKnown) {
        entry.Set("result", result);
        entry.Set("devote", devote);
    }
    return entry;
}
