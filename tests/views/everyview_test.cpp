// Opens every view on the development server, taps everything that can be tapped, and closes the view.
#include "everyview.h"

#include "app/controls/popup.h"
#include "base/log.h"
#include "engine/device.h"
#include "engine/editbox.h"
#include "engine/layoutcheck.h"
#include "engine/scrollview.h"
#include "rules/records/changes.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tables/localization.h"

using namespace engine;

TEST_F(EveryView, FitsWidePhonesAndTablets) {
    const auto examples = ViewExamples();
    struct Screen {
        engine::Size pixels;
        float cutout;
    };
    const Screen phone{{2400, 1080}, 75}, tablet{{1024, 768}, 0};
    const auto turnTo = [](const Screen& screen) {
        TheDevice().cutout = screen.cutout;
        TheEngine().SetScreenSize(screen.pixels);
    };
    for (const auto& [screen, next] : {std::pair{phone, tablet}, {tablet, phone}}) {
        for (const std::string& name : ViewClass::Names()) {
            const auto example = examples.find(name);
            if (!ViewClass::Find(name)->autoLayout || example == examples.end() || example->second == "-")
                continue;
            SCOPED_TRACE(screen.pixels.width);
            turnTo(screen);
            const auto scene = Look(name, example->second);
            turnTo(next);  // simulates the unfolding of a phone
            Step(0.3);
            for (const std::string& fault :
                 IsLaidOut(name) ? LayoutFaults(*scene) : std::vector<std::string>())
                ADD_FAILURE() << name << " on another screen: " << fault;
            TakeErrors();
        }
    }
    TheDevice().cutout = 0;
}

// Tooltips must also fit where there is hardly any room.
TEST_F(EveryView, TooltipsAreWholeInEveryLanguage) {
    struct Screen {
        engine::Size pixels;
        float cutout;
    };
    constexpr float side = 60;  // size of the node that the tooltip belongs to
    std::multimap<std::string, std::string> tooltips = ViewExamples();
    std::erase_if(tooltips, [](const auto& example) {
        return example.second == "-" || example.first.find("hint") == std::string::npos;
    });
    for (const Localization::Language& language : Localization::LANGUAGES) {
        SetMultiLanguage(language.tag);
        for (const Screen& screen : {Screen{{1088, 640}, 0}, Screen{{2400, 1080}, 75}}) {
            TheDevice().cutout = screen.cutout;
            TheEngine().SetScreenSize(screen.pixels);
            const engine::Size size = TheEngine().VisibleSize();
            for (const auto& [name, arguments] : tooltips)
                for (Vec2 place : {Vec2{screen.cutout + side, side}, Vec2{size.width / 2, size.height / 2}}) {
                    auto scene = New<engine::Scene>("test");
                    TheEngine().RunScene(scene);
                    ViewPtr view = AppStatic->MakeView(name, ReadViewArguments(arguments));
                    auto* hint = dynamic_cast<HintBase*>(view.get());
                    if (!hint) break;
                    hint->ShowHint(place, HintSide::Auto, {side, side});
                    Step(0.3);
                    const Node& panel = *hint->getResourceNode()->Find("panel_hint");
                    const Rect box =
                        panel.ToWorldTransform() * Rect{0, 0, panel.GetSize().width, panel.GetSize().height};
                    const bool isWhole = box.x >= screen.cutout &&
                                         box.Right() <= size.width - screen.cutout && box.y >= 0 &&
                                         box.Top() <= size.height;
                    EXPECT_TRUE(isWhole) << name << " " << arguments << language.name << " " << size.width
                                         << " wide: the tooltip is cut off, " << box.width << " x "
                                         << box.height << " at " << box.x << ", " << box.y;
                }
        }
    }
    TheDevice().cutout = 0;
    SetMultiLanguage("");
}

TEST_F(EveryView, PopupsCanBeLeftByATap) { TryWaysOut(); }

