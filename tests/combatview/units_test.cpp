// Figures of units and the bars over them.
#include "app/views/combat/soldiersprite.h"
#include "battles.h"
#include "engine/action.h"
#include "engine/text.h"
#include "rules/army/battlefields.h"

using namespace engine;

namespace {

struct Units : Battles {
    SoldierSpritePtr Add(int resid) {
        auto sprite = New<SoldierSprite>(resid);
        sprite->SetPosition(400, 300);
        Scene().AddChild(sprite);
        return sprite;
    }
    template <class T>
    static void Collect(Node& node, std::vector<std::shared_ptr<T>>& found) {
        if (auto match = std::dynamic_pointer_cast<T>(node.Self())) found.push_back(match);
        for (const NodePtr& child : node.Children()) Collect(*child, found);
    }
    template <class T>
    static std::vector<std::shared_ptr<T>> All(Node& node) {
        std::vector<std::shared_ptr<T>> found;
        Collect(node, found);
        return found;
    }
    static std::string Words(Node& node) {
        std::string words;
        for (const auto& text : All<engine::Text>(node)) words += text->GetText() + " ";
        return words;
    }
    static float Percent(Node& sprite, const char* bar) {
        return sprite.Find("lyAtk")->Find<LoadingBar>(bar)->GetPercent();
    }
};

}  // namespace

TEST_F(Units, FiguresAreReadyAtOnceAndCardsLater) {
    int ready = 0;
    Add(1101)->ShowSkeleton(true, [&] { ++ready; });
    const SoldierSpritePtr card = Add(0);
    EXPECT_TRUE(card->m_nStatus == SoldierSprite::STATUS::ICON);
    card->ShowSkeleton(true, [&] { ++ready; });
    Step(0.1);
    EXPECT_EQ(ready, 1);
    Step(1);
    EXPECT_EQ(ready, 2);
}

TEST_F(Units, HaveATooltipWithoutAFigure) {
    Step(1);  // waits for views that are built in advance, because they close tooltips
    const FieldPtr field = Prepare({Team(514, "", 10, 2, {1101})}, {Team(421, "", 10, 2, {1401})});
    field->PrepareCombat();
    battle::CombatSoldier& soldier = *field->m_tDefTeam->m_tSoldiers[0];
    const SoldierSpritePtr card = Add(0);
    card->SetPosition(soldier.position, false);
    card->AttachUnit(soldier);
    TapAt(card->ToWorld({}));
    EXPECT_TRUE(Shows("hint.hintsoldier"));
}

TEST_F(Units, ShareALoopingEffect) {
    const SoldierSpritePtr sprite = Add(1101);
    const size_t before = All<Skeleton>(*sprite).size();
    sprite->PlayLoopEffect(306, 1, 1);
    sprite->PlayLoopEffect(306, 1, 2);
    EXPECT_EQ(All<Skeleton>(*sprite).size(), before + 1);
    sprite->StopLoopEffect(306, 1);
    sprite->StopLoopEffect(307, 1);
    EXPECT_EQ(All<Skeleton>(*sprite).size(), before + 1);
    sprite->StopLoopEffect(306, 2);
    EXPECT_EQ(All<Skeleton>(*sprite).size(), before);
}

TEST_F(Units, FollowTheSpeedOfTheBattle) {
    const SoldierSpritePtr sprite = Add(1101);
    const std::shared_ptr<Skeleton> figure = All<Skeleton>(*sprite).front();
    sprite->SetTimeScale(2);
    sprite->PlayAnimation("attack", false, 3);
    EXPECT_EQ(figure->TimeScale(), 6);
    sprite->SetTimeScale(4);
    EXPECT_EQ(figure->TimeScale(), 12);
    sprite->SetTimeScale(1);
    EXPECT_EQ(figure->TimeScale(), 3);
}

