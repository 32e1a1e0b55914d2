#include "app/models/askforpayment.h"
#include "app/models/attributetext.h"
#include "app/models/guide/guidemgr.h"
#include "config/heroes.h"
#include "config/skills.h"
#include "record/army.h"
#include "record/city.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/hero/heromanager.h"

#include "rules/army/skillmanager.h"
#include "rules/economy/itemmanager.h"
#include "support/playerworld.h"

namespace {

using Lines = std::vector<std::string>;
struct HeroTest : PlayerWorld {
    static constexpr int knight = 513, recruit = 111;
    int64_t AddHero(int tmplId, int star, int level) {
        return Add<record::hero>({.tmplId = tmplId, .level = level, .star = star}).id();
    }
    double Attr(int64_t hero, const char* name, bool extras = true) {
        auto& row = world.FindOrThrow<record::hero>({.dataId = hero});
        return Heroes().GetHeroAttrs(hero, row.tmplId(), static_cast<int>(row.star()),
                                     static_cast<int>(row.level()), extras)[name];
    }
};

}  // namespace

TEST_F(HeroTest, TablesDefineTalentsExperienceAndSlots) {
    // Heroes of quality 5 get a skill slot at 0, 1, 3 and 5 stars. The other stars raise their talents.
    for (auto [star, level] : {std::pair{0, 1}, {1, 1}, {2, 2}, {4, 3}, {6, 4}, {7, 1}})
        EXPECT_EQ(Heroes().GetTalentLv(5, star), level);
    EXPECT_EQ(Heroes().GetTalentLv(9, 2), 1);
    EXPECT_EQ(Heroes().GetLevelMax(5), 100);
    EXPECT_TRUE(Heroes().GetLevelMaxExp(5, 100).IsNil());
    EXPECT_EQ(Heroes().GetMaxStar(5).Int(), 6);
    EXPECT_EQ(Heroes().GetSkillPosStarOpenTmpl(5, 3).pos(), 3);
    EXPECT_FALSE(Heroes().GetSkillPosOpenTmpl(1, 2));
}

TEST_F(HeroTest, AttributesAddUpWithPercentsLast) {
    auto& lord = Add<record::player>({.level = 50});
    int64_t hero = AddHero(knight, 0, 40);
    SendChanges();
    // The hero leads 126 soldiers, and 16 more for each of 40 levels. None of the hero's talents adds to
    // them.
    double soldiers = Attr(hero, "soldiers"), magic = Attr(hero, "magic"), grow = Attr(hero, "magicgrow");
    EXPECT_EQ(soldiers, 126 + 40 * 16);
    EXPECT_EQ(Attr(hero, "soldierlimit"), 2);

    Add<record::homebuilding>({.tmplId = 109, .level = 5});  // headquarters: 100 soldiers
    lord.Set({.soldiers = 34});
    SendChanges();
    EXPECT_EQ(Attr(hero, "soldiers"), soldiers + 134);
    EXPECT_EQ(Attr(hero, "soldiers", false), soldiers);

    // The artifact and its extra attribute add 5 percent of soldiers each, and its rune adds magic.
    int64_t piece =
        Add<record::equip>({.tmplId = 5040001, .heroId = hero}).id();  // adds 5 percent of soldiers
    Add<record::heroequip>({.heroId = hero, .equipId = piece});
    Add<record::equipExAttr>({.equipId = piece, .tmplId = 8, .value = 5});
    Add<record::equipSymbol>({.equipId = piece, .tmplId = 5203});  // 20 magic
    SendChanges();
    EXPECT_EQ(Attr(hero, "soldiers"), soldiers + 134 + std::floor((soldiers + 134) * 0.1));
    EXPECT_EQ(Attr(hero, "magic"), magic + 20);
    EXPECT_EQ(Attr(hero, "magicgrow"), grow);
    const int top = static_cast<int>(Heroes().GetMaxStar(Heroes().GetHeroTemplate(knight).quality()).Int());
    EXPECT_EQ(Heroes().GetHeroAttrs(0, knight, top + 3, 1)["attack"],
              Heroes().GetHeroAttrs(0, knight, top, 1)["attack"]);
}

