// Whose castles a lord may raid: each day others of about his level, and whoever has raided him.
#include "devserver/economy.h"
#include "devserver/features/alliance.h"
#include "devserver/features/armylife.h"
#include "devserver/features/raids.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/war/campaignmapmgr.h"

namespace dev {

Row& RaidOf(Lord& lord) { return OneOrNew(lord, "raid", {{"raidPlayerId", lord.playerId()}}); }

int64_t WallOf(Lord& lord) {
    Row& raid = RaidOf(lord);
    if (!raid.Int("defenceArmyId")) raid.Set("defenceArmyId", lord.Add("dsArmy", {{"armyPlayerId", lord.playerId()}}).id());
    return raid.Int("defenceArmyId");
}

bool IsProtected(Lord& lord) {
    const Row* raid = lord.One("raid");
    return raid && raid->Int("wallProtectTime") > lord.Now();
}

int64_t CountryOf(Lord& lord) {
    const Row* info = lord.One("dsplayerinfo", {{"infoPlayerId", lord.playerId()}});
    return info ? info->Int("countryId") : 0;
}

Row* TargetOf(Lord& lord, int64_t player) { return lord.One("raidtarget", {{"targetPlayerType", 0}, {"targetPlayerId", player}}); }

namespace {

constexpr int64_t most = 6;

bool KnowsWar(Lord& lord) {
    const Row* player = lord.One("player");
    return player && player->Int("warGuide") > 0;
}

// On the war map, rather in that country's part. 0: there is no map, or no room.
int64_t FreeSite(Lord& lord, int64_t country) {
    ReadsFrom his(lord);
    std::vector<int64_t> there, elsewhere;
    if (const auto& map = War().Map())
        for (const auto& [id, city] : map->cities)
            if (city.strangers > 0 && city.strangers != CountryOf(lord) && !lord.One("raidtarget", {{"targetPlayerSite", id}}))
                (city.strangers == country ? there : elsewhere).push_back(id);
    const std::vector<int64_t>& free = there.empty() ? elsewhere : there;
    return free.empty() ? 0 : lord.realm().AnyOf(free);
}

void Follow(Row& target, Lord& castle) {
    const Row &player = castle.Must("player"), *raid = castle.One("raid");
    target.Set("targetPlayerName", player.Text("name"));
    target.Set("targetPlayerLevel", player.Int("level"));
    target.Set("targetPlayerWPTime", raid ? raid->Int("wallProtectTime") : 0);
    target.Set("invCountryId", CountryOf(castle));
}

double BestTeamOf(Lord& lord) {
    ReadsFrom his(lord);
    const RecordPtr team = TeamManager::StrongestOf(Teams().GetAllTeams());
    return team ? Soldiers().GetTeamFightPower(team->dataId()) : 0;
}

// First those whom his best team beats: he may know nothing about them. Among these, who is about his equal. Whoever has
// learned to send spies meets others, too, and all players.
std::vector<Lord*> Strangers(Lord& lord) {
    constexpr double surely = 1.2;
    constexpr int64_t some = 3;  // one lord in so many
    const int64_t level = lord.Must("player").Int("level");
    const Row* raid = lord.One("raid");
    const bool isPlayed = lord.One("played"), isNew = !raid || raid->Int("raids") < learningRaids;
    const double reach = isPlayed ? 0 : BestTeamOf(lord) / surely;
    std::vector<Lord*> strangers;
    std::map<Lord*, std::pair<double, int64_t>> places;
    for (Lord* other : lord.realm().Lords()) {
        if (!KnowsWar(*other) || CountryOf(*other) == 0 || AreFriends(lord, *other)) continue;
        strangers.push_back(other);
        const bool mayBeStrong = isPlayed || (!isNew && (!other->One("played") || other->playerId() % some != 0));
        places[other] = {mayBeStrong ? reach : std::max(reach, PowerToTake(*other)), std::abs(other->Must("player").Int("level") - level)};
    }
    std::ranges::stable_sort(strangers, {}, [&places](Lord* other) { return places[other]; });
    return strangers;
}

// With what his spies have seen there.
void Forget(Lord& lord, Row& target) {
    if (target.Int("invDsArmyId")) RemoveArmy(lord, target.Int("invDsArmyId"));
    lord.Delete(target);
}

// What he knows of those who are offered again stays.
void Renew(Lord& lord) {
    ReadsFrom his(lord);
    std::vector<Lord*> castles = War().Map() ? Strangers(lord) : std::vector<Lord*>();
    const auto isOver = [&](const Row* target) { return target->Int("endTime") <= lord.Now(); };
    const std::vector<Row*> known = lord.All("raidtarget");
    castles.resize(std::min(castles.size(), static_cast<size_t>(std::max<int64_t>(0, most - std::ranges::count_if(known, std::not_fn(isOver))))));
    for (Row* target : known) {
        const bool isAgain = std::ranges::any_of(castles, [&](Lord* castle) { return castle->playerId() == target->Int("targetPlayerId"); });
        if (isOver(target) && !isAgain) Forget(lord, *target);
    }
    for (Lord* castle : castles) Offer(lord, *castle);
}

const Due over{"raidtarget", "endTime", [](Lord& lord, Row&) { Renew(lord); }};

// Who has become a friend is no target any more, unless a raid is on its way.
void FollowOrDrop(Lord& raider, Lord& castle) {
    Row* target = TargetOf(raider, castle.playerId());
    if (!target) return;
    if (AreFriends(raider, castle) && !raider.One("raidarmy", {{"targetPlayerId", castle.playerId()}}))
        Forget(raider, *target);
    else
        Follow(*target, castle);
}

const OnChange follow{{"player", "dsplayerinfo", "raid", "raidtarget", "guildmember"}, [](Lord& lord) {
    if (!KnowsWar(lord) || CountryOf(lord) == 0) return;
    if (!lord.One("raidtarget")) Renew(lord);
    for (Lord* other : lord.realm().Lords())
        if (other != &lord) FollowOrDrop(*other, lord);
    for (const Row* target : lord.All("raidtarget"))
        if (Lord* castle = lord.realm().Find(target->Int("targetPlayerId")); castle && AreFriends(lord, *castle)) FollowOrDrop(lord, *castle);
}};

}  // namespace

bool AreFriends(Lord& lord, Lord& other) { return (CountryOf(lord) > 0 && CountryOf(lord) == CountryOf(other)) || AreAllies(lord, other); }

Row& Offer(Lord& lord, Lord& castle) {
    Row* known = TargetOf(lord, castle.playerId());
    Row& target =
        known ? *known : lord.Add("raidtarget", {{"targetPlayerId", castle.playerId()}, {"targetPlayerSite", FreeSite(lord, CountryOf(castle))}});
    ReadsFrom his(lord);
    target.Set("endTime", War().NextTruce().middle);
    Follow(target, castle);
    return target;
}

}  // namespace dev
