#include "app/models/purchase.h"
#include "config/equipment.h"
#include "record/activity.h"
#include "rules/economy/activitymgr.h"
#include "support/playerworld.h"

namespace {

struct PaymentTest : PlayerWorld {
    Payments& payments = Activities().payments;
};

std::vector<int64_t> Ids(const std::vector<config::product>& rows) {
    std::vector<int64_t> ids;
    for (const config::product& row : rows) ids.push_back(row.id());
    return ids;
}

}  // namespace

TEST_F(PaymentTest, ProductsAreSortedByKind) {
    EXPECT_EQ(Ids(payments.ProductsForSale()), (std::vector<int64_t>{2, 3, 4, 5, 6, 7}));
    EXPECT_EQ(Ids(payments.MonthCards()), (std::vector<int64_t>{101, 102}));
    EXPECT_EQ(payments.GrowPlan().id(), 9);
    EXPECT_EQ(PriceText(payments.Template(4)), "¥68.00");
    EXPECT_EQ(payments.QuessaProducts(3), "default:diamonds.3");
    EXPECT_EQ(payments.QuessaProducts(999), "");
}

TEST_F(PaymentTest, AMonthlyCardEndsAtItsEndTime) {
    Add<record::paydailyreward>({.tmplId = 102, .endTime = noon - 90000});  // the previous card
    auto& card = Add<record::paydailyreward>({.tmplId = 102, .endTime = noon});
    SendChanges();
    EXPECT_FALSE(payments.HaveMonthlyCard());
    card.Set({.endTime = noon + 1});
    SendChanges();
    EXPECT_TRUE(payments.HaveMonthlyCard());
}

TEST_F(PaymentTest, PacksBeginAtMidnightInTheServersTimeZone) {
    constexpr int64_t anHour = 3600;
    SyncTimer.ApplyServerTime(noon, 8 * anHour);  // the time zone arrives after the table was read
    EXPECT_EQ(payments.CurrentPackGroups().dated.at(0).begintime % secondsPerDay, 16 * anHour)
        << "a pack begins at midnight in the server's time zone";
}

TEST_F(PaymentTest, PacksAreSoldOutWhenAllAreBought) {
    Payments::Groups groups = payments.CurrentPackGroups();
    ASSERT_EQ(groups.dated.size(), 1u);
    ASSERT_EQ(groups.weekly.size(), 1u);
    EXPECT_EQ(groups.dated[0].Name(), "限时礼包");
    EXPECT_EQ(groups.dated[0].packs[1].payTmpl.id(), 202);
    SetTime(2145916800);  // 2038: the dated packs are over, the weekly ones stay
    EXPECT_TRUE(payments.CurrentPackGroups().dated.empty());
    EXPECT_FALSE(payments.AllPacksBought());
    Add<record::paytimelimit>({.tmplId = 3, .payTimes = 1});
    SendChanges();
    EXPECT_TRUE(payments.AllPacksBought());
}
