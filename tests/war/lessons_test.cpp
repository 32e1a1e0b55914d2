// Tests the lessons that introduce new players to the war.
#include "app/controls/askserver.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/scenestack.h"
#include "app/models/campaignmap/warentry.h"
#include "app/models/guide/capitaldefence.h"
#include "app/models/guide/wartutorialsteps.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/mapscene.h"
#include "app/views/campaignmap/uicampaigncity.h"
#include "app/views/war/uiwardispatchteamnodeguide.h"
#include "citywar.h"
#include "config/warmap.h"
#include "message/battles.h"
#include "message/season.h"
#include "message/teams.h"
#include "native/tags/tasks.h"
#include "native/tags/war.h"
#include "record/army.h"
#include "record/guide.h"
#include "record/modes.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/battles.h"
#include "rules/army/teammgr.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/livenessmgr.h"
#include "rules/war/seasontasks.h"
#include "script/script.h"
#include "views/changedlayouts.h"

namespace {

constexpr int64_t capital = 1;

struct FirstWar : CityWar {
    FirstWar() { account = "newlord"; }

    // The player has completed three chapters.
    void SetUp() override {
        CityWar::SetUp();
        World().FindOrThrow<record::openfunc>().Set({.value0 = 32767});
        World().FindOrThrow<record::task>().Set({.tmplId = 50101});
        World().Add<record::chapter>({.tmplId = 3});
        World().FindOrThrow<record::plot>().Set({.mapPlotId = 0, .combatPlotId = 0});
        for (auto* soldiers : World().All<record::teamsoldier>()) soldiers->Set({.amount = 200});
        const auto& second = World().Add<record::hero>({.tmplId = 312, .level = 5});
        World().Add<record::team>({.pos = 2, .heroId = second.id()});
        SyncWorld();
        DispatchPlayerDataChangeImmediately("playerReset");
    }
    // Returns whether a guide's hand points somewhere. If it does, Tap() taps there instead of the named
    // node.
    bool HandPoints() {
        for (int i = 0; i < 5; ++i) Step(0.4);
        return Shows("guide.uiguidetask");
    }
    void Tap(const std::string& name) { CityWar::Tap(HandPoints() ? "touchArea" : name); }
    bool Entered(const std::string& scene) {
        return RunUntil([&] { return Step(0.05), Shows(scene) && !scenestack.IsChanging(); }, 20);
    }
    void EnterWithCountry() {
        EnterWar();
        ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwarselectcountry"); }));
        Step(0.5);
        CityWar::Tap("country_1");
        Tap("btSelect");
        ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwarnextseason"); }));
        Step(0.5);
        Tap("btClose");
        ASSERT_TRUE(Entered("campaignmap.mapscene"));
    }
    void TapCity(int64_t city) {
        CampaignMap& map = *dynamic_cast<WarMapScene&>(Find("campaignmap.mapscene")).mapView;
        map.MoveCameraToCity(city, {.animate = false});
        ASSERT_TRUE(RunUntil([&] { return map.GetCityView(city) != nullptr; }));
        ASSERT_TRUE(RunUntil([] { return MsgDelegate.GetWaitingDesc().empty(); }));
        const engine::Node& picture = *map.GetCityView(city)->BoundNode("lyIcon");
        if (HandPoints())
            CityWar::Tap("touchArea");
        else
            CityWar::Tap(picture);
        ASSERT_TRUE(RunUntil([&] { return Shows("war.uihintcitywar"); }));
        Step(0.5);
    }
    void Attack(int64_t city) {
        TapCity(city);
        Tap("Button_5");
        Step(0.5);
        Send("war.uiwardispatchteam");
    }
    // Sends the teams, which must be full. Confirms the warning about walled cities that new players get.
    void Send(const std::string& panel) {
        for (int tap = 0; tap < 2 && Shows(panel); ++tap) {
            Tap("btDispatch"), Step(0.5);
            if (Shows("btSure")) Tap("btSure"), Step(0.5);
        }
        ASSERT_TRUE(RunUntil([&] { return !Shows(panel); }));
    }
    // Waits until the lesson's city is taken. Closes stories and questions meanwhile.
    bool Falls(int64_t lesson) {
        return RunUntil(
            [&] {
                Step(0.25);
                if (Shows("plot.uiplot")) TapAt({500, 100});
                if (Shows("btCancel")) OnlineGame::Tap("btCancel");
                return City(lesson).countryId() == 1 && !Shows("base.view.uialert");
            },
            60);
    }
    bool ComesAfterNews(const char* view) {  // closes news about the teams
        return RunUntil([&] {
            if (Shows("btCancel")) CityWar::Tap("btCancel");
            return Step(0.25), Shows(view);
        });
    }
    void Begin(int64_t task) {  // replaces the current main task
        for (auto* row : World().All<record::task>())
            if (row->tmplId() / 1000 == 50) Set(*row, {.tmplId = task, .value = 0, .completeTmplId = 0});
    }
    void EnterDefence() {
        TapCity(capital);
        Tap("Button_5");
        ASSERT_TRUE(Entered("war.uiwarbattleguide"));
        Step(0.5);
        TakeScreenshot("lesson_story");
        HearStory();
    }
    void EndDefence() {
        TellServer(request::WarGuide_End());
        ASSERT_TRUE(RunUntil([] { return !OneRecord<record::warguide>(); }));
    }
    void AwaitVictory() {
        for (int second = 0; second < 90 && !Shows("war.uiwarresultguide"); ++second) {
            ++server.realm.timeOffset;
            RunUntil([] { return false; }, 0.05);
            Step(0.9);
            if (second % 5 == 4) TakeScreenshot("lesson_battle" + std::to_string(second));
        }
        ASSERT_TRUE(Shows("war.uiwarresultguide"));
    }
    void HearStory() {
        for (int line = 0; line < 20 && Shows("plot.uiplot"); ++line) TapAt({500, 100}), Step(0.6);
        ASSERT_FALSE(Shows("plot.uiplot"));
    }
};

}  // namespace

