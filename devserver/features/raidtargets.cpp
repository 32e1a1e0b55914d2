// The castles that a lord may raid: others of about the same level, renewed every day, and everyone
// who has raided the lord.
#include "devserver/economy.h"
#include "devserver/features/alliance.h"
#include "devserver/features/armylife.h"
#include "devserver/features/raids.h"
#include "row/army.h"
#include "row/city.h"
#include "row/own.h"
#include "row/player.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"

namespace dev {

row::raid& RaidStateOf(Lord& lord) { return FindOrAdd<row::raid>(lord, {.raidPlayerId = lord.playerId()}); }

int64_t WallArmyOf(Lord& lord) {
    row::raid& raid = RaidStateOf(lord);
    if (!raid.defenceArmyId())
        raid.Set({.defenceArmyId = lord.Add<row::dsArmy>({.armyPlayerId = lord.playerId()}).id()});
    return raid.defenceArmyId();
}

bool IsProtected(Lord& lord) {
    const auto* raid = lord.FindOne<row::raid>();
    return raid && raid->wallProtectTime() > lord.Now();
}

int64_t CountryOf(Lord& lord) {
    const auto* info = lord.FindOne<row::dsplayerinfo>({.infoPlayerId = lord.playerId()});
    return info ? info->countryId() : 0;
}

record::raidtarget* FindRaidTarget(Lord& lord, int64_t player) {
    return lord.FindOne<record::raidtarget>({.targetPlayerType = 0, .targetPlayerId = player});
}

namespace {

constexpr int64_t most = 6;

bool HasStartedWar(Lord& lord) {
    const auto* player = lord.FindOne<record::player>();
    return player && player->warGuide() != TutorialState::Running;
}

// Returns a free place on the war map, in that country's part if possible; 0 if there is
// no map or no free place.
int64_t FindFreeSite(Lord& lord, int64_t country) {
    ScopedRecordSource scope(lord);
    std::vector<int64_t> there, elsewhere;
    if (const auto& map = War().Map())
        for (const auto& [id, city] : map->cities)
            if (city.strangers > 0 && city.strangers != CountryOf(lord) &&
                !lord.FindOne<record::raidtarget>({.targetPlayerSite = id}))
                (city.strangers == country ? there : elsewhere).push_back(id);
    const std::vector<int64_t>& free = there.empty() ? elsewhere : there;
    return free.empty() ? 0 : lord.realm().RandomOf(free);
}

void CopyPlayerData(record::raidtarget& target, Lord& castle) {
    const auto& player = castle.FindOrThrow<record::player>();
    const auto* raid = castle.FindOne<row::raid>();
    target.Set({.targetPlayerName = player.name(),
                .targetPlayerLevel = player.level(),
                .targetPlayerWPTime = raid ? raid->wallProtectTime() : 0,
                .invCountryId = CountryOf(castle)});
}

double BestTeamPower(Lord& lord) {
    ScopedRecordSource scope(lord);
    const auto team = TeamManager::StrongestOf(Teams().GetAllTeams());
    return team ? Soldiers().GetTeamFightPower(team->dataId()) : 0;
}

// Returns the lords whose castles can be offered, the most suitable first: castles that the lord's best team
// can beat, and among these the ones of a similar level. A new player knows nothing about the castles, so all
// of them should be beatable. Once the lord has learned to send spies (learningRaids), only some must be.
std::vector<Lord*> RaidableLords(Lord& lord) {
    constexpr double surely = 1.2;
    // One in this many of the lords that the server plays must always be beatable.
    constexpr int64_t some = 3;
    const int64_t level = lord.FindOrThrow<record::player>().level();
    const auto* raid = lord.FindOne<row::raid>();
    const bool isPlayed = lord.FindOne<row::played>(), isNew = !raid || raid->raids() < learningRaids;
    const double reach = isPlayed ? 0 : BestTeamPower(lord) / surely;
    std::vector<Lord*> strangers;
    std::map<Lord*, std::pair<double, int64_t>> places;
    for (Lord* other : lord.realm().Lords()) {
        if (!HasStartedWar(*other) || CountryOf(*other) == 0 || AreFriends(lord, *other)) continue;
        strangers.push_back(other);
        const bool mayBeStrong =
            isPlayed || (!isNew && (!other->FindOne<row::played>() || other->playerId() % some != 0));
        places[other] = {mayBeStrong ? reach : std::max(reach, CastleDefencePower(*other)),
                         std::abs(other->FindOrThrow<record::player>().level() - level)};
    }
    std::ranges::stable_sort(strangers, {}, [&places](Lord* other) { return places[other]; });
    return strangers;
}

// Deletes the target and what spies have seen there.
void DeleteTarget(Lord& lord, record::raidtarget& target) {
    if (target.invDsArmyId()) RemoveArmy(lord, target.invDsArmyId());
    lord.Delete(target);
}

// Offers new targets in place of those whose time is over. What the lord knows about a target is
// kept if it is offered again.
void RenewTargets(Lord& lord) {
    ScopedRecordSource scope(lord);
    std::vector<Lord*> castles = War().Map() ? RaidableLords(lord) : std::vector<Lord*>();
    const auto isOver = [&](const auto* target) { return target->endTime() <= lord.Now(); };
    const auto known = lord.All<record::raidtarget>();
    castles.resize(std::min(
        castles.size(),
        static_cast<size_t>(std::max<int64_t>(0, most - std::ranges::count_if(known, std::not_fn(isOver))))));
    for (auto* target : known) {
        const bool isAgain = std::ranges::any_of(
            castles, [&](Lord* castle) { return castle->playerId() == target->targetPlayerId(); });
        if (isOver(target) && !isAgain) DeleteTarget(lord, *target);
    }
    for (Lord* castle : castles) AddRaidTarget(lord, *castle);
}

const RowTimer over{&record::raidtarget::endTime,
                    [](Lord& lord, record::raidtarget&) { RenewTargets(lord); }};

// Updates the castle's row among the raider's targets. If its lord is a friend now, the row is deleted,
// unless a raid is already on its way.
void UpdateOrDeleteTarget(Lord& raider, Lord& castle) {
    auto* target = FindRaidTarget(raider, castle.playerId());
    if (!target) return;
    if (AreFriends(raider, castle) &&
        !raider.FindOne<record::raidarmy>({.targetPlayerId = castle.playerId()}))
        DeleteTarget(raider, *target);
    else
        CopyPlayerData(*target, castle);
}

const OnChange follow{{"player", "dsplayerinfo", "raid", "raidtarget", "guildmember"}, [](Lord& lord) {
    if (!HasStartedWar(lord) || CountryOf(lord) == 0) return;
    if (!lord.FindOne<record::raidtarget>()) RenewTargets(lord);
    for (Lord* other : lord.realm().Lords())
        if (other != &lord) UpdateOrDeleteTarget(*other, lord);
    for (const auto* target : lord.All<record::raidtarget>())
        if (Lord* castle = lord.realm().Find(target->targetPlayerId()); castle && AreFriends(lord, *castle))
            UpdateOrDeleteTarget(lord, *castle);
}};

}  // namespace

bool AreFriends(Lord& lord, Lord& other) {
    return (CountryOf(lord) > 0 && CountryOf(lord) == CountryOf(other)) || AreAllies(lord, other);
}

record::raidtarget& AddRaidTarget(Lord& lord, Lord& castle) {
    auto* known = FindRaidTarget(lord, castle.playerId());
    auto& target =
        known ? *known
              : lord.Add<record::raidtarget>({.targetPlayerId = castle.playerId(),
                                              .targetPlayerSite = FindFreeSite(lord, CountryOf(castle))});
    ScopedRecordSource scope(lord);
    target.Set({.endTime = War().NextTruce().middle});
    CopyPlayerData(target, castle);
    return target;
}

}  // namespace dev
