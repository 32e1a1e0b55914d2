// Tests cities of the war map: the options of their tooltip, shadows, castellans, barriers, and moving there.
#include "app/controls/popup.h"
#include "app/models/plotmgr.h"
#include "app/views/campaignmap/cityoption.h"
#include "app/views/combat/uipreparemanypeoplenode.h"
#include "engine/engine.h"
#include "message/warmap.h"
#include "native/tags/army.h"
#include "native/tags/war.h"
#include "record/army.h"
#include "record/goods.h"
#include "row/player.h"
#include "row/warmap.h"
#include "rules/army/combatteammgr.h"
#include "rules/records/playerdatamgr.h"
#include "script/script.h"
#include "support/screentexts.h"
#include "war/citywar.h"

namespace {

struct WarCities : CityWar {
    void OpenCity(int64_t city) { OpenHint("war.uihintcitywar", city); }
    std::string Options() {
        std::string shown;
        for (int option = 1; option <= 7; ++option)
            if (Shows("Button_" + std::to_string(option))) shown += std::to_string(option);
        return shown;
    }
};

}  // namespace

TEST_F(WarCities, TheTooltipOffersWhatFitsTheCity) {
    OpenCity(101);
    TakeScreenshot("war_city_own");
    EXPECT_EQ(Options(), "12346");
    EXPECT_TRUE(Shows("castellan"));
    Set(City(101), {.attackCountry = 2, .status = 1, .npcDefAmt = 5});
    EXPECT_EQ(Options(), "167") << "the options follow the state of the city";
    EXPECT_TRUE(Text("lbArmyAmt").starts_with("5")) << Text("lbArmyAmt");
    TakeScreenshot("war_city_besieged");
    OpenCity(106);
    EXPECT_EQ(Options(), "16");
    EXPECT_FALSE(Shows("castellan"));
    OpenCity(206);
    EXPECT_EQ(Options(), "567");
    EXPECT_TRUE(Shows("ndAttack"));
    TakeScreenshot("war_city_enemy");
    for (const auto& [attacker, text] :
         {std::pair(1, "我国正在围攻此城，派更多部队助攻"), {4, "城市正被其他势力围攻"}}) {
        Set(City(206), {.attackCountry = attacker, .status = 1});
        EXPECT_EQ(Text("jieduanDesc"), text);
    }
    Tap("Button_5");
    EXPECT_TRUE(Shows("war.uiwardispatchteam"));
}

TEST_F(WarCities, NewsOfArmiesWaitUntilTheStoryIsTold) {
    const int64_t team = GetRecord<record::team>(1)->dataId(), inBattle = -1, capital = 1;
    Set(Army(team), {.cityId = 101, .status = inBattle});
    Open("bag.uibag");
    Step(0.5);
    const ViewPtr bag = FindSceneView("bag.uibag");
    Plots().ForceOpenPlot(10001);
    Set(Army(team), {.cityId = capital, .status = 0});  // revived at once
    Step(2);
    EXPECT_FALSE(ShowsText("全军覆没"));
    for (int taps = 0; taps < 20 && Shows("plotMask"); ++taps) {
        Tap("plotMask");
        Step(1);
    }
    EXPECT_FALSE(Shows("plotMask") || ShowsText("全军覆没"))
        << "news of a defeat waits until the bag is closed";
    CloseAllSecondaryViews();
    EXPECT_TRUE(RunUntil([] { return ShowsText("全军覆没"); }));
    TakeScreenshot("war_armynews");
    CloseAllSecondaryViews();

    // There is no news about an army's fight if the army has left the city meanwhile.
    Open("bag.uibag");
    Set(Army(team), {.status = inBattle, .deadTime = 0});
    Set(Army(team), {.status = 0});
    Step(1);
    Set(Army(team), {.moveEndTime = Now() + 60});
    Step(1);
    CloseAllSecondaryViews();
    EXPECT_FALSE(RunUntil([] { return ShowsText("战胜了对手"); }, 2));
}