TEST_F(FirstWar, TheCapitalIsDefended) {
    EnterWithCountry();
    ASSERT_TRUE(WarTutorial().isGuide);
    EnterDefence();
    EXPECT_EQ(Text("lbCountryNameAtk"), "黑暗守军");
    EXPECT_TRUE(Shows("imgNotHolyCity"));
    TakeScreenshot("lesson_before");
    const auto dispatch = [&] {
        Tap("btDef");
        Step(0.5);
        TakeScreenshot("lesson_dispatch");
        EXPECT_FALSE(Shows("btTrans"));
        Send("war.uiwardispatchteamguide");
    };
    server.RefuseNext(MSG_TAG::WarGuide_Start, "战斗尚未开始");
    dispatch();
    ASSERT_TRUE(RunUntil([&] { return RequestCount(MSG_TAG::WarGuide_Start) == 1; }));
    dispatch();  // the second attempt succeeds
    ASSERT_TRUE(RunUntil([&] { return World().FindOrThrow<record::warguide>().time() > 0; }));
    AwaitVictory();
    Step(0.5);
    TakeScreenshot("lesson_result");
    Tap("btClose");
    ASSERT_TRUE(Entered("campaignmap.mapscene"));
}

TEST_F(FirstWar, MissingTheDefenceStillLeadsToTheChoiceOfACountry) {
    Begin(50102);
    SyncWorld();
    EnterWar();
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwarselectcountry"); }));
    EXPECT_TRUE(HandPoints());
}

TEST_F(FirstWar, TheDefenceCanBeLeftWithoutTeams) {
    EnterWithCountry();
    EnterDefence();
    EXPECT_FALSE(Shows("btClose"));
    for (auto* team : World().All<record::team>()) team->Set({.status = 1});
    SyncWorld();
    ASSERT_TRUE(RunUntil([&] { return Shows("btClose"); }));
    Tap("btClose");
    ASSERT_TRUE(RunUntil([&] { return !Shows("war.uiwarbattleguide"); }));
}

