#include "devserver/economy.h"
#include "devserver/played.h"
#include "native/tags/goods.h"
#include "native/tags/people.h"
#include "rules/economy/currencytypes.h"
#include "rules/social/loans.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

// The last two shares are left to players for ten minutes.
void GrabPackets(Lord& lord) {
    constexpr int64_t left = 2, patience = 600;
    for (const char* tag : {"countryRed", "guildred"})
        for (const Row* packet : lord.All(tag)) {
            const auto grabs = lord.All("countryRedTaken", {{"countryRedId", packet->id()}});
            if (std::ssize(grabs) < LogicGlobalDef.Int("Country_RedTotleRobTime") - left || packet->Int("time") + patience < lord.Now())
                Ask(lord, MSG_TAG::Country_RedRob, packet->id());
        }
}

void Lend(Lord& lord) {
    for (const char* tag : {"countryBorrow", "guildborrow"})
        for (const Row* wish : lord.All(tag, {{"lendPlayerId", 0}}))
            if (Ask(lord, MSG_TAG::Country_BorrowLend, lord.playerId(), wish->Int("borrowPlayerId"), wish->id())) return;
}

void Borrow(Lord& lord) {
    const int64_t currency = CURRENCY_TYPE::Coin + lord.realm().Lot(CURRENCY_TYPE::Iron - CURRENCY_TYPE::Coin + 1);
    ReadsFrom his(lord);
    Ask(lord, MSG_TAG::Country_BorrowCreate, lord.playerId(), currency, LoanLimit(currency).least);
}

// A packet, if he has none, else whatever he can pay.
void Shop(Lord& lord) {
    constexpr int64_t country = 2;
    if (!Ask(lord, MSG_TAG::Shop_Request, country)) return;
    const auto goods = lord.All("shopitem", {{"shopId", lord.Must("shop", {{"tmplId", country}}).id()}});
    if (!goods.empty()) Ask(lord, MSG_TAG::Shop_Buy, lord.realm().AnyOf(goods)->id());
}

}  // namespace

void ShareWealth(Lord& lord) {
    constexpr int64_t gifts = 60, wishes = 40, purchases = 20;  // one in so many times
    Ask(lord, MSG_TAG::Country_HelpAllMember);
    GrabPackets(lord);
    Lend(lord);
    if (lord.realm().Lot(gifts) == 0) Ask(lord, MSG_TAG::Country_RedCreate, lord.playerId());
    if (lord.realm().Lot(wishes) == 0) Borrow(lord);
    if (lord.realm().Lot(purchases) == 0) Shop(lord);
}

}  // namespace dev
