// Requests about heroes, soldiers, teams, equipment and shops.
#include "config/equipment.h"
#include "config/heroes.h"
#include "config/shops.h"
#include "message/city.h"
#include "message/heroes.h"
#include "message/shops.h"
#include "message/smithy.h"
#include "message/soldiers.h"
#include "message/teams.h"
#include "message/warmap.h"
#include "native/tags/army.h"
#include "native/tags/goods.h"
#include "record/army.h"
#include "record/city.h"
#include "record/country.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/army/combatteammgr.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/shopmgr.h"
#include "rules/economy/tavernmgr.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/warmodifiers.h"
#include "tests/devserver/clientservertest.h"
#include "tests/support/visitorsheroes.h"

namespace {

struct ArmyOnline : ClientServerTest {
    DropList Draw(int style, int amount) {
        DropList won;
        bool answered = false;
        AskServer(
            request::Home_Tavern{.style = style, .amount = amount},
            [&](const reply::Home_Tavern& reply) {
                won = reply.prizes;
                answered = true;
            },
            [&] { answered = true; });
        RunUntil([&] { return answered; });
        return won;
    }
    static int64_t QualityOf(int64_t hero) { return Heroes().GetHeroTemplate(hero).quality(); }
    void PassServerTime(int64_t seconds) {  // advances only the server's time
        server.realm.timeOffset += seconds;
        server.realm.Advance();
        server.FirstLord()->SendChanges();
    }
    std::set<int64_t> GoodsOf(int64_t shop) {
        std::set<int64_t> goods;
        const auto& row = world().FindOrThrow<record::shop>({.tmplId = shop});
        for (auto* item : world().All<record::shopitem>({.shopId = row.id()})) goods.insert(item->tmplId());
        return goods;
    }
};

}  // namespace

// The realm's random generator has a fixed seed, so each run draws the same prizes.
TEST_F(ArmyOnline, TheTavernMatchesItsOdds) {
    constexpr int rounds = 300;
    world().FindOrThrow<record::player>().Set({.gold = 100000000});
    const int64_t known = world().All<record::hero>().back()->id();
    std::map<std::pair<int64_t, int64_t>, int> drawn;  // by kind and quality
    int critical = 0;
    for (int round = 0; round < rounds; ++round) {
        const DropList won = Draw(TavernMgr::PremiumDraw, 10);
        ASSERT_EQ(won.size(), 10u) << refusal;
        const script::Table shown = Tavern().GetExhibitionTmpl(3);
        const auto isRecommended = [&](const Drop& prize) {
            for (int i = 1; i <= shown.Int("recommend"); ++i)
                if (prize.type == DROP_TYPE::Hero && shown.Int(i) == prize.param) return true;
            return false;
        };
        ASSERT_TRUE(isRecommended(won.back())) << "the tenth draw brings a recommended hero";
        ++critical;
        for (size_t i = 0; i + 1 < won.size(); ++i) ++drawn[{won[i].type, QualityOf(won[i].param)}];
        for (auto* hero : world().All<record::hero>()) {
            if (hero->id() <= known) continue;
            int64_t rolled = 0;
            for (const config::talentplace& place : Heroes().GetHeroTemplate(hero->tmplId()).talent().Rows())
                rolled += place.skillGrp() > 0;
            ASSERT_EQ(std::ssize(world().All<record::herotalent>({.heroId = hero->id()})), rolled)
                << hero->tmplId();
            world().DeleteAll<record::herotalent>({.heroId = hero->id()});
            world().Delete(*hero);
        }
    }
    const ConfigTable<config::taverndraw> rows = Config("tavern/draw").Sub(TavernMgr::PremiumDraw);
    double weights = 0;
    for (const config::taverndraw& row : rows.Rows()) weights += row.weight();
    for (const config::taverndraw& row : rows.Rows()) {
        const double share = row.weight() / weights, expected = 9 * rounds * share,
                     spread = std::sqrt(expected * (1 - share));
        EXPECT_NEAR((drawn[{row.kind(), row.quality()}]), expected, 4 * spread)
            << "wrong share of prizes of kind " << row.kind() << " and quality " << row.quality();
    }
    EXPECT_EQ(critical, rounds);
}

