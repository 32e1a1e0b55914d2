// What the player takes and sees on the war map.
#include "devserver/features/warseason.h"
#include "native/msgtag.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

namespace dev {
namespace {

const On seeBarrierFall{MSG_TAG::War_PathBreakOpenAnima, [](Session& session, const TqrNetMsg& request) {
                            if (Row* barrier = session.world().Find("warpathbreak", request.ReadLLong()))
                                barrier->Set("newOpen", 0);
                        }};

const On takeJewel{MSG_TAG::War_CityJewelTaken, [](Session& session, const TqrNetMsg& request) {
                       Row* jewel = session.world().Find("cityjewel", request.ReadLLong());
                       Need(jewel && jewel->Int("leftTakeTimes") > 0, "已经领取奖励");
                       jewel->Add("leftTakeTimes", -1);
                       const DropList drops =
                           ReadDrops(War().GetWarJewelTmpl(jewel->Int("tmplId")).Sub("dropList"));
                       Give(session, drops);
                       TqrNetMsg reply(request.ReadType());
                       reply.Write("");
                       reply.Write(static_cast<int64_t>(drops.size()));
                       for (const Drop& drop : drops) {
                           reply.Write(drop.type);
                           reply.Write(drop.param);
                           reply.Write(static_cast<int64_t>(drop.amount));
                       }
                       session.Send(reply);
                   }};

// ---- fiefs and public buildings

const On becomeLord{
    MSG_TAG::War_BeCityPower, [](Session& session, const TqrNetMsg& request) {
        request.ReadLLong();
        World& world = session.world();
        const int64_t city = request.ReadLLong();
        Need(!world.One("warplyPowerCity", {{"cityId", city}}), "已经拥有该城封地");
        world.Add("warplyPowerCity", {{"cityId", city}});
        for (const script::Table& row : War().GetWarCityBuildingTmpls(city, WarTables::Buildings::Private))
            world.Add("warPrivateBuild", {{"warcityId", city},
                                          {"tmplId", row.Int("tmplid")},
                                          {"level", 1},
                                          {"rewardFreshTime", session.Now()}});
        session.Reply(request, "", int64_t(0));
    }};

const On giveUp{MSG_TAG::War_GiveupCityPower, [](Session& session, const TqrNetMsg& request) {
                    World& world = session.world();
                    const int64_t city = request.ReadLLong();
                    world.Delete(world.Must("warplyPowerCity", {{"cityId", city}}));
                    for (Row* building : world.All("warPrivateBuild", {{"warcityId", city}}))
                        world.Delete(*building);
                }};

const On build{
    MSG_TAG::War_UpgradeCityBuilding, [](Session& session, const TqrNetMsg& request) {
        request.ReadLLong();
        World& world = session.world();
        const int64_t city = request.ReadLLong(), tmplId = request.ReadLLong();
        const script::Table levels = War().GetWarCityBuildingUpgradeTmpl(tmplId, city);
        if (Row* own = world.One("warPrivateBuild", {{"tmplId", tmplId}})) {
            Pay(session, {{DROP_TYPE::Currency, CURRENCY_TYPE::Silver,
                           levels.Sub(own->Int("level")).Number("costVal")}});
            own->Add("level", 1);
        } else {
            Pay(session, {{DROP_TYPE::Currency, CURRENCY_TYPE::Silver,
                           LogicGlobalDef.Number("War_Upgradebuild_CostSilver")}});
            Row* known = world.One("warPublicBuild", {{"tmplId", tmplId}});
            Row& building = known ? *known : world.Add("warPublicBuild", {{"tmplId", tmplId}, {"level", 1}});
            building.Add("exp", LogicGlobalDef.Int("War_Upgradebuild_AddExp"));
            Joiner(session).Set("buildColdTime",
                                std::max(Joiner(session).Int("buildColdTime"), session.Now()) + 600);
        }
        session.Reply(request, "");
    }};

const On clearRest{
    MSG_TAG::War_ClearBuildCd, [](Session& session, const TqrNetMsg& request) {
        const double left =
            static_cast<double>(std::max<int64_t>(0, Joiner(session).Int("buildColdTime") - session.Now()));
        PayGold(session, static_cast<int64_t>(
                             std::ceil(left / LogicGlobalDef.Number("War_Upgradebuild_ClearColdtime"))));
        Joiner(session).Set("buildColdTime", 0);
        session.Reply(request, "");
    }};

const On collect{
    MSG_TAG::War_TakeCityReward, [](Session& session, const TqrNetMsg& request) {
        for (Row* building : session.world().All("warPrivateBuild")) {
            const script::Table row =
                War().GetWarCityBuildingUpgradeTmpl(building->Int("tmplId")).Sub(building->Int("level"));
            const int64_t time = row.Int("buildTime"),
                          periods = time ? (session.Now() - building->Int("rewardFreshTime")) / time : 0;
            if (periods == 0) continue;
            building->Add("rewardFreshTime", periods * time);
            Give(session, {{DROP_TYPE::Currency, row.Int("cyType"),
                            row.Number("buildAmt") * static_cast<double>(periods)}});
        }
        session.Reply(request, "");
    }};

const On prepareRaid{MSG_TAG::Raid_PrepareDispatch,
                     [](Session& session, const TqrNetMsg& request) { session.Reply(request, ""); }};

}  // namespace
}  // namespace dev
