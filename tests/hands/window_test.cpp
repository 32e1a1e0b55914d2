// The main screens, with input that arrives as window events.
#include <sstream>

#include "app/controls/popup.h"
#include "app/controls/scenestack.h"
#include "app/controls/touchlock.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/layout.h"
#include "engine/program.h"
#include "engine/widget.h"
#include "hands/phone.h"
#include "support/onlinegame.h"

using namespace engine;

namespace {

const char* const mainScreens[] = {"city.uicity",           "worldmap.mapscene",
                                   "campaignmap.mapscene",  "hero.uiherolist",
                                   "soldier.uisoldierlist", "team.uiteam",
                                   "tavern.uitavern",       "bag.uiequipshop",
                                   "academy.academyscene",  "alliance.uialliancelist"};

[[maybe_unused]] const auto* const opened = testing::AddGlobalTestEnvironment(new Phone::Opened);

struct WindowInput : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        Resize(designSize);
    }
    void Enter(const std::string& screen) {
        AppStatic->enterScene(screen);
        ASSERT_TRUE(RunUntil([&] { return Shows(screen) && !scenestack.IsChanging() && !IsTouchLocked(); }))
            << screen;
        Step(2);  // waits until opening animations have ended
    }

    static void Resize(Size pixels) { Phone::Resize(pixels); }
    struct Pixel {
        int x, y;
    };
    static Pixel At(Vec2 place) {
        Size pixels = TheEngine().ScreenPixels(), visible = TheEngine().VisibleSize();
        return {static_cast<int>(std::lround(place.x * pixels.width / visible.width)),
                static_cast<int>(std::lround(pixels.height - place.y * pixels.height / visible.height))};
    }
    static void Wheel(Vec2 place, int notches) {
        SDL_Event event{};
        event.type = SDL_MOUSEWHEEL;
        event.wheel.y = notches;
        event.wheel.preciseY = static_cast<float>(notches);
        event.wheel.mouseX = At(place).x;
        event.wheel.mouseY = At(place).y;
        Phone::Send(event);
    }
    static void Mouse(Uint32 type, Vec2 place) {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_MOUSEMOTION) {
            event.motion.x = At(place).x;
            event.motion.y = At(place).y;
        } else {
            event.button.button = SDL_BUTTON_LEFT;
            event.button.x = At(place).x;
            event.button.y = At(place).y;
        }
        Phone::Send(event);
    }
    static void DragMouse(Vec2 from, Vec2 to) {
        Mouse(SDL_MOUSEBUTTONDOWN, from);
        for (int i = 1; i <= 10; ++i) {
            Mouse(SDL_MOUSEMOTION, from + (to - from) * (static_cast<float>(i) / 10));
            Step();
        }
        Mouse(SDL_MOUSEBUTTONUP, to);
        Step(0.3);
    }

    // Returns the scene and the number of open popups, which accidental input must not change.
    std::string Where() { return Scene().Name() + " " + std::to_string(ShownSecondaryViews().size()); }

    // Collects the visible widgets that take taps.
    static void FindWidgets(const Node& node, std::vector<std::shared_ptr<Widget>>& found) {
        for (const NodePtr& child : node.Children()) {
            if (!child->IsVisible()) continue;
            if (auto widget = std::dynamic_pointer_cast<Widget>(child); widget && Place(*widget))
                found.push_back(widget);
            FindWidgets(*child, found);
        }
    }
    static std::optional<Vec2> Place(const Widget& widget) {
        Size screen = TheEngine().VisibleSize();
        Vec2 middle = widget.ToWorld({widget.GetSize().width / 2, widget.GetSize().height / 2});
        bool isSeen = widget.IsRunning() && widget.IsShown() &&
                      Rect{0, 0, screen.width, screen.height}.Contains(middle);
        return isSeen && widget.IsTouchEnabled() && widget.IsTouchable(middle) ? std::optional(middle)
                                                                               : std::nullopt;
    }
};