// Time fields stay set after that time has passed, and a record may arrive after the message that refers to
// it.
TEST_F(WarCities, ArmyNewsIsCorrectInAnyOrderOfRecords) {
    constexpr int64_t mill = 106;
    const int64_t team = 1, inBattle = -1;
    Set(Army(team), {.cityId = mill, .status = inBattle, .deadTime = Now() - 600});
    Set(Army(team), {.status = 0});
    ASSERT_TRUE(RunUntil([&] { return Shows("btSure"); }));
    EXPECT_TRUE(ShowsText("战胜了对手")) << "an old time of death doesn't turn a victory into a defeat";
    CloseAllSecondaryViews();

    const auto isCalled = [&] {
        auto& own = World().FindOrThrow<record::team>({.dataId = team});
        Set(own, {.tiredTime = own.tiredTime() + 1});  // any change of the record triggers the check
        return RunUntil([] { return ShowsText("是否及时加入城战"); }, 1);
    };
    server.Broadcast(push::War_NoticeToPlayer_CityInBattle{.teamId = team, .cityId = mill});
    Step(0.2);
    EXPECT_TRUE(isCalled()) << "the call comes even if the record of the siege is late";
    CloseAllSecondaryViews();
    Set(City(mill), {.status = 1});
    const auto pass = [&](int64_t seconds) {
        server.realm.timeOffset += seconds;
        SyncTimer.Reset();
        server.Broadcast(server.TimeMessage());
        Step(0.2);
    };
    pass(60);
    EXPECT_TRUE(isCalled()) << "monsters, which have no country, cause a call, too";
    CloseAllSecondaryViews();
    Set(City(mill), {.status = 0});
    EXPECT_FALSE(isCalled()) << "no call after the siege";

    Set(City(mill), {.status = 1});
    server.Broadcast(push::War_NoticeToPlayer_CityInBattle{.teamId = team, .cityId = mill});
    Step(0.2);
    ASSERT_TRUE(isCalled());
    LeaveWar();
    EXPECT_TRUE(RunUntil([] { return !ShowsText("是否及时加入城战"); }))
        << "the call closes when the player leaves the war";
    EXPECT_FALSE(isCalled());
}

TEST_F(WarCities, TheAlarmLastsAsLongAsTheAttack) {
    const engine::NodePtr edge = engine::New<engine::Node>();
    Scene().AddChild(edge);
    Campaign().SetUnderAttackWarning(*edge);
    EXPECT_TRUE(edge->Children().empty());
    auto& own = World().FindOrThrow<row::dsplayerinfo>();
    Set(own, {.underAttack = 1});
    EXPECT_TRUE(RunUntil([&] { return !edge->Children().empty(); }));

    const engine::Size folded = engine::TheEngine().VisibleSize();
    edge->SetPosition(folded.width / 2, folded.height / 2);
    engine::TheEngine().SetScreenSize({2732, 2048});
    const engine::Size screen = engine::TheEngine().VisibleSize();
    EXPECT_EQ(edge->Position().y, screen.height / 2);
    EXPECT_EQ(edge->ScaleY(), screen.height / 640) << "the alarm covers the edges of an unfolded phone, too";
    engine::TheEngine().SetScreenSize(folded);

    Set(own, {.warCampaignId = 0});
    Step(0.2);
    EXPECT_FALSE(edge->Children().empty()) << "the alarm depends on the server's counter";
    Set(own, {.underAttack = 0});
    EXPECT_TRUE(RunUntil([&] { return edge->Children().empty(); }));
}

// Tasks and orders lead to a city and highlight the option to use there.
TEST_F(WarCities, AnOptionCanBeHighlighted) {
    OpenCity(206);
    const ViewPtr hint = FindSceneView("war.uihintcitywar");
    const auto parts = [&](const char* button) { return Find(button).Children().size(); };
    const size_t before = parts("Button_5");
    HighlightOption(hint, 5);
    HighlightOption(hint, 1);  // this option isn't visible
    EXPECT_EQ(parts("Button_5"), before + 1);
    TakeScreenshot("war_city_lit");
}

