#include "app/controls/readable.h"
#include "app/views/hero/tinycells.h"
#include "app/views/hero/uiherohead.h"
#include "app/views/soldier/uiteamsoldier.h"
#include "config/heroes.h"
#include "record/army.h"
#include "rules/clock/servertime.h"
#include "rules/hero/heromanager.h"
#include "script/script.h"
#include "support/onlinegame.h"
#include "views/changedlayouts.h"

using namespace engine;

namespace {

struct Cards : OnlineGame {
    std::shared_ptr<UIHeroHead> Head(float x) {
        auto head = AddHeroHead(Scene());
        head->SetPosition(x, 450);
        return head;
    }
    static bool Shown(const Node& card, const char* name) {
        return const_cast<Node&>(card).Find(name)->IsVisible();
    }
    static std::string TextOf(Node& card, const char* name) {
        return card.Find<engine::Text>(name)->GetText();
    }
};

}  // namespace

TEST_F(Cards, HeroesShowTheirState) {
    PtrsTo<record::hero> heroes = Heroes().GetHeroList();
    ASSERT_GE(heroes.size(), 3u);
    auto plain = Head(100), marked = Head(280), empty = Head(460), other = Head(640);
    plain->Update(heroes[0]);
    int taps = 0;
    marked->Update(heroes[1], {.onClick = [&] { ++taps; }, .checked = true, .removable = true});
    empty->Update(nullptr, {.addable = true});
    other->Update(script::Table::New({{"tmplId", 111}, {"level", 9}, {"star", 0}, {"dataId", -1}}));
    Step(0.1);
    TakeScreenshot("herocards");
    EXPECT_EQ(TextOf(*other, "heroLevel"), "9");
    EXPECT_TRUE(Shown(*other, "nostar"));
    EXPECT_FALSE(Shown(*other, "heroStar"));
    EXPECT_TRUE(Shown(*marked, "heroGou") && Shown(*marked, "cha"));
    EXPECT_TRUE(Shown(*empty, "sprAdd"));
    EXPECT_FALSE(Shown(*empty, "heroLvBG"));
    TapAt({280, 470});
    TapAt({100, 470});
    EXPECT_EQ(taps, 1);
    marked->Update(nullptr);
    for (const char* part : {"heroGou", "cha", "sprAdd", "heroLevel"})
        EXPECT_FALSE(Shown(*marked, part)) << part;
}

TEST_F(Cards, ScriptsCanFillCards) {
    script::Evaluate(R"(function(scene)
        head, troop = AppStatic:createView("hero.uiherohead"), AppStatic:createView("soldier.uiteamsoldier")
        scene:addChild(head) scene:addChild(troop)
        head:setPosition(200, 400) troop:setPosition(400, 400)
        head:Update({tmplId = 514, level = 7, star = 2}, function() tapped = true end, true)
        troop:Update({tmplId = 1101, level = 3, amount = 1500}, 2000, true, 2, nil, 700)
    end)",
                     "test")
        .AsFunction()(Scene().Self());
    Node &head = script::GetGlobal("head").GetOrThrow<Node>(),
         &troop = script::GetGlobal("troop").GetOrThrow<Node>();
    EXPECT_EQ(TextOf(head, "heroLevel"), "7");
    EXPECT_TRUE(Shown(head, "heroGou") && !Shown(head, "cha"));
    EXPECT_EQ(TextOf(troop, "labelAmount"), "700");
    EXPECT_EQ(troop.Find<engine::Image>("nodeStar_2")->PictureName(), "common/star1.png");
    TapAt({200, 420});
    EXPECT_TRUE(script::GetGlobal("tapped").IsTrue());
    EXPECT_TRUE(
        script::Evaluate(
            "function() return troop:CheckNotFullAnimation() and troop:GetTouchNode():isVisible() end",
            "test")
            .AsFunction()()
            .IsTrue());
    for (const char* name : {"head", "troop", "tapped"}) script::SetGlobal(name, nullptr);
}

TEST_F(Cards, ASoulCardCountsTheHerosSouls) {
    auto& souls = World().Add<record::heroSoul>({.tmplId = 514, .stack = 3});
    SyncWorld();
    script::Evaluate(R"(function(scene)
        cell = AppStatic:createView("hero.uiherosoulnode")
        scene:addChild(cell)
        cell:Update({tmplId = 514, level = 1, star = 0, soulAmount = 4})
    end)",
                     "test")
        .AsFunction()(Scene().Self());
    Node& cell = script::GetGlobal("cell").GetOrThrow<Node>();
    EXPECT_TRUE(Shown(cell, "lyHeroSoul") && !Shown(cell, "btExchange"));
    EXPECT_EQ(TextOf(cell, "labelSoul"), "3/4");
    souls.Set({.stack = 4});
    SyncWorld();
    script::Evaluate("function() cell:Update() end", "test").AsFunction()();
    EXPECT_TRUE(Shown(cell, "btExchange") && !Shown(cell, "lyHeroSoul"));
    script::SetGlobal("cell", nullptr);
}

TEST_F(Cards, TheHeroBookShowsTheSkillsOfAHero) {
    // With enough souls, the cell shows a button instead of their number.
    World().DeleteAll<record::heroSoul>();
    SyncWorld();
    Open("hero.uiherosouls");
    Step(0.5);
    Tap("labelSoul");
    ASSERT_TRUE(RunUntil([&] { return Shows("tavern.uitavernexhibitiondetailinfo"); }));
    EXPECT_EQ(Text("heroName"), Heroes().GetHeroTemplate(Heroes().GetHeroSoulList().front().tmplId).name());
}