TEST_F(ArmyOnline, DrawnSoulsAddUpToHeroes) {
    world().FindOrThrow<record::player>().Set({.gold = 100000});
    world().DeleteAll<record::heroSoul>();
    for (int round = 0; round < 5; ++round)
        EXPECT_EQ(Draw(TavernMgr::PremiumDraw, 10).size(), 10u) << refusal;
    std::map<int64_t, int> strangers;  // heroes of whom the player only has souls, by quality
    for (const auto& soul : AllRecords<record::heroSoul>())
        if (!OneRecord<record::hero>({.tmplId = soul->tmplId()})) ++strangers[QualityOf(soul->tmplId())];
    for (const auto& [quality, heroes] : strangers) EXPECT_EQ(heroes, 1) << "of quality " << quality;
}

TEST_F(ArmyOnline, ARefusalSaysWhyAndTakesNothing) {
    Set({.gold = 100000, .crystal = 1000000});
    world().FindOrThrow<record::homebuilding>({.tmplId = 105}).Set({.level = 1});  // the academy
    world().FindOrThrow<record::soldier>({.tmplId = 1201}).Set({.star = 0});
    constexpr int64_t reforged = 7;
    world().FindOrThrow<record::equip>({.dataId = reforged}).Set({.randTmplId = 1043003});
    // A new attribute is waiting to be accepted.
    const int64_t rolled = world().Add<record::equip>({.tmplId = 1050001}).id();
    world().Add<record::equipExAttr>({.equipId = rolled, .tmplId = 1, .randTmplId = 2});
    server.FirstLord()->SendChanges();
    const std::vector<std::pair<TqrNetMsg, std::string>> cases{
        {request::Home_Tavern{.style = 1, .amount = 1}, "招募失败"},
        {request::Home_Tavern{.style = 2, .amount = 10}, "招募失败"},
        {request::Hero_LearnSkill{.heroId = selene, .pos = 1, .skillTmplId = 64102},
         "英雄品质大于该技能书品质方可学习"},
        {request::Hero_LearnSkill{.heroId = selene, .pos = 1, .skillTmplId = 65801}, "不能学习该技能"},
        {request::Hero_UseExpItem{.heroId = lia, .item = 63101, .amount = 1}, "不能使用该物品"},
        {request::Hero_Train{.heroId = cassan}, "英雄等级不能超过领主等级"},
        {request::Hero_HeroSacrifice{.skillTmplId = 0, .heroIds = {cassan}}, "英雄正忙"},
        {request::Hero_SoulCombine{.tmplId = 513}, "魂石不足"},
        {request::Team_Create{.heroId = cassan, .pos = 1}, "英雄已经组成了队伍"},
        {request::Team_Create{.heroId = secondCassan, .pos = 2}, "同一个模板的英雄只能有一个队伍"},
        {request::Team_AddSoldier{.teamId = 1, .tmplId = 1104, .level = 1, .pos = 4}, "没有后备兵力"},
        {request::Team_AddSoldier{.teamId = 1, .tmplId = 1201, .level = 4, .pos = 9}, "部队栏位未开启"},
        {request::Team_Swap{.pos = 1, .otherPos = 4}, "部队栏位未开启"},
        {request::Soldier_Build{.tmplId = 1101, .amount = 100000, .unused = 0}, "超出训练上限"},
        {request::Soldier_Reset{.tmplId = 1201, .byLevel = false}, "该兵种无需重置星级"},
        {request::Equip_Equip{.equipId = 6, .heroId = ada}, ""},  // every hero can use this horn
        {request::Equip_Dissolve{.equipId = 1}, "装备正在使用中"},
        {request::Equip_GradeRandTmpl{.equipId = reforged}, "铁匠铺等级不足"},
        {request::Equip_DissolveEx{.equipIds = {reforged}}, "请先选择重铸结果"},
        {request::Equip_DissolveEx{.equipIds = {rolled}}, "请先选择重铸结果"},
        {request::Equip_Build{.from = rolled, .drawing = 5111}, "请先选择重铸结果"},
        {request::Equip_RandChart{.drawings = {{5101, 1}, {5111, 1}}}, "图纸星级不同，无法放入"},
        {request::ExTavern_Gamble{.tmplId = 21}, "铁匠铺等级不足"},
        {request::Shop_Request{.shop = 9}, "商店不存在"},
        {request::War_TeamTiredClear{.playerId = 0, .teamId = 1, .amount = 1}, "疲劳值已经清空"},
    };
    for (const auto& [request, why] : cases) {
        const int64_t gold = Balance(1), crystal = Balance(6);
        EXPECT_EQ(SendRequest(request), why) << request.Tag();
        EXPECT_EQ(Balance(1), gold) << request.Tag();
        EXPECT_EQ(Balance(6), crystal) << request.Tag();
    }
}