TEST_F(WarCities, WallAndGuardsRecoverEachMinute) {
    // Each minute restores a fiftieth of 6000.
    Set(City(101), {.durable = 1000, .durRecoverTime = Now() - 130, .isRecover = 17});
    OpenCity(101);
    EXPECT_EQ(Text("lbDurable"), "1240/6000");
    EXPECT_TRUE(Shows("lbRecover"));
    Set(City(101), {.attackCountry = 2});
    EXPECT_EQ(Text("lbDurable"), "1000/6000");
    EXPECT_FALSE(Shows("lbRecover"));
    Set(City(101), {.attackCountry = 0, .durRecoverTime = Now() - 36000});
    EXPECT_EQ(Text("lbDurable"), "6000/6000");
    EXPECT_FALSE(Shows("lbRecover"));
}

TEST_F(WarCities, ATeamCanLeaveOneShadowInACityAndTakeItBack) {
    Open("war.uicityshadow", 1);
    EXPECT_TRUE(Shows("noShadow"));
    Tap("btShadow");
    ASSERT_TRUE(RunUntil([] { return OneRecord<record::warcityshadow>() != nullptr; }));
    Step(0.5);
    EXPECT_EQ(Text("lbMyShadow"), "我的幻影 1/4");
    TakeScreenshot("war_shadows");
    Tap("btShadow");  // tries to leave a second shadow of the same team
    Step(0.2);
    EXPECT_EQ(RequestCount(MSG_TAG::War_CityShadowCreate), 1) << "a team leaves one shadow in each city";
    Tap("war.shadowcard");
    EXPECT_TRUE(RunUntil([&] { return !OneRecord<record::warcityshadow>() && Shows("noShadow"); }));
    EXPECT_EQ(Text("lbTeamAmt"), "幻影 0/1") << "the team may leave another shadow";
    Set(City(1), {.attackCountry = 2});
    Tap("btShadow");
    Step(0.2);
    EXPECT_EQ(RequestCount(MSG_TAG::War_CityShadowCreate), 1) << "no shadow in a city that is attacked";
}

TEST_F(WarCities, ACastellanIsChallenged) {
    auto& seat = World().Add<row::warcastellan>(
        {.cityId = 101, .armyPlayerId = 99, .endTime = Now() + 36000 - 1800, .name = "对手"});
    for (int64_t place : {1, 2, 3}) {
        const auto& guard = World().Add<row::warcastellanteam>(
            {.castellanId = seat.id(), .teamPos = place, .heroTmplId = 311, .heroLevel = 3});
        World().Add<record::warcastellanteamsoldier>(
            {.teamId = guard.id(), .pos = 1, .tmplId = 1101, .level = 1, .amount = 20});
    }
    SyncWorld();
    Open("war.uiwarcitywar", 101);
    TakeScreenshot("war_castellan");
    EXPECT_EQ(Text("lbCastellanName"), "对手");
    ASSERT_TRUE(Shows("lbCastellanProtectTime"));
    Tap("btCastellan");
    EXPECT_FALSE(Shows("combat.uimultiprepare")) << "a castellan is protected for some time";

    Set(seat, {.endTime = Now() + 18000});
    EXPECT_FALSE(Shows("lbCastellanProtectTime"));
    Tap("btCastellan");
    ASSERT_TRUE(Shows("combat.uimultiprepare"));
    EXPECT_EQ(Text("lbHelp"), "需要胜利2场");
    Step(0.5);
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uinationcityinforesponse"); }));
    Step(0.5);
    EXPECT_FALSE(Shows("combat.uimultiprepare"));
    EXPECT_FALSE(Shows("btnRight"));
    ASSERT_TRUE(RunUntil([&] { return Shows("btnRight"); })) << "the result appears after the battle";
    TakeScreenshot("war_castellan_over");
    auto& won = World().FindOrThrow<row::warcastellan>({.cityId = 101});
    Set(won, {.armyPlayerId = 99});  // the records arrive after the reply
    auto& fight = World().Add<row::warcastellan>({.cityId = -101, .endTime = Now() + 60});
    SyncWorld();
    Tap("btnLeft");
    Step(4);
    EXPECT_FALSE(ShowsText("您没有夺得城主之位") || Shows("btnMiddle"));
    World().Delete(fight);
    SyncWorld();
    Step(3);
    EXPECT_FALSE(ShowsText("您没有夺得城主之位"));
    Open("war.uiwarcitydetail", 101);
    won.Set({.armyPlayerId = PlayerId()});
    SyncWorld();
    Step(1);
    EXPECT_FALSE(Shows("btnMiddle")) << "the result doesn't appear over another page";
    CloseAllSecondaryViews();
    ASSERT_TRUE(RunUntil([&] { return Shows("btnMiddle"); }));
    Step(0.5);
    TakeScreenshot("war_castellan_won");
    EXPECT_EQ(Text("titleDesc"), "您已成功获得城主");
    Tap("btnMiddle");
    Step(0.5);
    EXPECT_FALSE(Shows("war.uinationcityinforesponse"));
    Open("war.uiwarcitydetail", 101);
    EXPECT_FALSE(Shows("btCastellan")) << "a castellan can't challenge their own seat";
    TakeScreenshot("war_city_detail");
}

