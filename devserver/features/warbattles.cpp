// What players ask for at battles of the country war.
#include "devserver/economy.h"
#include "devserver/features/citybattle.h"
#include "native/msgtag.h"

namespace dev {
namespace {

// An army that stands in a city of others attacks it.
const OnChange attack{[](Lord& lord) {
    World& world = lord;
    Row* joiner = world.One("warjoiner", {{"warPlayerId", lord.playerId()}});
    if (!joiner) return;
    for (const char* tag : {"wararmy", "warguidearmy"})
        for (Row* army :
             world.All(tag, {{"armyPlayerId", lord.playerId()}, {"moveEndTime", 0}, {"status", 0}})) {
            Row* city = world.One("warcity", {{"cityId", army->Int("cityId")}});
            if (city && city->Int("countryId") != joiner->Int("countryId")) JoinBattle(lord, *army);
        }
}};

// The client forgets a city's battle before it watches it.
void Enter(Lord& lord, const TqrNetMsg& request) {
    ResendBattle(lord, request.ReadLLong());
    lord.Reply(request, "");
}
const On enter{MSG_TAG::War_CityBattleEnter, Enter};
const On enterLesson{MSG_TAG::War_Guide_CityBattleEnter, Enter};
const On leave{MSG_TAG::War_CityBattleLeave,
               [](Lord& lord, const TqrNetMsg& request) { lord.Reply(request, ""); }};

const On seeScreen{MSG_TAG::War_SeeScreen, [](Lord& lord, const TqrNetMsg& request) {
                       const int64_t screen = request.ReadLLong(), known = request.ReadLLong();
                       TqrNetMsg push(MSG_TAG::War_SeeScreen);
                       lord.Send(push.Write(screen).Write(known + 1));
                   }};

const On automate{MSG_TAG::War_ReqAutoBattle, [](Lord& lord, const TqrNetMsg& request) {
                      World& world = lord;
                      request.ReadLLong();  // the player is who is logged in
                      Row& battle = world.Must("warcitygatebattle", {{"cityId", request.ReadLLong()}});
                      const Fields own{{"battleId", battle.id()}, {"joinPlayerId", lord.playerId()}};
                      Row& choice = OneOrNew(world, "warcityIsAuto", own);
                      choice.Set("isAuto", 1 - choice.Int("isAuto"));
                      lord.Reply(request, "");
                  }};

const On joinLine{MSG_TAG::War_ReqInBattleList, [](Lord& lord, const TqrNetMsg& request) {
                      request.ReadLLong();
                      request.ReadLLong();
                      Row& army = lord.Must(
                          "wararmy", {{"dataId", request.ReadLLong()}, {"armyPlayerId", lord.playerId()}});
                      Need(army.Int("gateColdTime") <= lord.Now(), "冷却中");
                      army.Set("isInQueue", 1);
                      army.Set("gateColdTime", lord.Now() + 30);
                      lord.Reply(request, "");
                  }};

// The fight is over at once; everybody else sees it a little later.
const On assassinate{
    MSG_TAG::War_Assasin, [](Lord& lord, const TqrNetMsg& request) {
        World& world = lord;
        request.ReadLLong();
        const int64_t team = request.ReadLLong();
        Row* assassin = world.One("warbattleteam", {{"armyPlayerId", lord.playerId()}, {"teamId", team}});
        Row* gate =
            assassin ? world.One("warcitygatebattle", {{"cityId", assassin->Int("cityId")}}) : nullptr;
        Row* guard =
            gate ? world.One("warbattleteam", {{"cityId", gate->Int("cityId")}, {"isDefence", 1}}) : nullptr;
        Need(guard, "已不在城门战，不能进行刺杀");
        const std::string record = FightRecord(world, *assassin, *guard);
        gate->Set("atkDataId", assassin->id());
        lord.Reply(request, "", 0, 1, record);
        lord.After(8,
                      [&lord, id = assassin->id(), city = gate->Int("cityId"), won = Decide(record).won] {
                          constexpr int64_t loss = 200, devotion = 15;
                          if (Row* battle = lord.One("warcitygatebattle", {{"cityId", city}}))
                              battle->Set("atkDataId", 0);
                          Row& wall = lord.Must("warcity", {{"cityId", city}});
                          if (won) wall.Set("durable", std::max<int64_t>(0, wall.Int("durable") - loss));
                          TqrNetMsg push(MSG_TAG::War_PushBattleResult);
                          lord.Send(push.Write(0).Write(id).Write(won ? 1 : 2).Write(won ? devotion : 0));
                      });
    }};

// 1: the present fight is shown again from its beginning; 0: the player has seen enough.
void Watch(Lord& lord, const TqrNetMsg& request) {
    World& world = lord;
    if (request.ReadLLong() == 1) {
        for (Row* battle : world.All("warcitybattle")) {
            Row *attacker = world.Find("warbattleteam", battle->Int("atkQueue1")),
                *defender = world.Find("warbattleteam", battle->Int("defQueue1"));
            if (attacker && defender)
                PushFight(lord, battle->id(), battle->Int("cityId"), *attacker, *defender,
                          FightRecord(world, *attacker, *defender));
        }
    }
    lord.Reply(request, "");
}
const On watch{MSG_TAG::War_CityBattleWatchCombat, Watch};
const On watchLesson{MSG_TAG::War_Guide_CityBattleWatchCombat, Watch};

}  // namespace
}  // namespace dev
