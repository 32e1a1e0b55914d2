// Checks that "Go" of each of the king's tasks leads to the right place, for a player who comes back in a
// later season. While the war is paused, tasks of the war say when it continues.
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideview.h"
#include "app/models/steplists.h"
#include "config/tasks.h"
#include "devserver/features/journey.h"
#include "devserver/grow.h"
#include "message/warmap.h"
#include "record/army.h"
#include "record/guide.h"
#include "record/player.h"
#include "record/season.h"
#include "row/warmap.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/marchplan.h"
#include "rules/war/warpause.h"
#include "rules/war/warrecords.h"
#include "support/screentexts.h"
#include "warmap/warmap.h"

namespace {

struct KingsTasks : WarMap {
    void SetUp() override {
        Game::SetUp();  // sets the clock before the account is created
        account = "newcomer";
        dev::Lord& lord = server.FindOrCreateLord(account);
        server.realm.RunTransaction(lord, [&] {
            constexpr int64_t level = 8, country = 1;
            dev::GoToWar(lord, level, country);
            dev::RaiseToLevel(lord, level);
            dev::ConquerEasyPlaces(lord, level);
        });
        WarMap::SetUp();
        SetServerTime(TodayAt(12) + 300);
    }
    // Possible results of Go.
    static constexpr const char *country = "war.country.uicountry", *hand = "a hand";
    static std::vector<config::task> Line() {
        constexpr int64_t first = 10001;
        std::map<int64_t, config::task> after;
        for (const config::chaptertask& row : Config<config::chaptertask>().Rows())
            if (const config::task task = Tasks().GetTaskTmpl(row.id()); task.prevId())
                after[task.prevId()] = task;
        std::vector<config::task> line{Tasks().GetTaskTmpl(first)};
        while (const config::task next = after[line.back().id()]) line.push_back(next);
        return line;
    }
    // Returns the hint, popup or scene that is open above the map, or "" if there is none.
    std::string Opened() {
        if (!scenestack.upScene.empty()) return scenestack.upScene;
        if (const ViewPtr hint = HintBase::ShownHint()) return hint->getName();
        for (const engine::NodePtr& child : Scene().Children())
            if (const std::string name = child->Name(); child->IsVisible() && name != scenestack.rootScene &&
                                                        !name.empty() && !name.starts_with("guide."))
                return name;
        return "";
    }
    // Returns whether a text has a placeholder that wasn't replaced.
    static bool ShowsBlank(const engine::Node& node) {
        if (!node.IsVisible() || node.Opacity() == 0) return false;
        auto* widget = dynamic_cast<const engine::Widget*>(&node);
        return (widget && widget->ScriptText().find("{1}") != std::string::npos) ||
               std::ranges::any_of(node.Children(),
                                   [](const engine::NodePtr& child) { return ShowsBlank(*child); });
    }
    void Leave() {
        HintBase::CloseHint();
        CloseAllSecondaryViews();
        if (!scenestack.upScene.empty()) Steps().ClearUpView();
        RunUntil([] { return !scenestack.IsChanging(); });
        Step(0.3);
    }
    std::string Go(const config::task& task) {
        Leave();
        Steps().GoToTask(task);
        for (int looks = 0; looks < 100 && (scenestack.IsChanging() || Opened().empty()); ++looks)
            Step(0.3);  // the way may be long
        Step(0.5);
        return Opened().empty() && Shows("guide.uiguidetask") ? hand : Opened();
    }
    static bool HandPointsAt(const char* place) {
        const auto* shown = dynamic_cast<GuideOverlay*>(Guides().guideView().get());
        return shown && shown->tmpl().Sub("at") && shown->tmpl().Sub("at").Text(1) == place;
    }
};

}  // namespace

TEST_F(KingsTasks, LeadToTheirPlacesOrSayWhenAPausedWarContinues) {
    Enter();
    std::vector<config::task> ofWar;
    for (const config::task& task : Line()) {
        if (task.lesson() || !task.goto_()) continue;  // lessons are over by now
        if (task.needsWar()) ofWar.push_back(task);
        const std::string opened = Go(task), name = task.name() + " opens " + opened;
        EXPECT_FALSE(opened.empty()) << name;
        EXPECT_FALSE(ShowsBlank(Scene())) << name;
        if (task.needsWar() && opened != country && opened != hand)
            EXPECT_EQ(scenestack.rootScene, "campaignmap.mapscene") << name;
    }
    EXPECT_GT(ofWar.size(), 10U);
    Leave();
    SetServerTime(War().Season()->endTime() + 1800);
    ASSERT_TRUE(RunUntil([] { return IsWarPaused(); }));
    Step(5);
    for (const config::task& task : ofWar) {
        Leave();
        const std::string scene = scenestack.rootScene;
        Steps().GoToTask(task);
        Step(0.5);
        EXPECT_TRUE(ShowsText("国战10:00继续")) << task.name();
        EXPECT_EQ(scenestack.rootScene, scene) << task.name();
    }
}

