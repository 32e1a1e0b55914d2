// Seasons of the war, and what its requests look up of a lord in his.
//
// A season is one `warCamId`, the room in which its rows stand. It begins when somebody needs it; lords join
// while it is young.
#pragma once
#include "devserver/economy.h"

namespace dev {

World SeasonOf(Realm& realm, int64_t season);  // as everybody in it sees it
std::vector<int64_t> Seasons(Realm& realm);    // those that run, the oldest first

int64_t OpenSeason(Realm& realm, int64_t warLevel);  // the youngest that still takes lords in, else a new one
void ShowSeason(Lord& lord, int64_t season);         // he sees it, and joins no other
Row& Profile(Lord& lord);                   // "dsplayerinfo": what a lord is to other servers
bool IsNewToWar(Lord& lord);                // he chooses his country
void JoinWar(Lord& lord, int64_t country);  // of the season that he was shown, with all his teams; 0: any
void LeaveWar(Lord& lord);                  // for whatever reason; his teams come home

// That of its garrisons: on the first day a third of the highest level that lords bring from the war level below, so that the weaker ones find a city to take
// and the stronger ones a fight; with its end the mean level of the season's lords.
void RenewWorldLevel(World& season);
void CountForces(World& season);  // of its countries, and the levels that follow: once cities have changed hands

// What a feature does when a season begins, and at its `endTime`, while all its rows are still there. After
// the latter all lords leave it and it is gone.
struct SeasonBegins {
    explicit SeasonBegins(void (*work)(World& season));
};
struct SeasonEnds {
    explicit SeasonEnds(void (*work)(World& season));
};
// When a lord has come into a season; before he leaves it, also at its end.
struct JoinsWar {
    explicit JoinsWar(void (*work)(Lord& lord));
};
struct LeavesWar {
    explicit LeavesWar(void (*work)(Lord& lord));
};

std::vector<Lord*> LordsOf(World& season);  // who fight in it; others may look at its countries
Row& Joiner(Lord& lord);  // throws beside the war
Row& Country(Lord& lord);  // of the player
script::Table Campaign(World& world);
script::Table WarTitle(World& world, int64_t title);  // none above the highest

}  // namespace dev
