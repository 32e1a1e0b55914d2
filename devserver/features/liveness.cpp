// Chests of the activity score and the country's daily bonus.
#include "devserver/economy.h"
#include "native/msgtag.h"
#include "rules/war/livenessmgr.h"

namespace dev {
namespace {

int64_t Earned(const Row& score, int64_t kind) {
    int64_t value = std::max(score.Int("liveValue"), score.Int("guideLiveValue")), earned = 0;
    for (const script::Table& tier : TheLiveness().GetLivenessTmpls())
        if (tier.Int("bonusId") == kind && tier.Int("liveValue") <= value) earned += tier.Int("bonusAmt");
    return earned;
}

const On open{MSG_TAG::Liveness_Open, [](Lord& lord, const TqrNetMsg&) {
                  constexpr int64_t someBattles = 300;
                  World& world = lord;
                  if (!world.One("liveness"))
                      world.Add(
                          "liveness",
                          {{"livPlayerId", lord.playerId()}, {"liveValue", someBattles}, {"worldLv", 1}});
              }};

const On take{MSG_TAG::Liveness_Take, [](Lord& lord, const TqrNetMsg& request) {
                  int64_t kind = request.ReadLLong();
                  World& world = lord;
                  Row& score = world.Must("liveness");
                  Fields key{{"livenessId", score.id()}, {"tmplId", kind}};
                  Row& opened = OneOrNew(world, "livenessBonus", key);
                  int64_t count = opened.Int("takenAmt");
                  Need(Earned(score, kind) - count + opened.Int("leftAmt") > 0, "宝箱数量不足");
                  script::Table tmpl = TheLiveness().GetLiveBonusTmpls(kind);
                  int64_t dropId = tmpl["dropId"].AsFunction()(score.Int("worldLv")).Int();
                  DropList drops = ReadDrops(TheLiveness().GetLiveBonusDropList(dropId).Sub("dropList"));
                  int64_t multiple =
                      count % 3 == 1 ? 2 : 1;  // every third chest, from the second on, is lucky
                  for (Drop& drop : drops) drop.amount *= static_cast<double>(multiple);
                  opened.Add("takenAmt", 1);
                  Give(lord, drops);
                  TqrNetMsg content(MSG_TAG::Remote_DropInfo);
                  int64_t remote = score.id() * 1000 + kind * 100 + count;
                  content.Write(remote).Write(static_cast<int64_t>(drops.size()));
                  for (const Drop& drop : drops)
                      content.Write(drop.type).Write(drop.param).Write(drop.amount);
                  lord.Send(content);
                  lord.Reply(request, "", remote, multiple);
              }};

const On bonus{
    MSG_TAG::War_ForceBonusTake, [](Lord& lord, const TqrNetMsg& request) {
        Row& member = lord.Must("warjoiner", {{"warPlayerId", lord.playerId()}});
        Row& country = lord.Must("warcountry", {{"countryId", member.Int("countryId")}});
        if (country.Int("bonusForceRefreshTime") < TheLiveness().GetForceBonusTime()) {
            country.Set("bonusForceRefreshTime", lord.Now());
            country.Set("bonusForce", country.Int("force"));
        } else {
            Need(member.Int("bonusForceTakedTime") < country.Int("bonusForceRefreshTime"), "奖励已领取");
        }
        member.Set("bonusForceTakedTime", lord.Now());
        script::Table tier = TheLiveness().GetForceBonusDropTmpl(country.Int("bonusForce"));
        Give(lord, ReadDrops(tier.Sub("dropList")));
        lord.Reply(request, "");
    }};

}  // namespace
}  // namespace dev
