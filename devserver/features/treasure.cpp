// A lord's treasure of the season: a box a day in a city of their country, then the big box, then a wish a day.
#include "devserver/features/treasure.h"

#include "devserver/features/countries.h"
#include "devserver/features/deeds.h"
#include "devserver/features/mail.h"
#include "devserver/features/wartutorial.h"
#include "native/tags/war.h"
#include "rules/economy/barrackrefresh.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/wartreasure.h"

namespace dev {
namespace {

Row& Treasure(Lord& lord) { return lord.Must("wartreasure", {{"warPlayerId", lord.playerId()}}); }

void Fill(Lord& lord, const char* tag, const DropList& drops) {
    lord.DeleteAll(tag);
    for (const Drop& drop : drops)
        lord.Add(tag, {{"wartreasureId", Treasure(lord).id()}, {"dropType", drop.type}, {"dropParam", drop.param}, {"dropValue", drop.amount}});
}

DropList Contents(const char* kind) { return ReadDrops(Config("war/wartreasure/wartreasuredrop").Sub(kind)); }

void OfferWishes(Lord& lord) {
    const DropList wishes = Contents("wish");
    DropList offers;
    while (offers.size() < wishes.size()) offers.push_back(lord.realm().RandomOf(wishes));
    Fill(lord, "Treasure", offers);
}

void LayBox(Lord& lord, int64_t city) {
    Row& treasure = Treasure(lord);
    treasure.Set("cityId", city);
    treasure.Set("clientRefresh", 0);
    treasure.Set("treasureEndTime",
                 city ? lord.Now() : lord.DayOf(lord.Now()) + secondsPerDay);  // since when the box is there, or when the next one comes
    Fill(lord, "smallTreasure", Contents("small"));
}

bool IsAskedFor(Lord& lord) {
    return std::ranges::any_of(lord.All("task"), [&](const Row* row) {
        const script::Table task = row->Int("value") < 0 ? script::Table() : Tasks().GetTaskTmpl(row->Int("tmplId"));
        return task && task.Sub("param").Text("name") == "wartreasure" && Treasure(lord).Int("smallNum") < task.Int("value");
    });
}

// Returns the city of a box that is ready at once, or 0 if the next box comes with the next day. The first boxes of the First War, to which the
// tutorial leads, are ready at once, and so are those for which a task asks.
int64_t ReadyCity(Lord& lord) {
    const script::Table lessons = LogicGlobalDef.List("War_Guide_Mapping_FirstBoxCityId");
    const auto next = static_cast<int>(Treasure(lord).Int("smallNum")) + 1;
    if (Campaign(lord).Int("warLevel") == 1 && next <= lessons.Length()) return RealCity(lord, lessons.Int(next));
    return IsAskedFor(lord) ? Country(lord).Int("treasureCityId") : 0;
}

const JoinsWar begin{[](Lord& lord) {
    const bool learns = lord.Must("player").Int("warGuide") == 0;
    lord.Add("wartreasure", {{"warPlayerId", lord.playerId()}, {"status", !learns}});
    const int64_t ready = ReadyCity(lord);
    LayBox(lord, ready ? ready : Country(lord).Int("treasureCityId"));
    Fill(lord, "bigTreasure", Contents("big"));
    OfferWishes(lord);
}};

const OnChange asked{{"task"}, [](Lord& lord) {
    const Row* treasure = lord.One("wartreasure", {{"warPlayerId", lord.playerId()}});
    if (treasure && treasure->Int("cityId") == 0 && treasure->Int("smallIsGet") == 0 && IsAskedFor(lord)) LayBox(lord, ReadyCity(lord));
}};

const On take{MSG_TAG::War_WarTreasure_GetTreasure, [](Lord& lord, const TqrNetMsg& request) {
    const WarTreasure treasure = WarTreasure::Of();
    Require(bool(treasure), "没有可以领取的奖励");
    Row& row = Treasure(lord);
    if (request.ReadLLong() == 1) {
        Require(!treasure.IsBigTaken(), "已经领取过大宝箱奖励");
        Require(treasure.IsBigDue(), "必须完成所有小宝箱奖励条件");
        row.Set("bigHasGet", 1);
        Give(lord, treasure.Contents("bigTreasure"));
        return lord.Reply(request, "");
    }
    Require(!treasure.IsSmallTaken(), "已经领取奖励");
    const Row* city = lord.One("warcity", {{"cityId", treasure.city}});
    Require(!city || city->Int("attackCountry") == 0, "交战中无法领取宝箱");
    Require(treasure.city && treasure.CanOpen(), "必须有部队占领在此城市");
    Give(lord, treasure.Contents("smallTreasure"));
    row.Add("smallNum", 1);
    row.Set("smallIsGet", row.Int("smallNum") >= treasure.boxes);
    const int64_t ready = ReadyCity(lord);
    if (!ready) row.Set("status", 1);
    LayBox(lord, ready);
    CountDeed(lord, "box");
    lord.Reply(request, "");
}};

const LeavesWar leaves{[](Lord& lord) {
    if (const WarTreasure treasure = WarTreasure::Of(); treasure && treasure.IsBigDue() && !treasure.IsBigTaken())
        SendForgotten(lord, "国战宝藏", {treasure.Contents("bigTreasure")});
}};

const On wish{MSG_TAG::War_WarTreasure_Wish, [](Lord& lord, const TqrNetMsg& request) {
    constexpr size_t wishes = 4;
    Require(Treasure(lord).Int("bigHasGet") > 0, "必须完成所有小宝箱奖励条件");
    Require(Treasure(lord).Int("hasWish") == 0, "今天已经许愿");
    DropList drops;
    std::set<int64_t> chosen;
    for (int count = request.ReadCount(); count > 0; --count)
        if (const Row* offer = lord.Find("Treasure", request.ReadLLong()); offer && chosen.insert(offer->id()).second)
            drops.emplace_back(offer->Int("dropType"), offer->Int("dropParam"), offer->Number("dropValue"));
    Require(drops.size() == wishes, "您需要选择4个奖励");
    Give(lord, drops);
    OfferWishes(lord);  // for the next wish; offers that the player has paid for stay until the wish
    Treasure(lord).Set("hasWish", 1);
    Treasure(lord).Set("wishTime",
                       BarrackRefresh::GetPreRefreshTime(secondsPerDay) + secondsPerDay);  // as the client calculates it, in whatever zone
    CountDeed(lord, "wish");
    lord.Reply(request, "");
}};
const Due again{"wartreasure", "wishTime", [](Lord&, Row& treasure) { treasure.Set("hasWish", 0); }};

const On renewWishes{MSG_TAG::War_WarTreasure_Refresh, [](Lord& lord, const TqrNetMsg&) {
    PayGold(lord, War().GetWarTreasureConfig().Int("refreshgold"));
    OfferWishes(lord);
}};

// ---- a box that was forgotten, or whose city is lost

bool MayMove(Lord& lord, const Row& treasure) {
    ScopedRecordSource scope(lord);
    const int64_t city = treasure.Int("cityId"), since = treasure.Int("treasureEndTime");
    return city && city != Country(lord).Int("treasureCityId") && since + LogicGlobalDef.Int("WarTreasure_BoxLimitTime") <= lord.Now() &&
           !WarTreasure::Of().inTutorial;
}

const Due forgotten{"wartreasure", "treasureEndTime", "WarTreasure_BoxLimitTime", [](Lord& lord, Row& treasure) {
    if (MayMove(lord, treasure)) treasure.Set("clientRefresh", 1);
}};

void OfferOtherCity(Lord& lord, Row& treasure) {  // lets the player move the box to another city if its own is lost
    const Row* city = lord.One("warcity", {{"cityId", treasure.Int("cityId")}});
    if (city && city->Int("countryId") != Joiner(lord).Int("countryId") && MayMove(lord, treasure)) treasure.Set("clientRefresh", 1);
}

const On moveBox{MSG_TAG::War_WarTreasure_ConfirmRefreshTreasure, [](Lord& lord, const TqrNetMsg& request) {
    const bool moves = request.ReadLLong() == 0;
    if (moves && Treasure(lord).Int("clientRefresh") > 0) LayBox(lord, Country(lord).Int("treasureCityId"));
    Treasure(lord).Set("clientRefresh", 0);
}};

}  // namespace

void RenewTreasure(Lord& lord) {
    Row* treasure = lord.One("wartreasure", {{"warPlayerId", lord.playerId()}});
    if (!treasure) return;
    if (treasure->Int("wishTime") <= lord.Now()) treasure->Set("hasWish", 0);
    if (treasure->Int("cityId") == 0 && treasure->Int("smallIsGet") == 0) LayBox(lord, Country(lord).Int("treasureCityId"));
    OfferOtherCity(lord, *treasure);
}

void LoseTreasures(RealmView& season, int64_t city, int64_t holder) {
    for (Row* country : season.All("warcountry", {{"treasureCityId", city}}))
        if (country->Int("countryId") != holder) country->Set("treasureCityId", country->Int("homeCity"));
    for (Lord* lord : LordsOf(season))
        if (Row* treasure = lord->One("wartreasure", {{"warPlayerId", lord->playerId()}, {"cityId", city}})) OfferOtherCity(*lord, *treasure);
}

}  // namespace dev
