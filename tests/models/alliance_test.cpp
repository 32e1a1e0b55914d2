// The alliance's model as its screens use it: ranks, rewards, loans and news.
#include "app/controls/localconfig.h"
#include "app/models/alliancenews.h"
#include "config/city.h"
#include "record/city.h"
#include "row/alliance.h"
#include "rules/city/citymgr.h"
#include "rules/social/alliancemanager.h"
#include "rules/social/helprequests.h"
#include "support/playerworld.h"

namespace {

struct Alliance : PlayerWorld {
    using Right = AllianceManager::Authority;
    static constexpr int64_t day = 86400;

    void SetUp() override {
        PlayerWorld::SetUp();
        for (const char* key : {"guildWatchCommunicate", "guildWatchApplyTime"})
            LocalConfig.SetConfig(key, {});
    }
    PtrTo<record::guildmember> Member(int64_t player, const record::guildmember::Fields& fields) {
        auto& row = Add<record::guildmember>(fields);
        row.Set({.memPlayerId = player, .guildId = 1});
        SendChanges();
        return GetRecord<record::guildmember>(row.id());
    }
    std::string RightsOf(const PtrTo<record::guildmember>& member) {
        std::string rights;
        for (const char* right : {Right::Mail, Right::Invite, Right::Apply, Right::Note, Right::Kick,
                                  Right::Updown, Right::Change})
            if (Alliances().HaveAuthority(member, right)) rights += right[0];
        return rights;
    }
};

}  // namespace

TEST_F(Alliance, RanksDecideTitlesAndRights) {
    struct {
        int64_t rank, devote, joined;
        const char *title, *rights;
    } cases[] = {{0, 0, noon, "盟主", "MIANKUC"},       {1, 998, noon - day, "新人", ""},
                 {1, 998, noon - day - 1, "会员", "M"}, {1, 999, noon - 60, "精英", "MI"},
                 {2, 0, noon, "官员", "MIANK"},         {3, 0, noon, "副盟主", "MIANKUC"},
                 {4, 0, noon, "未知职位", ""}};
    int64_t player = 100;
    for (const auto& [rank, devote, joined, title, rights] : cases) {
        PtrTo<record::guildmember> member =
            Member(++player, {.authority = rank, .weekDevote = devote, .joinTime = joined});
        EXPECT_EQ(Alliances().GetTitle(member), title) << rank;
        EXPECT_EQ(RightsOf(member), rights) << title;
    }
    EXPECT_EQ(Alliances().GetTitle(nullptr), "未知职位");
    EXPECT_FALSE(Alliances().HaveAuthority(nullptr, Right::Mail));
}

TEST_F(Alliance, TheMostActiveMemberComesFirst) {
    auto add = [&](int64_t player, int64_t devote, int64_t rank, int64_t level, int64_t joined) {
        Member(player, {.level = level, .authority = rank, .weekDevote = devote, .joinTime = joined});
    };
    add(7, 5, 1, 9, 300), add(6, 5, 1, 9, 200), add(5, 5, 1, 10, 400), add(4, 5, 2, 1, 1), add(3, 5, 3, 1, 1),
        add(2, 5, 0, 1, 900), add(1, 6, 1, 1, 1);
    std::vector<int64_t> order;
    for (const auto& member : Alliances().GetMemberDataByDevote(1)) order.push_back(member->memPlayerId());
    EXPECT_EQ(order, (std::vector<int64_t>{1, 2, 3, 4, 5, 6, 7}));
}

TEST_F(Alliance, EveryPlaceHasOneRewardTier) {
    const std::vector<DevotionRankRange>& bands = Alliances().GetDevoteRewardTmpl(1);
    ASSERT_GE(bands.size(), 2u);
    EXPECT_EQ(bands.front().maxRank, 0);
    for (int64_t place = 1; place <= 60; ++place) {
        const DevotionRankRange* band = Alliances().GetDevoteRewardTmpl(1, place);
        ASSERT_TRUE(band && band->Contains(place)) << place;
        EXPECT_EQ(std::count_if(bands.begin(), bands.end(),
                                [&](const DevotionRankRange& each) { return each.Contains(place); }),
                  1)
            << place;
    }
    EXPECT_EQ(Alliances().GetDevoteRewardTmpl(1, 0), nullptr);
}