TEST_F(HeroTest, TwoPiecesOfASetGiveABonus) {
    int64_t hero = AddHero(recruit, 0, 1);
    double soldiers = 0;
    for (int kind = 1; kind <= 4; ++kind) {
        if (kind == 2) soldiers = Attr(hero, "soldiers");
        // Each piece belongs to the equipment set of grade 2.
        int64_t piece = Add<record::equip>({.tmplId = kind * 1000000 + 23002}).id();
        Add<record::heroequip>({.heroId = hero, .equipId = piece});
        SendChanges();
        if (kind != 2) continue;
        EXPECT_EQ(Attr(hero, "soldiers"), soldiers + 60);  // the bonus for two pieces
    }
}

TEST_F(HeroTest, ForgettingASkillRefundsMostOfItsCost) {
    script::Table skill = script::Table::New({{"quality", 2}, {"book", 64101}});
    // The test's own prices, so that the game's can change. Level 0 also costs a book.
    for (int level = 0; level <= 2; ++level)
        Heroes().GetSkillUpgradeTmpl(2, level).Set("costvalue1", 1000 * (level + 1));
    CostList refund = Heroes().GetSkillUpgradeRevertCost(skill, 3);
    ASSERT_FALSE(refund.empty());
    EXPECT_EQ(refund.front(), Cost(1, 2, 4800));
    EXPECT_EQ(refund.back(), Cost(4, 64101, 1));
    EXPECT_TRUE(Heroes().GetSkillUpgradeRevertCost(skill, 0).empty());
    constexpr int64_t endless = int64_t{1} << 53;
    EXPECT_EQ(Heroes().GetSkillUpgradeRevertCost(skill, endless),
              Heroes().GetSkillUpgradeRevertCost(skill, 30));

    auto& player = Add<record::player>({.coin = 999});
    SendChanges();
    EXPECT_FALSE(AskForSkillPayment(skill, 0));
    player.Set({.coin = 1000});
    SendChanges();
    EXPECT_FALSE(AskForSkillPayment(skill, 0));
    EXPECT_EQ(TakeMessages(), (Lines{"view base.view.uialertlackofmoney", "-光明之书·上卷不足"}));
    EXPECT_FALSE(Heroes().CheckSkillUpgradeCost(skill, 30));

    // If the first cost is an item, it isn't mistaken for the book.
    script::Table row = Heroes().GetSkillUpgradeTmpl(2, 0);
    const int64_t second = row.Int("costvalue2");
    row.Set("costtype1", 4), row.Set("costparam1", 195), row.Set("costvalue2", 5000);
    EXPECT_FALSE(AskForSkillPayment(script::Table::New({{"quality", 2}}), 0));
    EXPECT_EQ(TakeMessages(), Lines{"-" + Items().GetItemName(195) + "不足"});
    row.Set("costtype1", 1), row.Set("costparam1", 2), row.Set("costvalue2", second);
}

TEST_F(HeroTest, AStarNeedsAnIdleCopyOfTheHero) {
    int64_t hero = AddHero(knight, 1, 20), copy = AddHero(knight, 0, 1);
    Add<record::team>({.pos = 1, .heroId = hero});
    SendChanges();
    EXPECT_TRUE(Heroes().HaveHeroCanUpStar());
    auto& training = Add<record::herotrain>({.heroId = copy, .endTime = noon + 100});
    SendChanges();
    EXPECT_FALSE(Heroes().HaveHeroCanUpStar());
    world.Delete(training);
    world.FindOrThrow<record::hero>({.dataId = hero}).Set({.level = 19});
    SendChanges();
    EXPECT_FALSE(Heroes().HaveHeroCanUpStar());
}