TEST_F(WarCities, ALostChallengeIsReported) {
    server.quirks = dev::Quirks("past");  // the server keeps records of fights that are over
    World().Add<row::warcastellan>({.cityId = 101, .armyPlayerId = 99, .endTime = Now() + 18000});
    auto& other = World().Add<row::warcastellan>({.cityId = -101, .endTime = Now() + 60});
    SyncWorld();
    World().Delete(other);
    SyncWorld();
    Step(1);
    Open("war.uiwarcitywar", 101);
    Tap("btCastellan");
    Step(0.5);
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnRight"); }));
    Set(World().FindOrThrow<row::warcastellan>({.cityId = 101}), {.armyPlayerId = 99});
    Tap("btnLeft");
    EXPECT_TRUE(RunUntil([&] { return ShowsText("您没有夺得城主之位"); }));
}

TEST_F(WarCities, ABarrierIsAttackedFromTheCitiesBesideIt) {
    const auto open = [&] {
        OpenHint("war.uihintwarpathbreak", War().GetWarPathBreakTmpl(RoadKey(110, 114))->row);
        TakeScreenshot("war_barrier");
        Tap("btDispatch");
        Step(0.5);
    };
    open();
    EXPECT_FALSE(Shows("war.uiwardispatchteampathbreak"));
    Set(Army(2), {.cityId = 110});
    open();
    ASSERT_TRUE(Shows("war.uiwardispatchteampathbreak"));
    TakeScreenshot("war_barrier_teams");
    constexpr int64_t essence = 101;  // item that removes tiredness
    World().Add<record::item>({.tmplId = essence, .stack = 2});
    SyncWorld();
    Tap("btTiredHint");
    Step(0.5);
    Tap("btOk");
    EXPECT_TRUE(RunUntil([] { return ShowsText("疲劳值已经清空"); }));
    EXPECT_EQ(RequestCount(MSG_TAG::War_TeamTiredClear), 0);
    Tap("btDispatch");
    ASSERT_TRUE(RunUntil([&] { return !Shows("war.uiwardispatchteampathbreak"); }));
    EXPECT_TRUE(OneRecord<record::warpathbreakarmy>({.teamId = 2, .pathKey = RoadKey(110, 114)}));
}