TEST_F(Cards, ATrainingHerosCardShowsTheTimeLeft) {
    auto hero = Heroes().GetHeroList().front();
    auto& training =
        World().Add<record::herotrain>({.heroId = hero->dataId(), .endTime = ServerTime() + 125});
    SyncWorld();
    auto card = Head(200);
    card->Update(hero, {.busy = true});
    EXPECT_TRUE(Shown(*card, "nodeBusy"));
    EXPECT_EQ(TextOf(*card, "labelTimeRemain"), "2m");
    training.Set({.endTime = ServerTime() - 1});
    SyncWorld();
    card->Update(hero, {.busy = true});
    EXPECT_FALSE(Shown(*card, "nodeBusy") || Shown(*card, "labelTimeRemain"));
}

TEST_F(Cards, SmallCardsShowAllMarksReadably) {
    const script::Table hero = script::Table::New({{"tmplId", 513}, {"level", 12}, {"star", 3}});
    float x = 40;
    for (float scale : {0.39f, 0.62f, 1.f}) {
        auto head = AddHeroHead(Scene(), scale);
        auto troop = AddTeamSoldier(Scene(), scale);
        head->SetPosition(x += 130 * scale, 450);
        troop->SetPosition(x += 130 * scale, 450);
        x += 130 * scale;
        head->Update(hero);
        troop->Update(script::Table::New({{"tmplId", 1101}, {"level", 12}, {"star", 2}, {"amount", 800}}),
                      800, {.hero = hero});
        for (const char* mark : {"heroLvBG", "heroStar"}) EXPECT_TRUE(Shown(*head, mark)) << mark;
        for (const char* mark : {"labelLevel", "nodeStar_2", "sprMax", "imgSkillMatch"})
            EXPECT_TRUE(Shown(*troop, mark)) << mark;
        for (const auto& [card, text] :
             std::initializer_list<std::pair<Node*, const char*>>{{head.get(), "heroLevel"},
                                                                  {head.get(), "heroStarNum"},
                                                                  {troop.get(), "labelLevel"},
                                                                  {troop.get(), "labelAmount"}}) {
            const auto letters = card->Find<engine::Text>(text);
            EXPECT_GE(static_cast<float>(letters->ShownFontSize()) * ScaleOnScreen(*letters), 15.5) << text;
        }
    }
    Step(0.3);
    TakeScreenshot("smallcards");
}

TEST_F(Cards, CustomCardsKeepTheirSizes) {
    ChangedLayouts layouts;
    std::string text = ChangedLayouts::Text("ui/troops/troops_hero_node.csb");
    const auto change = [&text](const std::string& from, const std::string& to) {
        ASSERT_NE(text.find(from), std::string::npos);
        text.replace(text.find(from), from.size(), to);
    };
    change(R"( w="148" h="28" shrink="true")", "");
    change(R"(name="#nostar")", R"(name="#nostar" scale="1.5")");
    layouts.Put("ui/troops/troops_hero_node.csb", text);
    AppStatic->ClearConstView();
    const auto head = Head(300);
    for (const int hero : {111, 621}) {  // names with two and with four characters
        head->Update(script::Table::New({{"tmplId", hero}, {"level", 9}, {"star", 0}}));
        const auto shown = head->Find<engine::Text>("heroName");
        EXPECT_EQ(shown->ShownFontSize(), shown->FontSize()) << shown->GetText();
        EXPECT_EQ(shown->GetSize().width, shown->TextSize().width);
        EXPECT_EQ(head->Find("nostar")->ScaleX(), 1.5f);
    }
    change(R"( property="small")", "");  // artists' cards are larger than the game's own
    layouts.Put("ui/troops/troops_hero_node.csb", text);
    AppStatic->ClearConstView();
    const auto small = AddHeroHead(Scene(), 1, 0.37f);
    small->Update(script::Table::New({{"tmplId", 111}, {"level", 9}, {"star", 0}}));
    EXPECT_EQ(small->Find("nostar")->ScaleX(), 1.5f);
    AppStatic->ClearConstView();
}

TEST_F(Cards, SoldierCardsShowAmountAndWhetherTheyAreFull) {
    struct Case {
        double amount, dead, capacity;
        const char* text;
        bool full;
    };
    float x = 80;
    for (const Case& c : std::initializer_list<Case>{{1000, 0, 2000, "1000", false},
                                                     {1001, 0, 1001, "1.0K", true},
                                                     {1000001, 0, 10, "1.0M", true},
                                                     {50, 50, 100, "0", false}}) {
        auto card = AddTeamSoldier(Scene());
        card->SetPosition(x += 130, 400);
        card->Update(
            script::Table::New(
                {{"tmplId", 1101}, {"level", 12}, {"star", 2}, {"amount", c.amount}, {"deadAmt", c.dead}}),
            c.capacity);
        EXPECT_EQ(TextOf(*card, "labelAmount"), c.text);
        EXPECT_EQ(Shown(*card, "sprMax"), c.full);
        EXPECT_EQ(card->CheckNotFullAnimation(), c.amount < c.capacity);
    }
    auto tiny = std::dynamic_pointer_cast<UITinyHero>(AppStatic->createView("hero.uitinyhero"));
    tiny->SetPosition(800, 400);
    Scene().AddChild(tiny);
    tiny->Update(Heroes().GetHeroList().front(), true, true, true);
    Step(0.3);
    TakeScreenshot("troopcards");
}