TEST_F(HeroTest, TrainingHasSlotsAndDailySpeedUps) {
    Guides().SetFuncOpen(GuideMgr::FuncDef_HeroTrain);
    Add<record::homebuilding>({.tmplId = 107, .level = 3});
    SendChanges();
    EXPECT_EQ(Heroes().GetTrainTmpl().queueAmt(), 2);
    EXPECT_FALSE(Heroes().GetTrainTmpl(0));
    EXPECT_EQ(Heroes().GetHallLvByTrainQueue(3), 6);
    EXPECT_EQ(Heroes().GetHallLvByTrainQueue(30), 9999);
    Add<record::herotrain>({.heroId = 1, .endTime = noon + 2});
    Add<record::herotrain>({.heroId = 2, .endTime = noon + 100});
    Add<record::herotraincrash>({.times = 4, .refreshTime = noon});
    SendChanges();
    EXPECT_FALSE(Heroes().HaveHeroCanTrain());
    SetTime(noon + 2);
    EXPECT_TRUE(Heroes().HaveHeroCanTrain());
    EXPECT_EQ(Heroes().GetTrainCrashTimes(), 4);
    EXPECT_EQ(Heroes().GetTrainCrashTmpl(5).times(), 4);  // the price from the fourth on
    SetTime(noon + 86400);
    EXPECT_EQ(Heroes().GetTrainCrashTimes(), 0);
}

TEST_F(HeroTest, ListsPutLeadersFirst) {
    int64_t weak = AddHero(recruit, 0, 1), strong = AddHero(knight, 0, 5), higher = AddHero(knight, 1, 1);
    Add<record::team>({.pos = 1, .heroId = weak});
    Add<record::heroSoul>({.tmplId = 311, .stack = 30});
    SendChanges();
    std::vector<int64_t> order;
    for (const auto& hero : Heroes().GetHeroList()) order.push_back(hero->dataId());
    EXPECT_EQ(order, (std::vector<int64_t>{weak, higher, strong}));
    EXPECT_EQ(Heroes().GetHeroSoulList().front().tmplId, 311);  // heroes with enough souls come first
}

TEST_F(HeroTest, NewLevelsAreCelebratedInTurn) {
    script::Function closed;
    Screens().createView = [&](const std::string& view, const auto& args) {
        messages.push_back(view + " " +
                           (args[0].AsTable() ? std::to_string(args[0].AsTable().Length()) : args[0].Text()));
        if (args.size() > 2) closed = args[2].AsFunction();
        return script::Value();
    };
    Heroes();
    auto& lord = Add<record::player>({.level = 5});
    auto& hero = world.FindOrThrow<record::hero>({.dataId = AddHero(knight, 0, 4)});
    SendChanges();
    Reset();
    lord.Set({.level = 6});
    SendChanges();
    EXPECT_EQ(TakeMessages(), (Lines{"hero.uiownerlevelupgrade 5"}));
    closed();
    hero.Set({.level = 5});
    SendChanges();
    EXPECT_EQ(TakeMessages(), (Lines{"hero.uiheroupgradelevel 1"}));
    lord.Set({.level = 7});
    hero.Set({.level = 6});
    SendChanges();
    EXPECT_EQ(TakeMessages(), (Lines{"hero.uiownerlevelupgrade 6"}));
    closed();
    EXPECT_EQ(TakeMessages(), (Lines{"hero.uiheroupgradelevel 1"}));
}

TEST_F(HeroTest, EquipmentDescribesItsAttributes) {
    auto text = [](int type, int param, double value) {
        return GetEquipAttrTypeDescHtml(type, param, value).text;
    };
    EXPECT_EQ(text(1, 1, 15), "<font color='#F7DF96'>攻击</font><font color='#28EE28'>+15%</font>");
    EXPECT_EQ(text(3, 2, 2500), "<font color='#F7DF96'>魔法</font>成长<font color='#28EE28'>+2.5</font>");
    EXPECT_EQ(text(2, 0, 40), "<font color='#F7DF96'>防御</font><font color='#28EE28'>+40</font>");
    EXPECT_EQ(text(5, 0, 40), "");
    EXPECT_FALSE(GetEquipAttrTypeDescHtml(10, 92301, 3).description.empty());

    int64_t worn = Add<record::equip>({.tmplId = 1043002, .heroId = 1}).id();
    int64_t kept = Add<record::equip>({.tmplId = 1053002}).id();
    Add<record::equip>({.tmplId = 1053002, .forgeEndtime = 5});
    Add<record::equip>({.tmplId = 1050001});  // not listed: it has no stars
    SendChanges();
    const auto list = Items().GetGradeRandEquipList();
    ASSERT_EQ(list.size(), 2u);
    EXPECT_EQ(list[0]->dataId(), worn);
    EXPECT_EQ(list[1]->dataId(), kept);
}
