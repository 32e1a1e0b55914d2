// Fights in layouts by other artists. These may have additional parts, and plain nodes where the default
// layouts have rows.
#include "app/controls/qualityutil.h"
#include "app/views/combat/combatboard.h"
#include "app/views/combat/combatwatchscene.h"
#include "app/views/combat/soldiersprite.h"
#include "battles.h"
#include "config/fights.h"
#include "config/heroes.h"
#include "rules/hero/heromanager.h"
#include "support/screentexts.h"
#include "views/changedlayouts.h"

using namespace engine;

struct ArtistsFights : Battles {
    ChangedLayouts layouts;
    static std::string Bars(const char* side) {
        return base::Format(
            "<Node name=\"%s\"><Bar name=\"progress_hp2\" pic=\"art/thinbar.png\" w=\"60\" h=\"6\"/>"
            "<Bar name=\"progress_hp\" pic=\"art/thinbar.png\" w=\"60\" h=\"6\"/></Node>",
            side);
    }
    static void Hide(std::string& layout, std::initializer_list<std::string> parts) {
        for (const std::string& part : parts)
            layout.insert(layout.find("name=\"#" + part + "\""), "visible=\"false\" ");
    }
};

TEST_F(ArtistsFights, FightsShowTheirButtonsEvenIfTheLayoutHidesThem) {
    std::string text = ChangedLayouts::Text("ui/uicombat.csb");
    Hide(text, {"btnSkip", "btnGiveup"});
    layouts.Put("ui/uicombat.csb", text);
    Prepare({Team(514, light, 20, 2, {1101, 1102})}, {Team(421, "", 5, 0, {1401})});
    Open("combat.combatscene");
    EXPECT_TRUE(RunUntil([&] { return Shows("btnSkip") && Shows("btnGiveup"); }));
}

TEST_F(ArtistsFights, AUnitsCountStandsOverItsStars) {
    std::string stars;
    for (int i = 1; i <= 5; ++i)
        stars += base::Format(
            "<Image name=\"#imgStar_%d\" pic=\"common/star1.png\" w=\"12\" h=\"12\" x=\"%d\" y=\"0\"/>", i,
            14 * (i - 1));
    layouts.Put("ui/costbar.csb",
                "<Node>" + Bars("lyAtk") + Bars("lyDef") +
                    "<Node name=\"#lyStar\" h=\"14\"><Node name=\"#ndStar\">" + stars +
                    "</Node></Node><Node name=\"panel_text\"/><Node name=\"panel_cost\"/></Node>");
    const FieldPtr field = Prepare({Team(514, "", 10, 3, {1101})}, {Team(421, "", 10, 0, {1401})});
    field->PrepareCombat();
    const auto show = [&](battle::CombatSoldier& soldier) {
        auto sprite = New<SoldierSprite>(soldier.info.resid, soldier.isDefend);
        sprite->SetPosition(soldier.isDefend ? 700 : 400, 300);
        Scene().AddChild(sprite);
        sprite->AttachUnit(soldier);
        return sprite;
    };
    const SoldierSpritePtr starred = show(*field->m_tAtkTeam->m_tSoldiers[0]),
                           plain = show(*field->m_tDefTeam->m_tSoldiers[0]);
    Step(0.2);
    TakeScreenshot("artists_count");
    const auto count = [](const SoldierSpritePtr& sprite) -> const engine::Text& {
        return dynamic_cast<const engine::Text&>(*sprite->Find("panel_text")->Children().front());
    };
    EXPECT_EQ(count(starred).GetText(), "320");
    const auto height = [&](const SoldierSpritePtr& sprite) {
        return count(sprite).ToWorld({}).y - sprite->Find("lyStar")->Parent()->ToWorld({}).y;
    };
    EXPECT_FLOAT_EQ(height(starred) - height(plain), 14);
    const Node& row = *starred->Find("ndStar");
    EXPECT_FLOAT_EQ(row.Position().x + row.Children()[1]->Position().x, 0)
        << "the second of three stars is centred";
    for (const SoldierSpritePtr& sprite : {starred, plain}) sprite->DetachUnit();
}

// The board's table determines only the places of pictures. They keep their own size.
TEST_F(ArtistsFights, PicturesOfABoardKeepTheirSize) {
    TheEngine().SetScreenSize(designSize);  // larger screens enlarge the ground
    const script::Value table = script::Evaluate(
        "{id=9, cols=11, rows=7, hexsize={x=60,y=70}, centeroffset={x=5,y=20}, bgimage=2, "
        "obstacles={{hex={q=3,r=3,s=-6}, cost=-1, flycost=10, icon=12}}}",
        "map");
    const FieldPtr field = Prepare({Team(514, "", 10, 3, {1101})}, {Team(421, "", 10, 0, {1401})}, 1,
                                   {.map = std::make_shared<battle::CombatMapTmpl>(table.AsTable())});
    field->PrepareCombat();
    const auto board = New<CombatBoard>();
    const NodePtr screen = New<Node>();
    Scene().AddChild(screen);
    board->AddToScreen(*screen);
    board->Show(field);
    board->AddUnits();
    const Size whole = TheEngine().VisibleSize();
    const Vec2 middle = Vec2{whole.width, whole.height} / 2 + Vec2{5, 20};
    const auto expect = [&](const char* picture, Vec2 place) {
        for (const NodePtr& child : board->Children()) {
            const auto image = std::dynamic_pointer_cast<Image>(child);
            if (!image || image->PictureName() != picture) continue;
            const Size size = New<Image>(picture)->GetSize();
            const Vec2 corner = place - Vec2{size.width, size.height} / 2;
            if (corner.Distance(image->ToWorld({})) > 1) continue;
            EXPECT_LT(image->ToWorld({size.width, size.height}).Distance(place * 2 - corner), 1);
            return;
        }
        ADD_FAILURE() << picture << " isn't drawn at its place";
    };
    expect("combat/map/background/2.jpg", middle - Vec2{5, 20});
    expect("combat/map/obstacle/12.png", board->ToWorld(board->Centre({3, 3})));
    for (const int way : {-1, 1})
        expect("uicombat/bg.png", middle + Vec2{0, 2 * 105.f * static_cast<float>(way)});
    for (const SoldierSpritePtr& unit : board->Units())
        for (const NodePtr& part : unit->Children()) EXPECT_EQ(std::abs(part->ScaleX()), 1);
    screen->RemoveFromParent();
}

