// Tests the abyss on the development server.
#include "app/controls/feedback.h"
#include "app/controls/popup.h"
#include "app/controls/scenestack.h"
#include "app/models/abyssfight.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/combat/herowalk.h"
#include "config/city.h"
#include "config/lands.h"
#include "devserver/economy.h"
#include "lord.h"
#include "native/tags/army.h"
#include "native/tags/war.h"
#include "record/army.h"
#include "record/city.h"
#include "record/modes.h"
#include "record/season.h"
#include "row/player.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatteammgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/war/abyssmgr.h"
#include "support/screentexts.h"

namespace {
struct AbyssGame : GrownLord {
    void SetUp() override {
        GrownLord::SetUp();
        auto* season = World().FindOne<record::wartime>();
        (season ? *season : World().Add<record::wartime>({})).Set({.warTmplId = 2});
        World().FindOrThrow<record::player>().Set({.level = LogicGlobalDef.Int("Abyss_OpenLevel")});
        SyncWorld();
        Step(0.5);
        if (ViewPtr news = FindSceneView("hero.uiownerlevelupgrade")) news->RemoveFromParent();
    }
    void ChooseTeams(int64_t tier) {  // opens the team selection for the tier's next layer
        AbyssFight().setCurrentAbyss(tier);
        Open("abyss.uiabysslayer");
        Step(2);
        Tap("btChallenge");
        ASSERT_TRUE(RunUntil([&] { return Shows("combat.uimultiprepare"); }));
        Step(0.5);
    }
    void SetOut() {
        Tap("btnCombat");
        ASSERT_TRUE(RunUntil([&] { return Shows("combat.combatscene"); }));
    }
};
}  // namespace

TEST_F(AbyssGame, WinningALayerOpensTheNext) {
    Open("abyss.abyssscene");
    Step(0.3);
    TakeScreenshot("abyss");
    Tap("btEnter");
    Step(0.3);
    ASSERT_TRUE(Shows("abyss.uiabysslayer"));
    Step(2);
    TakeScreenshot("abysslayers");
    Tap("btChallenge");
    Step(0.5);
    ASSERT_TRUE(Shows("combat.uimultiprepare"));
    TakeScreenshot("abyssprepare");
    const auto power = [&](const char* label) {
        const std::string text = Text(label);
        return std::stod(text.substr(text.rfind(' ') + 1));
    };
    const double all = power("lbFightPowerLeft");
    Tap("btnContrast");
    Step(1.5);
    TakeScreenshot("abysscompared");
    EXPECT_GT(power("lbPower_1"), all / 8) << "each of the four teams fights at full strength";
    Tap("btClose");
    Step(0.5);
    ASSERT_FALSE(Shows("combat.uicombatcontrast"));
    SetOut();
    const FieldPtr field = Combats().field;
    EXPECT_EQ(field->m_tDefArmy->totalCount(), 2);
    EXPECT_EQ(field->m_tAtkArmy->m_tTeamList[0]->info->soldiers[0].count,
              field->m_tAtkArmy->m_tTeamList[0]->info->heroInfo->attributes[battle::ATTR_TYPE::SOLDIERS]);
    server.quirks = dev::Quirks("later:2");
    FinishFight();
    EXPECT_EQ(field->m_nResult, battle::RESULT::WIN);
    Step(2);
    TakeScreenshot("abysswon");
    CloseResults("abyss.uiabysslayer");
    EXPECT_TRUE(Shows("abyss.uiabysslayer"));
    EXPECT_EQ(World().FindOrThrow<record::abyss>().layer(), 2);
    const auto guards = [&] {  // returns the guards of the layer that can be fought now
        engine::Node* row = &Find("btChallenge");
        while (row->Name() != "abyss.uiabysslayernode") row = row->Parent();
        return dynamic_cast<engine::Text&>(*row->Find("lbTeam")).GetText();
    };
    EXPECT_NE(guards().find("2层"), std::string::npos) << guards();
    World().FindOrThrow<record::abyss>().Set({.layer = 3});  // the updated record arrives late
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return guards().find("3层") != std::string::npos; })) << guards();
}

