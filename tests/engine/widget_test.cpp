#include <gtest/gtest.h>

#include "engine/button.h"
#include "engine/editbox.h"
#include "engine/engine.h"
#include "engine/placement.h"
#include "engine/richtext.h"
#include "engine/scene.h"
#include "engine/tableview.h"

using namespace engine;

namespace {

struct Widgets : testing::Test {
    std::shared_ptr<Scene> scene = New<Scene>();
    std::string log;
    void SetUp() override { TheEngine().RunScene(scene); }
    static void Tap(Vec2 at) {
        TheEngine().touches.Began(1, at);
        TheEngine().touches.Ended(1, at);
    }
    static void Drag(Vec2 from, Vec2 to) {
        TheEngine().touches.Began(1, from);
        for (int i = 1; i <= 5; ++i) {
            TheEngine().touches.Moved(1, from + (to - from) * (static_cast<float>(i) / 5));
            TheEngine().Step(0);
        }
        TheEngine().touches.Ended(1, to);
    }
    template <class T>
    std::shared_ptr<T> Add(Node& parent, Rect box) {
        auto node = New<T>();
        node->SetAnchor({0, 0});
        node->SetPosition(box.x, box.y);
        node->SetSize({box.width, box.height});
        parent.AddChild(node);
        return node;
    }
};

}  // namespace

TEST_F(Widgets, ATapBeginsAndEndsOnTheButton) {
    auto button = Add<Button>(*scene, {100, 100, 100, 50});
    button->OnClick([&] { log += "old"; });
    button->OnClick([&] { log += "tap "; });
    Tap({150, 120});
    Drag({150, 120}, {400, 120});
    Tap({90, 120});
    button->SetBright(false);
    Tap({150, 120});
    button->SetEnabled(false);
    Tap({150, 120});
    EXPECT_EQ(log, "tap tap ");
}

TEST_F(Widgets, AListScrollsAndItsButtonsStillWork) {
    auto table = Add<TableView>(*scene, {0, 0, 200, 300});
    int made = 0;
    table->SetSource({[] { return 1000; }, [](int) { return Size{200, 50}; },
                      [&](TableView& t, int index) {
                          CellPtr cell = t.TakeFreeCell();
                          if (!cell) {
                              ++made;
                              cell = New<TableCell>();
                              auto button = Add<Button>(*cell, {0, 0, 50, 50});
                              button->OnClick([&, c = cell.get()] { log += "button" + std::to_string(c->Index()) + " "; });
                          }
                          cell->SetName(std::to_string(index));
                          return cell;
                      },
                      [&](const CellPtr& cell) { log += "row" + std::to_string(cell->Index()) + " "; }});
    EXPECT_EQ(table->VisibleCount(), 6);
    Tap({100, 275});
    Tap({25, 225});
    EXPECT_EQ(std::exchange(log, ""), "row0 button1 ");
    Drag({25, 100}, {25, 300});
    TheEngine().Step(3);
    EXPECT_EQ(log, "");
    EXPECT_LT(table->Offset().y, 0);
    EXPECT_GT(table->Offset().y, table->MinimumOffset().y);
    EXPECT_LE(made, 8);
    table->ScrollToCell(500);
    Tap({100, 275});
    EXPECT_EQ(log, "row500 ");
    Drag({100, 200}, {100, 20});
    table->ScrollToTop(true);
    TheEngine().Step(3);
    EXPECT_EQ(table->Offset(), table->MinimumOffset());
    Drag({100, 200}, {100, 20});  // beyond the top: it comes back
    TheEngine().Step(2);
    EXPECT_EQ(table->Offset(), table->MinimumOffset());
    EXPECT_EQ(table->CellAt(0)->Name(), "0");
}

TEST_F(Widgets, PlacementFollowsBothSizes) {
    auto parent = Add<Panel>(*scene, {0, 0, 400, 200});
    auto right = Add<Panel>(*parent, {0, 0, 50, 20}), wide = Add<Panel>(*parent, {0, 0, 10, 10}), middle = Add<Panel>(*parent, {0, 0, 40, 40});
    right->Place({.right = Length{10}, .bottom = Length{5}});
    wide->Place({.left = Length{20}, .right = Length{20}, .height = Length{0, 0.5f}});
    middle->SetAnchor({0.5f, 0.5f});
    middle->Place({.centerX = Length{30}, .centerY = Length{0}});
    parent->SetSize({600, 300});
    EXPECT_EQ(right->Box(), (Rect{540, 5, 50, 20}));
    EXPECT_EQ(wide->Box(), (Rect{20, 0, 560, 150}));
    EXPECT_EQ(middle->Position(), (Vec2{330, 150}));
    right->SetSize({100, 20});
    EXPECT_EQ(right->Box(), (Rect{490, 5, 100, 20}));
}

TEST_F(Widgets, TypedTextIsCountedInCharacters) {
    auto box = Add<EditBox>(*scene, {0, 0, 200, 40});
    box->SetMaximumLength(3);
    box->OnChange([&] { log += box->GetText() + " "; });
    box->OnEnd([&] { log += "end"; });
    Tap({100, 20});
    TheEngine().touches.textInput("盾a");
    TheEngine().touches.textInput("bc");
    TheEngine().touches.KeyPressed("backspace");
    TheEngine().touches.KeyPressed("backspace");
    TheEngine().touches.KeyPressed("return");
    EXPECT_EQ(log, "盾a 盾ab 盾a 盾 end");
}

TEST_F(Widgets, RichTextRunsOverLines) {
    auto text = New<RichText>();
    text->SetMaximumWidth(100);
    text->SetElements({{.text = "红色的字", .color = {255, 0, 0}}, {.text = "白色的字\n二"}});
    EXPECT_EQ(text->Parts().size(), 4u);
    EXPECT_FLOAT_EQ(text->GetSize().height, 3 * 24);
    EXPECT_LE(text->GetSize().width, 100);
    scene->AddChild(text);
    text->SetAnchor({0, 0});
    text->OnPartClick([&](const RichElement& element) { log += element.text; });
    Tap({10, 60});
    EXPECT_EQ(log, "红色的字");
}

TEST_F(Widgets, ClonesLookTheSameAndWorkAlone) {
    auto button = Add<Button>(*scene, {0, 0, 100, 40});
    button->SetTitle("确定");
    Add<Text>(*button, {5, 5, 0, 0})->SetText("1");
    auto copy = std::static_pointer_cast<Button>(button->Clone());
    copy->SetTitle("取消");
    EXPECT_EQ(button->GetTitle() + copy->GetTitle(), "确定取消");
    EXPECT_EQ(copy->Children().size(), 2u);
    EXPECT_EQ(copy->Box(), button->Box());
}