TEST_F(ArtistsFights, SpectatorsSeeHeroesAndTheirSkills) {
    std::string text = ChangedLayouts::Text("ui/uicombattiny.csb");
    for (const char* number : {"1", "2"}) {
        const std::string name = std::string("<Text name=\"#lbPlayerName_") + number;
        const size_t ruler = text.find(name);
        text.erase(ruler, text.find("/>", ruler) + 2 - ruler);
        const std::string panel =
            std::string("<Use file=\"ui/combat/heropanel.csb\" name=\"#heroInfo_") + number;
        const size_t start = text.find(panel);
        text.replace(
            start, text.find("/>", start) + 2 - start,
            base::Format(
                "<Node name=\"#heroInfo_%s\" w=\"200\" h=\"90\" %s=\"8\" top=\"6\">"
                "<Image name=\"#imgQuality\"/><Node name=\"#ndIcon\"/><Text name=\"#lbName\" top=\"0\"/>"
                "<Text name=\"#lbPlayerName\" bottom=\"0\" text=\"-\"/><Text name=\"#lbStar\" left=\"0\"/>"
                "<Panel name=\"#nodeSkill_1\" w=\"40\" h=\"40\" right=\"0\"><Image name=\"#imgQuality\" pic=\"art/slotframe.png\"/>"
                "<Node name=\"#ndIcon\"/></Panel></Node>",
                number, number[0] == '1' ? "left" : "right"));
    }
    layouts.Put("ui/uicombattiny.csb", text);
    const auto scene = std::dynamic_pointer_cast<CombatWatchScene>(Open("combat.combatwatchscene"));
    const FieldPtr field = Prepare({Team(514, light, 20, 2, {1101, 1102})}, {Team(421, "", 5, 0, {1401})}, 2);
    scene->SetCombatInfo(field);
    field->GetTeamHero(false)->playerName = "阿泰";
    ASSERT_TRUE(RunUntil([&] { return scene->m_nSceneStatus == WatchedBattle::SceneStatus::COMBAT; }));
    Step(0.5);
    TakeScreenshot("artists_watched");
    const auto said = [&](const char* panel, const char* name) {
        return dynamic_cast<engine::Text&>(*Find(panel).Find(name)).GetText();
    };
    EXPECT_EQ(said("heroInfo_1", "lbPlayerName"), "阿泰");
    EXPECT_EQ(said("heroInfo_2", "lbPlayerName"), "-");
    EXPECT_EQ(said("heroInfo_1", "lbName"), Heroes().GetHeroTemplate(514).name());
    EXPECT_EQ(said("heroInfo_1", "lbStar"), "2");
    Node& skill = Find("nodeSkill_1");
    EXPECT_FALSE(skill.Find("ndIcon")->Children().empty());
    Tap(skill);
    EXPECT_TRUE(Shows("combat.hintskill"));
}

TEST_F(ArtistsFights, LossesStandBelowEachOther) {
    std::string text = ChangedLayouts::Text("ui/combat/combat_result.csb");
    const std::string column = "<Column name=\"#nodeSoldier\"/>";
    text.replace(text.find(column), column.size(), "<Node name=\"#nodeSoldier\"/>");
    for (const char* ours : {"#ndPanel", "#ndVictor", "#ndTroops", "#ndCelebration"})
        text.replace(text.find(ours), 1, "");
    Hide(text, {"btnSwitch", "lySoldier", "nodeHero", "nodeDrop"});
    layouts.Put("ui/combat/combat_result.csb", text);
    const std::string weak = Team(111, "", 1, 0, {1101}), strong = Team(513, "", 40, 3, {1101, 1102});
    const std::vector<std::string> losers(5, weak);
    const FieldPtr field = Prepare({strong}, losers);
    field->FightToTheEnd();
    Open("combat.uicombatresult", field);
    Step(1);
    TakeScreenshot("artists_losses");
    std::vector<float> heights;
    for (const NodePtr& row : Find("nodeSoldier").Children().front()->Children())
        heights.push_back(row->ToWorld({}).y);
    ASSERT_EQ(heights.size(), 5);
    const Node& area = Find("lySoldier");
    const float top = area.ToWorld({0, area.GetSize().height}).y;
    EXPECT_TRUE(Shows("btnSwitch"));
    EXPECT_LT(top - heights[0], 110) << "the list starts at the top of its area";
    for (size_t i = 1; i < heights.size(); ++i) EXPECT_GT(heights[i - 1] - heights[i], 80);
    Tap("btnClose");
    EXPECT_FALSE(Shows("lySoldier"));
}
