// What stands in the feeds of alliance and country: talk, red packets, help with buildings, loans, raids. One
// thing may stand in both feeds, under one id.
#include "devserver/features/feeds.h"
#include "rules/tables/logicglobaldef.h"
#include "native/msgtag.h"
#include "devserver/economy.h"

namespace dev {
namespace {

int64_t OwnGuild(Lord& lord) {
    Row* member = lord.One("guildmember", {{"memPlayerId", lord.playerId()}});
    return member ? member->Int("guildId") : 0;
}
std::string OwnName(Lord& lord) { return lord.Must("player").Text("name"); }

int64_t LastId(World& world, const char* tag) {
    auto rows = world.All(tag);
    return rows.empty() ? 0 : rows.back()->id();
}

// The same thing in both feeds.
int64_t Post(Lord& lord, const char* guildTag, const char* countryTag, Fields fields) {
    World& world = lord;
    int64_t id = std::max({int64_t{99}, LastId(world, guildTag), LastId(world, countryTag)}) + 1;
    fields.push_back({"dataId", id});
    int64_t country = world.Must("dsplayerinfo", {{"infoPlayerId", lord.playerId()}}).Int("countryId");
    world.Add(countryTag, fields).Set("countryId", country);
    if (int64_t guild = OwnGuild(lord)) world.Add(guildTag, fields).Set("guildId", guild);
    return id;
}
template <class F>
void OnBoth(World& world, const char* guildTag, const char* countryTag, int64_t id, F function) {
    for (const char* tag : {guildTag, countryTag})
        if (Row* row = world.Find(tag, id)) function(*row);
}

// ---- red packets

const On sendRed{MSG_TAG::Country_RedCreate, [](Lord& lord, const TqrNetMsg& request) {
                     Pay(lord, {{DROP_TYPE::Item, LogicGlobalDef.Int("Country_RedItemTmplId"), 1}});
                     Post(lord, "guildred", "countryRed",
                          {{"time", lord.Now()}, {"sendPlayerName", OwnName(lord)}});
                     lord.Reply(request, "");
                 }};

const On grabRed{
    MSG_TAG::Country_RedRob, [](Lord& lord, const TqrNetMsg& request) {
        World& world = lord;
        int64_t id = request.ReadLLong();
        auto grabs = world.All("countryRedTaken", {{"countryRedId", id}});
        Need(static_cast<int64_t>(grabs.size()) < LogicGlobalDef.Int("Country_RedTotleRobTime"),
             "红包已被抢光");
        Need(!world.One("countryRedTaken", {{"countryRedId", id}, {"takePlayerId", lord.playerId()}}),
             "已经抢过了");
        int64_t value = 5 + (id * 7 + static_cast<int64_t>(grabs.size()) * 5) % 16;
        world.Add("countryRedTaken", {{"countryRedId", id},
                                      {"takePlayerId", lord.playerId()},
                                      {"takePlayerName", OwnName(lord)},
                                      {"value", value},
                                      {"time", lord.Now()}});
        Give(lord, {{DROP_TYPE::Currency, 1, static_cast<double>(value)}});
        Fields own{{"plyId", lord.playerId()}};
        Row& totals = OneOrNew(world, "countryPlayer", own);
        totals.Add("totleAmt", 1);
        totals.Add("totleCoin", value);
        lord.Reply(request, "");
    }};

// ---- help with buildings

bool Help(Lord& lord, Row& work) {
    World& world = lord;
    auto helpers = world.All("countryBuildingHelpmember", {{"countryBuildingHelpId", work.id()}});
    bool helped = std::any_of(helpers.begin(), helpers.end(),
                              [&](Row* helper) { return helper->Int("helpPlayerId") == lord.playerId(); });
    if (helped || work.Int("helpPlayerId") == lord.playerId() || work.Int("endTime") <= lord.Now() ||
        static_cast<int64_t>(helpers.size()) >= work.Int("helpTotleAmount"))
        return false;
    world.Add("countryBuildingHelpmember",
              {{"countryBuildingHelpId", work.id()}, {"helpPlayerId", lord.playerId()}});
    if (world.Find("guildbuildinghelp", work.id()))
        world.Add("guildbuildinghelpmember",
                  {{"guildBuildingHelpId", work.id()}, {"helpPlayerId", lord.playerId()}});
    return true;
}
const On help{MSG_TAG::Country_HelpMember, [](Lord& lord, const TqrNetMsg& request) {
                  request.ReadLLong();  // who asked
                  bool helped = Help(lord, lord.Must("countryBuildingHelp",
                                                                   {{"dataId", request.ReadLLong()}}));
                  lord.Reply(request, helped ? "" : "已经协助过该玩家了");
              }};
const On helpAll{MSG_TAG::Country_HelpAllMember, [](Lord& lord, const TqrNetMsg& request) {
                     bool any = false;
                     for (Row* work : lord.All("countryBuildingHelp")) any |= Help(lord, *work);
                     lord.Reply(request, any ? "" : "没有可以协助的请求");
                 }};

// ---- loans

const On askLoan{MSG_TAG::Country_BorrowCreate, [](Lord& lord, const TqrNetMsg& request) {
                     request.ReadLLong();  // the player
                     int64_t currency = request.ReadLLong(), amount = request.ReadLLong();
                     Need(amount > 0, "借款数量不足");
                     Need(!lord.One("countryBorrow", {{"borrowPlayerId", lord.playerId()}}),
                          "已经申请过借款了");
                     Post(lord, "guildborrow", "countryBorrow",
                          {{"borrowTime", lord.Now()},
                           {"borrowPlayerId", lord.playerId()},
                           {"borrowPlayerName", OwnName(lord)},
                           {"borrowType", currency},
                           {"borrowAmt", amount}});
                     lord.Reply(request, "");
                 }};
const On withdrawLoan{MSG_TAG::Country_BorrowCancel, [](Lord& lord, const TqrNetMsg& request) {
                          OnBoth(lord, "guildborrow", "countryBorrow", request.ReadLLong(),
                                 [&](Row& row) { lord.Delete(row); });
                          lord.Reply(request, "");
                      }};
const On lend{MSG_TAG::Country_BorrowLend, [](Lord& lord, const TqrNetMsg& request) {
                  World& world = lord;
                  request.ReadLLong(), request.ReadLLong();  // who lends, who borrows
                  Row& loan = world.Must("countryBorrow", {{"dataId", request.ReadLLong()}});
                  Need(loan.Int("lendPlayerId") == 0, "已经有人投资了");
                  Pay(lord, {{DROP_TYPE::Currency, loan.Int("borrowType"), loan.Number("borrowAmt")}});
                  constexpr int64_t day = 86400, cycle = 360;
                  Fields fields{{"lendPlayerId", lord.playerId()},
                                {"lendPlayerName", OwnName(lord)},
                                {"lendTime", lord.Now()}};
                  OnBoth(world, "guildborrow", "countryBorrow", loan.id(), [&](Row& row) {
                      for (const FieldIs& field : fields) row.Set(field.name, field.value);
                  });
                  for (const char* field :
                       {"borrowType", "borrowPlayerId", "borrowPlayerName", "borrowAmt", "borrowTime"})
                      fields.push_back({field, loan.Get(field)});
                  fields.insert(
                      fields.end(),
                      {{"endTime", lord.Now() + day},
                       {"buildTime", cycle},
                       {"buildAmt", std::max<int64_t>(1, loan.Int("borrowAmt") * 11 / 10 * cycle / day)}});
                  world.Add("playerborrow", fields);
                  lord.Reply(request, "");
              }};

}  // namespace

void PostBuildingHelp(Lord& lord, const Row& homebuilding) {
    constexpr int64_t helpersWanted = 5;
    Post(lord, "guildbuildinghelp", "countryBuildingHelp",
         {{"helpTime", lord.Now()},
          {"endTime", homebuilding.Int("upgradeTime")},
          {"helpTotleAmount", helpersWanted},
          {"helpPlayerId", lord.playerId()},
          {"helpPlayerName", OwnName(lord)},
          {"helpBuilding", homebuilding.Int("tmplId")},
          {"helpBuildLv", homebuilding.Int("level") + 1}});
}

}  // namespace dev