TEST_F(Alliance, LoansDependOnTheDailyYield) {
    for (auto [amount, step] : {std::pair(99, 1),
                                {100, 50},
                                {999, 50},
                                {1000, 500},
                                {10000, 5000},
                                {99999, 5000},
                                {100000, 50000},
                                {2000000, 50000}})
        EXPECT_EQ(LoanStep(amount), step) << amount;
    EXPECT_EQ(LoanLimit(2).most, 0);
    EXPECT_EQ(HourlyLoanRefund(2, 1000), 0);

    Add<record::homebuilding>({.tmplId = 121, .level = 3});  // the market
    SendChanges();
    script::Table row = City().GetOreTmpl(121).Sub(3);
    double daily = day * row.Number("buildAmt") / row.Number("buildTime");
    LoanRange range = LoanLimit(2);
    EXPECT_GT(range.least, 0);
    EXPECT_EQ(range.least % LoanStep(range.least), 0);
    EXPECT_LE(static_cast<double>(range.least), daily / 20);
    Add<record::homebuilding>({.tmplId = 119, .level = 10});  // an embassy allows larger loans
    SendChanges();
    EXPECT_GT(LoanLimit(2).most, range.most);
    // Within a day, the borrower pays back the loan and a tenth of it as interest. The payment of each cycle
    // is rounded up.
    double back = HourlyLoanRefund(2, 10000) * 24, cycles = day / row.Number("buildTime");
    EXPECT_GE(back, 11000);
    EXPECT_LE(back, 11000 + cycles);
}

TEST_F(Alliance, AHelperRecordedByTheCountryCantHelpAgain) {
    Add<row::guildbuildinghelp>({.dataId = 77, .endTime = noon + 20, .helpTotleAmount = 5});
    SendChanges();
    EXPECT_TRUE(CanHelp(OneRecord<record::guildbuildinghelp>()));
    Add<record::countryBuildingHelpmember>({.countryBuildingHelpId = 77, .helpPlayerId = 7});
    SendChanges();
    EXPECT_FALSE(CanHelp(OneRecord<record::guildbuildinghelp>()));
}

TEST_F(Alliance, SeenNewsHasNoDot) {
    Add<record::guild>({.dataId = 1, .lastApplyTime = noon - 5});
    Add<row::guildtalk>({.guildId = 1, .time = noon - 10});
    SendChanges();
    EXPECT_FALSE(AllianceNews::IsHaveNews());  // the player is in no alliance
    AllianceNews::WatchNewCommunicate();  // no effect without an alliance, even if the feed is open
    auto& own = Add<record::guildmember>({.memPlayerId = 7, .guildId = 1, .authority = 1, .joinTime = noon});
    SendChanges();
    EXPECT_TRUE(AllianceNews::IsHaveNewCommunicate());
    EXPECT_FALSE(AllianceNews::IsHaveApply());  // new members can't accept applications
    AllianceNews::WatchNewCommunicate();
    EXPECT_FALSE(AllianceNews::IsHaveNews());

    Add<row::guildbuildinghelp>({.helpTime = noon + 5, .endTime = noon + 20});
    SetTime(noon + 20);
    SendChanges();
    EXPECT_FALSE(AllianceNews::IsHaveNewCommunicate());  // the building is finished already
    SetTime(noon + 10);
    EXPECT_TRUE(AllianceNews::IsHaveNewCommunicate());

    own.Set({.authority = 2});
    SendChanges();
    EXPECT_TRUE(AllianceNews::IsHaveApply());
    AllianceNews::WatchApply();
    EXPECT_FALSE(AllianceNews::IsHaveApply());
    own.Set({.chest = 1});
    SendChanges();
    EXPECT_TRUE(AllianceNews::IsHaveDevoteReward());
}