TEST_F(Units, ShowTheirLossesOneByOne) {
    const FieldPtr field = Prepare({Team(514, "", 10, 2, {1101})}, {Team(421, "", 10, 2, {1401})});
    field->PrepareCombat();
    battle::CombatSoldier& soldier = *field->m_tAtkTeam->m_tSoldiers[0];
    const SoldierSpritePtr sprite = Add(1101);
    sprite->AttachUnit(soldier);
    Node& floating = *sprite->Find("panel_cost");

    sprite->AddCost(false, -5);
    sprite->AddCost(true, -30);
    sprite->AddCost(false, 0);
    sprite->AddCost(false, 12);
    Step();
    EXPECT_EQ(Words(floating), "-5 ");
    Step();
    EXPECT_EQ(Words(floating), "-5 -30 ");
    Step(0.05);
    EXPECT_EQ(Words(floating), "-5 -30 12 ");
    sprite->Pause();
    Step(2);
    EXPECT_EQ(Words(floating), "-5 -30 12 ");
    sprite->Resume();
    Step(2);
    EXPECT_EQ(Words(floating), "");

    // The front bar drops at once, the back one follows within half a second.
    soldier.hp = soldier.attributes[battle::ATTR_TYPE::HP] / 2;
    Step();
    EXPECT_EQ(Percent(*sprite, "progress_hp"), 50);
    EXPECT_GT(Percent(*sprite, "progress_hp2"), 90);
    Step(0.6);
    EXPECT_EQ(Percent(*sprite, "progress_hp2"), 50);
    // When soldiers fall, the back bar starts from full for the next soldier.
    soldier.count -= 3;
    Step();
    EXPECT_GT(Percent(*sprite, "progress_hp2"), 90);
    // When a soldier revives, the front bar rises from zero.
    soldier.count += 1;
    Step();
    EXPECT_LT(Percent(*sprite, "progress_hp"), 10);
    EXPECT_EQ(Percent(*sprite, "progress_hp2"), 50);
    // The large bar shows how many soldiers are left, and in gold how many were just lost.
    soldier.count = soldier.initCount / 2;
    Step();
    EXPECT_FLOAT_EQ(Percent(*sprite, "progress_left"), 50);
    EXPECT_GT(Percent(*sprite, "progress_lost"), 90);
    // When all soldiers are gone, the bars run out and hide.
    soldier.count = soldier.hp = 0;
    Step(1);
    EXPECT_FALSE(sprite->Find("lbCount")->IsShown());
    sprite->DetachUnit();
}

TEST_F(Units, ShowSkillNamesAndKillersAboveAllFigures) {
    const FieldPtr field = Prepare({Team(514, "", 10, 2, {1101})}, {Team(421, "", 10, 2, {1401})});
    field->PrepareCombat();
    const SoldierSpritePtr left = Add(1101), right = Add(1401);
    right->SetPosition(410, 300);
    const NodePtr counts = New<Node>();
    Scene().AddChild(counts);
    counts->SetSize({0, 640});
    counts->SetAnchor({0, 0});
    for (const SoldierSpritePtr& sprite : {left, right}) sprite->MoveCountTo(*counts);
    left->AttachUnit(*field->m_tAtkTeam->m_tSoldiers[0]);
    right->AttachUnit(*field->m_tDefTeam->m_tSoldiers[0]);

    using battle::UnitSprite;
    left->PlayString("俯冲", UnitSprite::TextStyle::NAME);
    right->PlayString("撕咬", UnitSprite::TextStyle::NAME);
    Step(0.4);  // the texts have reached their places
    std::vector<float> heights;
    for (const auto& text : All<engine::Text>(*counts))
        if (text->IsNamed("skillName") || text->Name() == "skillName") heights.push_back(text->ToWorld({}).y);
    ASSERT_EQ(heights.size(), 2);
    EXPECT_GT(std::abs(heights[0] - heights[1]), 15) << "names of skills overlap";

    const SoldierSpritePtr behind = Add(1101);
    behind->SetPosition(346, 343);
    behind->MoveCountTo(*counts);
    left->AddCost(false, -20);
    Step(0.3);
    const auto texts = All<engine::Text>(*left->m_sprCost);
    const auto loss = std::ranges::find(texts, "-20", &engine::Text::GetText);
    ASSERT_NE(loss, texts.end());
    EXPECT_FALSE((*loss)->WorldBox().Intersects(behind->m_sprCost->Find("lyAtk")->WorldBox()))
        << "a loss covers the count of the next stack";
    right->AddCost(false, -31);
    Step(0.1);
    const auto others = All<engine::Text>(*right->m_sprCost);
    const auto other = std::ranges::find(others, "-31", &engine::Text::GetText);
    ASSERT_NE(other, others.end());
    const auto digits = [](const engine::Text& text) {
        const Rect box = text.WorldBox();
        return Rect{box.x, box.y + box.height / 4, box.width, box.height / 2};
    };
    EXPECT_FALSE(digits(**loss).Intersects(digits(**other))) << "losses overlap";

    left->ShowDeath(field->m_tDefTeam->m_tSoldiers[0].get());
    EXPECT_TRUE(Shows("killer"));
    Step(3);
    EXPECT_FALSE(Shows("killer"));
    left->ShowDeath(nullptr);
    EXPECT_TRUE(Shows("skull"));
    EXPECT_FALSE(Shows("killer"));
    for (const SoldierSpritePtr& sprite : {left, right}) sprite->DetachUnit();
}
