// The actions on a city, and watching its battle.
#include "app/controls/askserver.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/recordwait.h"
#include "app/controls/rooms.h"
#include "app/controls/scenestack.h"
#include "app/controls/viewstack.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/screens.h"
#include "app/models/steplists.h"
#include "config/warmap.h"
#include "message/battles.h"
#include "message/warmap.h"
#include "record/battles.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/cityattack.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/warrecords.h"

namespace {

void OpenDispatchPopup(const PtrTo<record::warjoiner>& joiner, const PtrTo<record::warcity>& city) {
    if (IsShown("war.uiwardispatchteam")) return;
    if (const std::string refusal = WhyNotAttack(*city, joiner->countryId()); !refusal.empty())
        return TellPlayer(refusal, false);
    PopUp("war.uiwardispatchteam", {city->cityId(), joiner->countryId()});
}

void OpenCityFight(const PtrTo<record::warjoiner>& joiner, const PtrTo<record::warcity>& city) {
    const int64_t id = city->cityId();
    const bool isEnemy = city->countryId() != joiner->countryId();
    if (OneRecord<record::warguide>() && !isEnemy && War().IsCityHomePlace(id)) {
        Campaign().nextSeen = id;
        return EnterScene("war.uiwarbattleguide", {id});
    }
    if (isEnemy && Campaign().checkAttackWarCityGuide(id)) return;
    if (const std::string refusal = WhyNotAttackCapital(*city, isEnemy); !refusal.empty())
        return TellPlayer(refusal, false);
    Campaign().EnterCityBattle(id);
}

void OpenSeatTransfer(const PtrTo<record::warjoiner>& joiner, const PtrTo<record::warcity>& city) {
    const int64_t id = city->cityId();
    if (const std::string refusal = WhyNotResideIn(*city); !refusal.empty())
        return TellPlayer(refusal, false);
    const auto path = War().GetMovePath(joiner->cityId(), id, joiner->countryId());
    PopUp("war.uiwarcitytrans",
          {id, script::Table::List(std::vector<script::Value>(path->begin(), path->end()))});
}

bool HasBattleRecord(int64_t cityId) {
    return OneRecord<record::warcitybattle>({.cityId = cityId}) ||
           OneRecord<record::warcitygatebattle>({.cityId = cityId});
}

std::string BattleViewName(int64_t cityId) {  // empty if there is nothing to show
    const auto city = War().City(cityId);
    if (OneRecord<record::warcitybattle>({.cityId = cityId})) return "war.warbattle.uiwarbattle";
    if (OneRecord<record::warcitygatebattle>({.cityId = cityId})) return "war.uiwaroutwardmain";
    const bool isForeign = city && War().Profile() && city->countryId() != War().CountryId();
    return isForeign ? "war.uiwarbattlebefore" : "";
}

// Deletes the records of the city's battle before the city is watched again, since they haven't been updated
// meanwhile.
void DeleteBattleRecords(int64_t cityId) {
    PlayerDataMgr& store = GetManager<PlayerDataMgr>();
    store.PauseAutoNotify();
    for (const char* tag : {"warcitybattle", "warcitygatebattle"})
        for (const RecordPtr& record : AllRecords(tag, {{"cityId", cityId}}))
            store.DeletePlayerData(tag, record->dataId());
    store.DeletePlayerDataAll("warbattleteam");
    store.DeletePlayerDataAll("warbattleteamsoldier");
    store.ResumeAutoNotify();
}

}  // namespace

void CampaignCourse::triggerWarCityOpt(const CityOption& option, int64_t cityId) {
    namespace Opt = CITY_OPT_TYPE;
    const auto joiner = War().Joiner();
    const auto city = War().City(cityId);
    if (!joiner || !city) return;
    const auto is = [&](const CityOption& other) { return std::string_view(option.icon) == other.icon; };
    if (is(Opt::MOVEARMY) || is(Opt::CITYTRANS)) return OpenDispatchPopup(joiner, city);
    if (is(Opt::MOVEARMYATK) || is(Opt::MOVEARMYDEF)) return OpenCityFight(joiner, city);
    if (is(Opt::MOVECITY)) return OpenSeatTransfer(joiner, city);
    if (is(Opt::VISITCITY))
        return PopUp(city->countryId() == joiner->countryId() && War().IsWarBigCity(cityId)
                         ? "war.uiwarcitydetail"
                         : "war.uiwarothercitydetail",
                     {cityId});
    if (is(Opt::VISITBATTLE)) return EnterCityBattle(cityId);
    if (is(Opt::CITYBUILD)) return PopUp("campaignmap.uiwarcitybuilding", {cityId});
    if (is(Opt::CITYPOWER)) return PopUp("campaignmap.uiwarcitypower", {cityId});
}

