// The exchange shop, war teams, and the season's rankings, tasks, treasure and promotion.
#include "devserver/features/warseason.h"
#include "native/msgtag.h"
#include "rules/economy/shopmgr.h"
#include "rules/tables/config.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

// ---- the exchange shop

const On buy{
    MSG_TAG::WarShop_Buy, [](Session& session, const TqrNetMsg& request) {
        World& world = session.world();
        Row &goods = world.Must("warshopitem", {{"dataId", request.ReadLLong()}}),
            &shop = world.Must("warshop");
        constexpr int64_t heat = 300;
        Need(shop.Int("buyCdTime") - session.Now() <= LogicGlobalDef.Int("WarShop_CdTimeLimit"),
             "商店冷却中");
        int64_t bought = session.IsToday(shop.Int("refreshTime")) ? shop.Int("buyAmount") : 0;
        double factor = 1, from = -1;
        for (const script::Entry& tier : LogicGlobalDef.List("WarShop_SellExpensive").Entries())
            if (tier.key.Int() <= bought && tier.key.Number() > from)
                from = tier.key.Number(), factor = tier.value.Number();
        script::Table tmpl = Shops().GetShopItemTmplate(goods.Int("tmplId")), cost = tmpl.Sub("cost").Sub(1);
        Pay(session, {{DROP_TYPE::Currency, cost.Int("cyType"), cost.Number("cyValue") * factor}});
        Give(session, {{tmpl.Int("dropType"), tmpl.Int("dropParam"), tmpl.Number("dropAmount")}});
        shop.Set("buyAmount", bought + 1);
        shop.Set("refreshTime", session.Now());
        shop.Set("buyCdTime", std::max(shop.Int("buyCdTime"), session.Now()) + heat);
        shop.Set("specialCount", (shop.Int("specialCount") + 1) % LogicGlobalDef.Int("WarShop_CriticalMax"));
        session.Reply(request, "");
    }};

const On cool{MSG_TAG::WarShop_CdClear, [](Session& session, const TqrNetMsg& request) {
                  Row& shop = session.world().Must("warshop");
                  int64_t left = std::max<int64_t>(0, shop.Int("buyCdTime") - session.Now()),
                          step = LogicGlobalDef.Int("WarShop_ClearCdCost");
                  PayGold(session, (left + step - 1) / step);
                  shop.Set("buyCdTime", 0);
                  session.Reply(request, "");
              }};

// ---- war teams: two others wait for a comrade

Row& Profile(Session& session) {
    return session.world().Must("dsplayerinfo", {{"infoPlayerId", session.playerId()}});
}

Row& AddMember(Session& session, int64_t player, const std::string& name, int64_t lastOnline) {
    return session.world().Add("warcamunionplayer", {{"warPlayerId", player},
                                                     {"name", name},
                                                     {"fightPower", 12000},
                                                     {"warLevel", Profile(session).Int("warLevel")},
                                                     {"warLevelScore", Profile(session).Int("warLevelScore")},
                                                     {"lastOnlineTime", lastOnline}});
}

const On found{MSG_TAG::WarCamUnion_Create, [](Session& session, const TqrNetMsg& request) {
                   Need(Profile(session).Int("warCamUnionId") == 0, "已经加入战队");
                   std::string name = request.ReadString();
                   Need(!name.empty(), "名称为空，请重新起名");
                   PayGold(session, LogicGlobalDef.Int("WarCamUnion_CreateGold"));
                   Row& self =
                       AddMember(session, session.playerId(), session.world().Must("player").Text("name"), 0);
                   Row& team = session.world().Add(
                       "warcamunion",
                       {{"name", name}, {"leadUnionPlayerId", self.id()}, {"lastApplyTime", session.Now()}});
                   Profile(session).Set("warCamUnionId", team.id());
                   session.Reply(request, "");
               }};

const On teams{MSG_TAG::WarCamUnion_ReqUnion, [](Session& session, const TqrNetMsg& request) {
                   session.Reply(request, "", int64_t{2}, int64_t{1}, "铁壁战队", "老将军", int64_t{25},
                                 int64_t{1}, int64_t{0}, int64_t{2}, "疾风战队", "游侠", int64_t{18},
                                 int64_t{1}, int64_t{1});
               }};

const On apply{MSG_TAG::WarCamUnion_Apply,
               [](Session& session, const TqrNetMsg& request) { session.Reply(request, ""); }};

const On applicants{MSG_TAG::WarCamUnion_ReqApply, [](Session& session, const TqrNetMsg& request) {
                        if (Row* team = session.world().One("warcamunion"))
                            team->Set("lastReadApplyTime", session.Now());
                        session.Reply(request, "", int64_t{1}, int64_t{77}, "游侠", int64_t{18},
                                      int64_t{9000});
                    }};

const On accept{MSG_TAG::WarCamUnion_Join, [](Session& session, const TqrNetMsg& request) {
                    constexpr size_t most = 2;
                    Need(session.world().All("warcamunionplayer").size() < most, "战队人数已满");
                    AddMember(session, request.ReadLLong(), "游侠", session.Now() - 5400);
                    session.Reply(request, "");
                }};

const On quit{MSG_TAG::WarCamUnion_Quit, [](Session& session, const TqrNetMsg& request) {
                  World& world = session.world();
                  Row& member = world.Must("warcamunionplayer", {{"dataId", request.ReadLLong()}});
                  bool isSelf = member.Int("warPlayerId") == session.playerId();
                  world.Delete(member);
                  if (isSelf) {
                      Profile(session).Set("warCamUnionId", 0);
                      for (const char* tag : {"warcamunion", "warcamunionplayer"})
                          for (Row* row : world.All(tag)) world.Delete(*row);
                  }
                  session.Reply(request, "");
              }};