// The end of the season closes the war map and all views above it, but only after a fight there is finished.
TEST_F(AbyssGame, AFightOverTheWarMapSurvivesTheSeasonsEnd) {
    const auto enter = [&](const char* scene) {
        AppStatic->enterScene(scene);
        ASSERT_TRUE(RunUntil([&] { return Shows(scene) && !scenestack.IsChanging(); }));
    };
    enter("campaignmap.mapscene");
    enter("abyss.abyssscene");
    Step(0.3);
    Tap("btEnter");
    Step(2);
    Tap("btChallenge");
    Step(0.5);
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnStart") && !scenestack.IsChanging(); }));
    World().FindOrThrow<row::dsplayerinfo>({.infoPlayerId = PlayerId()}).Set({.warResult = 2});
    SyncWorld();
    Step(1);
    EXPECT_FALSE(Shows("war.uiwarseasonover"));
    FinishFight();
    CloseResults("abyss.uiabysslayer");
    EXPECT_TRUE(RunUntil([&] { return Shows("war.uiwarseasonover"); }));
}

TEST_F(AbyssGame, AllFourGuardsOfTheServerFight) {
    constexpr int64_t season = 8;
    World().FindOrThrow<record::wartime>().Set({.warTmplId = season});
    SyncWorld();
    ChooseTeams(4);
    SetOut();
    ASSERT_EQ(Combats().field->m_tDefArmy->totalCount(), 4)
        << "the server's four guards fight, more than at any place of the lands";
    FinishFight();  // reports an error if the client's run and the server's run of the fight differ
    CloseResults("abyss.uiabysslayer");
}

TEST_F(AbyssGame, AResultThatTheServerDoesntConfirmCanBeClosed) {
    ChooseTeams(1);
    SetOut();
    FinishFight();
    server.FirstLord()->fight = nullptr;
    Step(1);
    Tap("btnClose");
    EXPECT_TRUE(RunUntil([&] { return Shows("abyss.uiabysslayer"); }, 3));
}

TEST_F(AbyssGame, ASchoolMayBeUpgradedWhileTeamsAreChosen) {
    ChooseTeams(1);
    constexpr int school = CityMgr::BuildingFunc_SoldierSchoolTp1;
    dev::FindOrAdd<record::homebuilding>(World(), {.tmplId = City().BuildingOfFunc(school).id()})
        .Set({.upgradeTime = ServerTime() + 1});
    SyncWorld();
    ASSERT_TRUE(RunUntil([] { return City().LevelOfFunc(school) > 0; }));
    Step(0.5);
    TakeScreenshot("abyssschool");
    SetOut();
    FinishFight();  // reports an error if the server's run of the fight differs
    CloseResults("abyss.uiabysslayer");
}

TEST_F(AbyssGame, TeamsFightWithTheirLatestChanges) {
    scenestack.rootScene = "city.uicity";  // the scene below the team view
    AppStatic->enterScene("team.uiteam");
    ASSERT_TRUE(RunUntil([&] { return Shows("team.uihomesoldier"); }));
    Step(1);  // the cards are created one per frame
    server.DelayReply(MSG_TAG::Team_RemoteSoldier, 4);
    server.DelayReply(MSG_TAG::Abyss_Fight, 4);  // the connection is slow, but messages keep their order
    const engine::Vec2 first = Find("team.uiteampage").Find("nodeSoldier_1")->ToWorld({0, 0});
    Drag(first, {600, 20});  // removes the soldiers from the team
    ChooseTeams(1);
    SetOut();
    FinishFight();  // reports an error if the server's run of the fight differs
    CloseResults("abyss.uiabysslayer");
}

TEST_F(AbyssGame, FightsBegunInTimePayInFullAfterTheSeason) {
    constexpr int64_t tier = 1;
    ChooseTeams(tier);
    SetOut();
    const script::Table layer = Abyss().getLayerTmpl(tier).Sub(1);
    const Drop plain(layer.Sub("dropList").Sub(1)), inTime(layer.Sub("quickDropList").Sub(1));
    const auto owned = [&] {
        return World().FindOrThrow<record::player>().Number(CURRENCY_NAME(plain.param));
    };
    const double before = owned();
    LeaveWar();
    FinishFight();
    CloseResults("abyss.uiabysslayer");
    EXPECT_EQ(owned() - before, plain.amount + inTime.amount);
}