// Records change all the time. That must not disturb a player who scrolls or types.
TEST_F(EveryView, RecordChangesKeepScrollingAndInput) {
    const auto visit = [](auto& self, Node& node, const auto& each) -> void {
        if (!node.IsVisible()) return;
        each(node);
        for (const NodePtr& child : std::vector(node.Children())) self(self, *child, each);
    };
    for (const auto& [name, arguments] : ViewExamples()) {
        if (arguments == "-" || name.starts_with("editor.")) continue;
        const auto scene = New<engine::Scene>("test");
        TheEngine().RunScene(scene);
        AddToMiddle(*scene, AppStatic->MakeView(name, ReadViewArguments(arguments)));
        Step(0.5);
        std::vector<std::pair<std::shared_ptr<ScrollView>, Vec2>> lists;
        std::vector<std::shared_ptr<EditBox>> texts;
        visit(visit, *scene, [&](Node& node) {
            if (auto list = std::dynamic_pointer_cast<ScrollView>(node.Self())) {
                const engine::Size size = list->GetSize();
                // Makes the list so small that a few rows are enough to scroll.
                if (list->MinimumOffset() == Vec2())
                    list->SetSize({std::min(size.width, 40.f), std::min(size.height, 40.f)});
                list->SetOffset(list->MinimumOffset() * 0.5f);
                lists.emplace_back(list, list->Offset());
            }
            if (auto text = std::dynamic_pointer_cast<EditBox>(node.Self())) {
                text->SetText("7");
                texts.push_back(text);
            }
        });
        for (const std::string& tag : GetManager<PlayerDataMgr>().Tags())
            DispatchPlayerDataChangeImmediately(tag);
        Step(0.1);
        for (const auto& [list, offset] : lists)
            if (list->IsRunning())
                EXPECT_LT(list->Offset().Distance(offset), 2) << name << " " << arguments << " has scrolled";
        for (const auto& text : texts)
            if (text->IsRunning()) EXPECT_EQ(text->GetText(), "7") << name << " " << arguments;
        TakeErrors();
    }
}

// A record changes while a finger rests on a button. The tap must still count for that button.
TEST_F(EveryView, RecordChangesDontCancelTaps) {
    const std::set<std::string> anew{
        "war.country.uicountryexchequerofficial",  // closes, because its offer has ended
        "war.uiwarselectcountry"};
    const auto pressed = [](auto& self, Node& node) -> std::shared_ptr<Widget> {
        if (!node.IsVisible()) return nullptr;
        auto widget = std::dynamic_pointer_cast<Widget>(node.Self());
        if (widget && widget->IsPressed()) return widget;
        for (const NodePtr& child : node.Children())
            if (auto found = self(self, *child)) return found;
        return nullptr;
    };
    for (const auto& [name, arguments] : ViewExamples()) {
        if (arguments == "-" || name.starts_with("editor.") || anew.contains(name)) continue;
        const auto scene = New<engine::Scene>("test");
        TheEngine().RunScene(scene);
        AddToMiddle(*scene, AppStatic->MakeView(name, ReadViewArguments(arguments)));
        Step(0.5);
        std::vector<Vec2> places;
        FindTaps(*scene, places);
        if (places.size() > 12) places.resize(12);
        for (const Vec2 place : places) {
            TheEngine().touches.Began(1, place);
            if (const auto widget = pressed(pressed, *scene)) {
                for (const std::string& tag : GetManager<PlayerDataMgr>().Tags())
                    DispatchPlayerDataChangeImmediately(tag);
                Step(0.05);
                EXPECT_TRUE(widget->IsRunning() && widget->IsPressed() && widget->IsTouchable(place))
                    << name << " " << arguments << " lost the tap on " << widget->Name() << " at " << place.x
                    << ", " << place.y;
            }
            TheEngine().touches.CancelAll();
        }
        TakeErrors();
    }
}

TEST_F(EveryView, OpensAndTakesTaps) {
    auto examples = ViewExamples();
    for (const std::string& name : ViewClass::Names()) {
        auto [first, last] = examples.equal_range(name);
        if (first == last && !name.starts_with("test.") && !std::getenv("ONLY"))
            ADD_FAILURE() << "no example of " << name << " in tests/views/examples";
        for (auto example = first; example != last; ++example) {
            const std::string& arguments = example->second;
            if (arguments == "-") continue;
            printInfo("opening view %s %s", name, arguments);
            try {
                Play(name, arguments);
            } catch (const std::exception& error) {
                ADD_FAILURE() << name << " " << arguments << ": " << error.what();
            }
            for (const std::string& error : TakeErrors())
                if (error.find("not found view") == std::string::npos)
                    ADD_FAILURE() << name << " " << arguments << ": " << error;
        }
    }
}
