// War teams, and the season's rankings, tasks, treasure and promotion.
#include "devserver/features/warseason.h"
#include "native/msgtag.h"
#include "rules/tables/config.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

// ---- war teams: two others wait for a comrade

Row& Profile(Lord& lord) {
    return lord.Must("dsplayerinfo", {{"infoPlayerId", lord.playerId()}});
}

Row& AddMember(Lord& lord, int64_t player, const std::string& name, int64_t lastOnline) {
    return lord.Add("warcamunionplayer", {{"warPlayerId", player},
                                                     {"name", name},
                                                     {"fightPower", 12000},
                                                     {"warLevel", Profile(lord).Int("warLevel")},
                                                     {"warLevelScore", Profile(lord).Int("warLevelScore")},
                                                     {"lastOnlineTime", lastOnline}});
}

const On found{MSG_TAG::WarCamUnion_Create, [](Lord& lord, const TqrNetMsg& request) {
                   Need(Profile(lord).Int("warCamUnionId") == 0, "已经加入战队");
                   std::string name = request.ReadString();
                   Need(!name.empty(), "名称为空，请重新起名");
                   PayGold(lord, LogicGlobalDef.Int("WarCamUnion_CreateGold"));
                   Row& self =
                       AddMember(lord, lord.playerId(), lord.Must("player").Text("name"), 0);
                   Row& team = lord.Add(
                       "warcamunion",
                       {{"name", name}, {"leadUnionPlayerId", self.id()}, {"lastApplyTime", lord.Now()}});
                   Profile(lord).Set("warCamUnionId", team.id());
                   lord.Reply(request, "");
               }};

const On teams{MSG_TAG::WarCamUnion_ReqUnion, [](Lord& lord, const TqrNetMsg& request) {
                   lord.Reply(request, "", int64_t{2}, int64_t{1}, "铁壁战队", "老将军", int64_t{25},
                                 int64_t{1}, int64_t{0}, int64_t{2}, "疾风战队", "游侠", int64_t{18},
                                 int64_t{1}, int64_t{1});
               }};

const On apply{MSG_TAG::WarCamUnion_Apply,
               [](Lord& lord, const TqrNetMsg& request) { lord.Reply(request, ""); }};

const On applicants{MSG_TAG::WarCamUnion_ReqApply, [](Lord& lord, const TqrNetMsg& request) {
                        if (Row* team = lord.One("warcamunion"))
                            team->Set("lastReadApplyTime", lord.Now());
                        lord.Reply(request, "", int64_t{1}, int64_t{77}, "游侠", int64_t{18},
                                      int64_t{9000});
                    }};

const On accept{MSG_TAG::WarCamUnion_Join, [](Lord& lord, const TqrNetMsg& request) {
                    constexpr size_t most = 2;
                    Need(lord.All("warcamunionplayer").size() < most, "战队人数已满");
                    AddMember(lord, request.ReadLLong(), "游侠", lord.Now() - 5400);
                    lord.Reply(request, "");
                }};

const On quit{MSG_TAG::WarCamUnion_Quit, [](Lord& lord, const TqrNetMsg& request) {
                  World& world = lord;
                  Row& member = world.Must("warcamunionplayer", {{"dataId", request.ReadLLong()}});
                  bool isSelf = member.Int("warPlayerId") == lord.playerId();
                  world.Delete(member);
                  if (isSelf) {
                      Profile(lord).Set("warCamUnionId", 0);
                      for (const char* tag : {"warcamunion", "warcamunionplayer"})
                          for (Row* row : world.All(tag)) world.Delete(*row);
                  }
                  lord.Reply(request, "");
              }};

// ---- the season

const On seasonRanking{MSG_TAG::War_ReqTotalDevoteRank, [](Lord& lord, const TqrNetMsg& request) {
                           Row& joiner = Joiner(lord);
                           lord.Reply(request, "", int64_t{2}, int64_t{77}, "游侠", int64_t{18},
                                         int64_t{88000}, lord.playerId(),
                                         lord.Must("player").Text("name"),
                                         lord.Must("player").Int("level"),
                                         joiner.Int("devote") + joiner.Int("totalDevote"));
                       }};

const On dayRanking{MSG_TAG::War_ReqDevoteRank, [](Lord& lord, const TqrNetMsg& request) {
                        lord.Reply(request, "", int64_t{2}, int64_t{77}, "游侠", int64_t{18},
                                      int64_t{3200}, int64_t{2}, int64_t{514}, int64_t{2}, int64_t{451},
                                      int64_t{0}, int64_t{78}, "老将军", int64_t{25}, int64_t{2100},
                                      int64_t{1}, int64_t{311}, int64_t{1});
                    }};

