// Actions of the lords that the server plays. They send requests like a client; refusals are ignored.
#pragma once
#include "devserver/markup.h"
#include "devserver/server.h"

namespace dev {

template <class... T>
bool SendRequest(Lord& lord, int tag, const T&... values) {
    TqrNetMsg request(tag);
    (request.Write(values), ...);
    return Server::SendRequest(lord, request).empty();
}
inline bool SendRequest(Lord& lord, const TqrNetMsg& request) {
    return Server::SendRequest(lord, request).empty();
}

script::Table PeopleTable(const char* name);  // a table of people.lua

bool IsCompatriot(Lord& lord, Lord& other);
bool IsAlly(Lord& lord, Lord& other);

// A random line from people.lua for the occasion, as markup. Lines that were said recently are skipped.
std::string RandomLine(Lord& lord, const char* occasion, const std::vector<PlaceholderValue>& places = {});

// Both functions continue a fight that the lord has begun. SendTeams() chooses the teams, and returns false
// if the server refuses them. FightAllRounds() fights all rounds, and returns true after a victory.
bool SendTeams(Lord& lord, const std::vector<int64_t>& teams);
bool FightAllRounds(Lord& lord);

constexpr int64_t SoldiersPerStack(int64_t lordLevel) { return 8 * lordLevel; }

void WageWar(Lord& lord);  // trains, marches, raids, helps allies, conquers places on the lord's own lands
void TrainAndMarch(Lord& lord);  // on an evening when no player is online: trains, and sometimes marches
void ServeCountry(Lord& lord);  // rises in title, claims the throne, appoints officials, collects jewels
// Gives and takes red packets and loans, buys in the shop, builds and helps others to build.
void ShareWealth(Lord& lord);

// Both return false if there was nothing to say.
bool AnswerLetter(Lord& lord);  // answers a letter and deletes it
bool Talk(Lord& lord);  // writes in a chat or a guestbook

}  // namespace dev
