// The abyss: winning a layer opens the next one.
#include "config/arena.h"
#include "devserver/features/combat.h"
#include "devserver/server.h"
#include "devserver/features/mail.h"
#include "devserver/features/warseason.h"
#include "battle/combatenum.h"
#include "message/modes.h"
#include "record/modes.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/abyssmgr.h"

namespace dev {
namespace {

constexpr int64_t whole = 1000;  // "rwdRatio" is in thousandths of the tier's reward

// Opens the tier's next layer after a victory, and returns the reward. `isInTime` is true if the
// war level of the lord's season is that of the tier. This doubles the layer's reward, and the
// tier's reward is paid in full.
DropList WinLayer(Lord& lord, int64_t tier, bool isInTime) {
    auto* progress = lord.FindOne<record::abyss>({.tmplId = tier});
    if (!progress) progress = &lord.Add<record::abyss>({.tmplId = tier, .layer = 1});
    const auto layers = Abyss().getLayerTmpl(tier);
    const config::abysslayer layer = layers.Sub(progress->layer());
    const bool isLast = progress->layer() == layers.Length();
    progress->Set({.layer = isLast ? 0 : progress->layer() + 1});
    if (isLast)
        progress->Set({.rwdRatio = whole - (isInTime ? 0 : LogicGlobalDef.Int("Abyss_NotQuickPassReduce"))});
    DropList drops = ReadDrops(layer.dropList());
    if (isInTime) std::ranges::copy(ReadDrops(layer.quickDropList()), std::back_inserter(drops));
    return drops;
}

const OnRequest fight{[](Lord& lord, const request::Abyss_Fight& request) {
    const int64_t tier = request.tier;
    Require(Abyss().IsOpening(), "领主等级不足");
    Require(Abyss().getTmpl(tier) && !Abyss().isLocked(tier).locked, "开启条件不足");
    Require(!Abyss().GetTier(tier).IsCleared(), "已经通关");
    const config::abysslayer layer = Abyss().getLayerTmpl(tier).Sub(Abyss().GetTier(tier).CurrentLayer());
    Fight battle = FightAgainstGuards(layer, layer.monsterId());
    battle.source = static_cast<int>(battle::RULES::ALLWIN) * 256 +
                    static_cast<int>(LogicGlobalDef.Int("CombatSource_Abyss"));
    battle.map = static_cast<int>(layer.fieldId());
    battle.place = "深渊";
    battle.seconds = layer.maxTime();
    // `isInTime` is decided when the fight begins, since the season may end before the lord has won.
    const bool isInTime = Abyss().isLocked(tier).warLevel == Abyss().getTmpl(tier).warLevel();
    battle.won = [tier, isInTime](Lord& winner) { return WinLayer(winner, tier, isInTime); };
    return reply::Abyss_Fight{.seed = StartLentFight(lord, battle, LendSoldiers(lord, request.teamIds))};
}};

DropList Reward(record::abyss& progress) {
    DropList drops = ReadDrops(Abyss().getTmpl(progress.tmplId()).dropList());
    for (Drop& drop : drops)
        drop.amount = std::floor(drop.amount * static_cast<double>(progress.rwdRatio()) / double{whole});
    progress.Set({.rwdRatio = 0});
    return drops;
}

const OnRequest take{[](Lord& lord, const request::Abyss_TakeReward& request) {
    auto* progress = lord.FindOne<record::abyss>({.tmplId = request.tier});
    Require(progress && progress->rwdRatio() > 0, "没有可以领取的奖励");
    Give(lord, Reward(*progress));
}};

// Sends unclaimed rewards by mail when the lord leaves the war, in the amount that was shown.
const OnLeaveWar send{[](Lord& lord) {
    for (auto* progress : lord.All<record::abyss>())
        if (progress->rwdRatio() > 0)
            Send(lord, {.name = "深渊奖励",
                        .text = "您通关了深渊，这是您还没有领取的奖励。",
                        .gifts = Reward(*progress)});
}};

}  // namespace
}  // namespace dev