// ---- the season

const On seasonRanking{MSG_TAG::War_ReqTotalDevoteRank, [](Session& session, const TqrNetMsg& request) {
                           Row& joiner = Joiner(session);
                           session.Reply(request, "", int64_t{2}, int64_t{77}, "游侠", int64_t{18},
                                         int64_t{88000}, session.playerId(),
                                         session.world().Must("player").Text("name"),
                                         session.world().Must("player").Int("level"),
                                         joiner.Int("devote") + joiner.Int("totalDevote"));
                       }};

const On dayRanking{MSG_TAG::War_ReqDevoteRank, [](Session& session, const TqrNetMsg& request) {
                        session.Reply(request, "", int64_t{2}, int64_t{77}, "游侠", int64_t{18},
                                      int64_t{3200}, int64_t{2}, int64_t{514}, int64_t{2}, int64_t{451},
                                      int64_t{0}, int64_t{78}, "老将军", int64_t{25}, int64_t{2100},
                                      int64_t{1}, int64_t{311}, int64_t{1});
                    }};

const On taskReward{
    MSG_TAG::War_WarTaskTakeReward, [](Session& session, const TqrNetMsg& request) {
        World& world = session.world();
        int64_t id = request.ReadLLong();
        script::Table tmpl = Config("war/wartask", id);
        Row* task = world.One("warPlyTask", {{"tmplId", id}});
        if (!task)
            task = &world.Must("warCountryTask", {{"tmplId", id}, {"warcountryId", Country(session).id()}});
        Need(task->Int("value") >= tmpl.Int("parama"), "任务未完成");
        Need(Joiner(session).Int("workId") >= tmpl.Int("workerlimit"), "爵位不足");
        Need(!world.One("warTaskGetReward", {{"tmplId", id}}), "奖励已领取");
        world.Add("warTaskGetReward", {{"tmplId", id}});
        int64_t level = Campaign(world).Int("warLevel");
        script::Table drops, rows = Config("war/wartaskdrop", tmpl.Int("dropid"));
        for (const script::Entry& row : rows.Entries())
            if (row.value.AsTable().Int("warLevel") <= level) drops = row.value.AsTable();
        if (drops) Give(session, ReadDrops(drops.Sub("dropList")));
        session.Reply(request, "");
    }};

DropList TakeAll(World& world, const char* tag, int64_t treasure, const std::set<int64_t>& only = {}) {
    DropList drops;
    for (Row* item : world.All(tag, {{"wartreasureId", treasure}}))
        if (only.empty() || only.contains(item->id()))
            drops.emplace_back(item->Int("dropType"), item->Int("dropParam"), item->Number("dropValue"));
    return drops;
}

const On openBox{MSG_TAG::War_WarTreasure_GetTreasure, [](Session& session, const TqrNetMsg& request) {
                     World& world = session.world();
                     Row& treasure = world.Must("wartreasure", {{"warPlayerId", session.playerId()}});
                     bool big = request.ReadLLong() == 1;
                     Need(treasure.Int(big ? "bigHasGet" : "smallIsGet") == 0, "已经领取奖励");
                     Give(session, TakeAll(world, big ? "bigTreasure" : "smallTreasure", treasure.id()));
                     int64_t boxes = Config("war/wartreasure/wartreasureconfig").Sub(1).Int("maxgetbox");
                     if (big)
                         treasure.Set("bigHasGet", 1);
                     else if (treasure.Int("smallNum") + 1 < boxes)
                         treasure.Add("smallNum", 1);
                     else
                         treasure.Set("smallIsGet", 1);
                     session.Reply(request, "");
                 }};

const On wish{MSG_TAG::War_WarTreasure_Wish, [](Session& session, const TqrNetMsg& request) {
                  Row& treasure = session.world().Must("wartreasure", {{"warPlayerId", session.playerId()}});
                  Need(treasure.Int("hasWish") == 0, "今天已经许愿");
                  std::set<int64_t> chosen;
                  for (int64_t count = request.ReadLLong(); count > 0; --count)
                      chosen.insert(request.ReadLLong());
                  Need(chosen.size() == 4, "您需要选择4个奖励");
                  Give(session, TakeAll(session.world(), "Treasure", treasure.id(), chosen));
                  treasure.Set("hasWish", 1);
                  session.Reply(request, "");
              }};

const On renewWishes{MSG_TAG::War_WarTreasure_Refresh, [](Session& session, const TqrNetMsg&) {
                         PayGold(session,
                                 Config("war/wartreasure/wartreasureconfig").Sub(1).Int("refreshgold"));
                         for (Row* item : session.world().All("Treasure"))
                             item->Set("dropValue", item->Int("dropValue") + 1);
                         session.Sync();
                     }};

const On promote{MSG_TAG::WarCam_UpgradeWarLevel, [](Session& session, const TqrNetMsg& request) {
                     Row& profile = Profile(session);
                     script::Table level = Config("war/warcampaignlevel").Sub(profile.Int("warLevel"));
                     Need(session.world().Must("player").Int("level") >= level.Int("playerMaxLevel"),
                          "领主等级不足");
                     profile.Set("warLevelUpReward", profile.Int("warLevel") + 1);
                     session.Reply(request, "");
                 }};

}  // namespace
}  // namespace dev
