#include "devserver/economy.h"
#include "devserver/played.h"
#include "message/city.h"
#include "message/shops.h"
#include "message/social.h"
#include "record/alliance.h"
#include "record/city.h"
#include "record/goods.h"
#include "row/own.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/shopmgr.h"
#include "rules/social/loans.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

// Takes shares of red packets. Leaves the last two shares to players for ten minutes.
void GrabPackets(Lord& lord) {
    constexpr int64_t left = 2, patience = 600;
    for (const char* tag : {"countryRed", "guildred"})
        for (const Row* packet : lord.All(tag)) {
            const auto grabs = lord.All<record::countryRedTaken>({.countryRedId = packet->id()});
            if (std::ssize(grabs) < LogicGlobalDef.Int("Country_RedTotleRobTime") - left ||
                packet->Int("time") + patience < lord.Now())
                SendRequest(lord, request::Country_RedRob{.redId = packet->id()});
        }
}

// Helps players with their construction. Construction of lords that the server plays is left
// for players to help with.
void HelpPlayers(Lord& lord) {
    for (const char* tag : {"countryBuildingHelp", "guildbuildinghelp"})
        for (const Row* work : lord.All(tag))
            if (const int64_t builder = work->Int("helpPlayerId");
                !lord.realm().FindOrThrow(builder).FindOne<row::played>())
                SendRequest(lord, request::Country_HelpMember{.playerId = builder, .helpId = work->id()});
}

// Raises the first building that can be raised, and asks the country for help.
void Build(Lord& lord) {
    for (const auto* building : lord.All<record::homebuilding>())
        if (SendRequest(lord, request::Home_BuildingUpgrade{.tmplId = building->tmplId(),
                                                            .finishNow = false,
                                                            .levelAndPlace = building->level() + 1}))
            return void(SendRequest(lord, request::Country_HelpCreate{.playerId = lord.playerId(),
                                                                      .homebuildingId = building->id()}));
}

void Lend(Lord& lord) {
    for (const char* tag : {"countryBorrow", "guildborrow"})
        for (const Row* wish : lord.All(tag, {{"lendPlayerId", 0}}))
            if (SendRequest(lord, request::Country_BorrowLend{.playerId = lord.playerId(),
                                                              .borrowPlayerId = wish->Int("borrowPlayerId"),
                                                              .borrowId = wish->id()}))
                return;
}

void Borrow(Lord& lord) {
    const int64_t currency =
        CURRENCY_TYPE::Coin + lord.realm().RandomBelow(CURRENCY_TYPE::Iron - CURRENCY_TYPE::Coin + 1);
    ScopedRecordSource scope(lord);
    SendRequest(lord,
                request::Country_BorrowCreate{
                    .playerId = lord.playerId(), .currency = currency, .amount = LoanLimit(currency).least});
}

// Tries to buy a random item in the country's shop.
void Shop(Lord& lord) {
    if (!SendRequest(lord, request::Shop_Request{.shop = ShopType::Country})) return;
    const auto goods = lord.All<record::shopitem>(
        {.shopId = lord.FindOrThrow<record::shop>({.tmplId = ShopType::Country}).id()});
    if (!goods.empty()) SendRequest(lord, request::Shop_Buy{.goodsId = lord.realm().RandomOf(goods)->id()});
}

}  // namespace

void ShareWealth(Lord& lord) {
    // Each happens in one of this many turns.
    constexpr int64_t gifts = 60, wishes = 40, purchases = 20, works = 40;
    HelpPlayers(lord);
    GrabPackets(lord);
    Lend(lord);
    if (lord.realm().RandomBelow(gifts) == 0)
        SendRequest(lord, request::Country_RedCreate{.playerId = lord.playerId()});
    if (lord.realm().RandomBelow(wishes) == 0) Borrow(lord);
    if (lord.realm().RandomBelow(purchases) == 0) Shop(lord);
    if (lord.realm().RandomBelow(works) == 0) Build(lord);
}

}  // namespace dev