TEST_F(FirstWar, TheDefenceAndItsResultWorkInCustomLayouts) {
    ChangedLayouts layouts;
    const auto replace = [&](const std::string& layout, const std::string& old, const std::string& now) {
        std::string text = ChangedLayouts::Text(layout);
        layouts.Put(layout, text.replace(text.find(old), old.size(), now));
    };
    replace("ui/campaign_battle/campaign_main_ui.csb",
            "name=\"#btDef\" property=\"new\" title=\"出兵防守\" cx=\"6\"",
            "name=\"#btDef\" title=\"出兵防守\" left=\"600\"");
    replace("ui/campaign_battle/campaign_result_notjoin.csb", "name=\"#lbDevoteRank\"",
            "name=\"#lbDevoteRank\" visible=\"false\"");
    EnterWithCountry();
    EnterDefence();
    const engine::Node& button = Find("btDef");
    EXPECT_EQ(button.Position().x, button.Parent()->GetSize().width / 2);
    World().Delete(World().FindOrThrow<record::warguide>());
    SyncWorld();
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwarresultguide"); }));
    EXPECT_TRUE(Shows("lbDevoteRank"));
}

TEST_F(FirstWar, TheDefenceContinuesAfterALostConnection) {
    EnterWithCountry();
    Set(World().FindOrThrow<record::warguide>(), {.time = Now()});
    World().Delete(
        World().FindOrThrow<record::task>({.tmplId = 50101}));  // the task's hand would lead to its reward
    SyncWorld();
    EnterDefence();
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return !Shows("war.uiwarbattleguide"); }));
    ASSERT_TRUE(RunUntil([&] { return server.FirstLord() && Shows("campaignmap.mapscene"); }, 20));
    ASSERT_TRUE(Entered("campaignmap.mapscene"));
    EnterDefence();
    AwaitVictory();
}

TEST_F(FirstWar, TheDefenceEndsAfterSomeDaysOfAbsence) {
    EnterWithCountry();
    const auto devotion = [this] {
        return World().FindOrThrow<record::warjoiner>({.warPlayerId = PlayerId()}).devote() +
               World().FindOrThrow<record::warjoiner>({.warPlayerId = PlayerId()}).totalDevote();
    };
    const int64_t before = devotion();
    server.realm.timeOffset += 3 * 86400;
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return server.FirstLord() && !OneRecord<record::warguide>(); }, 30))
        << "the tutorial of the war is over";
    EXPECT_GE(devotion(), before + 100) << "the player has enough devotion for the first fief";
    ASSERT_TRUE(Entered("campaignmap.mapscene"));
    EXPECT_FALSE(WarTutorial().isGuide);
    Step(2);
    TakeScreenshot("lesson_days_later");
}

TEST_F(FirstWar, TheWarContinuesWithoutATutorialOnAnotherMap) {
    script::Table constants = LogicGlobalDef.All();
    constants.Set("War_Guide_city_mapping", script::ReadLiteral("{{9001, 9002, 9003, 9004, 9005, 9006}}"));
    EnterWithCountry();
    LogicGlobalDef.Forget();
    EXPECT_FALSE(WarTutorial().isGuide);
    ASSERT_TRUE(HandPoints());
    CityWar::Tap("touchArea");
    EXPECT_TRUE(RunUntil([] { return !OneRecord<record::task>({.tmplId = 50101}); }))
        << "the defence of the capital is over, and the king has another task";
}

// Two attackers against one guard and the player's three teams.
TEST_F(CityWar, GuardsWinOneFightAndThePlayersTeamsWinAll) {
    const auto line = [](int64_t team, int64_t amount) {
        return script::Table::List({script::Table::New({{"teamId", team}, {"amount", amount}})});
    };
    const script::Table script =
        script::Table::New({{"atkArmy", line(12001, 2)}, {"defArmy", line(12003, 1)}});
    CapitalDefence defence(script, 1);
    int firstWins = 0, ends = 0;
    defence.onFirstWin = [&] { ++firstWins; };
    defence.onNoAttacker = [&] { ++ends; };
    const auto guard = defence.TeamAt(true, 1);
    const int64_t start = 1000;
    struct {
        int64_t second, attackers, defenders,
            front;  // `front`: id of the first defending team
        const char* what;
    } const moments[] = {
        {0, 2, 4, 3, "the player's teams join behind the guard"},
        {2, 2, 4, 3, "a fight begins"},
        {4, 2, 4, 3, "it takes three seconds"},
        {6, 1, 4, 3, "the guard wins"},
        {8, 1, 4, 4, "he makes room"},
        {10, 1, 4, 4, "and comes back behind the others"},
        {12, 1, 4, 4, "the next fight"},
        {14, 1, 4, 4, ""},
        {16, 0, 4, 4, "the player's team wins"},
    };
    for (const auto& moment : moments) {
        EXPECT_EQ(defence.Play(start, start + moment.second), 1) << moment.what;
        EXPECT_EQ(defence.Amount(false), moment.attackers) << moment.what;
        EXPECT_EQ(defence.Amount(true), moment.defenders) << moment.what;
        ASSERT_TRUE(defence.TeamAt(true, 1)) << moment.what;
        EXPECT_EQ(defence.TeamAt(true, 1)->dataId, moment.front) << moment.what;
    }
    EXPECT_EQ(defence.Play(start, start + 17), 0) << "no step is due";
    EXPECT_EQ(firstWins, 1);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(guard->winsLeft, 0);

    CapitalDefence late(script, 1);
    EXPECT_EQ(late.Play(start, start + 10), 5);
    EXPECT_EQ(late.Amount(false), 2) << "the first fight has only just begun";
    EXPECT_EQ(late.Play(start, start + 14), 2);
    EXPECT_EQ(late.Amount(false), 1);
}

