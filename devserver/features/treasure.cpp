// A lord's treasure of the season: a box a day in a city of their country, then the
// big box, then a wish a day.
#include "devserver/features/treasure.h"

#include "config/season.h"
#include "config/tasks.h"
#include "devserver/features/countries.h"
#include "devserver/features/deeds.h"
#include "devserver/features/mail.h"
#include "devserver/features/wartutorial.h"
#include "devserver/server.h"
#include "message/season.h"
#include "record/country.h"
#include "record/guide.h"
#include "record/player.h"
#include "record/warmap.h"
#include "row/season.h"
#include "rules/economy/barrackrefresh.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/wartreasure.h"

namespace dev {
namespace {

row::wartreasure& TreasureRow(Lord& lord) {
    return lord.FindOrThrow<row::wartreasure>({.warPlayerId = lord.playerId()});
}

void ReplaceDrops(Lord& lord, const char* tag, const DropList& drops) {
    lord.DeleteAll(tag);
    for (const Drop& drop : drops)
        lord.Add(tag, {{"wartreasureId", TreasureRow(lord).id()},
                       {"dropType", drop.type},
                       {"dropParam", drop.param},
                       {"dropValue", drop.amount}});
}

void OfferWishes(Lord& lord) {
    const DropList wishes = ReadDrops(SingleConfig<config::treasurecontents>().wish());
    DropList offers;
    while (offers.size() < wishes.size()) offers.push_back(lord.realm().RandomOf(wishes));
    ReplaceDrops(lord, "Treasure", offers);
}

void PlaceBox(Lord& lord, int64_t city) {
    row::wartreasure& treasure = TreasureRow(lord);
    // The time at which the box was placed, or at which the next one comes.
    const int64_t time = city ? lord.Now() : lord.DayOf(lord.Now()) + secondsPerDay;
    treasure.Set({.cityId = city, .clientRefresh = 0, .treasureEndTime = time});
    ReplaceDrops(lord, "smallTreasure", ReadDrops(SingleConfig<config::treasurecontents>().small()));
}

bool HasTreasureTask(Lord& lord) {
    return std::ranges::any_of(lord.All<record::task>(), [&](const record::task* row) {
        const config::task task = row->value() < 0 ? nullptr : Tasks().GetTaskTmpl(row->tmplId());
        return task.param().name() == "wartreasure" && TreasureRow(lord).smallNum() < task.value();
    });
}

// Returns the city of a box that is ready at once, or 0 if the next box comes with the next day.
// The first boxes of the First War, to which the tutorial leads, are ready at once, and so are
// those for which a task asks.
int64_t CityOfReadyBox(Lord& lord) {
    const script::Table lessons = LogicGlobalDef.List("War_Guide_Mapping_FirstBoxCityId");
    const auto next = static_cast<int>(TreasureRow(lord).smallNum()) + 1;
    if (Campaign(lord).warLevel() == 1 && next <= lessons.Length()) return RealCity(lord, lessons.Int(next));
    return HasTreasureTask(lord) ? Country(lord).treasureCityId() : 0;
}

const OnJoinWar begin{[](Lord& lord) {
    const bool learns = lord.FindOrThrow<record::player>().warGuide() == TutorialState::Running;
    lord.Add<row::wartreasure>({.warPlayerId = lord.playerId(), .status = !learns});
    const int64_t ready = CityOfReadyBox(lord);
    PlaceBox(lord, ready ? ready : Country(lord).treasureCityId());
    ReplaceDrops(lord, "bigTreasure", ReadDrops(SingleConfig<config::treasurecontents>().big()));
    OfferWishes(lord);
}};

const OnChange asked{{"task"}, [](Lord& lord) {
    const auto* treasure = lord.FindOne<row::wartreasure>({.warPlayerId = lord.playerId()});
    if (treasure && treasure->cityId() == 0 && treasure->smallIsGet() == 0 && HasTreasureTask(lord))
        PlaceBox(lord, CityOfReadyBox(lord));
}};

const OnRequest take{[](Lord& lord, const request::War_WarTreasure_GetTreasure& request) {
    const WarTreasure treasure = WarTreasure::Of();
    Require(bool(treasure), "没有可以领取的奖励");
    row::wartreasure& row = TreasureRow(lord);
    if (request.isLarge) {
        Require(!treasure.IsBigBoxTaken(), "已经领取过大宝箱奖励");
        Require(treasure.IsBigBoxDue(), "必须完成所有小宝箱奖励条件");
        row.Set({.bigHasGet = 1});
        Give(lord, treasure.Contents("bigTreasure"));
        return;
    }
    Require(!treasure.IsSmallBoxTaken(), "已经领取奖励");
    const auto* city = lord.FindOne<record::warcity>({.cityId = treasure.city});
    Require(!city || city->attackCountry() == 0, "交战中无法领取宝箱");
    Require(treasure.city && treasure.CanOpen(), "必须有部队占领在此城市");
    Give(lord, treasure.Contents("smallTreasure"));
    row.Add({.smallNum = 1});
    row.Set({.smallIsGet = row.smallNum() >= treasure.boxes});
    const int64_t ready = CityOfReadyBox(lord);
    if (!ready) row.Set({.status = 1});
    PlaceBox(lord, ready);
    CountDeed(lord, "box");
}};

const OnLeaveWar leaves{[](Lord& lord) {
    if (const WarTreasure treasure = WarTreasure::Of();
        treasure && treasure.IsBigBoxDue() && !treasure.IsBigBoxTaken())
        MailUnclaimedRewards(lord, "国战宝藏", {treasure.Contents("bigTreasure")});
}};

const OnRequest wish{[](Lord& lord, const request::War_WarTreasure_Wish& request) {
    constexpr size_t wishes = 4;
    Require(TreasureRow(lord).bigHasGet() > 0, "必须完成所有小宝箱奖励条件");
    Require(TreasureRow(lord).hasWish() == 0, "今天已经许愿");
    DropList drops;
    std::set<int64_t> chosen;
    for (const int64_t id : request.offerIds)
        if (const auto* offer = lord.Find<record::Treasure>(id); offer && chosen.insert(id).second)
            drops.emplace_back(offer->dropType(), offer->dropParam(), offer->dropValue());
    Require(drops.size() == wishes, "您需要选择4个奖励");
    Give(lord, drops);
    OfferWishes(lord);  // for the next wish; until then they only change if the player pays for others
    // The next midnight in UTC+8, as the client calculates it.
    const int64_t midnight = BarrackRefresh::GetPreRefreshTime(secondsPerDay) + secondsPerDay;
    TreasureRow(lord).Set({.hasWish = 1, .wishTime = midnight});
    CountDeed(lord, "wish");
}};
const RowTimer again{&row::wartreasure::wishTime,
                     [](Lord&, row::wartreasure& treasure) { treasure.Set({.hasWish = 0}); }};

const OnRequest renewWishes{[](Lord& lord, const request::War_WarTreasure_Refresh&) {
    PayGold(lord, War().GetWarTreasureConfig().refreshgold());
    OfferWishes(lord);
}};

// ---- a box that was forgotten, or whose city is lost

bool CanMoveBox(Lord& lord, const row::wartreasure& treasure) {
    ScopedRecordSource scope(lord);
    const int64_t city = treasure.cityId(), since = treasure.treasureEndTime();
    return city && city != Country(lord).treasureCityId() &&
           since + LogicGlobalDef.Int("WarTreasure_BoxLimitTime") <= lord.Now() &&
           !WarTreasure::Of().inTutorial;
}

const RowTimer forgotten{&record::wartreasure::treasureEndTime, "WarTreasure_BoxLimitTime",
                         [](Lord& lord, row::wartreasure& treasure) {
    if (CanMoveBox(lord, treasure)) treasure.Set({.clientRefresh = 1});
}};

// Lets the player move the box to another city if its own is lost or cut off from the capital.
void OfferOtherCity(Lord& lord, row::wartreasure& treasure) {
    if (!CanMoveBox(lord, treasure)) return;
    ScopedRecordSource scope(lord);
    const auto& country = Country(lord);
    const int64_t city = treasure.cityId(), own = country.countryId();
    const bool isLost = lord.FindOrThrow<record::warcity>({.cityId = city}).countryId() != own;
    if (isLost || !War().GetMovePath(country.homeCity(), city, own)) treasure.Set({.clientRefresh = 1});
}

const OnRequest moveBox{[](Lord& lord, const request::War_WarTreasure_ConfirmRefreshTreasure& request) {
    if (!request.stays && TreasureRow(lord).clientRefresh() > 0)
        PlaceBox(lord, Country(lord).treasureCityId());
    TreasureRow(lord).Set({.clientRefresh = 0});
}};

}  // namespace

void RenewTreasure(Lord& lord) {
    auto* treasure = lord.FindOne<row::wartreasure>({.warPlayerId = lord.playerId()});
    if (!treasure) return;
    if (treasure->wishTime() <= lord.Now()) treasure->Set({.hasWish = 0});
    if (treasure->cityId() == 0 && treasure->smallIsGet() == 0)
        PlaceBox(lord, Country(lord).treasureCityId());
    OfferOtherCity(lord, *treasure);
}

void LoseTreasures(RealmView& season, int64_t city, int64_t holder) {
    for (auto* country : season.All<record::warcountry>({.treasureCityId = city}))
        if (country->countryId() != holder) country->Set({.treasureCityId = country->homeCity()});
    for (Lord* lord : LordsOf(season))
        if (auto* treasure =
                lord->FindOne<row::wartreasure>({.warPlayerId = lord->playerId(), .cityId = city}))
            OfferOtherCity(*lord, *treasure);
}

}  // namespace dev
