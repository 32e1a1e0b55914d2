// Screens line up nodes that a layout has placed one by one, without a Row.
#include "app/controls/rowplaces.h"
#include "config/heroes.h"
#include "record/army.h"
#include "record/goods.h"

#include "barelayouts.h"
#include "everyview.h"
#include "rules/hero/heromanager.h"

using namespace engine;

namespace {

struct RowPlaces : EveryView {
    ChangedLayouts layouts;
    // Turns a row of the layout into a plain node. Its children stand 100 apart, and a hidden one leaves a
    // gap.
    void Spread(const std::string& layout, const std::string& first, const std::string& hidden = "") {
        std::string text = ChangedLayouts::Text(layout);
        const size_t start = text.rfind("<Row", text.find("name=\"#" + first + "\"")),
                     end = text.find("</Row>", start);
        std::string row = text.substr(start, end - start);
        row.replace(0, row.find('>') + 1, "<Node w=\"600\" h=\"60\">");
        int x = 0;
        for (size_t at = row.find('>'); (at = row.find("name=\"#", at)) != std::string::npos; ++at) {
            const bool hides = !hidden.empty() && row.compare(at + 7, hidden.size(), hidden) == 0;
            const std::string place =
                base::Format("anchor=\"0 0\" x=\"%d\" y=\"0\" %s", x, hides ? "visible=\"false\" " : "");
            row.insert(at, place);
            at += place.size();
            x += 100;
        }
        layouts.Put(layout, text.replace(start, end + 6 - start, row + "</Node>"));
    }
    float PlaceOf(const std::string& name) { return Find(name).Position().x; }
};

}  // namespace

TEST_F(RowPlaces, AHiddenTabLeavesNoGap) {
    Spread("ui/chat/chat_main.csb", "btChatType_1", "btChatType_2");
    Open("chat.uichatmain", 1);
    EXPECT_EQ(PlaceOf("btChatType_1"), 0);
    EXPECT_EQ(PlaceOf("btChatType_3"), 100);
    EXPECT_EQ(PlaceOf("btChatType_4"), 200);
}

TEST_F(RowPlaces, VisibleNodesAreCentred) {
    Node parent;
    parent.SetSize({400, 100});
    RowNodes nodes;
    for (float x : {0.f, 100.f, 200.f}) {
        const NodePtr node = New<Node>();
        node->SetSize({40, 40});
        node->SetPosition(x, 10);
        parent.AddChild(node);
        nodes.push_back(node.get());
    }
    const auto places = [&nodes] {
        std::vector<float> all;
        for (const Node* node : nodes) all.push_back(node->Position().x);
        return all;
    };
    nodes[0]->SetVisible(false);
    CenterVisibleNodes(nodes, 50);
    EXPECT_EQ(places(), (std::vector<float>{0, 0, 100}));
    nodes[0]->SetVisible(true);
    CenterVisibleNodes(nodes, 50, 60);
    EXPECT_EQ(places(), (std::vector<float>{-10, 50, 110}));
    CenterVisibleNodes(nodes, 100);  // the layout's own distance is still known
    EXPECT_EQ(places(), (std::vector<float>{0, 100, 200}));
    for (Node* node : nodes) node->SetAnchor({0, 0});
    CenterVisibleNodes(nodes, 100);
    EXPECT_EQ(places(), (std::vector<float>{-20, 80, 180}))
        << "the boxes keep their places with another anchor";
}

TEST_F(RowPlaces, AnIconInItsOwnNodeStandsInTheRow) {
    Node parent;
    parent.SetSize({200, 40});
    const NodePtr text = New<Node>(), place = New<Node>(), icon = New<Node>();
    for (const NodePtr& node : {text, place, icon}) {
        node->SetAnchor({0, 0});
        node->SetSize({40, 40});
    }
    parent.AddChild(text);
    parent.AddChild(place);
    place->AddChild(icon);
    CenterWithParent({text.get(), icon.get()});
    EXPECT_EQ(text->Position().x, 60);
    EXPECT_EQ(place->Position().x, 100);
    EXPECT_EQ(icon->Position().x, 0);
}

TEST_F(RowPlaces, NodesKeepTheirDistanceFromTheTextBeforeThem) {
    Node parent;
    const NodePtr text = New<Node>(), tail = New<Node>();
    for (const NodePtr& node : {text, tail}) {
        node->SetAnchor({0, 0});
        node->SetSize({40, 20});
        parent.AddChild(node);
    }
    tail->SetPosition(50, 0);
    for (const float width : {90.f, 20.f, 40.f}) {
        const TextTail behind(*text, *tail);
        text->SetSize({width, 20});
        behind.Place();
        EXPECT_EQ(tail->Position().x, width + 10);
    }
}