TEST_F(CityWar, ATeamOfTheTutorialIsAlwaysFree) {
    const auto row = AppStatic->createViewAs<UIWarDispatchTeamNodeGuide>("war.uiwardispatchteamnodeguide");
    row->SetPosition(400, 300);
    Scene().AddChild(row);
    DispatchTeam team{.data = Teams().GetAllTeams().front(), .isGray = true};
    row->onUpdate(team, 104);
    Step(0.5);
    TakeScreenshot("lesson_row");
    EXPECT_TRUE(team.sel == true && !team.isGray);
    EXPECT_EQ(Text("lbLocate"), "驻扎于阿斯顿王城");
    EXPECT_EQ(Text("lbTime"), "0秒");
    Set(Army(team.data->dataId()),
        {.pathKey = BuildPathKey(1, 106), .moveEndTime = Now() + 10, .movePath = "101"});
    row->onUpdate(team, 104);
    EXPECT_EQ(Text("lbLocate"), "正在前往晨曦要塞");
    const engine::Vec2 belowTheSoldiers = Find("lyBg").ToWorld({130, 30});
    TapAt(belowTheSoldiers);
    EXPECT_TRUE(team.sel == false && !Shows("lbLocate"));
    TapAt(belowTheSoldiers);
    EXPECT_TRUE(team.sel == true && Shows("lbLocate"));
}

TEST_F(FirstWar, TheCapitalGivesTheFirstFief) {
    EnterWithCountry();
    EndDefence();
    for (auto* fief : World().All<record::warplyPowerCity>()) World().Delete(*fief);
    Begin(50102);
    const auto open = [&] {
        TapCity(capital);
        Tap("Button_2");
        ASSERT_TRUE(RunUntil([&] { return Shows("campaignmap.uiwarcitypower"); }));
        Step(0.5);
    };
    open();
    for (int64_t status : {-1, 0})
        Set(World().FindOrThrow<record::warguidearmy>({.teamId = Teams().GetAllTeams().front()->dataId()}),
            {.status = status}),
            Step(0.5);
    EXPECT_FALSE(Shows("base.view.uialert")) << "news of a battle waits until the page is closed";
    TakeScreenshot("lesson_fief");
    Tap("btBePower");
    EXPECT_TRUE(RunUntil([&] { return OneRecord<record::task>({.completeTmplId = 50102}) != nullptr; }));
    ASSERT_TRUE(RunUntil([&] { return Step(0.1), Shows("base.view.uialert"); }));
    CityWar::Tap("btSure");
    Step(0.5);
    Tap("btTask");  // claims the task in the list, or on the bar if the hand points there
    EXPECT_TRUE(RunUntil([&] { return OneRecord<record::task>({.tmplId = 50005}) != nullptr; }));
}

