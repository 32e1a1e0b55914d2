// Seasons of the war, and how requests look up a lord's rows in one.
//
// A season is identified by its `warCamId`, which is also the id of the room with its rows. It begins when
// somebody needs it, and accepts lords while it is young.
#pragma once
#include "config/names/season.h"
#include "devserver/economy.h"
#include "record/names/country.h"
#include "record/names/season.h"
#include "row/names/player.h"

namespace dev {

RealmView ViewOfSeason(Realm& realm, int64_t season);  // what everybody in the season sees
std::vector<int64_t> RunningSeasonIds(Realm& realm);  // ids of the running seasons, the oldest first

// The youngest one that still accepts lords; begins a new one if necessary.
int64_t OpenSeason(Realm& realm, int64_t warLevel);
// Lets the lord see this season; they can't join another one then.
void EnterSeason(Lord& lord, int64_t season);
row::dsplayerinfo& Profile(Lord& lord);  // what other servers know about a lord
bool IsNewToWar(Lord& lord);  // true if the lord has yet to choose their first country
// Joins the season that the lord was shown, with all teams; country 0: any.
void JoinWar(Lord& lord, int64_t country);
void LeaveWar(Lord& lord);  // ends the season for the lord, for any reason; the lord's teams come home

// Sets the level of the season's garrisons. On the first day it is a third of the highest lord level that the
// previous war level allows, so that weaker lords find a city to take and stronger ones find a fight. By the
// season's end it rises or falls to the mean level of its lords.
void RenewWorldLevel(RealmView& season);
// Updates the countries' force and level; call it after cities have changed hands.
void UpdateForces(RealmView& season);

// What a feature does when a season begins, and at its `endTime`. At the end, all rows of the season still
// exist. Then all lords leave the season, and it is deleted.
struct OnSeasonBegin {
    explicit OnSeasonBegin(void (*work)(RealmView& season));
};
struct OnSeasonEnd {
    explicit OnSeasonEnd(void (*work)(RealmView& season));
};
// Runs after a lord has joined a season, or before a lord leaves it, also at the season's end.
struct OnJoinWar {
    explicit OnJoinWar(void (*work)(Lord& lord));
};
struct OnLeaveWar {
    explicit OnLeaveWar(void (*work)(Lord& lord));
};

// The lords who fight in the season, without those who only look at its countries.
std::vector<Lord*> LordsOf(RealmView& season);
record::warjoiner& Joiner(Lord& lord);  // throws outside the war
record::warcountry& Country(Lord& lord);  // the lord's own
config::season Campaign(RealmView& world);
config::wartitle WarTitle(RealmView& world, int64_t title);  // null above the highest title

}  // namespace dev
