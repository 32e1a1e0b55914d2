// The player's country: titles, chariots, posts, treasury.
#include "devserver/features/warseason.h"
#include "native/msgtag.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/config.h"
#include "rules/tables/findrow.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

namespace dev {

Row& Joiner(Lord& lord) {
    return lord.Must("warjoiner", {{"warPlayerId", lord.playerId()}});
}
Row& Country(Lord& lord) {
    return lord.Must("warcountry", {{"countryId", Joiner(lord).Int("countryId")}});
}

script::Table Campaign(World& world) {
    script::Table campaign =
        FindRow(Config("war/warcampaign"), "id", world.Must("wartime").Int("warTmplId"));
    if (!campaign) throw std::runtime_error("the season has no campaign");
    return campaign;
}

script::Table WarTitle(World& world, int64_t title) {
    return Config("war/wartitle", Campaign(world).Int("mapId")).Sub(title);
}

namespace {

int64_t Devotion(Row& joiner) { return joiner.Int("devote") + joiner.Int("totalDevote"); }

Row* PostOf(Lord& lord, int64_t player) {
    return lord.One("warCountryServant", {{"warPlayerId", player}});
}

// Resource cities of the player's country: one still produces, from the other its yield is collected.
const SeasonBegins resources{[](World& season) {
    int64_t built = LogicGlobalDef.Int("WarCountryRes_BuildTime");
    season.Add(
        "resourcecity",
        {{"cityId", 104}, {"startTime", season.Now() - built / 2}, {"rwdParam", 3}, {"rwdAmount", 12000}});
    season.Add(
        "resourcecity",
        {{"cityId", 102}, {"startTime", season.Now() - built - 60}, {"rwdParam", 2}, {"rwdAmount", 20000}});
}};

const On describe{MSG_TAG::Country_ChangeDesc, [](Lord& lord, const TqrNetMsg& request) {
                      Need(PostOf(lord, lord.playerId()) != nullptr, "只有国王和首相才可编辑国家公告");
                      Country(lord).Set("desc", request.ReadString());
                      lord.Reply(request, "");
                  }};

const On olderNews{MSG_TAG::Country_Request, [](Lord& lord, const TqrNetMsg& request) {
                       lord.Reply(request, "", int64_t{0});  // the player has them all from the login on
                   }};

const On raiseTitle{MSG_TAG::War_UpgradeWarTitle, [](Lord& lord, const TqrNetMsg& request) {
                        Row& joiner = Joiner(lord);
                        int64_t title = joiner.Int("workId");
                        script::Table now = WarTitle(lord, title);
                        Need(now && WarTitle(lord, title + 1), "已达到最高爵位");
                        Need(Country(lord).Int("level") >= now.Int("countrylevel"), "国家等级不足");
                        Need(Devotion(joiner) >= now.Int("countrydevote"), "国家贡献不足");
                        joiner.Set("workId", title + 1);
                        lord.Reply(request, "");
                    }};

const On takeTitleReward{MSG_TAG::War_TakeWarTitleReward, [](Lord& lord, const TqrNetMsg& request) {
                             Row& joiner = Joiner(lord);
                             Need(!lord.IsToday(joiner.Int("workRefreshTime")), "今日奖励已领取");
                             joiner.Set("workRefreshTime", lord.Now());
                             Give(lord,
                                  ReadDrops(WarTitle(lord, joiner.Int("workId")).Sub("dropList")));
                             lord.Reply(request, "");
                         }};

const On raiseChariot{
    MSG_TAG::War_UpgradeChariot, [](Lord& lord, const TqrNetMsg& request) {
        request.ReadLLong();  // the sender is who is logged in
        int64_t kind = request.ReadLLong();
        Need(kind == 1 || kind == 2, "战车不存在");
        Row& joiner = Joiner(lord);
        const char* field = kind == 1 ? "crossbowChariotLv" : "attackCityChariotLv";
        int64_t level = std::max<int64_t>(1, joiner.Int(field));
        Need(level < WarTitle(lord, joiner.Int("workId")).Int("chariotlvlimit"), "爵位不足");
        script::Table steps = Config("war/warchariotlevel").Sub(kind).Sub("levelcost");
        Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Silver, steps.Sub(level).Number("costVal")}});
        joiner.Set(field, level + 1);
        lord.Reply(request, "");
    }};

const On escape{MSG_TAG::War_SeasonEscape, [](Lord& lord, const TqrNetMsg& request) {
                    const auto [canLeave, from] = War().canSurrender();
                    Need(canLeave, "赛季开始一段时间后才可投降");
                    lord.Reply(request, "");  // before its end, so that the client knows whose end it is
                    LeaveWar(lord);
                }};

// ---- posts

constexpr int64_t king = 1;

void NeedKing(Lord& lord) {
    Row* post = PostOf(lord, lord.playerId());
    Need(post && post->Int("tmplId") == king, "只有国王才可进行此操作");
}
void NeedPost(Lord& lord) {
    Need(PostOf(lord, lord.playerId()) != nullptr, "需要是国家官员才可使用此功能");
}

const On askForPost{
    MSG_TAG::War_ServantApply, [](Lord& lord, const TqrNetMsg& request) {
        World& world = lord;
        Need(!world.One("warCountryServantApply", {{"warPlayerId", lord.playerId()}}), "已经申请");
        world.Add("warCountryServantApply", {{"warPlayerId", lord.playerId()},
                                             {"totalDevote", Devotion(Joiner(lord))},
                                             {"playerName", world.Must("player").Text("name")}});
        lord.Reply(request, "");
    }};

const On openApplications{MSG_TAG::War_ServantRequestApply, [](Lord& lord, const TqrNetMsg& request) {
                              NeedKing(lord);
                              lord.Reply(request, "");
                          }};

