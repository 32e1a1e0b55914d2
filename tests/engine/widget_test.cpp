#include <gtest/gtest.h>

#include "engine/button.h"
#include "engine/editbox.h"
#include "engine/engine.h"
#include "engine/gl.h"
#include "engine/loadingbar.h"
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

TEST_F(Widgets, TheLabelBelowAButtonTakesItsTaps) {
    auto button = Add<Button>(*scene, {100, 100, 60, 60});
    auto group = Add<Node>(*button, {0, 0, 0, 0});
    auto word = New<Text>("Mail");
    word->SetPosition(30, -20);
    group->AddChild(word);
    auto picture = Add<Image>(*button, {70, 0, 40, 40});  // an icon beside the button
    button->OnClick([&] { log += "tap "; });
    Tap({130, 80});
    Tap({190, 120});
    word->SetVisible(false);
    Tap({130, 80});
    EXPECT_EQ(log, "tap ");
}

TEST_F(Widgets, AListScrollsAndItsButtonsStillWork) {
    auto table = Add<TableView>(*scene, {0, 0, 200, 300});
    int made = 0;
    table->SetSource(
        {[] { return 1000; }, [](int) { return Size{200, 50}; },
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
    // A sideways drag taps neither the row nor the button.
    for (Vec2 from : {Vec2{100, 100}, Vec2{10, 100}}) Drag(from, from + Vec2{30, 0});
    TheEngine().touches.Began(1, {100, 100});  // a drag that returns to its start is no tap either
    for (float x : {150.f, 100.f}) TheEngine().touches.Moved(1, {x, 100});
    TheEngine().touches.Ended(1, {100, 100});
    EXPECT_EQ(log, "");
    table->ScrollToCell(500);
    Drag({100, 275}, {105, 270});
    EXPECT_EQ(log, "row500 ");
    Drag({100, 200}, {100, 20});
    table->ScrollToTop(true);
    TheEngine().Step(3);
    EXPECT_EQ(table->Offset(), table->MinimumOffset());
    Drag({100, 200}, {100, 20});  // the list returns after a drag beyond its top
    TheEngine().Step(2);
    EXPECT_EQ(table->Offset(), table->MinimumOffset());
    EXPECT_EQ(table->CellAt(0)->Name(), "0");
}

TEST_F(Widgets, AListKeepsItsPlaceWhenRowsChange) {
    auto table = Add<TableView>(*scene, {0, 0, 200, 300});
    int count = 2;
    bool broken = false;
    table->SetFillFromBottom(true);
    table->SetSource({[&] { return count; }, [](int) { return Size{200, 50}; },
                      [&](TableView& t, int index) {
                          // Some lists request more rows while they build their last one.
                          if (broken) t.Relayout();
                          CellPtr cell = t.TakeFreeCell();
                          if (!cell) cell = New<TableCell>();
                          cell->SetName(std::to_string(index));
                          return cell;
                      },
                      nullptr});
    auto top = [&](int index) { return table->CellAt(index) ? table->CellAt(index)->WorldBox().Top() : -1; };
    EXPECT_EQ(top(1), 300);  // a short list is aligned to the top
    EXPECT_EQ(top(0), 250);
    count = 20;
    table->Reload();
    EXPECT_EQ(top(0), 50);
    table->SetOffset({0, -100});
    broken = true;
    count = 30;
    table->Reload();
    EXPECT_EQ(top(2), 50);
    TheEngine().Step(0.1);
    EXPECT_EQ(top(2), 50);
    count = 0;
    table->Reload();
    EXPECT_EQ(table->VisibleCount(), 0);
}

// A map beneath a button, and later also beneath a popup's cover.
TEST_F(Widgets, MapsCanBeDraggedFromAButtonAndZoomedByTheMouseWheel) {
    auto map = Add<Node>(*scene, {0, 0, 1000, 600});
    auto named = [this](const char* name) { return [this, name](const Touch&) { log += name; }; };
    map->ListenTouch(
        {.began = [this](const Touch& t) { return log += t.start.x < 300 ? "map " : "? ", true; },
         .moved = named("moved "),
         .ended = [this](const Touch&) { return log += "ended ", false; },
         .dragPolicy = TouchListener::DragPolicy::Moves});
    auto button = Add<Button>(*scene, {100, 100, 50, 50});
    button->OnClick([this] { log += "click "; });
    Drag({120, 120}, {130, 130});
    EXPECT_EQ(std::exchange(log, ""), "click ");
    Drag({120, 120}, {300, 120});
    EXPECT_EQ(std::exchange(log, ""), "map moved moved moved moved ended ");
    TheEngine().touches.DispatchWheel({120, 120}, 1);
    EXPECT_EQ(std::exchange(log, ""), "map map moved moved ended ended ");

    auto list = Add<ScrollView>(*scene, {0, 300, 100, 100});
    Add<Button>(list->Content(), {0, 0, 100, 900})->OnClick([this] { log += "row "; });
    list->ScrollToTop();
    TheEngine().touches.DispatchWheel({50, 350}, -2);
    TheEngine().Step(1);
    EXPECT_EQ(list->Offset().y, list->MinimumOffset().y + 160);
    auto cover = Add<Node>(*scene, {0, 0, 0, 0});
    cover->SetZ(-1);
    map->SetZ(-2);
    cover->ListenTouch(
        {.began = [](const Touch&) { return true; }, .dragPolicy = TouchListener::DragPolicy::Stops});
    Drag({120, 120}, {300, 120});
    TheEngine().touches.DispatchWheel({120, 120}, 1);
    EXPECT_EQ(log, "");
}

TEST_F(Widgets, NestedListsScrollInTheirOwnDirection) {
    auto outer = Add<ScrollView>(*scene, {0, 0, 200, 200});
    outer->SetInnerSize({200, 600});
    outer->ScrollToTop();
    auto inner = Add<ScrollView>(outer->Content(), {0, 400, 200, 200});
    inner->SetDirection(ScrollView::Direction::Horizontal);
    inner->SetInnerSize({600, 200});
    Drag({100, 50}, {100, 150});
    EXPECT_GT(outer->Offset().y, -400);
    EXPECT_EQ(inner->Offset().x, 0);
    outer->ScrollToTop();
    Drag({150, 100}, {50, 100});
    EXPECT_EQ(outer->Offset().y, -400);
    EXPECT_LT(inner->Offset().x, 0);
}

TEST_F(Widgets, StoppingAListWithAFingerIsNoTap) {
    auto table = Add<TableView>(*scene, {0, 0, 200, 300});
    table->SetSource({[] { return 1000; }, [](int) { return Size{200, 50}; },
                      [](TableView&, int) { return New<TableCell>(); },
                      [&](const CellPtr&) { log += "tap "; }});
    Drag({100, 50}, {100, 250});
    TheEngine().Step(0.1);
    const float place = table->Offset().y;
    table->Reload();
    TheEngine().Step(0.1);
    EXPECT_GT(table->Offset().y, place + 50) << "the list keeps gliding when a row changes";
    Tap({100, 100});
    EXPECT_EQ(log, "");
    Tap({100, 100});
    EXPECT_EQ(log, "tap ");

    TheEngine().touches.Began(1, {100, 50});
    TheEngine().touches.Moved(1, {100, 250});
    TheEngine().PushScene(New<Scene>());  // the scene is covered during the touch
    TheEngine().PopScene();
    Tap({100, 100});
    EXPECT_EQ(log, "tap tap ");
}

TEST_F(Widgets, AListGlidesAsFarAtAnyRateOfMouseEvents) {
    auto table = Add<TableView>(*scene, {0, 0, 200, 300});
    table->SetSource({[] { return 1000; }, [](int) { return Size{200, 50}; },
                      [](TableView&, int) { return New<TableCell>(); }, nullptr});
    std::vector<float> ways;
    for (const int moves : {1, 8}) {  // mouse events per frame
        table->ScrollToStart();
        TheEngine().touches.Began(1, {100, 50});
        for (int i = 1; i <= 5 * moves; ++i) {
            TheEngine().touches.Moved(1, {100, 50 + 40 * static_cast<float>(i) / static_cast<float>(moves)});
            if (i % moves == 0) TheEngine().Step(0);
        }
        TheEngine().touches.Ended(1, {100, 250});
        TheEngine().Step(3);
        ways.push_back(table->Offset().y - table->MinimumOffset().y);
    }
    EXPECT_NEAR(ways[0], ways[1], 10);
}

TEST_F(Widgets, ARowThatCantBeMeasuredAffectsNoOther) {
    auto table = Add<TableView>(*scene, {0, 0, 200, 300});
    table->SetSource({[] { return 5; },
                      [](int index) { return index == 1 ? throw std::runtime_error("torn") : Size{200, 50}; },
                      [](TableView&, int) { return New<TableCell>(); }, nullptr});
    ASSERT_TRUE(table->CellAt(4));
    EXPECT_EQ(table->CellAt(4)->WorldBox().y, 100);
}

TEST_F(Widgets, CheckBoxesAndSlidersKeepTheirValue) {
    auto box = Add<CheckBox>(*scene, {0, 0, 40, 40});
    box->OnChange([&](bool on) { log += on ? "on " : "off "; });
    Tap({20, 20});
    Tap({20, 20});
    EXPECT_EQ(log, "on off ");
    auto slider = Add<Slider>(*scene, {100, 0, 200, 20});
    slider->OnChange([&](float percent) { log = std::to_string(static_cast<int>(percent)); });
    Drag({120, 10}, {350, 10});
    EXPECT_EQ(log, "100");
    slider->SetKnob("art/panel.png");
    Drag({305, 10}, {200, 10});
    EXPECT_EQ(log, "50") << "half of the knob reaches beyond the track";
    slider->SetPercent(-5);
    EXPECT_EQ(slider->GetPercent(), 0);
    slider->SetPercent(30);
    EXPECT_EQ(std::static_pointer_cast<Slider>(slider->Clone())->GetPercent(), 30);
}

TEST_F(Widgets, PlacementFollowsTheSizesOfParentAndChild) {
    auto parent = Add<Panel>(*scene, {0, 0, 400, 200});
    auto right = Add<Panel>(*parent, {0, 0, 50, 20}), wide = Add<Panel>(*parent, {0, 0, 10, 10}),
         middle = Add<Panel>(*parent, {0, 0, 40, 40});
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
    TheEngine().touches.DispatchKey("backspace");
    TheEngine().touches.DispatchKey("backspace");
    TheEngine().touches.DispatchKey("return");
    EXPECT_EQ(std::exchange(log, ""), "盾a 盾ab 盾a 盾 end");
    Tap({100, 20});
    Tap({100, 20});
    EXPECT_TRUE(box->HasFocus());
    Tap({500, 500});
    EXPECT_EQ(log, "end");
}

TEST_F(Widgets, TextIsEditedWithTheCommonKeys) {
    EnsureContext();  // the clipboard needs a window
    auto box = Add<EditBox>(*scene, {0, 0, 200, 40});
    box->Focus();
    struct Case {
        const char *keys, *typed, *text, *selected;
    };
    for (const Case& c : {Case{"", "盾牌 and sword", "盾牌 and sword", ""},
                          {"home right", "大", "盾大牌 and sword", ""},
                          {"backspace end ctrl+left", "a ", "盾牌 and a sword", ""},
                          {"ctrl+shift+right ctrl+c", "", "盾牌 and a sword", "sword"},
                          {"home ctrl+v", " ", "sword 盾牌 and a sword", ""},
                          {"ctrl+shift+left", "", "sword 盾牌 and a sword", "sword "},
                          {"ctrl+x end shift+left shift+left", "", "盾牌 and a sword", "rd"},
                          {"left delete right delete", "", "盾牌 and a swod", ""},
                          {"ctrl+a", "Ayşe Żółć", "Ayşe Żółć", ""},
                          {"ctrl+a", "x", "x", ""}}) {
        std::istringstream keys(c.keys);
        for (std::string key; keys >> key;) TheEngine().touches.DispatchKey(key);
        if (*c.typed) TheEngine().touches.textInput(c.typed);
        EXPECT_EQ(box->GetText(), c.text) << c.keys;
        EXPECT_EQ(box->SelectedText(), c.selected) << c.keys;
    }
    TheEngine().touches.textComposed("nihao");  // composed by the input method, not entered yet
    EXPECT_EQ(box->GetText(), "x");
    TheEngine().touches.textInput("你好");
    EXPECT_EQ(box->GetText(), "x你好");

    // A drag selects text, and the menu offers the same commands as the keys.
    TheEngine().touches.Began(1, {199, 20});
    TheEngine().touches.Moved(1, {100, 20});
    TheEngine().touches.Moved(1, {2, 20});
    TheEngine().touches.Ended(1, {2, 20});
    EXPECT_EQ(box->SelectedText(), "x你好");
    auto tap = [&](const char* name) {
        TheEngine().Step(0.1);
        auto button = scene->Find<Widget>(name);
        ASSERT_TRUE(button && button->IsShown()) << name;
        Tap(button->ToWorld({10, 10}));
    };
    tap("cut");
    EXPECT_EQ(box->GetText(), "");
    TheEngine().touches.Began(1, {100, 20});
    TheEngine().Step(0.6);
    TheEngine().touches.Ended(1, {100, 20});
    tap("paste");
    EXPECT_EQ(box->GetText(), "x你好");
    EXPECT_TRUE(box->HasFocus());
}

TEST_F(Widgets, LongTextsAreTypedInSeveralLines) {
    auto box = Add<EditBox>(*scene, {0, 0, 200, 100});
    box->SetWraps(true);
    box->SetReturnKey(EditBox::ReturnKey::NewLine);
    box->Focus();
    auto press = [](const std::string& keys) {
        std::istringstream all(keys);
        for (std::string key; all >> key;) TheEngine().touches.DispatchKey(key);
    };
    TheEngine().touches.textInput("一二三四五六七八九十");  // seven characters fit in a line
    press("up");
    TheEngine().touches.textInput("上");
    EXPECT_EQ(box->GetText(), "一二三上四五六七八九十");
    press("end return");
    TheEngine().touches.textInput("下");
    EXPECT_EQ(box->GetText(), "一二三上四五六七八九十\n下");
    EXPECT_TRUE(box->HasFocus());
    press("up up home shift+down");
    EXPECT_EQ(box->SelectedText(), "一二三上四五六");
    Tap({12, 45});  // the second line
    TheEngine().touches.textInput("中");
    EXPECT_EQ(box->GetText(), "一二三上四五六中七八九十\n下");
}

TEST_F(Widgets, RichTextRunsOverLines) {
    auto text = New<RichText>();
    text->SetMaximumWidth(100);
    text->SetText("<font color='#ff0000'>红色的字</font>白色的字\n二");
    EXPECT_EQ(text->Parts().size(), 4u);
    EXPECT_FLOAT_EQ(text->GetSize().height, 3 * 24);
    EXPECT_LE(text->GetSize().width, 100);
}

TEST_F(Widgets, LinesBreakBetweenWords) {
    auto lines = [](const std::string& markup, float width) {
        auto text = New<RichText>();
        text->SetMaximumWidth(width);
        text->SetText(markup);
        std::string out;
        float y = 0;
        for (const RichText::Part& part : text->Parts()) {
            if (!out.empty() && part.box.y != y) out += "|";
            y = part.box.y;
            out += part.text;
        }
        return out;
    };
    EXPECT_EQ(lines("一二<font color='#ff0000'>三四</font>，五", 80),
              "一二三|四，五");  // a comma never begins a line
    EXPECT_EQ(lines("one two", 60), "one |two");
    EXPECT_EQ(lines("one<br/>two", 200), "one|two");
    EXPECT_EQ(lines("abcdefghijkl", 60).find('|'), 5u);  // a long word is cut
    auto plain = New<Text>("ที่ที่ที่ที่", 20);  // marks stay on their letter
    float letter = plain->TextSize().width / 4;
    plain->SetWrapWidth(letter * 1.5f);
    EXPECT_EQ(plain->LineCount(), 4);
}

TEST_F(Widgets, TextsShrinkNoMoreThanNeeded) {
    for (const char* words :
         {"The upgrade of the castle has ended", "升级城堡已经完成\n请领取奖励", "อัปเกรดปราสาทเสร็จแล้ว"})
        for (const Size area : {Size{90, 0}, Size{170, 40}, Size{150, 70}, Size{260, 90}}) {
            const auto shownSize = [&](int size) {
                const auto text = New<Text>(words, size);
                text->SetArea(area, true);
                return text->ShownFontSize();
            };
            int largest = 40;
            while (shownSize(largest) < largest) --largest;
            EXPECT_EQ(shownSize(40), largest) << words << " in " << area.width << " x " << area.height;
        }
}

TEST_F(Widgets, LetterSpacingKeepsMarksWithTheirLetter) {
    const auto narrower = [](const char* word) {
        auto text = New<Text>(word, 20);
        const float plain = text->TextSize().width;
        text->SetLetterSpacing(-2);
        return plain - text->TextSize().width;
    };
    EXPECT_EQ(narrower("国家"), 4);
    EXPECT_EQ(narrower("ที่ที่"), 4) << "the spacing counts two letters, not their marks";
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
    auto scroll = Add<ScrollView>(*scene, {0, 0, 100, 100});
    Add<Text>(scroll->Content(), {0, 0, 0, 0})->SetText("row");
    EXPECT_TRUE(scroll->Clone()->Children()[0]->Children().at(0));
}
