// The scene in which the game continues after a login.
#include "app/controls/app.h"
#include "app/models/login/loginmanager.h"
#include "record/army.h"
#include "record/player.h"
#include "record/season.h"
#include "rules/records/playerdatamgr.h"
#include "rules/records/records.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/world/mapmanager.h"

std::string LoginManager::GetFirstScene() {
    PlayerDataMgr& data = GetManager<PlayerDataMgr>();
    auto player = OneRecord<record::player>();
    auto war = OneRecord<record::warplayer>();
    auto info = OneRecord<record::dsplayerinfo>({.infoPlayerId = data.m_nPlayerID});
    bool watchesWar = player && info && war && info->countryId() > 0 && info->warResult() == 0 &&
                      info->warCount() <= player->warCount() && war->watching() == 1;
    // The season's record might not have arrived yet, or this version may lack its map.
    if (watchesWar && !OneRecord<record::heroselectskill>() && War().Map()) return "campaignmap.mapscene";
    return MapManager::IsOnLand() ? "worldmap.mapscene" : "city.uicity";
}

void LoginManager::Reset(bool useDoor, bool useSwap, Kept<void()> done) {
    PlayerDataMgr& data = GetManager<PlayerDataMgr>();
    if (!data.m_nPlayerID || lockReset) {
        if (done) done();
        return;
    }
    data._setUseSwap(useSwap);
    std::string first = GetFirstScene();
    data._setUseSwap(false);
    if (!useDoor && done) std::exchange(done, nullptr)();
    const auto tell = [told = std::make_shared<std::function<void()>>(std::move(done))] {
        if (const auto call = std::exchange(*told, nullptr)) call();
    };
    AppStatic->EnterSceneWithArgs(first, {}, tell, [tell, first] {
        tell();
        const std::string home = "city.uicity";
        if (first != home)
            AppStatic->enterScene(home);  // the map may be broken, and the city is always there
    });
}