TEST_F(KingsTasks, AFiefCanBeOpenedWithoutAnArmyThere) {
    Enter();
    dev::Lord& lord = *server.FirstLord();
    constexpr int64_t secondFief = 50114, capitalOfOthers = 2, smallerCity = 102;
    server.realm.RunTransaction(lord, [&] {
        for (auto* army : lord.All<record::wararmy>()) army->Set({.cityId = capitalOfOthers});
        lord.Add<record::warplyPowerCity>({.cityId = home});
        lord.FindOrThrow<record::warjoiner>().Set({.devote = 100});  // not enough for the stronghold
    });
    ASSERT_TRUE(RunUntil([] { return HasFief(home) && War().GetNotPowerNearestBigCity() == 0; }));
    EXPECT_EQ(Go(Tasks().GetTaskTmpl(secondFief)), "war.uihintcitywar");
    EXPECT_EQ(Campaign().openCityId, smallerCity);
}

TEST_F(KingsTasks, WithoutSoldiersTheGuideLeadsToTasksWithoutAnArmy) {
    constexpr int64_t aReward = 50218, secondFief = 50217, fiefOfCoin = 50103;
    dev::Lord& lord = server.FindOrCreateLord(account);
    server.realm.RunTransaction(lord, [&] {
        lord.FindOrThrow<record::warjoiner>().Set({.devote = 100});
        lord.FindOrThrow<record::player>().Set({.silver = 1000});
    });
    for (const auto& [task, place] : std::initializer_list<std::pair<int64_t, const char*>>{
             {aReward, "journey"}, {secondFief, "unclaimed"}, {fiefOfCoin, "plot"}}) {
        server.realm.RunTransaction(lord, [&, id = task] {
            for (auto* stack : lord.All<record::teamsoldier>()) stack->Set({.amount = 0});
            for (const char* tag : {"homesoldier", "trainsoldier", "task", "warTaskGetReward"})
                lord.DeleteAll(tag);
            lord.Add<record::task>({.tmplId = id});
        });
        Enter();
        const auto points = [&] { return HandPointsAt(place); };
        for (int news = 0; news < 5 && !RunUntil(points, 2); ++news) Leave();
        EXPECT_TRUE(points()) << place << "\n" << Guides().Explain();
        if (task == secondFief)
            EXPECT_EQ(dev::Server::SendRequest(
                          lord, request::War_BeCityPower{.playerId = PlayerId(), .cityId = home}),
                      "");
    }
}

TEST_F(KingsTasks, AMissingFirstTeamIsFormedAgain) {
    constexpr int64_t secondTeam = 50106;
    dev::Lord& lord = server.FindOrCreateLord(account);
    server.realm.RunTransaction(lord, [&] {
        for (auto* team : lord.All<record::team>({.pos = 2})) lord.Delete(*team);
        for (auto* team : lord.All<record::team>())
            team->pos() == 1 ? team->Set({.pos = 2}) : lord.Delete(*team);
        lord.DeleteAll<record::task>();
        lord.Add<record::task>({.tmplId = secondTeam});
    });
    Enter();
    Go(Tasks().GetTaskTmpl(secondTeam));
    EXPECT_TRUE(RunUntil([] { return HandPointsAt("hero"); }, 3)) << Opened() << "\n" << Guides().Explain();
}

// The strongest team is elsewhere, and the only team at home has no soldiers.
TEST_F(KingsTasks, TheBarrierWaitsUntilATeamThatCanFightComesHome) {
    Enter();
    dev::Lord& lord = *server.FirstLord();
    constexpr int64_t barrier = 50212, elsewhere = 102;
    constexpr int handful = 4;
    const int64_t first = OneRecord<record::team>({.pos = 1})->dataId();
    server.realm.RunTransaction(lord, [&] {
        for (auto* stack : lord.All<record::teamsoldier>())
            stack->Set({.amount = stack->teamId() == first ? handful : 0});
        lord.DeleteAll<record::homesoldier>();
        lord.DeleteAll<row::warpathbreak>();
        for (auto* army : lord.All<record::wararmy>())
            army->Set({.cityId = army->teamId() == first ? elsewhere : home});
    });
    ASSERT_TRUE(RunUntil([&] { return WarArmyOf(*GetRecord<record::team>(first))->cityId() == elsewhere; }));
    EXPECT_EQ(Go(Tasks().GetTaskTmpl(barrier)), "war.uihintcitywar");
    EXPECT_EQ(Campaign().openCityId, home);
    EXPECT_TRUE(CanAnyTeamGo(home)) << "a few soldiers are enough for a march through the own country";
    EXPECT_FALSE(CanAnyTeamGo(War().GetNearestEnemySmallCity()));
}
