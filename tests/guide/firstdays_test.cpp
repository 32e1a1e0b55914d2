// The first days of a new lord, played from his first login by what the screen shows: he taps where the hand points, hears stories to
// their end, and asks the bar for the next task when nothing else calls him.
#include "app/controls/component/scenestack.h"
#include "app/models/guide/guideview.h"
#include "app/models/login/loginmanager.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/format.h"
#include "base/keyvalue.h"
#include "devserver/server.h"
#include "engine/rendertexture.h"
#include "guide/guidegame.h"

namespace {

struct FirstDays : Game {
    void SetUp() override {
        Game::SetUp();
        ForgetPlayer();
        script::SetGlobal("SERVER_PORT", server.Port());
    }
    void TearDown() override {
        GetManager<LoginManager>().DoDisConnect();
        Until([&] { return !server.FirstLord(); }, 1);
        Game::TearDown();
    }
    void LogIn() {
        base::WriteKeyValues(base::TheFiles().WritablePath() + "savedLogin.xml", {{"account", {"anna", false}}});
        scenestack.rootScene.clear();
        AppStatic->enterScene("MainScene");
        Step(0.1);
        Tap("btLogin");
        ASSERT_TRUE(Until([] { return scenestack.rootScene == "worldmap.mapscene" && !scenestack.IsChanging(); }));
        began = base::TheClock().Monotonic();
    }
    double Minutes() const { return (base::TheClock().Monotonic() - began) / 60; }
    std::string Top() {
        for (auto child = Scene().Children().rbegin(); child != Scene().Children().rend(); ++child)
            if ((*child)->IsVisible() && !(*child)->Name().empty() && !dynamic_cast<GuideOverlay*>(child->get())) return (*child)->Name();
        return "";
    }
    int64_t Task() {  // of his line
        const RecordPtr task = OneRecord("task");
        return task ? task->Int("tmplId") : 0;
    }
    std::string HandAt() {
        for (const engine::NodePtr& child : Scene().Children())
            if (auto* overlay = dynamic_cast<GuideOverlay*>(child.get())) {
                const script::Value at = overlay->tmpl()["at"];
                return at.AsTable() ? at.AsTable().Text(1) + " " + at.AsTable().Text(2) : at.Text();
            }
        return "";
    }
    void Note(const std::string& what) {
        if (what == last) {
            ++again;
            return;
        }
        printf("%6.2f  %lld  %s%s\n", Minutes(), static_cast<long long>(Task()), what.c_str(), again ? (" after " + std::to_string(again) + " repeats").c_str() : "");
        if (const char* folder = std::getenv("SHOTS")) {
            static int number = 0;
            engine::SaveShot(std::string(folder) + base::Format("/%03d.png", ++number), {1136, 640});
        }
        last = what;
        again = 0;
    }

    // One look at the screen and what follows from it. False: nothing calls him.
    bool Act() {
        const std::string top = Top();
        if (Shows("plot.uiplot")) return Note("story"), Tap("plotMask"), true;
        for (const char* overlay : {"guide.uiguidetask", "guide.uiguideopenfunc"})
            if (Shows(overlay)) {
                if (Find("imgHand").Opacity() < 255) return true;
                Note(std::string(overlay) == "guide.uiguidetask" ? top + ": " + HandAt() : "opens");
                Tap("touchArea");
                return true;
            }
        if (Shows("base.view.uinameplayer")) {
            Note("names himself");
            Tap("btSure");
            return true;
        }
        return false;
    }
    // By its button, or a tap beside it. False on a map.
    bool LeavePopup() {
        const std::string top = Top();
        if (top == "city.uicity" || top == "worldmap.mapscene" || top == "campaignmap.mapscene" || top == "combat.combatscene") return false;
        for (const char* close : {"btClose", "btnClose", "btBack", "btnBack"})
            if (Shows(close)) return Tap(close), true;
        TapAt({5, 320});
        return true;
    }
    void Play(double minutes) {
        int idle = 0;
        const double end = Minutes() + minutes;
        while (Minutes() < end && again < 20) {
            Step(0.25);
            if (Act()) {
                idle = 0;
                continue;
            }
            if (++idle % 24) continue;
            Note("nothing to do in " + Top());
            if (idle > 200) return;
            if (!LeavePopup() && Shows("taskQuick")) Tap("taskQuick");
        }
    }

    dev::Server server;
    double began = 0;
    std::string last;
    int again = 0;
};

}  // namespace

TEST_F(FirstDays, LeadIntoTheWar) {
    LogIn();
    Play(5);
    ASSERT_TRUE(OneRecord("chapter"));
    EXPECT_GE(OneRecord("chapter")->Int("tmplId"), 3) << "he came to " << Task();
    EXPECT_TRUE(OneRecord("task", {{"tmplId", 50101}})) << "he came to " << Task();  // the furthest so far
}
