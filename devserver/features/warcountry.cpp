// The player's country: titles, chariots, posts, treasury.
#include "devserver/features/warseason.h"
#include "native/msgtag.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/config.h"
#include "rules/tables/findrow.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {

Row& Joiner(Session& session) {
    return session.world().Must("warjoiner", {{"warPlayerId", session.playerId()}});
}
Row& Country(Session& session) {
    return session.world().Must("warcountry", {{"countryId", Joiner(session).Int("countryId")}});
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

Row* PostOf(Session& session, int64_t player) {
    return session.world().One("warCountryServant", {{"warPlayerId", player}});
}

// Resource cities of the player's country: one still produces, from the other its yield is collected.
const OnLogin resources{[](Session& session) {
    World& world = session.world();
    if (world.One("resourcecity")) return;
    int64_t built = LogicGlobalDef.Int("WarCountryRes_BuildTime");
    world.Add(
        "resourcecity",
        {{"cityId", 104}, {"startTime", session.Now() - built / 2}, {"rwdParam", 3}, {"rwdAmount", 12000}});
    world.Add(
        "resourcecity",
        {{"cityId", 102}, {"startTime", session.Now() - built - 60}, {"rwdParam", 2}, {"rwdAmount", 20000}});
}};

const On describe{MSG_TAG::Country_ChangeDesc, [](Session& session, const TqrNetMsg& request) {
                      Need(PostOf(session, session.playerId()) != nullptr, "只有国王和首相才可编辑国家公告");
                      Country(session).Set("desc", request.ReadString());
                      session.Reply(request, "");
                  }};

const On olderNews{MSG_TAG::Country_Request, [](Session& session, const TqrNetMsg& request) {
                       session.Reply(request, "", int64_t{0});  // the player has them all from the login on
                   }};

const On raiseTitle{MSG_TAG::War_UpgradeWarTitle, [](Session& session, const TqrNetMsg& request) {
                        Row& joiner = Joiner(session);
                        int64_t title = joiner.Int("workId");
                        script::Table now = WarTitle(session.world(), title);
                        Need(now && WarTitle(session.world(), title + 1), "已达到最高爵位");
                        Need(Country(session).Int("level") >= now.Int("countrylevel"), "国家等级不足");
                        Need(Devotion(joiner) >= now.Int("countrydevote"), "国家贡献不足");
                        joiner.Set("workId", title + 1);
                        session.Reply(request, "");
                    }};

const On takeTitleReward{MSG_TAG::War_TakeWarTitleReward, [](Session& session, const TqrNetMsg& request) {
                             Row& joiner = Joiner(session);
                             Need(!session.IsToday(joiner.Int("workRefreshTime")), "今日奖励已领取");
                             joiner.Set("workRefreshTime", session.Now());
                             Give(session,
                                  ReadDrops(WarTitle(session.world(), joiner.Int("workId")).Sub("dropList")));
                             session.Reply(request, "");
                         }};

const On raiseChariot{
    MSG_TAG::War_UpgradeChariot, [](Session& session, const TqrNetMsg& request) {
        request.ReadLLong();  // the sender is who is logged in
        int64_t kind = request.ReadLLong();
        Need(kind == 1 || kind == 2, "战车不存在");
        Row& joiner = Joiner(session);
        const char* field = kind == 1 ? "crossbowChariotLv" : "attackCityChariotLv";
        int64_t level = std::max<int64_t>(1, joiner.Int(field));
        Need(level < WarTitle(session.world(), joiner.Int("workId")).Int("chariotlvlimit"), "爵位不足");
        script::Table steps = Config("war/warchariotlevel").Sub(kind).Sub("levelcost");
        Pay(session, {{DROP_TYPE::Currency, CURRENCY_TYPE::Silver, steps.Sub(level).Number("costVal")}});
        joiner.Set(field, level + 1);
        session.Reply(request, "");
    }};

const On escape{
    MSG_TAG::War_SeasonEscape, [](Session& session, const TqrNetMsg& request) {
        Row& profile = session.world().Must("dsplayerinfo", {{"infoPlayerId", session.playerId()}});
        profile.Set("warCampaignId", 0);
        profile.Set("countryId", 0);
        session.Reply(request, "");
    }};

// ---- posts

constexpr int64_t king = 1;

void NeedKing(Session& session) {
    Row* post = PostOf(session, session.playerId());
    Need(post && post->Int("tmplId") == king, "只有国王才可进行此操作");
}
void NeedPost(Session& session) {
    Need(PostOf(session, session.playerId()) != nullptr, "需要是国家官员才可使用此功能");
}

const On askForPost{
    MSG_TAG::War_ServantApply, [](Session& session, const TqrNetMsg& request) {
        World& world = session.world();
        Need(!world.One("warCountryServantApply", {{"warPlayerId", session.playerId()}}), "已经申请");
        world.Add("warCountryServantApply", {{"warPlayerId", session.playerId()},
                                             {"totalDevote", Devotion(Joiner(session))},
                                             {"playerName", world.Must("player").Text("name")}});
        session.Reply(request, "");
    }};

const On openApplications{MSG_TAG::War_ServantRequestApply, [](Session& session, const TqrNetMsg& request) {
                              NeedKing(session);
                              session.Reply(request, "");
                          }};

// Nobody else plays here: the contest needs no battle.
const On contest{MSG_TAG::War_ServantFight, [](Session& session, const TqrNetMsg& request) {
                     constexpr int64_t withoutBattle = 0, term = 86400;
                     World& world = session.world();
                     if (Row* former = PostOf(session, session.playerId())) world.Delete(*former);
                     if (Row* former = world.One("warCountryServant", {{"tmplId", king}}))
                         world.Delete(*former);
                     world.Add("warCountryServant", {{"tmplId", king},
                                                     {"warPlayerId", session.playerId()},
                                                     {"countryId", Joiner(session).Int("countryId")},
                                                     {"heroTmplId", world.All("hero").front()->Int("tmplId")},
                                                     {"endTime", session.Now() + term},
                                                     {"playerName", world.Must("player").Text("name")}});
                     session.Reply(request, "", withoutBattle);
                 }};

const On appoint{MSG_TAG::War_ServantAppoint, [](Session& session, const TqrNetMsg& request) {
                     NeedKing(session);
                     World& world = session.world();
                     int64_t player = request.ReadLLong(), post = request.ReadLLong();
                     Row& apply = world.Must("warCountryServantApply", {{"warPlayerId", player}});
                     if (Row* held = PostOf(session, player)) world.Delete(*held);
                     if (Row* former = post ? world.One("warCountryServant", {{"tmplId", post}}) : nullptr)
                         world.Delete(*former);
                     if (post)
                         world.Add("warCountryServant", {{"tmplId", post},
                                                         {"warPlayerId", player},
                                                         {"countryId", Joiner(session).Int("countryId")},
                                                         {"playerName", apply.Text("playerName")}});
                     session.Reply(request, "");
                 }};

const On mark{MSG_TAG::War_ServantSignCity, [](Session& session, const TqrNetMsg& request) {
                  NeedPost(session);
                  Row& country = Country(session);
                  request.ReadLLong();  // the former one
                  int64_t city = request.ReadLLong();
                  Row* target = session.world().One("warcity", {{"cityId", city}});
                  Row* post = PostOf(session, session.playerId());
                  country.Set("signCityId", city);
                  country.Set("signCityTime", city ? session.Now() : 0);
                  country.Set("signCityCountryId", target ? target->Int("countryId") : 0);
                  country.Set("signPlayerName", post->Text("playerName"));
                  country.Set("signPlayerServantTmplId", post->Int("tmplId"));
                  session.Reply(request, "");
              }};

const On assemble{MSG_TAG::War_ServantAssembleCity, [](Session& session, const TqrNetMsg& request) {
                      NeedPost(session);
                      constexpr int64_t lasts = 600;
                      Row& country = Country(session);
                      int64_t today = session.IsToday(country.Int("assembleRefreshTime"))
                                          ? country.Int("assembleCount")
                                          : 0;
                      country.Set("assembleCityId", request.ReadLLong());
                      country.Set("assembleEndTime", session.Now() + lasts);
                      country.Set("assembleCount", today + 1);
                      country.Set("assembleRefreshTime", session.Now());
                      session.Reply(request, "");
                  }};

const On inspire{MSG_TAG::War_ServantInspire, [](Session& session, const TqrNetMsg& request) {
                     NeedPost(session);
                     constexpr int64_t lasts = 600;
                     Row& country = Country(session);
                     Need(country.Int("inspireCount") > 0, "鼓舞次数不足");
                     country.Add("inspireCount", -1);
                     session.world().Add("warCountryInspire", {{"endTime", session.Now() + lasts}});
                     session.Reply(request, "");
                 }};

// ---- the treasury

const On members{MSG_TAG::WarCountryRes_TakenReq, [](Session& session, const TqrNetMsg& request) {
                     Row &joiner = Joiner(session), &player = session.world().Must("player");
                     session.Reply(request, "", int64_t{1}, session.playerId(), player.Text("name"),
                                   player.Int("level"), Devotion(joiner), joiner.Int("workId"));
                 }};

const On award{
    MSG_TAG::WarCountryRes_Take, [](Session& session, const TqrNetMsg& request) {
        NeedKing(session);
        World& world = session.world();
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
        if (taken.Int("refreshTime") < session.Now()) taken.Set("takeTimes", 0);
        taken.Set("refreshTime", (session.Now() + serverZone) / day * day + day - serverZone);
        taken.Add("takeTimes", 1);
        if (player == session.playerId())
            Give(session, {{DROP_TYPE::Currency, row.Int("dropParam"), row.Number("dropAmount")}});
        session.Reply(request, "");
    }};

const On holders{MSG_TAG::War_VisitCountryWork, [](Session& session, const TqrNetMsg& request) {
                     Row& player = session.world().Must("player");
                     session.Reply(request, "", int64_t{1}, session.playerId(), player.Text("name"),
                                   player.Int("level"), int64_t{1}, Devotion(Joiner(session)));
                 }};

}  // namespace
}  // namespace dev
