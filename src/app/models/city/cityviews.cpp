// What city screens share while scenes come and go, and which screen a building opens.
#include "app/controls/common/localconfig.h"
#include "app/models/city/citymgr.h"
#include "app/models/support/records.h"
#include "app/models/support/screens.h"

void CityMgr::BuildFuncViews() {
    auto scene = [this](int func, const char* view) { funcViews_[func] = [view] { EnterScene(view); }; };
    auto popup = [this](int func, const char* view) { funcViews_[func] = [view] { PopUp(view); }; };
    popup(BuildingFunc_Hall, "city.uihall");
    scene(BuildingFunc_Tavern, "tavern.uitavern");
    scene(BuildingFunc_Barrack, "barrack.barrackscene");
    scene(BuildingFunc_Hero, "hero.uiherolist");
    scene(BuildingFunc_Soldier, "soldier.uisoldierlist");
    scene(BuildingFunc_Team, "team.uiteam");
    popup(BuildingFunc_Storage, "bag.uibag");
    funcViews_[BuildingFunc_Embassy] = [] {
        bool member = OneRecord("guildmember", {{"memPlayerId", PlayerId()}}) != nullptr;
        EnterScene(member ? "alliance.uialliancemain" : "alliance.uialliancelist");
    };
    scene(BuildingFunc_Blacksmith, "bag.uiequipshop");
}

void CityMgr::OpenFuncView(int func) {
    if (auto found = funcViews_.find(func); found != funcViews_.end()) found->second();
}

void CityMgr::SetCitySceneOptBuilding(std::optional<int64_t> tag, std::function<void()> close) {
    if (tag != optionTag_) {
        auto closeOld = std::exchange(closeOption_, nullptr);
        if (optionTag_ && closeOld) closeOld();
        optionTag_ = tag;
    }
    closeOption_ = std::move(close);
}

void CityMgr::SetHorseMoved(int64_t carriage, bool moved) {
    if (moved)
        horsesMoved_.insert(carriage);
    else
        horsesMoved_.erase(carriage);
    LocalConfig.SetConfig("city_horse_moved_" + std::to_string(carriage), moved);
}