// Runs the guide that the data defines for attacks on this kind of city: small or large, and its level.
// Returns false if there is none. A guide whose conditions have failed once isn't checked again.
bool CampaignCourse::checkAttackWarCityGuide(int64_t cityId) {
    const config::warcity row = War().GetWarMapTmpl(cityId);
    if (!row) return false;
    const script::Table guides = Config("war/warattackcityguide");
    const int64_t key = (War().IsWarBigCity(cityId) ? 100 : 0) + row.level();
    if (!guides.Has(key) || toldAttacks_->contains(key)) return false;
    if (Steps().TriggerCondition(guides[key])) return true;
    toldAttacks_->insert(key);
    return false;
}

void CampaignCourse::EnterCityBattle(int64_t cityId) {
    if (cityId == watchBattleCityId) return ShowCityBattle(cityId);
    WatchCityBattle(cityId, true, [this, cityId] {
        const auto isRead = std::make_shared<std::function<bool()>>();
        const auto isReady = [cityId, isRead] {
            const auto city = War().City(cityId);
            if (!*isRead && (HasBattleRecord(cityId) || !city || !IsUnderAttack(*city)))
                // Loads the art while the server sends the battle.
                *isRead = PreloadViewPictures(BattleViewName(cityId));
            return *isRead && (*isRead)();
        };
        AwaitRecords(
            isReady,
            [this, cityId, isRead] {
                ShowCityBattle(cityId);
                WatchCityBattle(cityId, false);
            },
            WaitMode::PlayerWaits);
    });
}

void CampaignCourse::ShowCityBattle(int64_t cityId) {
    if (const std::string view = BattleViewName(cityId); !view.empty())
        // The scene is entered at once, so that it watches the city itself before the caller stops watching.
        return void(scenestack.EnterScene(view, {cityId}));
    if (!scenestack.upScene.empty()) ViewStack.openBottom();
}

void CampaignCourse::WatchCityBattleIn(engine::Node& view, int64_t cityId) {
    WatchCityBattle(cityId, true);
    view.OnCleanup([this, cityId] { WatchCityBattle(cityId, false); });
}

void CampaignCourse::WatchCityBattle(int64_t cityId, bool on, Kept<void()> replied) {
    if (on && cityId == watchBattleCityId) {
        ++watchBattleRef;
    } else if (on) {
        if (watchBattleCityId) TellServer(request::War_CityBattleLeave());
        DeleteBattleRecords(cityId);
        watchBattleCityId = *lastWatched = nextSeen = cityId;
        watchBattleRef = 1;
        AskServer(request::War_CityBattleEnter{.cityId = cityId}, replied,
                  [this, cityId] {  // the request failed: the next call asks again
                      if (watchBattleCityId == cityId) watchBattleCityId = 0;
                  });
    } else if (cityId == watchBattleCityId && --watchBattleRef == 0) {
        watchBattleCityId = 0;
        AskServer(request::War_CityBattleLeave(), replied);
    }
}

bool CampaignCourse::IsWatchingCityBattle(int64_t cityId) const {
    return watchBattleCityId &&
           WarTutorial().RealCityOf(watchBattleCityId) == WarTutorial().RealCityOf(cityId);
}

// ---- another player's teams

void CampaignCourse::VisitPlayerArmy(int64_t playerId, base::Vec2 position) {
    if (visitPos) return;
    visitPos = position;
    AskServerInBackground(
        request::War_VisitJoinerArmy{.playerId = playerId},
        [this, hasCome = ChangedSinceNow("visittempplayer")] {
            const std::optional<base::Vec2> at = std::exchange(visitPos, {});
            if (!at) return;
            const auto show = [at = *at] {
                const auto player = OneRecord<record::visittempplayer>();
                if (!player) return;
                script::Table teams = script::Table::New();
                for (const auto& team : AllRecords<record::visitteam>({.pId = player->dataId()}))
                    teams.Set(team->teamPos(), team);
                ShowHint("campaignmap.hintplayerteam", {player, teams, "visit"}, at, true);
            };
            AwaitRecords(hasCome, show, WaitMode::PlayerWaits);
        },
        [this] { visitPos.reset(); });
}