// Describes how a widget looks, without its animated parts.
std::string Look(const Node& node) {
    std::ostringstream text;
    Color tint = node.Tint();
    const Program* program = node.GetProgram() ? node.GetProgram() : &Program::Default();
    text << node.StoredName() << ' ' << program << ' ' << int{tint.r} << ' ' << int{tint.g} << ' '
         << int{tint.b} << '\n';
    std::string look = text.str();
    for (const NodePtr& child : node.Children())
        if (!child->IsRunningAction()) look += Look(*child);
    return look;
}

// Collects the boxes of the groups in all full-screen layouts.
void Groups(const Node& node, std::map<std::string, Rect>& groups) {
    auto* view = dynamic_cast<const ViewBase*>(&node);
    if (view && view->GetClass().autoLayout && view->getResourceNode() && view->IsShown())
        for (const NodePtr& group : view->getResourceNode()->Children())
            if (!group->StoredName().empty()) {
                Size size = group->GetSize();
                groups[view->getName() + " " + group->StoredName()] =
                    group->ToWorldTransform() * Rect{0, 0, size.width, size.height};
            }
    for (const NodePtr& child : node.Children()) Groups(*child, groups);
}

}  // namespace

TEST_F(WindowInput, TheMouseWheelPressesNothing) {
    for (const char* screen : mainScreens) {
        Enter(screen);
        std::string before = Where();
        Size visible = TheEngine().VisibleSize();
        for (float x = 40; x < visible.width; x += 120)
            for (float y = 40; y < visible.height; y += 80) {
                Wheel({x, y}, (static_cast<int>(x + y) / 40) % 2 ? 1 : -1);
                ASSERT_EQ(Where(), before)
                    << screen << " has changed, the wheel turned at " << x << ", " << y;
            }
        Step(1);
        EXPECT_EQ(Where(), before) << screen;
    }
}

TEST_F(WindowInput, ADragFromAnywhereOpensNothing) {
    for (const char* screen :
         {"city.uicity", "worldmap.mapscene", "campaignmap.mapscene", "soldier.uisoldierlist"}) {
        Enter(screen);
        std::string before = Where();
        std::vector<std::shared_ptr<Widget>> widgets;
        FindWidgets(Scene(), widgets);
        EXPECT_FALSE(widgets.empty()) << screen;
        for (const auto& widget : widgets) {
            auto place = Place(*widget);
            if (!place) continue;  // a list has moved it out of sight
            std::string look = Look(*widget);
            DragMouse(*place, *place + Vec2{place->x < 500 ? 300.f : -300.f, 0});
            ASSERT_EQ(Where(), before) << screen << ": " << widget->StoredName();
            EXPECT_EQ(Look(*widget), look) << screen << ": " << widget->StoredName();
        }
    }
}

TEST_F(WindowInput, ScreensAdaptToAResizedWindow) {
    const Size wide{1600, 640};
    for (const char* screen : mainScreens) {
        AppStatic->ClearConstView();
        Resize(designSize);
        Enter(screen);
        Resize(wide);
        std::map<std::string, Rect> resized, fresh;
        Groups(Scene(), resized);
        AppStatic->ClearConstView();
        Enter("MainScene");
        Enter(screen);
        Groups(Scene(), fresh);
        EXPECT_FALSE(fresh.empty()) << screen;
        for (const auto& [name, box] : fresh) {
            ASSERT_TRUE(resized.contains(name)) << name;
            EXPECT_NEAR(resized[name].x, box.x, 3) << name;
            EXPECT_NEAR(resized[name].Right(), box.Right(), 3) << name;
        }
    }
    Resize(designSize);
}

TEST_F(WindowInput, EditedLayoutsAreReloadedWhenTheWindowGetsTheFocus) {
    const std::string folder = base::TheFiles().WritablePath() + "edited";
    const auto save = [&folder](const char* text) {
        base::Files::WritePath(folder + "/ui/edited.xml", text);
    };
    const auto width = [] { return LoadLayout("ui/edited.csb")->GetSize().width; };
    save("<Node w=\"10\"/>");
    base::TheFiles().AddSearchPath(folder);
    EXPECT_EQ(width(), 10);
    save("<Node w=\"20\"/>");
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_FOCUS_GAINED;
    Phone::Send(event);
    EXPECT_EQ(width(), 20);
}
