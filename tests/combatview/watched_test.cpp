// Battles that the server has decided, shown inside other screens.
#include "app/controls/portraitutil.h"
#include "app/views/combat/combattinyscene.h"
#include "app/views/combat/combatwatchscene.h"
#include "battles.h"
#include "engine/engine.h"
#include "rules/clock/servertime.h"

using namespace engine;

namespace {

struct Watched : Battles {
    static FieldPtr Fight(int hero) {
        return Prepare({Team(hero, "", 20, 2, {1101, 1102})}, {Team(421, "", 5, 0, {1401})}, 2);
    }
};

}  // namespace

TEST_F(Watched, FightsFollowEachOtherForSpectators) {
    const auto scene = std::dynamic_pointer_cast<CombatWatchScene>(Open("combat.combatwatchscene"));
    for (int hero : {514, 513}) {
        const FieldPtr field = Fight(hero);
        scene->SetCombatInfo(field);
        field->GetTeamHero(false)->playerName = "阿泰";
        ASSERT_TRUE(RunUntil([&] { return scene->m_nSceneStatus == WatchedBattle::SceneStatus::COMBAT; }));
        field->SetTimeScale(4);
        Step(1);
        EXPECT_EQ(Text("lbPlayerName_1"), "阿泰");
        TakeScreenshot("watched");
        for (int i = 0; i < 60 && scene->m_nSceneStatus != WatchedBattle::SceneStatus::RESULT; ++i) Step(1);
        Step(0.5);
        EXPECT_FALSE(Shows("lbTime"));
    }
}

TEST_F(Watched, StandingFiguresJoinTheFight) {
    auto place = New<Node>();
    place->SetPosition(568, 320);
    place->SetScale(0.7f);
    Scene().AddChild(place);
    auto figure = New<SoldierSprite>(1101);
    figure->SetPosition(300, 200);
    auto hero = New<Node>();
    hero->SetPosition(200, 200);
    for (const NodePtr& node : std::initializer_list<NodePtr>{figure, hero}) Scene().AddChild(node);
    SetSkeletonAnima(*hero, "skeleton/hero/514", "idle");
    ASSERT_TRUE(RunUntil([&] { return !hero->Children().empty(); }));

    std::string log;
    const auto view = AppStatic->createViewAs<CombatTinyScene>("combat.combattinyscene");
    const FieldPtr field = Fight(514);
    view->Play(
        *place,
        {.field = field,
         .ended = [&](battle::RESULT result) { log += result == battle::RESULT::WIN ? "won " : "lost "; },
         .complete = [&] { log += "complete"; },
         .attackers = {figure, hero},
         .startTime = static_cast<double>(ServerTime())});
    Step(0.3);
    TakeScreenshot("walkon");
    ASSERT_TRUE(RunUntil([&] { return view->m_nSceneStatus == WatchedBattle::SceneStatus::COMBAT; }, 20));
    EXPECT_EQ(field->m_tAtkTeam->m_tSoldiers[0]->m_sprSoldier, figure.get());
    EXPECT_NE(hero->Parent(), &Scene());
    Step(3);
    TakeScreenshot("tiny");
    for (int i = 0; i < 90 && log.empty(); ++i) Step(1);
    EXPECT_EQ(log, "won ");
    Step(2);
    EXPECT_EQ(log, "won complete");
    view->RemoveFromParent();
}
