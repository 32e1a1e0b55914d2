// The abyss: a layer that was won opens the next one.
#include "devserver/economy.h"
#include "devserver/features/combat.h"
#include "native/msgtag.h"
#include "battle/combatenum.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/abyssmgr.h"

namespace dev {
namespace {

DropList WinLayer(Lord& lord, int64_t tier) {
    World& world = lord;
    Row* progress = world.One("abyss", {{"tmplId", tier}});
    if (!progress) progress = &world.Add("abyss", {{"tmplId", tier}, {"layer", 1}});
    const script::Table layers = Abyss().getLayerTmpl(tier);
    const int64_t won = progress->Int("layer");
    progress->Set("layer", won < layers.Length() ? won + 1 : 0);
    if (won == layers.Length()) progress->Set("rwdRatio", 1);
    return ReadDrops(layers.Sub(won).Sub("dropList"));
}

const On fight{
    MSG_TAG::Abyss_Fight, [](Lord& lord, const TqrNetMsg& request) {
        const int64_t tier = request.ReadLLong();
        const Row* progress = lord.One("abyss", {{"tmplId", tier}});
        Need(!progress || progress->Int("layer") > 0, "已经通关");
        const script::Table layer = Abyss().getLayerTmpl(tier).Sub(progress ? progress->Int("layer") : 1);
        Fight battle = AgainstGuards(layer, layer.Int("monsterId"));
        battle.source = static_cast<int>(battle::RULES::ALLWIN) * 256 + static_cast<int>(LogicGlobalDef.Int("CombatSource_Abyss"));
        battle.map = static_cast<int>(layer.Int("fieldId"));
        battle.seconds = layer.Number("maxTime");
        battle.won = [tier](Lord& winner) { return WinLayer(winner, tier); };
        lord.Reply(request, "", StartLentFight(lord, battle, LentTeams(lord, request)));
    }};

const On take{MSG_TAG::Abyss_TakeReward, [](Lord& lord, const TqrNetMsg& request) {
                  const int64_t tier = request.ReadLLong();
                  Row& progress = lord.Must("abyss", {{"tmplId", tier}});
                  Need(progress.Int("rwdRatio") != 0, "没有可以领取的奖励");
                  progress.Set("rwdRatio", 0);
                  Give(lord, ReadDrops(Abyss().getTmpl(tier).Sub("dropList")));
                  lord.Reply(request, "");
              }};

}  // namespace
}  // namespace dev
