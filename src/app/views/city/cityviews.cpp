#include "app/views/city/cityviews.h"

#include "app/controls/localconfig.h"
#include "app/controls/screenturn.h"
#include "app/models/screens.h"
#include "config/city.h"
#include "record/alliance.h"
#include "record/player.h"
#include "rules/records/changes.h"
#include "rules/records/initialsync.h"
#include "rules/records/perplayer.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"

namespace {

using script::Method;

// Levels of the buildings, for announcing finished work.
PerPlayer<std::map<int64_t, int64_t>> knownLevels;
PerPlayer<InitialSync> initialSync;

void AnnounceNewLevels() {
    if (!OneRecord<record::player>()) return;
    const bool announces = initialSync->CheckIfOver();
    for (const script::Entry& entry : City().GetBuildingTmpls().Entries()) {
        int64_t id = entry.key.Int(), level = City().GetBuildingLevel(id);
        auto [known, isNew] = knownLevels->try_emplace(id, level);
        if (isNew || level <= known->second) continue;
        known->second = level;
        if (!announces) continue;
        ShowWhenScreenIsFree(ScreenPriority::Announcement, [name = City().GetBuildingTmpl(id).name(), level] {
            TellPlayer(GetDesc("建造完成：{1}Lv.{2}", name, level), true);
        });
    }
}

const ManagerPart<CityMgr> cityMgrPart{
    [] {
        ListenPlayerDataChange({"homebuilding", "playerReset"}, [] { AnnounceNewLevels(); });
        AnnounceNewLevels();
    },
    {{"onBuildingChange", Method<&AnnounceNewLevels>},
     {"OpenFuncView", Method<[](int func) { CityViews().OpenFuncView(func); }>},
     {"IsCanOpenFuncView", Method<[](int func) { return CityViews().IsCanOpenFuncView(func); }>},
     {"SetCitySceneOptBuilding", Method<[](std::optional<int64_t> tag, const std::function<void()>& close) {
          CityViews().SetCitySceneOptBuilding(tag, close);
      }>},
     {"SetTouchUsed", Method<[](std::optional<bool> used) { CityViews().SetTouchUsed(used); }>},
     {"IsTouchUsed", Method<[] { return CityViews().IsTouchUsed(); }>},
     {"SetHorseMoved",
      Method<[](int64_t carriage, bool moved) { CityViews().SetHorseMoved(carriage, moved); }>},
     {"IsHorseMoved", Method<[](int64_t carriage) { return CityViews().IsHorseMoved(carriage); }>},
     {"lastBgInfo", script::Variable<[] { return CityViews().lastBgInfo; },
                                     [](const script::Table& camera) {
                                         using Camera = CityViewState::Camera;
                                         CityViews().lastBgInfo =
                                             camera ? std::optional(
                                                          Camera{camera.Number("scX"), camera.Number("scY"),
                                                                 camera.Number("x"), camera.Number("y")})
                                                    : std::nullopt;
                                     }>}}};

}  // namespace

CityViewState& CityViews() {
    static auto* state = new PerPlayer<CityViewState>;
    return **state;
}

const std::map<int64_t, std::function<void()>>& CityViewState::FuncViews() {
    static const auto scene = [](const char* view) { return std::function([view] { EnterScene(view); }); };
    static const auto popup = [](const char* view) { return std::function([view] { PopUp(view); }); };
    static const std::map<int64_t, std::function<void()>> views{
        {CityMgr::BuildingFunc_Hall, popup("city.uihall")},
        {CityMgr::BuildingFunc_Tavern, scene("tavern.uitavern")},
        {CityMgr::BuildingFunc_Barrack, scene("barrack.barrackscene")},
        {CityMgr::BuildingFunc_Hero, scene("hero.uiherolist")},
        {CityMgr::BuildingFunc_Soldier, scene("soldier.uisoldierlist")},
        {CityMgr::BuildingFunc_Team, scene("team.uiteam")},
        {CityMgr::BuildingFunc_Storage, popup("bag.uibag")},
        {CityMgr::BuildingFunc_Embassy,
         [] {
             bool member = OneRecord<record::guildmember>({.memPlayerId = PlayerId()}) != nullptr;
             EnterScene(member ? "alliance.uialliancemain" : "alliance.uialliancelist");
         }},
        {CityMgr::BuildingFunc_Blacksmith, scene("bag.uiequipshop")}};
    return views;
}

void CityViewState::OpenFuncView(int64_t func) {
    if (auto found = FuncViews().find(func); found != FuncViews().end()) found->second();
}

void CityViewState::SetCitySceneOptBuilding(std::optional<int64_t> tag, std::function<void()> close) {
    if (tag != optionTag_) {
        auto closeOld = std::exchange(closeOption_, nullptr);
        if (optionTag_ && closeOld) closeOld();
        optionTag_ = tag;
    }
    closeOption_ = std::move(close);
}

void CityViewState::SetHorseMoved(int64_t carriage, bool moved) {
    if (moved)
        horsesMoved_.insert(carriage);
    else
        horsesMoved_.erase(carriage);
    LocalConfig.SetConfig("city_horse_moved_" + std::to_string(carriage), moved);
}