TEST_F(WarCities, MovingToAnotherCityHasACooldown) {
    Set(Army(2), {.cityId = 106});
    Open("war.uiwarothercitydetail", 106);
    Tap("btMove");
    Step(0.5);
    Tap("btTrans");
    ASSERT_TRUE(RunUntil([] { return War().GetPlayerHomeCityId() == 106; }));
    Step(0.5);
    Open("war.uiwarcitytrans", 101);
    EXPECT_TRUE(Shows("lbTime"));
    EXPECT_FALSE(Shows("lbTitle"));
    Tap("btTrans");
    Step(0.2);
    EXPECT_EQ(RequestCount(MSG_TAG::War_MoveCity), 1);
}

TEST_F(WarCities, StacksStandInTheOrderOfTheirPlaces) {
    const script::Table info = CombatTeams().GetTeamInfoByTmpl(script::ReadLiteral(
        "{hero={tmplId=111,star=1,level=3},soldiers={{tmplId=1201,initpos=4,count=40},{tmplId=1101,initpos=2,count=20}}}"));
    const std::shared_ptr<UIPrepareManyPeopleNode> card = AddTeamCard(*engine::TheEngine().RunningScene());
    const auto amounts = [&card] {
        std::string all;
        for (int place = 1; place <= 5; ++place) {
            const engine::NodePtr slot = card->Find("nodeSoldier_" + std::to_string(place));
            const auto amount = slot->IsVisible() ? slot->Find<engine::Text>("labelAmount") : nullptr;
            all += (amount ? amount->GetText() : "-") + " ";
        }
        return all;
    };
    card->ShowTeamInfo(info);
    EXPECT_EQ(amounts(), "20 40 - - - ");
    card->ShowTeamInfo(info, true, true);
    EXPECT_EQ(amounts(), "- 20 - 40 - ") << "a castellan's stacks keep their places when others have fallen";

    const auto team = OneRecord<record::team>({.pos = 1});
    const auto stack = OneRecord<record::teamsoldier>({.teamId = team->dataId(), .pos = 1});
    card->ShowTeam(team);
    EXPECT_NE(amounts().front(), '-');
    GetManager<PlayerDataMgr>().DeletePlayerDataAll("soldier");
    card->ShowTeam(team);
    EXPECT_EQ(amounts(), "- - - - - ") << "unknown soldiers aren't shown";
    card->RemoveFromParent();
}

TEST_F(WarCities, TheGarrisonIsChallengedWithAllTeamsInTheirOrder) {
    Open("war.uiwarcitydetail", 101);
    Tap("btCastellan");
    Step(0.5);
    ASSERT_TRUE(Shows("combat.uipreparemanypeople"));
    TakeScreenshot("war_garrison");
    EXPECT_FALSE(Shows("leftNode_4")) << "the drill ground allows three teams";
    engine::Node &first = Find("leftNode_1"), &second = Find("leftNode_2");
    auto middle = [](engine::Node& slot) {
        return slot.ToWorld({slot.GetSize().width / 2, slot.GetSize().height / 2});
    };
    // The names are too small to be read on these cards, so the test takes them from the node.
    const auto leaderOnTop = [&] {
        engine::Node& top = first.Position().y > second.Position().y ? first : second;
        return dynamic_cast<engine::Widget&>(*top.Find("heroName")).ScriptText();
    };
    const std::string leader = leaderOnTop();
    server.RefuseNext(MSG_TAG::Team_Swap, "队伍正在忙碌中");
    Drag(middle(first), middle(second));
    EXPECT_NE(leaderOnTop(), leader);
    EXPECT_TRUE(RunUntil([&] { return leaderOnTop() == leader; }))
        << "the order returns when the server refuses the change";
    Step(0.5);
    Drag(middle(first), middle(second));
    ASSERT_TRUE(RunUntil(
        [] { return GetRecord<record::team>(1)->pos() == 2 && GetRecord<record::team>(2)->pos() == 1; }));
    Tap("btnCombat");
    Step(0.5);
    EXPECT_TRUE(Shows("war.uinationcityinforesponse"));
    EXPECT_FALSE(Shows("war.uiwarcitydetail"));
}