TEST_F(FirstWar, TappingAClosedCityTellsWhatComesFirst) {
    EnterWithCountry();
    EndDefence();
    constexpr int64_t mill = 107;
    CampaignMap& map = *dynamic_cast<WarMapScene&>(Find("campaignmap.mapscene")).mapView;
    map.MoveCameraToCity(mill, {.animate = false});
    ASSERT_TRUE(RunUntil([&] { return map.GetCityView(mill) != nullptr; }));
    const auto expectTold = [&](const std::string& words) {
        map.GetCityView(mill)->onTouch();
        Step(0.5);
        ASSERT_TRUE(Shows("FloatMsg"));
        EXPECT_NE(Text("FloatMsg").find(words), std::string::npos) << Text("FloatMsg");
        EXPECT_NE(Text("lbNone").find(words), std::string::npos) << "on the page with castles to raid";
        TakeScreenshot("lesson_closed");
        Step(5);
    };
    constexpr int64_t first = 3002, second = 3003;
    Begin(50005);
    SyncWorld();
    expectTold("现在可以进攻" + GetDesc(War().GetWarMapTmpl(first).name()));
    for (int64_t city : {first, second}) Set(City(city), {.countryId = 1});
    World()
        .FindOrThrow<record::soldier>({.tmplId = 1102})
        .Set({.level = 4});  // completes the task before the one that opens the third city
    Begin(50107);
    SyncWorld();
    expectTold("打开一个活跃宝箱");
}

TEST_F(FirstWar, SiegesByMonstersAreShownAfterTheTutorial) {
    constexpr int64_t village = 105;
    EnterWithCountry();
    EndDefence();
    World().Add<record::monstercity>({.cityId = village, .endTime = Now() + 300});
    Set(City(village), {.countryId = 1, .activityType = 2});
    CampaignMap& map = *dynamic_cast<WarMapScene&>(Find("campaignmap.mapscene")).mapView;
    map.MoveCameraToCity(village, {.animate = false});
    ASSERT_TRUE(RunUntil([&] { return map.GetCityView(village) != nullptr; }));
    for (int64_t progress : {TutorialState::Running, TutorialState::Over}) {
        Set(World().FindOrThrow<record::player>(), {.warGuide = progress});
        const bool isOver = progress == TutorialState::Over;
        EXPECT_EQ(RunUntil([&] { return Shows("lbWarDesc_1"); }, 6), isOver);
        EXPECT_EQ(map.GetCityView(village)->BoundNode("timeBg")->IsVisible(), isOver);
    }
}

TEST_F(FirstWar, TheGuideLeadsFromALaterCityToTheFirst) {
    EnterWithCountry();
    EndDefence();
    const int64_t second = WarTutorial().RealCityOf(3003);
    CampaignMap& map = *dynamic_cast<WarMapScene&>(Find("campaignmap.mapscene")).mapView;
    map.MoveCameraToCity(second, {.animate = false});
    ASSERT_TRUE(RunUntil([&] { return map.GetCityView(second) != nullptr; }));
    Begin(50104);
    SyncWorld();
    map.GetCityView(second)->onTouch();
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uihintcitywar"); }));
    EXPECT_FALSE(HandPoints());
    CityWar::Tap("Button_5");
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwardispatchteam"); }));
    for (int taps = 0; taps < 8 && HandPoints(); ++taps) CityWar::Tap("touchArea");
    EXPECT_EQ(RequestCount(MSG_TAG::War_Guide_MoveArmy), 1);
}

TEST_F(FirstWar, ARefusedAttackNamesTheCityThatComesFirst) {
    constexpr int64_t first = 3002, second = 3003;
    EnterWithCountry();
    EndDefence();
    Begin(50104);
    SyncWorld();
    Open("war.uiwardispatchteam", second, 1);
    Step(0.5);
    CityWar::Tap("btDispatch");
    Step(0.5);
    EXPECT_EQ(Text("FloatMsg"), "现在可以进攻" + GetDesc(War().GetWarMapTmpl(first).name()));
}

TEST_F(FirstWar, TheTutorialDoesntContinueForTheNextPlayer) {
    ASSERT_TRUE(WarTutorial().isGuide);
    World().FindOrThrow<record::player>().Set({.warGuide = 3});
    SyncWorld();
    DispatchPlayerDataChangeImmediately("playerReset");
    TellServer(request::War_CityBattleEnter{.cityId = capital});
    EXPECT_TRUE(RunUntil([&] { return RequestCount(MSG_TAG::War_CityBattleEnter) == 1; }));
}

