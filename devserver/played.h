// What lords without a player do. Each asks the server as a client would; a refusal is no matter.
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

script::Table PeopleTable(const char* name);  // of people.lua

bool IsCompatriot(Lord& lord, Lord& other);
bool IsAlly(Lord& lord, Lord& other);

// What fits an occasion, of the texts in people.lua, as markup. Nobody repeats what was said just now.
std::string Line(Lord& lord, const char* occasion, const std::vector<Filled>& places = {});

// A fight that he has begun: his teams step up, then it is fought from the first round to the last. False: refused, or not won.
bool StepUp(Lord& lord, const std::vector<int64_t>& teams);
bool FightOut(Lord& lord);

constexpr int64_t SoldiersAStack(int64_t lordLevel) { return 8 * lordLevel; }

void WageWar(Lord& lord);      // trains, marches, raids, helps his allies, conquers his lands
void GoOnWithWar(Lord& lord);  // on an evening that players miss: trains, and may march
void ServeCountry(Lord& lord);  // rises in title, fights for the throne, gives posts, takes jewels
void ShareWealth(Lord& lord);  // packets, loans, the market, works and help with them

// False: there was nothing to say.
bool AnswerLetter(Lord& lord);  // each once; it is thrown away then
bool Talk(Lord& lord);          // in chats and guestbooks

}  // namespace dev