TEST_F(AbyssGame, TheListBeginsAtTheTierOfTheSeasonOrTheLastOne) {
    constexpr int64_t season = 8, left = 3;
    World().FindOrThrow<record::wartime>().Set({.warTmplId = season});
    SyncWorld();
    int64_t deepest = 1;
    while (!Abyss().isLocked(deepest + 1).locked) ++deepest;
    for (const auto& [last, shown, hidden] : {std::array{int64_t{0}, deepest, left}, {left, left, deepest}}) {
        AbyssFight().setCurrentAbyss(last);
        const ViewPtr scene = Open("abyss.abyssscene");
        Step(0.3);
        EXPECT_TRUE(ShowsTextIn(*scene, Abyss().getTmpl(shown).name())) << last;
        EXPECT_FALSE(ShowsTextIn(*scene, Abyss().getTmpl(hidden).name())) << last;
        scene->RemoveFromParent();
    }
}

TEST_F(AbyssGame, HeroesStandAtTheirPlacesWithAnyAnchor) {
    const auto strip = engine::New<engine::Node>(), place = engine::New<engine::Node>();
    strip->AddChild(place);
    place->SetSize({80, 10});
    place->SetPosition(30, 20);
    for (const float anchor : {0.f, 0.5f}) {
        place->SetAnchor({anchor, 0});
        EXPECT_EQ(AddHeroFigure(*strip, *place, OwnHeroes().at(0), WalkSide::Own)->Position().x, 30);
    }
}

TEST_F(AbyssGame, AFightOfSeveralTeamsNeedsAtLeastTwo) {
    for (const int64_t place : {2, 3, 4}) World().DeleteAll<record::team>({.pos = place});
    SyncWorld();
    const script::Table layer = Abyss().getLayerTmpl(1).Sub(1);
    const script::Table monster = CombatTeams().GetMonsterTemplate(layer.Int("monsterId"));
    AbyssFight().battlePrepare({CombatTeams().GetTeamInfoByTmpl(monster["team1"])}, layer, 1);
    ASSERT_TRUE(RunUntil([&] { return Shows("combat.uimultiprepare"); }));
    EXPECT_TRUE(Shows("lbGray_3"));
    Tap("btnCombat");
    Step(0.3);
    EXPECT_EQ(RequestCount(MSG_TAG::Abyss_Fight), 0);
}

TEST_F(AbyssGame, ACompletedTierGivesAReward) {
    World().Add<record::abyss>({.tmplId = 1, .layer = Abyss().getLayerTmpl(1).Length()});
    for (const char* tag : {"soldier", "teamsoldier"})  // players who get this far have trained them
        for (dev::Row* row : World().All(tag)) row->Set("level", 50);
    SyncWorld();
    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity"); }));
    Open("abyss.abyssscene");
    Step(0.3);
    Tap("btEnter");
    Step(2);
    Tap("btChallenge");
    Step(0.5);
    SetOut();
    FinishFight();
    CloseResults("abyss.uiabysslayer");
    EXPECT_EQ(World().FindOrThrow<record::abyss>().layer(), 0) << "that was the last layer";
    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity"); }));
    AppStatic->enterScene("abyss.abyssscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("abyss.abyssscene"); }));
    Step(0.3);
    TakeScreenshot("abysscleared");
    EXPECT_EQ(Text("lbRewardNum"), "3000");
    const double honor = PlayerRecord()->honor();
    server.RefuseNext(MSG_TAG::Abyss_TakeReward, "没有可以领取的奖励");
    Tap("btReward");
    ASSERT_TRUE(Replied(MSG_TAG::Abyss_TakeReward));
    EXPECT_TRUE(Shows("btReward"));
    Tap("btReward");
    ASSERT_TRUE(RunUntil([&] { return Shows("bag.uibagget"); }));
    EXPECT_EQ(PlayerRecord()->honor(), honor + 3000);
    EXPECT_FALSE(Shows("btReward") || Shows("lbRewardNum"));
    CloseAllSecondaryViews();
    Step(0.5);
    Tap("btClose");
    EXPECT_TRUE(RunUntil([&] { return Shows("city.uicity"); }));
}
