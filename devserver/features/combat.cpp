#include "devserver/features/combat.h"

#include "devserver/economy.h"
#include "devserver/reserve.h"
#include "native/msgtag.h"

namespace dev {

namespace {
std::map<int64_t, std::function<void(Session&)>> afterWin;  // by player, of the fight under way
std::map<int64_t, std::function<DropList(Session&, bool)>> modeFights;
}  // namespace

void ExpectFight(Session& session, std::function<DropList(Session&, bool)> ended) {
    modeFights[session.playerId()] = std::move(ended);
}

int64_t NewSeed(const Session& session) { return session.Now() % 1000000007 + 1; }

void StartFight(Session& session, const Fight& fight) {
    modeFights.erase(session.playerId());
    afterWin[session.playerId()] = fight.won;
    TqrNetMsg push(MSG_TAG::Combat_Start);
    push.Write(fight.source).Write(0).Write(fight.map).Write(fight.seconds).Write(fight.monsterLevel);
    push.Write(static_cast<int64_t>(fight.teams.size()));
    for (int64_t team : fight.teams) push.Write(team);
    push.Write(fight.seed ? fight.seed : NewSeed(session)).Write(0);
    session.Send(push);
}

namespace {

constexpr int won = 1;

const On teams{MSG_TAG::Combat_TeamInfo, [](Session& session, const TqrNetMsg& request) {
                   int64_t count = request.ReadLLong();
                   Need(count > 0, "请选择部队");
                   session.Reply(request, "");
               }};

const On round{MSG_TAG::Combat_RoundStart, [](Session&, const TqrNetMsg&) {}};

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

void TellEnd(Session& session, int teams, int experience, const DropList& drops) {
    Give(session, drops);
    TqrNetMsg push(MSG_TAG::Combat_End);
    push.Write(0).Write(teams);
    for (int i = 0; i < teams; ++i) push.Write(experience);
    push.Write(0).Write(static_cast<int64_t>(drops.size()));
    for (const auto& drop : drops) push.Write(drop.type).Write(drop.param).Write(drop.amount);
    session.Send(push);
}

const On end{MSG_TAG::Combat_End, [](Session& session, const TqrNetMsg& request) {
                 request.ReadLLong();
                 const int64_t result = request.ReadLLong();
                 if (result == 0) return;  // it is fought again
                 if (const auto mode = std::exchange(modeFights[session.playerId()], nullptr))
                     return TellEnd(session, 0, 0, mode(session, result == won));
                 const int count = request.ReadCount();
                 for (int i = 0; i < count; ++i) TakeLosses(session.world(), request);
                 const DropList drops = result == won ? DropList{{DROP_TYPE::Currency, 2, 500}} : DropList();
                 const auto then = std::exchange(afterWin[session.playerId()], nullptr);
                 if (result == won && then) then(session);
                 TellEnd(session, count, result == won ? 20 : 5, drops);
             }};

}  // namespace
}  // namespace dev
