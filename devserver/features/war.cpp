// How seasons begin, accept lords and end.
#include "base/format.h"
#include "base/log.h"
#include "config/season.h"
#include "config/warmap.h"
#include "devserver/features/armylife.h"
#include "devserver/features/marches.h"
#include "devserver/features/warseason.h"
#include "devserver/features/wartutorial.h"
#include "devserver/rooms.h"
#include "devserver/server.h"
#include "message/season.h"
#include "message/warmap.h"
#include "record/army.h"
#include "record/country.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/player.h"
#include "rules/tables/findrow.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countrylevel.h"
#include "rules/war/countryplaces.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/warrecords.h"

namespace dev {
namespace {

constexpr int64_t hour = 3600;

template <class Who>
std::vector<void (*)(Who&)>& Work(int moment) {
    static auto* work = new std::vector<void (*)(Who&)>[2];
    return work[moment];
}
enum Moment { Beginning, Ending };
template <class Who>
void RunHandlers(Moment moment, Who& who) {
    for (auto work : Work<Who>(moment))
        if (moment == Beginning)
            work(who);
        else  // an error must not keep anybody in a war that is over
            base::RunGuarded("the end of a war",
                             [&] { who.realm().RunTransaction(who, [&] { work(who); }); });
}

void AddCountries(RealmView& season, const config::season& campaign) {
    for (int64_t country = 1; country <= campaign.countryAmt(); ++country) {
        season.Add<record::camCountryInfo>({.countryId = country});
        season.Add<record::warcountry>({.countryId = country,
                                        .homeCity = country,
                                        .treasureCityId = country * 100 + 2,
                                        .inspireCount = LogicGlobalDef.Int("WarServant_InspireAmount")});
    }
}

void AddCities(RealmView& season, const config::season& campaign) {
    const int64_t target = War().GetWarStatusConfig().middleCityId();
    for (const auto& [id, city] : War().Map()->cities) {
        if (!city.isWarCity) continue;
        const config::warcity row = War().GetWarMapTmpl(id);
        season.Add<record::warcity>({.cityId = id,
                                     .countryId = row.country(),
                                     .durable = row.durable(),
                                     .safeEndTime = id == target ? season.Now() + campaign.targetTime() : 0,
                                     .isRecover = War().GetCityNpcAmount(id)});
    }
}

int64_t BeginSeason(Realm& realm, int64_t warLevel) {
    const config::season campaign = FindRow(Config<config::season>(), "warLevel", warLevel);
    if (!campaign)
        throw std::logic_error(base::Format("war/warcampaign has no season for the war level %d", warLevel));
    constexpr int64_t closing = 22 * hour;
    const int64_t id = realm.NextNumber("season"), now = realm.Now();
    RealmView season = ViewOfSeason(realm, id);
    ScopedRecordSource rules(season);
    season.Add<record::wartime>(
        {.startTime = now,
         .seasonTime = now,
         .warStatus = SeasonStage::First,
         .warCamId = id,
         .warTmplId = campaign.id(),
         .season = realm.NextNumber("season of war level " + std::to_string(warLevel)),
         .endTime = season.DayOf(now) + campaign.days() * secondsPerDay + closing});
    RenewWorldLevel(season);
    AddCountries(season, campaign);
    AddCities(season, campaign);
    UpdateForces(season);
    for (auto* country : season.All<record::warcountry>()) {
        country->Set({.bonusForce = country->force(), .bonusForceRefreshTime = now});
    }
    RunHandlers(Beginning, season);
    return id;
}

void EndSeason(RealmView& season, record::wartime& time) {
    const int64_t id = time.warCamId();
    RunHandlers(Ending, season);
    // Not LordsOf(): lords who have only looked at the season must leave it, too.
    for (Lord* lord : season.realm().Lords()) {
        if (lord->RoomOf(Room::Season) != id) continue;
        LeaveWar(*lord);
        lord->SendChanges();
    }
    std::vector<Room> rooms{{Room::Season, id}};
    for (const auto* country : season.All<record::warcountry>())
        rooms.push_back(Room::OfCountry(id, country->countryId()));
    for (const Room& room : rooms)
        for (Row* row : season.realm().RowsIn(room)) season.Delete(*row);
}
const RowTimer end{&record::wartime::endTime, EndSeason};

void DeleteOwnRows(Lord& lord) {
    for (Row* row : lord.realm().RowsIn({Room::Lord, lord.playerId()}))
        if (IsWarData(row->schema())) lord.Delete(*row);
    for (auto* army : lord.All<record::wararmy>({.armyPlayerId = lord.playerId()})) DeleteArmy(lord, *army);
    for (const auto* team : lord.All<record::team>())
        lord.DeleteAll<record::warpathbreakarmy>({.teamId = team->id()});
    ResetTeamStatuses(lord);
}

const OnRequest enter{[](Lord& lord, const request::War_Enter&) {
    Joiner(lord);
    FindOrAdd<record::warplayer>(lord).Set({.watching = 1});
    lord.Watch("map", 1);
}};
const OnRequest seeTarget{
    [](Lord& lord, const request::War_Frist_OpenView&) { Joiner(lord).Set({.firstEnter = 1}); }};
const OnRequest leave{[](Lord& lord, const request::War_Leave&) {
    if (auto* watcher = lord.FindOne<record::warplayer>()) watcher->Set({.watching = 0});
    lord.Watch("map", 0);
}};
const SendFilter marching{[](Lord& lord, const record::wararmy& army) {
    return army.armyPlayerId() == lord.playerId() || (army.pathKey() && lord.Watches("map"));
}};

}  // namespace

OnSeasonBegin::OnSeasonBegin(void (*work)(RealmView&)) { Work<RealmView>(Beginning).push_back(work); }
OnSeasonEnd::OnSeasonEnd(void (*work)(RealmView&)) { Work<RealmView>(Ending).push_back(work); }
OnJoinWar::OnJoinWar(void (*work)(Lord&)) { Work<Lord>(Beginning).push_back(work); }
OnLeaveWar::OnLeaveWar(void (*work)(Lord&)) { Work<Lord>(Ending).push_back(work); }

row::dsplayerinfo& Profile(Lord& lord) {
    return lord.FindOrThrow<row::dsplayerinfo>({.infoPlayerId = lord.playerId()});
}
bool IsNewToWar(Lord& lord) { return Profile(lord).countryId() == 0 && Profile(lord).warCount() == 0; }

RealmView ViewOfSeason(Realm& realm, int64_t season) {
    return RealmView(realm, {{Room::All, 0}, {Room::Season, season}});
}

std::vector<int64_t> RunningSeasonIds(Realm& realm) {
    auto seasons = realm.RoomsOf(Room::Season);
    std::erase_if(seasons, [&](int64_t id) { return !ViewOfSeason(realm, id).FindOne<record::wartime>(); });
    return seasons;
}

std::vector<Lord*> LordsOf(RealmView& season) {
    std::vector<Lord*> lords = season.realm().Lords();
    std::erase_if(lords, [&](const Lord* lord) {
        return lord->RoomOf(Room::Season) != season.RoomOf(Room::Season) || !lord->RoomOf(Room::Country);
    });
    return lords;
}

int64_t OpenSeason(Realm& realm, int64_t warLevel) {
    const auto seasons = RunningSeasonIds(realm);
    for (auto id = seasons.rbegin(); id != seasons.rend(); ++id) {
        RealmView season = ViewOfSeason(realm, *id);
        const config::season campaign = Campaign(season);
        if (campaign.warLevel() == warLevel &&
            realm.Now() < season.FindOrThrow<record::wartime>().startTime() + campaign.joinTime())
            return *id;
    }
    return BeginSeason(realm, warLevel);
}

void EnterSeason(Lord& lord, int64_t season) {
    const Room room{Room::Season, season};
    if (lord.IsIn(room)) return;
    if (const auto former = lord.RoomOf(Room::Season)) lord.Leave({Room::Season, *former});
    lord.Enter(room);
}

void JoinWar(Lord& lord, int64_t country) {
    RealmView& world = lord;
    ScopedRecordSource rules(lord);
    row::dsplayerinfo& info = Profile(lord);
    Require(info.countryId() == 0, "已经加入国家");
    if (country == 0) country = EmptiestCountry();
    Require(!IsCountryDead(country), "该国家已被消灭，请选择其他国家");
    const int64_t season = world.FindOrThrow<record::wartime>().warCamId(),
                  home = world.FindOrThrow<record::warcountry>({.countryId = country}).homeCity();
    lord.Enter(Room::OfCountry(season, country));
    world.FindOrThrow<record::camCountryInfo>({.countryId = country}).Add({.amount = 1});
    info.Set({.countryId = country, .warCampaignId = season, .warLevel = Campaign(lord).warLevel()});
    FindOrAdd<record::warplayer>(world);
    world.Add<record::warjoiner>({.warPlayerId = lord.playerId(),
                                  .countryId = country,
                                  .cityId = home,
                                  .workId = 1,
                                  .name = world.FindOrThrow<record::player>().name()});
    for (const auto* team : world.All<record::team>()) ArmyOf(lord, team->id());
    if (world.FindOrThrow<record::player>().warGuide() == TutorialState::Running)
        BeginTutorial(lord, country);
    RunHandlers(Beginning, lord);
}

void LeaveWar(Lord& lord) {
    row::dsplayerinfo& info = Profile(lord);
    if (const int64_t country = info.countryId()) {
        RunHandlers(Ending, lord);
        lord.FindOrThrow<record::camCountryInfo>({.countryId = country}).Add({.amount = -1});
        info.Set({.countryId = 0, .warCampaignId = 0, .underAttack = 0});
        // Separately, since the client delays the following changes until it has left the war.
        lord.SendChanges();
    }
    DeleteOwnRows(lord);
    for (Room::Kind kind : {Room::Country, Room::Season})
        if (const auto room = lord.RoomOf(kind)) lord.Leave({kind, *room});
}

void RenewWorldLevel(RealmView& season) {
    constexpr int64_t part = 3;
    const config::season campaign = Campaign(season);
    const config::warlevel below = War().GetWarCampaignlvTmplByWarlevel(campaign.warLevel() - 1);
    const int64_t first = below.playerMaxLevel() / part, days = campaign.days();
    const auto lords = LordsOf(season);
    int64_t sum = 0;
    for (Lord* lord : lords) sum += lord->FindOrThrow<record::player>().level();
    auto& time = season.FindOrThrow<record::wartime>();
    const int64_t mean = lords.empty() ? first : sum / std::ssize(lords),
                  day = (season.DayOf(season.Now()) - season.DayOf(time.startTime())) / secondsPerDay;
    time.Set({.oreLevel = std::max<int64_t>(1, first + (mean - first) * std::min(day, days) / days)});
}

void UpdateForces(RealmView& season) {
    ScopedRecordSource rules(season);
    for (auto* country : season.All<record::warcountry>()) {
        country->Set({.force = CountryForce(country->countryId())});
        country->Set({.level = LevelReached(*country)});
    }
}

}  // namespace dev