const On taskReward{
    MSG_TAG::War_WarTaskTakeReward, [](Lord& lord, const TqrNetMsg& request) {
        World& world = lord;
        int64_t id = request.ReadLLong();
        script::Table tmpl = Config("war/wartask", id);
        Row* task = world.One("warPlyTask", {{"tmplId", id}});
        if (!task)
            task = &world.Must("warCountryTask", {{"tmplId", id}, {"warcountryId", Country(lord).id()}});
        Need(task->Int("value") >= tmpl.Int("parama"), "任务未完成");
        Need(Joiner(lord).Int("workId") >= tmpl.Int("workerlimit"), "爵位不足");
        Need(!world.One("warTaskGetReward", {{"tmplId", id}}), "奖励已领取");
        world.Add("warTaskGetReward", {{"tmplId", id}});
        int64_t level = Campaign(world).Int("warLevel");
        script::Table drops, rows = Config("war/wartaskdrop", tmpl.Int("dropid"));
        for (const script::Entry& row : rows.Entries())
            if (row.value.AsTable().Int("warLevel") <= level) drops = row.value.AsTable();
        if (drops) Give(lord, ReadDrops(drops.Sub("dropList")));
        lord.Reply(request, "");
    }};

DropList TakeAll(World& world, const char* tag, int64_t treasure, const std::set<int64_t>& only = {}) {
    DropList drops;
    for (Row* item : world.All(tag, {{"wartreasureId", treasure}}))
        if (only.empty() || only.contains(item->id()))
            drops.emplace_back(item->Int("dropType"), item->Int("dropParam"), item->Number("dropValue"));
    return drops;
}

const On openBox{MSG_TAG::War_WarTreasure_GetTreasure, [](Lord& lord, const TqrNetMsg& request) {
                     World& world = lord;
                     Row& treasure = world.Must("wartreasure", {{"warPlayerId", lord.playerId()}});
                     bool big = request.ReadLLong() == 1;
                     Need(treasure.Int(big ? "bigHasGet" : "smallIsGet") == 0, "已经领取奖励");
                     Give(lord, TakeAll(world, big ? "bigTreasure" : "smallTreasure", treasure.id()));
                     int64_t boxes = Config("war/wartreasure/wartreasureconfig").Sub(1).Int("maxgetbox");
                     if (big)
                         treasure.Set("bigHasGet", 1);
                     else if (treasure.Int("smallNum") + 1 < boxes)
                         treasure.Add("smallNum", 1);
                     else
                         treasure.Set("smallIsGet", 1);
                     lord.Reply(request, "");
                 }};

const On wish{MSG_TAG::War_WarTreasure_Wish, [](Lord& lord, const TqrNetMsg& request) {
                  Row& treasure = lord.Must("wartreasure", {{"warPlayerId", lord.playerId()}});
                  Need(treasure.Int("hasWish") == 0, "今天已经许愿");
                  std::set<int64_t> chosen;
                  for (int64_t count = request.ReadLLong(); count > 0; --count)
                      chosen.insert(request.ReadLLong());
                  Need(chosen.size() == 4, "您需要选择4个奖励");
                  Give(lord, TakeAll(lord, "Treasure", treasure.id(), chosen));
                  treasure.Set("hasWish", 1);
                  lord.Reply(request, "");
              }};

const On renewWishes{MSG_TAG::War_WarTreasure_Refresh, [](Lord& lord, const TqrNetMsg&) {
                         PayGold(lord,
                                 Config("war/wartreasure/wartreasureconfig").Sub(1).Int("refreshgold"));
                         for (Row* item : lord.All("Treasure"))
                             item->Set("dropValue", item->Int("dropValue") + 1);
                         lord.Sync();
                     }};

const On promote{MSG_TAG::WarCam_UpgradeWarLevel, [](Lord& lord, const TqrNetMsg& request) {
                     Row& profile = Profile(lord);
                     script::Table level = Config("war/warcampaignlevel").Sub(profile.Int("warLevel"));
                     Need(lord.Must("player").Int("level") >= level.Int("playerMaxLevel"),
                          "领主等级不足");
                     profile.Set("warLevelUpReward", profile.Int("warLevel") + 1);
                     lord.Reply(request, "");
                 }};

}  // namespace
}  // namespace dev
