#include "devserver/features/combat.h"

#include "devserver/economy.h"
#include "native/msgtag.h"

namespace dev {

namespace {
std::map<int64_t, std::function<void(Lord&)>> afterWin;  // by player, of the fight under way
std::map<int64_t, std::function<DropList(Lord&, bool)>> modeFights;
}  // namespace

void ExpectFight(Lord& lord, std::function<DropList(Lord&, bool)> ended) {
    modeFights[lord.playerId()] = std::move(ended);
}

int64_t NewSeed(const Lord& lord) { return lord.Now() % 1000000007 + 1; }

void StartFight(Lord& lord, const Fight& fight) {
    modeFights.erase(lord.playerId());
    afterWin[lord.playerId()] = fight.won;
    TqrNetMsg push(MSG_TAG::Combat_Start);
    push.Write(fight.source).Write(0).Write(fight.map).Write(fight.seconds).Write(fight.monsterLevel);
    push.Write(static_cast<int64_t>(fight.teams.size()));
    for (int64_t team : fight.teams) push.Write(team);
    push.Write(fight.seed ? fight.seed : NewSeed(lord)).Write(0);
    lord.Send(push);
}

namespace {

constexpr int won = 1;

const On teams{MSG_TAG::Combat_TeamInfo, [](Lord& lord, const TqrNetMsg& request) {
                   int64_t count = request.ReadLLong();
                   Need(count > 0, "请选择部队");
                   lord.Reply(request, "");
               }};

const On round{MSG_TAG::Combat_RoundStart, [](Lord&, const TqrNetMsg&) {}};

// Fallen soldiers leave their slots.
void TakeLosses(World& world, const TqrNetMsg& request) {
    const int64_t team = request.ReadLLong();
    for (int stacks = request.ReadCount(); stacks > 0; --stacks) {
        const int64_t tmplId = request.ReadLLong(), lost = request.ReadLLong();
        request.ReadLLong();
        Row* slot = world.One("teamsoldier", {{"teamId", team}, {"tmplId", tmplId}});
        if (slot && lost > 0) slot->Set("amount", std::max<int64_t>(0, slot->Int("amount") - lost));
    }
}

void TellEnd(Lord& lord, int teams, int experience, const DropList& drops) {
    Give(lord, drops);
    TqrNetMsg push(MSG_TAG::Combat_End);
    push.Write(0).Write(teams);
    for (int i = 0; i < teams; ++i) push.Write(experience);
    push.Write(0).Write(static_cast<int64_t>(drops.size()));
    for (const auto& drop : drops) push.Write(drop.type).Write(drop.param).Write(drop.amount);
    lord.Send(push);
}

const On end{MSG_TAG::Combat_End, [](Lord& lord, const TqrNetMsg& request) {
                 request.ReadLLong();
                 const int64_t result = request.ReadLLong();
                 if (result == 0) return;  // it is fought again
                 if (const auto mode = std::exchange(modeFights[lord.playerId()], nullptr))
                     return TellEnd(lord, 0, 0, mode(lord, result == won));
                 const int count = request.ReadCount();
                 for (int i = 0; i < count; ++i) TakeLosses(lord, request);
                 const DropList drops = result == won ? DropList{{DROP_TYPE::Currency, 2, 500}} : DropList();
                 const auto then = std::exchange(afterWin[lord.playerId()], nullptr);
                 if (result == won && then) then(lord);
                 TellEnd(lord, count, result == won ? 20 : 5, drops);
             }};

}  // namespace
}  // namespace dev
