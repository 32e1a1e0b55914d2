// What the player takes and sees on the war map.
#include "devserver/features/warseason.h"
#include "native/msgtag.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

namespace dev {
namespace {

const On seeBarrierFall{MSG_TAG::War_PathBreakOpenAnima, [](Lord& lord, const TqrNetMsg& request) {
                            if (Row* barrier = lord.Find("warpathbreak", request.ReadLLong()))
                                barrier->Set("newOpen", 0);
                        }};

const On takeJewel{MSG_TAG::War_CityJewelTaken, [](Lord& lord, const TqrNetMsg& request) {
                       Row* jewel = lord.Find("cityjewel", request.ReadLLong());
                       Need(jewel && jewel->Int("leftTakeTimes") > 0, "已经领取奖励");
                       jewel->Add("leftTakeTimes", -1);
                       const DropList drops =
                           ReadDrops(War().GetWarJewelTmpl(jewel->Int("tmplId")).Sub("dropList"));
                       Give(lord, drops);
                       TqrNetMsg reply(request.ReadType());
                       reply.Write("");
                       reply.Write(static_cast<int64_t>(drops.size()));
                       for (const Drop& drop : drops) {
                           reply.Write(drop.type);
                           reply.Write(drop.param);
                           reply.Write(static_cast<int64_t>(drop.amount));
                       }
                       lord.Send(reply);
                   }};

// ---- fiefs and public buildings

const On becomeLord{
    MSG_TAG::War_BeCityPower, [](Lord& lord, const TqrNetMsg& request) {
        request.ReadLLong();
        World& world = lord;
        const int64_t city = request.ReadLLong();
        Need(!world.One("warplyPowerCity", {{"cityId", city}}), "已经拥有该城封地");
        world.Add("warplyPowerCity", {{"cityId", city}});
        for (const script::Table& row : War().GetWarCityBuildingTmpls(city, WarTables::Buildings::Private))
            world.Add("warPrivateBuild", {{"warcityId", city},
                                          {"tmplId", row.Int("tmplid")},
                                          {"level", 1},
                                          {"rewardFreshTime", lord.Now()}});
        lord.Reply(request, "", int64_t(0));
    }};

const On giveUp{MSG_TAG::War_GiveupCityPower, [](Lord& lord, const TqrNetMsg& request) {
                    World& world = lord;
                    const int64_t city = request.ReadLLong();
                    world.Delete(world.Must("warplyPowerCity", {{"cityId", city}}));
                    for (Row* building : world.All("warPrivateBuild", {{"warcityId", city}}))
                        world.Delete(*building);
                }};

const On build{
    MSG_TAG::War_UpgradeCityBuilding, [](Lord& lord, const TqrNetMsg& request) {
        request.ReadLLong();
        World& world = lord;
        const int64_t city = request.ReadLLong(), tmplId = request.ReadLLong();
        const script::Table levels = War().GetWarCityBuildingUpgradeTmpl(tmplId, city);
        if (Row* own = world.One("warPrivateBuild", {{"tmplId", tmplId}})) {
            Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Silver,
                           levels.Sub(own->Int("level")).Number("costVal")}});
            own->Add("level", 1);
        } else {
            Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Silver,
                           LogicGlobalDef.Number("War_Upgradebuild_CostSilver")}});
            Row* known = world.One("warPublicBuild", {{"tmplId", tmplId}});
            Row& building = known ? *known : world.Add("warPublicBuild", {{"tmplId", tmplId}, {"level", 1}});
            building.Add("exp", LogicGlobalDef.Int("War_Upgradebuild_AddExp"));
            Joiner(lord).Set("buildColdTime",
                                std::max(Joiner(lord).Int("buildColdTime"), lord.Now()) + 600);
        }
        lord.Reply(request, "");
    }};

const On clearRest{
    MSG_TAG::War_ClearBuildCd, [](Lord& lord, const TqrNetMsg& request) {
        const double left =
            static_cast<double>(std::max<int64_t>(0, Joiner(lord).Int("buildColdTime") - lord.Now()));
        PayGold(lord, static_cast<int64_t>(
                             std::ceil(left / LogicGlobalDef.Number("War_Upgradebuild_ClearColdtime"))));
        Joiner(lord).Set("buildColdTime", 0);
        lord.Reply(request, "");
    }};

const On collect{
    MSG_TAG::War_TakeCityReward, [](Lord& lord, const TqrNetMsg& request) {
        for (Row* building : lord.All("warPrivateBuild")) {
            const script::Table row =
                War().GetWarCityBuildingUpgradeTmpl(building->Int("tmplId")).Sub(building->Int("level"));
            const int64_t time = row.Int("buildTime"),
                          periods = time ? (lord.Now() - building->Int("rewardFreshTime")) / time : 0;
            if (periods == 0) continue;
            building->Add("rewardFreshTime", periods * time);
            Give(lord, {{DROP_TYPE::Currency, row.Int("cyType"),
                            row.Number("buildAmt") * static_cast<double>(periods)}});
        }
        lord.Reply(request, "");
    }};

}  // namespace
}  // namespace dev