TEST_F(ArmyOnline, ShopsChangeTheirGoodsAtTheirHours) {
    Set({.gold = 100000});
    for (const auto& [shop, amount] : {std::pair(1, 8u), {2, 12u}}) {
        EXPECT_EQ(SendRequest(request::Shop_Request{.shop = shop}), "");
        const std::set<int64_t> before = GoodsOf(shop);
        EXPECT_EQ(before.size(), amount);
        EXPECT_EQ(SendRequest(request::Shop_Request{.shop = shop}), "");
        EXPECT_EQ(GoodsOf(shop), before) << "the goods change only at their hour";
        PassServerTime(86400);
        EXPECT_EQ(SendRequest(request::Shop_Request{.shop = shop}), "");
        EXPECT_NE(GoodsOf(shop), before);
        EXPECT_EQ(SendRequest(request::Shop_Refresh{.shop = shop}), "");
    }
    EXPECT_TRUE(GoodsOf(2).contains(225) && GoodsOf(2).contains(226));
    constexpr int exchange = 4;  // a shop that always offers all of its goods
    EXPECT_EQ(SendRequest(request::Shop_Request{.shop = exchange}), "");
    EXPECT_EQ(SendRequest(request::Shop_Refresh{.shop = exchange}), "尚未购买商品，无需刷新");
    const int64_t first = Shops().GetShopItemTmplate(*GoodsOf(1).begin()).dropParam();
    EXPECT_EQ(QualityOf(first), 3) << "beginners can pay for the first hero in the shop";

    const auto camp = [this] {
        std::set<int64_t> goods;
        for (auto* item : world().All<record::barrackItem>()) goods.insert(item->tmplId());
        return goods;
    };
    constexpr int64_t reduced = 304;
    TellServer(request::BarrackShop_Request{.shop = 3});
    ASSERT_TRUE(RunUntil([&] { return camp().size() == 8; }));
    EXPECT_TRUE(camp().contains(reduced));
    world().FindOrThrow<record::player>().Set({.crystal = 7000});
    const int64_t essence = world().FindOrThrow<record::barrackItem>({.tmplId = 305}).id();
    EXPECT_EQ(SendRequest(request::BarrackShop_ItemBuy{.goodsId = essence, .amount = 2}), "")
        << "the essence is on sale every day";
    EXPECT_EQ(world().FindOrThrow<record::player>().crystal(), 7000 - 3000 - 3600);
    EXPECT_EQ(SendRequest(request::BarrackShop_Refresh{.shop = 3}), "");
    EXPECT_EQ(camp().size(), 8u);
    EXPECT_FALSE(camp().contains(reduced)) << "a refresh replaces the reduced goods";
}

TEST_F(ArmyOnline, ThreeDrawingsAreTradedForAnother) {
    const auto stars = [](int64_t item) { return Items().GetEquipChart(item).star(); };
    for (const auto& [sheet, brings] : {std::pair(5101, 0), {5102, 2}, {5104, 3}, {5111, 3}}) {
        world().DeleteAll<record::item>();
        world().Add<record::item>({.tmplId = sheet, .stack = 3});
        EXPECT_EQ(SendRequest(request::Equip_RandChart{{{sheet, 1}, {sheet, 1}, {sheet, 1}}}), "");
        const int64_t won = world().FindOrThrow<record::item>().tmplId();
        EXPECT_NE(won, sheet);
        EXPECT_EQ(stars(won), brings) << sheet;
    }
}

TEST_F(ArmyOnline, TiredTeamsFightWorseAndInspiredOnesBetter) {
    for (int i = 0; i < 2; ++i) world().Add<record::warCountryInspire>({.endTime = world().Now() + 600});
    server.FirstLord()->SendChanges();
    ASSERT_TRUE(RunUntil([] { return AllRecords<record::warCountryInspire>().size() == 2; }));
    const script::Table team = CombatTeams().GetTeamInfoByData(1);
    AddWarModifiers(team, {.tired = 65}, true);
    const script::Table tired = team.Sub("heroBuffs").Sub(1), skills = team.Sub("heroInfo").Sub("skills");
    EXPECT_EQ(tired.Int("tmplId"), LogicGlobalDef.List("War_TiredDebuff").Int(1));
    EXPECT_EQ(tired.Int("level"), 2);
    int64_t level = 0;
    for (int i = 1; i <= skills.Length(); ++i)
        if (skills.Sub(i).Sub("template").Int("id") == LogicGlobalDef.Int("WarServant_InspireSkillId"))
            level += skills.Sub(i).Int("level");
    EXPECT_EQ(level, 2) << "the inspiring skill counts twice";
}