TEST_F(FirstWar, EachNewPlayerSeesTheStory) {
    for (int lord = 1; lord <= 2; ++lord) {
        TutorialSteps().guidePlot();
        EXPECT_TRUE(RunUntil([&] { return Step(0.25), Shows("plot.uiplot"); })) << lord;
        HearStory();
        DispatchPlayerDataChangeImmediately("playerReset");
    }
}

TEST_F(FirstWar, ThePlayerTakesTheFirstCitiesOneAfterAnother) {
    EnterWithCountry();
    EndDefence();
    auto& player = World().FindOrThrow<record::player>();
    Begin(50104);
    Attack(105);
    EXPECT_EQ(RequestCount(MSG_TAG::War_Guide_MoveArmy), 1);
    ASSERT_TRUE(RunUntil([&] { return Step(0.25), Shows("plot.uiplot"); }))
        << "the story begins when the army arrives";
    HearStory();
    Begin(50108);
    TapCity(105);
    Tap("Button_7");
    ASSERT_TRUE(Entered("war.warbattle.uiwarbattle"));
    EXPECT_EQ(RequestCount(MSG_TAG::War_Guide_CityBattleEnter), 1);
    const int64_t besieger = World().FindOrThrow<row::warbattleteam>({.armyPlayerId = PlayerId()}).teamId();
    EXPECT_EQ(dev::Server::SendRequest(*server.FirstLord(), request::Team_Destroy{.teamId = besieger}),
              "队伍正在忙碌中");
    Step(0.5);
    TakeScreenshot("lesson_field");
    Tap("btClose");
    EXPECT_TRUE(Shows("war.warbattle.uiwarbattle")) << "the first battle can't be left before its end";
    ASSERT_TRUE(RunUntil([&] { return Step(0.1), Shows("war.uiwarresult"); }, 60));
    Step(0.5);
    TakeScreenshot("lesson_fieldresult");
    Tap("btClose");
    ASSERT_TRUE(Entered("campaignmap.mapscene"));
    ASSERT_TRUE(Falls(3002));
    EXPECT_EQ(WarTutorial().NextDueCity(), 3003) << "a player who needs silver is led to this city";
    const auto chests = [] { return TheLiveness().ChestsToOpen(1) + TheLiveness().ChestsToOpen(2); };
    World().FindOrThrow<record::liveness>().Set({.liveValue = 0});
    SyncWorld();
    EXPECT_EQ(chests(), 1) << "the king's task brings a chest, whatever else the player has done";
    const auto tasks = SeasonTasks();
    EXPECT_TRUE(std::ranges::any_of(
        tasks, [](const SeasonTask& task) { return task.tmpl.deed() == "city" && task.value == 1; }));

    for (int64_t city : {3003, 3004}) Set(City(city), {.countryId = 1});
    EXPECT_GT(chests(), 1);
    World().FindOrThrow<record::chapter>().Set({.tmplId = 5});
    // Makes the soldiers as strong as the three teams that players have by then.
    for (auto* soldiers : World().All<record::teamsoldier>()) Set(*soldiers, {.level = 5, .amount = 800});
    Begin(50150);
    Attack(101);
    EXPECT_TRUE(RunUntil([&] { return RequestCount(MSG_TAG::War_Guide_DispatchNpcArmy) == 1; }));
    ASSERT_TRUE(RunUntil(
        [&] {
            Step(0.25);
            if (Shows("plot.uiplot"))
                TapAt({500, 100});
            else if (!Shows("war.season.uiseason"))
                CityWar::Tap("btSeason");
            return City(3005).countryId() == 1;
        },
        60));
    Step(1);
    CityWar::Tap("btClose");
    ASSERT_TRUE(ComesAfterNews("war.uiwarplay")) << "the page about the countries appears";
    EXPECT_FALSE(WarTutorial().isGuide);
    Step(0.5);
    Tap("btClose");
    EXPECT_TRUE(Shows("war.uiwarplay")) << "the page about the countries can't be closed before its end";
    Step(5);
    TakeScreenshot("lesson_play");
    Tap("btClose");
    EXPECT_TRUE(RunUntil([&] { return player.warGuide() == 3 && !Shows("war.uiwarplay"); }));
}
