// Actions of the lords that the server plays. They send requests like a client; refusals are ignored.
#pragma once
#include "devserver/markup.h"
#include "devserver/server.h"

namespace dev {

template <class... T>
bool Ask(Lord& lord, int tag, const T&... values) {
    TqrNetMsg request(tag);
    (request.Write(values), ...);
    return Server::Ask(lord, request).empty();
}

script::Table PeopleTable(const char* name);  // a table of people.lua

bool IsCompatriot(Lord& lord, Lord& other);
bool IsAlly(Lord& lord, Lord& other);

// A random line from people.lua for the occasion, as markup. Lines that were said recently are skipped.
std::string Line(Lord& lord, const char* occasion, const std::vector<Filled>& places = {});

// A fight that the lord has begun: StepUp sends the chosen teams, FightOut fights all rounds. They return false if refused or not won.
bool StepUp(Lord& lord, const std::vector<int64_t>& teams);
bool FightOut(Lord& lord);

constexpr int64_t SoldiersAStack(int64_t lordLevel) { return 8 * lordLevel; }

void WageWar(Lord& lord);  // trains, marches, raids, helps allies, conquers places on the lord's own lands
void GoOnWithWar(Lord& lord);  // on an evening when no player is online: trains, and sometimes marches
void ServeCountry(Lord& lord);  // rises in title, claims the throne, appoints officials, collects jewels
void ShareWealth(Lord& lord);  // red packets, loans, the shop, construction and help with it

// Both return false if there was nothing to say.
bool AnswerLetter(Lord& lord);  // answers a letter and deletes it
bool Talk(Lord& lord);          // in chats and guestbooks

}  // namespace dev
