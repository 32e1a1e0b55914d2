#include "app/controls/hintbase.h"
#include "base/clock.h"
#include "changedlayouts.h"
#include "config/skills.h"
#include "engine/richtext.h"
#include "native/network.h"
#include "record/army.h"
#include "record/country.h"
#include "record/season.h"
#include "record/world.h"
#include "row/player.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/records/playerdatamgr.h"
#include "rules/world/buildingmanager.h"
#include "support/game.h"
#include "support/playerrecords.h"

namespace {

struct Hints : Game {
    PlayerRecords world;
    base::ManualClock clock;
    void SetUp() override {
        base::SetClock(&clock);
        Game::SetUp();
        auto& data = GetManager<PlayerDataMgr>();
        data._createSwap();
        data._doSwap();
        data.m_nPlayerID = 7;
        world.Add<record::player>({.dataId = 7, .level = 12, .coin = 1234, .actionpt = 3});
        world.Add<record::soldier>({.tmplId = 1101, .level = 4, .star = 2});
        SendChanges();
    }
    void TearDown() override {
        Game::TearDown();
        base::SetClock(nullptr);
    }
    void SendChanges() {
        for (const TqrNetMsg& changes : world.TakeChanges()) NetWork::getInstance()->Deliver(changes);
        Step(0.1);
    }
    template <class... T>
    void Show(const std::string& name, const T&... args) {
        ViewPtr view = AppStatic->createView(name, args...);
        dynamic_cast<HintBase&>(*view).ShowHint({400, 320});
        Step(0.3);
    }
};

}  // namespace

TEST_F(Hints, PricesShowTheirNameAndSource) {
    Show("hint.hintcost", Drop(DROP_TYPE::Currency, CURRENCY_TYPE::Coin, 0));
    EXPECT_EQ(Text("lbTitle") + Text("lbAmount") + Text("lbSource"), "金币1234集市");
    EXPECT_TRUE(Shows("ndMaxAmount"));
    EXPECT_FALSE(Shows("btGoto"));

    Show("hint.hintcost", Drop(DROP_TYPE::Currency, CURRENCY_TYPE::ActionPt, 0));
    EXPECT_EQ(Text("lbAmount"), "300");  // has grown back from 3

    Show("hint.hintcost", Drop(DROP_TYPE::Item, 174, 0));  // the new tooltip replaces the old one
    EXPECT_EQ(Text("lbTitle") + Text("lbAmount"), "高级召唤券0");

    int64_t marked = DROP_TYPE::Currency + (1 << 16);  // with a subtype that the server has added
    Show("hint.hintcost", Drop(marked, CURRENCY_TYPE::Coin, 0));
    EXPECT_EQ(Text("lbTitle"), "");
    Show("hint.hintdrop", Drop(marked, CURRENCY_TYPE::Coin, 0));
    EXPECT_EQ(Text("lbName"), "金币");
}

TEST_F(Hints, TheTimeToTheNextActionPointCountsDown) {
    world.Add<row::actPoint>({.currencyType = 8, .freshTime = ServerTime() - 100});
    SendChanges();
    Show("hint.hintplayerenergy", 8);
    std::string first = Text("energyTime");
    EXPECT_FALSE(Shows("nodeFull"));
    Step(2.5);
    EXPECT_NE(Text("energyTime"), first);
}

TEST_F(Hints, ACurrencyThatCountriesDontYieldShowsZero) {
    world.Add<record::warjoiner>({.warPlayerId = 7, .countryId = 3});
    world.Add<record::warcountry>({.countryId = 3, .wood = 50});
    SendChanges();
    Show("hint.hintcitycurrency", CURRENCY_TYPE::Wood);
    EXPECT_NE(Text("currencyBuildCountry").find("50"), std::string::npos);
    Show("hint.hintcitycurrency", CURRENCY_TYPE::RMB);  // the record has no such field
    EXPECT_TRUE(Shows("currencyBuildCountry"));
    EXPECT_EQ(Text("currencyBuildCountry").find("50"), std::string::npos);
}

TEST_F(Hints, AFieldThatWasGivenUpYieldsNothing) {
    constexpr int64_t field = 1020001;  // yields 360 coins an hour
    auto& place = world.Add<record::building>({.tmplId = field, .status = BUILDING_STATUS::OCCUPIED});
    // This record stays, since it keeps what the player hasn't collected.
    world.Add<record::respoint>({.buildId = field});
    SendChanges();
    Show("hint.hintcitycurrency", CURRENCY_TYPE::Coin);
    EXPECT_NE(Text("currencyBuildOutside").find("360"), std::string::npos);
    place.Set({.status = BUILDING_STATUS::OPENED});
    SendChanges();
    Show("hint.hintcitycurrency", CURRENCY_TYPE::Coin);
    EXPECT_EQ(Text("currencyBuildOutside").find("360"), std::string::npos);
}

