// Gestures that aren't taps: several fingers at once, flings that are stopped, and drags that leave the
// screen.
#include "app/controls/feedback.h"
#include "app/controls/popup.h"
#include "app/views/worldmap/playernode.h"
#include "engine/scrollview.h"
#include "hands/phone.h"
#include "worldmap/traveller.h"

using namespace engine;

namespace {

struct Gestures : Traveller {
    void SetUp() override {
        Traveller::SetUp();
        Phone::Resize({2400, 1080});
    }
    void EnterLands() {
        AppStatic->enterScene("worldmap.mapscene");
        ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
        Step(4);
    }
    static void Fling(Vec2 from, Vec2 way, int finger = 1) {
        Phone::Finger(SDL_FINGERDOWN, finger, from);
        for (int i = 1; i <= 8; ++i) {
            Phone::Finger(SDL_FINGERMOTION, finger, from + way * (static_cast<float>(i) / 8));
            TheEngine().Step(1 / 60.0);
        }
        Phone::Finger(SDL_FINGERUP, finger, from + way);
        TheEngine().Step(0.1);
    }
};

}  // namespace

TEST_F(Gestures, AFingerOnAGlidingListOnlyStopsIt) {
    auto list = New<ScrollView>();
    list->SetSize({400, 400});
    list->SetPosition(600, 300);
    std::string tapped;
    for (int i = 0; i < 60; ++i) {
        auto button = New<Widget>();
        button->SetSize({400, 100});
        button->SetPosition(200, 50 + 100 * static_cast<float>(i));
        button->OnClick([&tapped, i] { tapped += std::to_string(i) + " "; });
        list->Content().AddChild(button);
    }
    Scene().AddChild(list);
    list->ScrollToTop();
    Fling({600, 200}, {0, 200});
    const float before = list->Offset().y;
    TheEngine().Step(0.1);
    ASSERT_GT(list->Offset().y, before + 20) << "the list keeps gliding";
    Phone::Tap({600, 300});
    const float stopped = list->Offset().y;
    Step(0.5);
    EXPECT_EQ(list->Offset().y, stopped);
    EXPECT_EQ(tapped, "");
    Phone::Tap({600, 300});
    EXPECT_NE(tapped, "");
}

TEST_F(Gestures, AFingerOnAGlidingMapOnlyStopsIt) {
    EnterLands();
    const auto place = [&] { return Map().Camera().Current().pos; };
    const GroundLayer& ground = *Map().m_groundLayer;
    const auto besideHim = [&] { return ground.ToWorld(ground.sprPlayer->Position() + Vec2{60, 0}); };
    Fling({900, 350}, {-200, 0});
    const Vec2 thrown = place();
    TheEngine().Step(0.1);
    ASSERT_GT(place().x, thrown.x + 20) << "the map keeps gliding";
    const Vec2 home = ground.sprPlayer->Position();
    Phone::Tap(besideHim());
    const Vec2 stopped = place();
    Step(1);
    EXPECT_LT(place().Distance(stopped), 2);
    EXPECT_EQ(ground.sprPlayer->Position(), home) << "the tap that stops the map doesn't move the player";
    Phone::Tap(besideHim());
    Step(1);
    EXPECT_NE(ground.sprPlayer->Position(), home);
}

TEST_F(Gestures, ANewWindowCancelsTheTouchesBeneathIt) {
    EnterLands();
    const auto now = [&] { return Map().Camera().Current(); };
    const Vec2 middle{700, 350}, button = Find("btMail").ToWorld({20, 20});
    Phone::Finger(SDL_FINGERDOWN, 1, middle - Vec2{100, 0});
    Phone::Finger(SDL_FINGERDOWN, 2, middle + Vec2{100, 0});
    Phone::Finger(SDL_FINGERDOWN, 3, button);
    const ViewPtr question = Confirm({"真的要离开吗？"});
    Step(1);
    const CameraViewPort before = now();
    Phone::Finger(SDL_FINGERMOTION, 1, middle - Vec2{300, 0});
    Phone::Finger(SDL_FINGERMOTION, 2, middle + Vec2{300, 0});
    Step(0.5);
    EXPECT_TRUE(now().Equals(before));
    Phone::Finger(SDL_FINGERUP, 3, button);
    Phone::Finger(SDL_FINGERUP, 1, middle);
    Phone::Finger(SDL_FINGERUP, 2, middle);
    Step(0.5);
    EXPECT_EQ(ShownSecondaryViews(), std::vector{question.get()})
        << "fingers that were down when a window opened press nothing";
    Tap("btCancel");
    Step(0.5);
    const Vec2 beyondTheEdge{-80, 350};
    Phone::Drag(middle, beyondTheEdge);
    Phone::Finger(SDL_FINGERUP, 1, beyondTheEdge);
    Step(2);
    EXPECT_GT(now().pos.x, before.pos.x + 100) << "the map follows the finger again";
    EXPECT_EQ(Map().Camera().FingerCount(), 0);
    EXPECT_FALSE(Map().m_groundLayer->sprPlayer->IsWalking());
}
