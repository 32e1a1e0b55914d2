// A season's daily and final rankings, its rewards, promotions, and the placement in the next season.
#include "devserver/features/seasonend.h"

#include "base/log.h"
#include "config/season.h"
#include "devserver/features/alliance.h"
#include "devserver/features/countries.h"
#include "devserver/features/mail.h"
#include "devserver/markup.h"
#include "devserver/server.h"
#include "message/season.h"
#include "record/army.h"
#include "record/country.h"
#include "record/season.h"
#include "row/own.h"
#include "row/player.h"
#include "rules/tables/config.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countrylevel.h"
#include "rules/war/countryplaces.h"
#include "rules/war/seasonbalance.h"
#include "rules/war/seasonranks.h"
#include "rules/war/seasonscore.h"
#include "rules/war/warpause.h"
#include "rules/war/warrecords.h"

namespace dev {
namespace {

enum Ranking { Season = 1, Day = 2 };  // kinds of GetWarDevoteRankTmpl

int64_t DevotionOf(Lord& lord, Ranking kind) {
    return kind == Season ? Devotion(Joiner(lord)) : Joiner(lord).devote();
}

// Returns the season's lords in the order of the ranking. The day's ranking only contains lords who have
// earned devotion that day.
std::vector<Lord*> LordsByDevotion(RealmView& season, Ranking kind) {
    std::vector<Lord*> lords = LordsOf(season);
    if (kind == Day) std::erase_if(lords, [](Lord* lord) { return DevotionOf(*lord, Day) <= 0; });
    std::stable_sort(lords.begin(), lords.end(),
                     [kind](Lord* a, Lord* b) { return DevotionOf(*a, kind) > DevotionOf(*b, kind); });
    return lords;
}

std::vector<Lord*> FirstLords(Lord& lord, Ranking kind) {
    constexpr size_t most = 100;
    std::vector<Lord*> lords = LordsByDevotion(lord, kind);
    lords.resize(std::min(most, lords.size()));
    return lords;
}
const OnRequest seasonRanking{[](Lord& lord, const request::War_ReqTotalDevoteRank&) {
    reply::War_ReqTotalDevoteRank ranking{.lords = {}};
    for (Lord* other : FirstLords(lord, Season)) {
        const auto& player = other->FindOrThrow<record::player>();
        ranking.lords.push_back({.playerId = other->playerId(),
                                 .name = player.name(),
                                 .level = player.level(),
                                 .devotion = DevotionOf(*other, Season)});
    }
    return ranking;
}};
const OnRequest dayRanking{[](Lord& lord, const request::War_ReqDevoteRank&) {
    reply::War_ReqDevoteRank ranking{.lords = {}};
    for (Lord* other : FirstLords(lord, Day)) {
        const auto& player = other->FindOrThrow<record::player>();
        ranking.lords.push_back({.playerId = other->playerId(),
                                 .name = player.name(),
                                 .level = player.level(),
                                 .devotion = DevotionOf(*other, Day),
                                 .leaders = {}});
        for (const auto* team : other->All<record::team>())
            if (const auto* hero = other->Find<record::hero>(team->heroId()))
                ranking.lords.back().leaders.push_back({.heroTmplId = hero->tmplId(), .star = hero->star()});
    }
    return ranking;
}};

// ---- every day

const DailyTimer close{22, 0, [](RealmView& season) {
    const char* drops =
        season.FindOrThrow<record::wartime>().warStatus() == SeasonStage::Second ? "secdropList" : "dropList";
    int64_t place = 0;
    for (Lord* lord : LordsByDevotion(season, Day)) {
        auto& joiner = Joiner(*lord);
        const script::Table reward = War().GetWarDevoteRankTmpl(Day, ++place);
        if (reward)
            Send(*lord, {.name = "每日贡献排名",
                         .text = Markup("您今日的国家贡献排在第{rank}名，这是您的奖励。",
                                        {{"rank", std::to_string(place)}}),
                         .gifts = ReadDrops(reward.Sub(drops))});
        joiner.Add({.totalDevote = joiner.devote()});
        joiner.Set({.devote = 0});
    }
}};

// ---- rewards at the end of a season

void SendSeasonResult(Lord& lord, int64_t place, int64_t countries) {
    const config::seasonreward devotion = seasonbalance::OwnRewardRow(seasonbalance::Devotion).row;
    const config::seasonfactor force = seasonbalance::OwnRewardRow(seasonbalance::Force).row;
    const double factor =
        force.rewardRatio() / 100 * (100 + War().GetWarCountryRankTmpl(place).rewardAddition()) / 100;
    DropList gifts = ReadNumberedDrops(devotion, "droptype", "dropparam", "dropamount");
    for (Drop& gift : gifts) gift.amount = std::floor(gift.amount * factor);
    Send(lord, {.name = "赛季结算",
                .text = Markup("赛季结束了，您的国家排在第{rank}名，这是您的奖励。",
                               {{"rank", std::to_string(place)}}),
                .gifts = gifts});
    const int64_t result = place == 1                     ? SeasonResult::First
                           : place <= (countries + 1) / 2 ? SeasonResult::Upper
                                                          : SeasonResult::Lower;
    EndSeasonFor(lord, result, static_cast<int64_t>(devotion.score() * force.score() / 100));
}

const OnSeasonEnd balance{[](RealmView& season) {
    const PtrsTo<record::warcountry> countries = SeasonCountries();
    int64_t place = 0;
    for (Lord* lord : LordsByDevotion(season, Season))
        if (const config::seasondevotion reward = War().GetWarDevoteRankTmpl(Season, ++place))
            Send(*lord, {.name = "赛季贡献排名",
                         .text = Markup("您本赛季的国家贡献排在第{rank}名，这是您的奖励。",
                                        {{"rank", std::to_string(place)}}),
                         .gifts = ReadDrops(reward.dropList())});
    // Each in a transaction of its own: a lord whose result fails isn't placed in the next season.
    for (Lord* lord : LordsOf(season))
        base::RunGuarded("a player's season result", [&] {
            season.realm().RunTransaction(*lord, [&] {
                SendSeasonResult(*lord, RankOf(countries, Joiner(*lord).countryId()), std::ssize(countries));
            });
        });
}};

const OnRequest escape{[](Lord& lord, const request::War_SeasonEscape&, AfterReply& after) {
    Require(War().canSurrender().first, "现在还不能退出赛季");
    // The reply is sent first, so that the client doesn't show the season's result to a
    // player who has surrendered.
    after = [&lord] {
        const auto least = [](int kind) { return War().getWarResultRewardTmpl(kind).Sub(1).Int("score"); };
        Profile(lord).Set({.warWaitUntil = lord.FindOrThrow<record::wartime>().endTime()});
        EndSeasonFor(lord, SeasonResult::Lower,
                     least(seasonbalance::Force) * least(seasonbalance::Devotion) / 100);
        LeaveWar(lord);
    };
}};

// ---- war levels

int64_t LevelRowId(int64_t warLevel) { return (int64_t{1} << 31) + (1 << 16) + warLevel; }

const OnSeasonBegin levels{[](RealmView& season) {
    for (int64_t level = 1; War().GetWarCampaignlvTmplByWarlevel(level); ++level) {
        if (season.Find<record::warcampaignlevel>(LevelRowId(level))) continue;
        const config::warlevel below = War().GetWarCampaignlvTmplByWarlevel(level - 1);
        season.Add<record::warcampaignlevel>(
            {.dataId = LevelRowId(level), .isOpen = !below || below.openPlayerAmount() <= 0});
    }
}};

const OnRequest promote{[](Lord& lord, const request::WarCam_UpgradeWarLevel&) {
    row::dsplayerinfo& profile = Profile(lord);
    const int64_t next = profile.warLevel() + 1;
    const config::warlevel level = War().GetWarCampaignlvTmplByWarlevel(next - 1);
    Require(level.upreward() > 0 && War().GetWarCampaignlvTmplByWarlevel(next), "条件不足");
    Require(lord.FindOrThrow<record::player>().level() >= level.playerMaxLevel(), "领主等级不足");
    Require(profile.warLevelUpReward() < next, "您已晋级,请等待下个赛季开始");
    profile.Set({.warLevelUpReward = next});
    auto& state = lord.FindOrThrow<record::warcampaignlevel>({.dataId = LevelRowId(next)});
    state.Add({.playerAmount = 1});
    if (state.playerAmount() >= level.openPlayerAmount()) state.Set({.isOpen = 1});
    for (const config::promotionreward& reward : War().getWarLevelUpRewardTmpl())
        if (reward.score() <= profile.warLevelScore())
            Send(lord, {.name = "晋级奖励",
                        .text = "恭喜您晋级，这是您的奖励。",
                        .gifts = ReadNumberedDrops(reward, "dropType", "dropParam", "dropAmount")});
}};

int64_t NextWarLevel(Lord& lord) {
    const row::dsplayerinfo& profile = Profile(lord);
    const int64_t now = profile.warLevel(), risen = now <= 1 ? 2 : profile.warLevelUpReward();
    const auto* state = lord.Find<record::warcampaignlevel>(LevelRowId(risen));
    return risen > now && state && state->isOpen() > 0 ? risen : std::max<int64_t>(1, now);
}

// ---- the next season

bool IsWaitingForSeason(Lord& lord) {
    ScopedRecordSource scope(lord);
    return IsWarPaused();
}

bool IsPlayer(Lord& lord) { return !lord.FindOne<row::played>(); }

bool AreInOneTeam(Lord& lord, Lord& other) {  // true if they are in the same war team
    const int64_t team = Profile(lord).warCamUnionId();
    return team && Profile(other).warCamUnionId() == team;
}
bool AreComrades(Lord& lord, Lord& other) { return AreInOneTeam(lord, other) || AreAllies(lord, other); }

std::vector<Lord*> PlayersTogetherWith(Lord& lord, std::vector<Lord*> lords,
                                       bool (*areTogether)(Lord&, Lord&) = AreComrades) {
    std::erase_if(lords, [&](Lord* other) {
        return other == &lord || !IsPlayer(*other) || !areTogether(lord, *other);
    });
    return lords;
}

// Returns the season that the lord joins. This is the season of the lord's friends, however old it is, so
// that friends who began at different times fight in the same war. If the lord has no friends in a season, it
// is the youngest one that still accepts lords.
int64_t FindOrOpenSeason(Lord& lord, int64_t warLevel) {
    for (const auto areTogether : {AreInOneTeam, AreComrades})
        for (const int64_t id : RunningSeasonIds(lord.realm())) {
            RealmView season = ViewOfSeason(lord.realm(), id);
            if (Campaign(season).warLevel() == warLevel &&
                !PlayersTogetherWith(lord, LordsOf(season), areTogether).empty())
                return id;
        }
    return OpenSeason(lord.realm(), warLevel);
}

// Returns the country in which a comrade already fights, or 0. Comrades of the war team come before those of
// the alliance, and players before lords that the server plays. A full country still accepts players, and
// lords whose comrade is a player.
int64_t CountryOfComrades(Lord& lord, RealmView& season) {
    std::vector<Lord*> comrades = LordsOf(season);
    std::erase_if(comrades, [&](Lord* other) { return !AreComrades(lord, *other); });
    std::ranges::stable_partition(comrades, [](Lord* other) { return IsPlayer(*other); });
    std::ranges::stable_partition(comrades, [&](Lord* other) { return AreInOneTeam(lord, *other); });
    for (Lord* other : comrades)
        if (const int64_t country = Profile(*other).countryId();
            IsPlayer(lord) || IsPlayer(*other) ? !IsCountryDead(country) : IsCountryOpen(country))
            return country;
    return 0;
}

std::vector<int64_t> SeasonHours() {  // the times at which seasons accept lords, in seconds of the day
    std::vector<int64_t> seconds;
    for (double hour : LogicGlobalDef.List("War_FirstSeasonHour").Numbers())
        seconds.push_back(static_cast<int64_t>(hour) * 3600);
    return seconds;
}

// Returns the time at which the lord will be placed in a season. A lord who left a season
// early waits until it ends.
int64_t NextPlacementTime(Lord& lord) {
    const int64_t after = std::max(lord.Now(), Profile(lord).warWaitUntil() - 1), today = lord.DayOf(after);
    int64_t next = INT64_MAX;
    for (const int64_t second : SeasonHours())
        next = std::min(next, today + second + (today + second <= after ? secondsPerDay : 0));
    return next;
}

enum Turn { Players, TheirComrades, Others };
Turn PlacementTurnOf(Lord& lord) {
    if (IsPlayer(lord)) return Players;
    return PlayersTogetherWith(lord, lord.realm().Lords()).empty() ? Others : TheirComrades;
}

template <Turn Now>
void PlaceInSeason(Lord& lord) {
    if (!IsWaitingForSeason(lord) || Profile(lord).warWaitUntil() > lord.Now() ||
        PlacementTurnOf(lord) != Now)
        return;
    const int64_t level = NextWarLevel(lord), id = FindOrOpenSeason(lord, level);
    EnterSeason(lord, id);
    if (level > Profile(lord).warLevel()) Profile(lord).Set({.warLevelScore = 0});
    RealmView season = ViewOfSeason(lord.realm(), id);
    JoinWar(lord, CountryOfComrades(lord, season));
}
const DailyTimer placePlayers{SeasonHours, PlaceInSeason<Players>},
    placeComrades{SeasonHours, PlaceInSeason<TheirComrades>},
    placeOthers{SeasonHours, PlaceInSeason<Others>};  // must run in this order
const OnJoinWar highest{[](Lord& lord) {
    auto& player = lord.FindOrThrow<record::player>();
    player.Set({.warMaxLevel = std::max(player.warMaxLevel(), Profile(lord).warLevel())});
}};

const OnRequest wait{[](Lord& lord, const request::War_WaitPlayerAmount&) {
    const auto lords = lord.realm().Lords();
    const int64_t waiting =
        std::ranges::count_if(lords, [](Lord* other) { return IsWaitingForSeason(*other); });
    return reply::War_WaitPlayerAmount{
        .waiting = waiting, .playing = std::ssize(lords) - waiting, .resumeTime = NextPlacementTime(lord)};
}};

}  // namespace

void EndSeasonFor(Lord& lord, int64_t result, int64_t score) {
    constexpr int64_t first = 256;
    row::dsplayerinfo& profile = Profile(lord);
    const auto& time = lord.FindOrThrow<record::wartime>();
    profile.Set({.warResult = result + (profile.warCount() == 0 ? first : 0),
                 .warResultTmplId = time.warTmplId(),
                 .warResultLevel = profile.warLevel(),
                 .warResultCount = time.season(),
                 .warResultScore = score});
    profile.Add({.warCount = 1, .warLevelScore = score});
}

}  // namespace dev