TEST_F(Hints, TheHighestLevelOfTheHallDependsOnTheSeason) {
    auto& lord = world.Add<row::dsplayerinfo>({.infoPlayerId = 7});
    for (const auto& [season, level] : {std::pair{1, 8}, {2, 9}, {3, 10}}) {
        lord.Set({.warLevel = season});
        SendChanges();
        Show("hint.hintplayerseaonscore");
        EXPECT_EQ(Text("maxHallLevel"), "大厅等级上限：" + std::to_string(level));
    }
}

TEST_F(Hints, SoldierTooltipsLeadToTheirTraining) {
    script::Table soldier = script::Table::New({{"tmplId", 1101}, {"level", 4}});
    Show("hint.hintsoldier", soldier, false, true, 1);
    EXPECT_EQ(Text("labelName"), "步兵");
    EXPECT_TRUE(Shows("btnUpgrade"));
    EXPECT_FALSE(Shows("nodeTrain_1"));
    EXPECT_TRUE(Shows("sprStar_2"));
    EXPECT_FALSE(Shows("sprStar_3"));
    TakeScreenshot("hint_soldier");
    Show("hint.hintsoldier", script::Table::New({{"tmplId", 1505}, {"level", 45}, {"star", 5}}));
    const auto& skills = Find("panelSkill").Children().front()->Children();
    ASSERT_GT(skills.size(), 1U);
    std::map<float, std::string> upwards;
    for (const engine::NodePtr& skill : skills)
        upwards[skill->Position().y] = dynamic_cast<engine::RichText&>(*skill).GetText();
    auto text = upwards.begin();
    for (const auto& [id, level] : Soldiers().GetSoldierActiveSkills(1505, 5, false))
        if (text != upwards.end() && text->second.starts_with(Skills().GetSkillTmpl(id).name())) ++text;
    EXPECT_EQ(text, upwards.end()) << "the first skill stands at the bottom";
    Show("hint.hintsoldier", soldier, true, true);
    EXPECT_FALSE(Shows("btnTrain"));
}

TEST_F(Hints, CustomPanelsFitTheirContent) {
    ChangedLayouts layouts;
    layouts.Put("ui/base/hint_titlestring.csb", R"(<Node><Image name="sprite_arrow" pic="art/hintarrow.png"/>
        <Panel name="panel_hint" w="500" h="500"><Image name="image_bg" pic="art/hint.png" slice="14" left="0" right="0" top="0" bottom="0"/>
            <Text name="#strDesc" anchor="0 0" x="24" y="300" w="300"/> <Text name="#lbTitle"/> <Text visible="false" text="3"/></Panel></Node>)");
    Show("base.view.uihinttitlestring", "标题", "<font color='#ff0000'>一二三四五</font>", 200);
    TakeScreenshot("hint_artist");
    const engine::Rect panel = Find("panel_hint").WorldBox(), title = Find("lbTitle").WorldBox(),
                       text = Find("strDesc").WorldBox();
    EXPECT_EQ(Find("image_bg").WorldBox().height, panel.height);
    EXPECT_FLOAT_EQ(title.y - panel.y, 26);
    EXPECT_FLOAT_EQ(text.y - title.Top(), 5);
    EXPECT_FLOAT_EQ(panel.Top() - text.Top(), 20);
    EXPECT_FLOAT_EQ(text.x - panel.x, 24);
    EXPECT_NEAR(panel.Right() - text.Right(), 20, 0.1);

    layouts.Put("ui/base/hint_string.csb", R"(<Node><Image name="sprite_arrow" pic="art/hintarrow.png"/>
        <Panel name="panel_hint"><Panel name="line" left="8" right="8" h="2"/><Text name="#strDesc"/></Panel></Node>)");
    Show("base.view.uihintstring", "一二三四五");
    const engine::Size size = Find("panel_hint").GetSize();
    HintBase::ShownHint()->UpdateContentSize();
    EXPECT_EQ(Find("panel_hint").GetSize(), size);
    EXPECT_EQ(Find("line").GetSize().width, size.width - 16);

    layouts.Put("ui/soldier/hint_soldier.csb", R"(<Node><Image name="sprite_arrow" pic="art/hintarrow.png"/>
        <Panel name="panel_hint"><Panel name="#panelSkill" w="260" h="200"/></Panel></Node>)");
    Show("hint.hintsoldier", script::Table::New({{"tmplId", 1505}, {"level", 45}, {"star", 5}}));
    const engine::Rect skills = Find("panelSkill").Children().front()->WorldBox();
    EXPECT_LE(skills.width, 260.5f);
    EXPECT_FLOAT_EQ(skills.y, Find("panelSkill").ToWorld({}).y);
    TakeErrors();
}