TEST_F(RowPlaces, NodesGiveWayToALongText) {
    Node parent;
    const NodePtr text = New<Node>(), next = New<Node>(), last = New<Node>();
    float x = 0;
    for (const NodePtr& node : {text, next, last}) {
        node->SetAnchor({0, 0});
        node->SetSize({40, 20});
        node->SetPosition(std::exchange(x, x + 50), 0);
        parent.AddChild(node);
    }
    const auto places = [&](float width) {
        text->SetSize({width, 20});
        AvoidOverlap(*next, *text);
        AvoidOverlap(*last, *next);
        return std::pair(next->Position().x, last->Position().x);
    };
    EXPECT_EQ(places(45), std::pair(50.f, 100.f));
    EXPECT_EQ(places(70), std::pair(78.f, 126.f));
    EXPECT_EQ(places(130), std::pair(138.f, 186.f))
        << "a long text pushes the last node beyond its own place";
    EXPECT_EQ(places(40), std::pair(50.f, 100.f));
    next->SetPosition(50, 30);  // on another line
    EXPECT_EQ(places(130).first, 50);
}

TEST_F(RowPlaces, TextsPushLowerTextsDown) {
    Node parent;
    RowNodes texts;
    for (float y : {100.f, 70.f, 40.f}) {  // 20 high, with gaps of 10
        const NodePtr text = New<Node>();
        text->SetSize({40, 20});
        text->SetPosition(0, y);
        parent.AddChild(text);
        texts.push_back(text.get());
    }
    const auto fill = [&texts](float height) {
        const TextStack stack(texts);
        texts[0]->SetSize({40, height});
        stack.Place();
        return texts[2]->Position().y;
    };
    EXPECT_EQ(fill(60), 0);
    texts[1]->SetVisible(false);
    EXPECT_EQ(fill(20), 70);
    TextStack({texts[2]}).Place();
    EXPECT_EQ(texts[2]->Position().y, 70) << "a text with none above it keeps its place";
}

TEST_F(RowPlaces, TalentsAreCentredUntilNewOnesAppear) {
    const std::string layout = "ui/hero/hero_main_clear.csb", view = "hero.uiherotalentrand";
    layouts.Put(layout, BareLayout().Of(layout));
    const auto middle = [&] {
        Look(view, ViewExample(view));
        return (Find("talent_1").ToWorld({}).x + Find("talent_3").ToWorld({}).x +
                Find("talent_1").GetSize().width) /
               2;
    };
    for (auto* talent : World().All<record::herotalent>()) talent->Set({.randTmplId = 0});
    SyncWorld();
    const float whole = TheEngine().VisibleSize().width;
    EXPECT_NEAR(middle(), whole / 2, 1);
    for (auto* talent : World().All<record::herotalent>()) talent->Set({.randTmplId = talent->tmplId()});
    SyncWorld();
    EXPECT_LT(middle(), whole / 2 - 100);
}

TEST_F(RowPlaces, UpToThreeFunctionsOfASeasonAreCentred) {
    const std::string layout = "ui/campaign_battle/nation_season_new.csb";
    layouts.Put(layout, BareLayout().Of(layout));
    Look("war.season.uiseasontargetnew", ViewExample("war.season.uiseasontargetnew"));
    int shown = 0;
    for (int i = 1; i <= 6; ++i) shown += Find("ndPage").Find("lyFunc_" + std::to_string(i))->IsVisible();
    ASSERT_GT(shown, 0);
    EXPECT_FLOAT_EQ(Find("lyFunc_1").Position().y, shown > 3 ? 246.54f : 186.54f);
}

TEST_F(RowPlaces, MissingBooksLeaveNoGap) {
    const int64_t last = Heroes().ExperienceItemRows().Sub(1).itemid();
    for (auto* item : World().All<record::item>({.tmplId = last})) item->Set({.stack = 0});
    SyncWorld();
    Spread("ui/hero/hero_common_node.csb", "panel_1");
    Open("hero.uihero", OneRecord<record::hero>()->dataId());
    Tap("btnOpenView");
    Step(0.5);
    EXPECT_EQ(PlaceOf("panel_1"), 50);
    EXPECT_EQ(PlaceOf("panel_2"), 150);
}