// Nobody else plays here: the contest needs no battle.
const On contest{MSG_TAG::War_ServantFight, [](Lord& lord, const TqrNetMsg& request) {
                     constexpr int64_t withoutBattle = 0, term = 86400;
                     World& world = lord;
                     if (Row* former = PostOf(lord, lord.playerId())) world.Delete(*former);
                     if (Row* former = world.One("warCountryServant", {{"tmplId", king}}))
                         world.Delete(*former);
                     world.Add("warCountryServant", {{"tmplId", king},
                                                     {"warPlayerId", lord.playerId()},
                                                     {"countryId", Joiner(lord).Int("countryId")},
                                                     {"heroTmplId", world.All("hero").front()->Int("tmplId")},
                                                     {"endTime", lord.Now() + term},
                                                     {"playerName", world.Must("player").Text("name")}});
                     lord.Reply(request, "", withoutBattle);
                 }};

const On appoint{MSG_TAG::War_ServantAppoint, [](Lord& lord, const TqrNetMsg& request) {
                     NeedKing(lord);
                     World& world = lord;
                     int64_t player = request.ReadLLong(), post = request.ReadLLong();
                     Row& apply = world.Must("warCountryServantApply", {{"warPlayerId", player}});
                     if (Row* held = PostOf(lord, player)) world.Delete(*held);
                     if (Row* former = post ? world.One("warCountryServant", {{"tmplId", post}}) : nullptr)
                         world.Delete(*former);
                     if (post)
                         world.Add("warCountryServant", {{"tmplId", post},
                                                         {"warPlayerId", player},
                                                         {"countryId", Joiner(lord).Int("countryId")},
                                                         {"playerName", apply.Text("playerName")}});
                     lord.Reply(request, "");
                 }};

const On mark{MSG_TAG::War_ServantSignCity, [](Lord& lord, const TqrNetMsg& request) {
                  NeedPost(lord);
                  Row& country = Country(lord);
                  request.ReadLLong();  // the former one
                  int64_t city = request.ReadLLong();
                  Row* target = lord.One("warcity", {{"cityId", city}});
                  Row* post = PostOf(lord, lord.playerId());
                  country.Set("signCityId", city);
                  country.Set("signCityTime", city ? lord.Now() : 0);
                  country.Set("signCityCountryId", target ? target->Int("countryId") : 0);
                  country.Set("signPlayerName", post->Text("playerName"));
                  country.Set("signPlayerServantTmplId", post->Int("tmplId"));
                  lord.Reply(request, "");
              }};

const On assemble{MSG_TAG::War_ServantAssembleCity, [](Lord& lord, const TqrNetMsg& request) {
                      NeedPost(lord);
                      constexpr int64_t lasts = 600;
                      Row& country = Country(lord);
                      int64_t today = lord.IsToday(country.Int("assembleRefreshTime"))
                                          ? country.Int("assembleCount")
                                          : 0;
                      country.Set("assembleCityId", request.ReadLLong());
                      country.Set("assembleEndTime", lord.Now() + lasts);
                      country.Set("assembleCount", today + 1);
                      country.Set("assembleRefreshTime", lord.Now());
                      lord.Reply(request, "");
                  }};

const On inspire{MSG_TAG::War_ServantInspire, [](Lord& lord, const TqrNetMsg& request) {
                     NeedPost(lord);
                     constexpr int64_t lasts = 600;
                     Row& country = Country(lord);
                     Need(country.Int("inspireCount") > 0, "鼓舞次数不足");
                     country.Add("inspireCount", -1);
                     lord.Add("warCountryInspire", {{"endTime", lord.Now() + lasts}});
                     lord.Reply(request, "");
                 }};

// ---- the treasury

const On members{MSG_TAG::WarCountryRes_TakenReq, [](Lord& lord, const TqrNetMsg& request) {
                     Row &joiner = Joiner(lord), &player = lord.Must("player");
                     lord.Reply(request, "", int64_t{1}, lord.playerId(), player.Text("name"),
                                   player.Int("level"), Devotion(joiner), joiner.Int("workId"));
                 }};

const On award{
    MSG_TAG::WarCountryRes_Take, [](Lord& lord, const TqrNetMsg& request) {
        NeedKing(lord);
        World& world = lord;
        int64_t player = request.ReadLLong(), id = request.ReadLLong();
        script::Table row =
            FindRow(Config("war/resourcetake", Campaign(world).Int("countryResGrpId")),
                    "id", id);
        Need(bool(row), "封赏不存在");
        Row& stock = world.Must("countryresource", {{"dropParam", row.Int("dropParam")}});
        Need(stock.Int("dropAmount") >= row.Int("dropAmount"), "库存不足，无法封赏");
        stock.Add("dropAmount", -row.Int("dropAmount"));
        Row& taken = OneOrNew(world, "countryrestaken", {{"warPlayerId", player}});
        constexpr int64_t day = 86400;
        if (taken.Int("refreshTime") < lord.Now()) taken.Set("takeTimes", 0);
        taken.Set("refreshTime", (lord.Now() + serverZone) / day * day + day - serverZone);
        taken.Add("takeTimes", 1);
        if (player == lord.playerId())
            Give(lord, {{DROP_TYPE::Currency, row.Int("dropParam"), row.Number("dropAmount")}});
        lord.Reply(request, "");
    }};

const On holders{MSG_TAG::War_VisitCountryWork, [](Lord& lord, const TqrNetMsg& request) {
                     Row& player = lord.Must("player");
                     lord.Reply(request, "", int64_t{1}, lord.playerId(), player.Text("name"),
                                   player.Int("level"), int64_t{1}, Devotion(Joiner(lord)));
                 }};

}  // namespace
}  // namespace dev
