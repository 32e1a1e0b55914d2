// The first days of a new lord, played from his first login by what the screen shows: he taps where the hand points, hears stories to
// their end, and asks the bar for the next task when nothing else calls him.
#include "app/controls/messagedelegate.h"
#include "app/controls/scenestack.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/guide/guideview.h"
#include "app/models/login/loginmanager.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/format.h"
#include "base/keyvalue.h"
#include "devserver/server.h"
#include "engine/rendertexture.h"
#include "guide/guidegame.h"
#include "native/msgtag.h"
#include "rules/clock/servertime.h"
#include "rules/clock/synctimer.h"

namespace {

// $KEPT names a file in which the world is kept: the next run goes on there.
std::string KeptIn() {
    const char* file = std::getenv("KEPT");
    return file ? file : "";
}

struct FirstDays : Game {
    void SetUp() override {
        Game::SetUp();
        ForgetPlayer();
        script::SetGlobal("SERVER_PORT", server.Port());
        server.realm.timeOffset += std::stoll("0" + base::Files::ReadPath(KeptIn() + ".time").value_or(""));
    }
    void TearDown() override {
        if (server.keeper) {
            server.keeper->Save();
            base::Files::WritePath(KeptIn() + ".time", std::to_string(server.realm.Now() - static_cast<int64_t>(base::TheClock().Device())));
        }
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
        ASSERT_TRUE(Until([] { return IsMap(scenestack.rootScene) && !scenestack.IsChanging(); }));
        created = NeedPlayer()->Int("createTime");
    }
    static bool IsMap(const std::string& view) { return view == "worldmap.mapscene" || view == "city.uicity" || view == "campaignmap.mapscene"; }
    double Minutes() const { return static_cast<double>(server.realm.Now() - created) / 60; }
    std::string Top() {
        for (auto child = Scene().Children().rbegin(); child != Scene().Children().rend(); ++child)
            if ((*child)->IsVisible() && !(*child)->Name().empty() && !dynamic_cast<GuideOverlay*>(child->get())) return (*child)->Name();
        return "";
    }
    static int64_t Task() {  // of his line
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
    // Coarse frames: nobody looks.
    static void Watch(double seconds) {
        constexpr double frame = 0.05;
        for (double passed = 0; passed < seconds; passed += frame) {
            dynamic_cast<base::ManualClock&>(base::TheClock()).Advance(frame);
            engine::TheEngine().Frame(frame);
        }
    }
    // What a player reads and thinks takes time too.
    void Think(double seconds) {
        thought += seconds;
        if (thought < 20) return;
        server.realm.timeOffset += static_cast<int64_t>(std::exchange(thought, 0));
        SyncTimer.Reset();
        MsgDelegate.SendSimpleMsg(MSG_TAG::Base_TimeSync);
    }
    // What he has by now: docs/guides.md tells it too.
    void PrintCurve() {
        if (marks.empty() || Minutes() < marks.front()) return;
        const auto sum = [](const char* tag, const char* field) {
            int64_t all = 0;
            for (const RecordPtr& row : AllRecords(tag)) all += row->Int(field);
            return all;
        };
        const RecordPtr player = NeedPlayer(), hall = OneRecord("homebuilding", {{"tmplId", 101}});
        printf("| %.0f min |", marks.front());
        for (int64_t value : {player->Int("level"), hall->Int("level"), static_cast<int64_t>(AllRecords("hero").size()), sum("hero", "level"),
                              static_cast<int64_t>(AllRecords("team").size()), sum("teamsoldier", "amount"), player->Int("coin"), player->Int("wood"),
                              player->Int("stone"), player->Int("gold"), player->Int("silver")})
            printf(" %lld |", static_cast<long long>(value));
        printf("\n");
        marks.erase(marks.begin());
    }
    void Note(const std::string& what) {
        Think(2);
        PrintCurve();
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
        if (Shows("plot.uiplot")) return Note("story"), Touch("plotMask"), true;
        for (const char* overlay : {"guide.uiguidetask", "guide.uiguideopenfunc"})
            if (Shows(overlay)) {
                if (Find("imgHand").Opacity() < 255) return true;
                Note(std::string(overlay) == "guide.uiguidetask" ? top + ": " + HandAt() : "opens");
                Touch("touchArea");
                return true;
            }
        if (Shows("base.view.uinameplayer")) {
            Note("names himself");
            Touch("btSure");
            return true;
        }
        return false;
    }
    void Touch(const std::string& name) {
        engine::Node& node = Find(name);
        const engine::Vec2 place = node.ToWorld({node.GetSize().width / 2, node.GetSize().height / 2});
        engine::TheEngine().touches.Began(1, place);
        engine::TheEngine().touches.Ended(1, place);
    }
    // By its button, or a tap beside it. False on a map.
    bool LeavePopup() {
        const std::string top = Top();
        if (IsMap(top) || top == "combat.combatscene") return false;
        for (const char* close : {"btClose", "btnClose", "btBack", "btnBack", "btCancel"})
            if (Shows(close)) return Touch(close), true;
        TapAt({5, 320});
        return true;
    }
    void Play(int64_t until) {
        constexpr int most = 600;  // looks at the screen for one task
        int idle = 0, steps = 0;
        for (int64_t task = Task(); Task() != until && again < 30 && steps < most; steps = task == Task() ? steps + 1 : 0, task = Task()) {
            Watch(0.25);
            if (Act()) {
                idle = 0;
                continue;
            }
            if (++idle % 8) continue;
            Note("nothing to do in " + Top());
            if (LeavePopup()) continue;
            Think(18);  // an army marches or besieges a city
            if (Shows("taskQuick")) Touch("taskQuick");
        }
    }

    // ---- the season, a few visits a day

    // Whatever tells something is heard to its end.
    void ComeToRest() {
        for (int calm = 0, looks = 0; calm < 6 && looks < 200; ++looks) {
            Watch(0.25);
            calm = Act() || (calm == 5 && LeavePopup()) ? 0 : calm + 1;
        }
    }
    // False: it isn't there, or takes no taps now.
    bool Press(const script::Value& at) {
        GuidePlace place = FindGuidePlace(*Scene().Children().back(), at);
        if (place.show && (!place.node || !IsOnScreen(*place.node))) {
            place.show();
            Watch(1);
            place = FindGuidePlace(*Scene().Children().back(), at);
        }
        if (!place.node || !IsOnScreen(*place.node)) return false;
        TapAt(place.node->ToWorld({place.node->GetSize().width / 2, place.node->GetSize().height / 2}));
        Watch(0.5);
        return true;
    }
    static script::Value Kind(const char* kind) { return script::Evaluate("{'" + std::string(kind) + "', 0}", "place"); }
    void Season() {
        ComeToRest();
        for (int i = 0; i < 10 && Shows("taskGoWord") && Text("taskGoWord") == "领取"; ++i) Press("taskQuick"), ComeToRest();
        printf("%6.2f  top %s quick %s\n", Minutes(), Top().c_str(), Shows("taskName") ? Text("taskName").c_str() : "-");
    }

    dev::Server server{0, KeptIn()};
    int64_t created = 0;
    double thought = 0;
    std::vector<double> marks{5, 10, 15, 20, 30, 60, 120};
    std::string last;
    int again = 0;
};

}  // namespace

TEST_F(FirstDays, LeadThroughTheLessons) {
    constexpr int64_t furthest = 50212;  // $UNTIL: somewhere else
    const char* until = std::getenv("UNTIL");
    LogIn();
    Play(until ? std::atoll(until) : furthest);
    EXPECT_EQ(Task(), until ? std::atoll(until) : furthest) << last;
    if (std::getenv("SEASON")) Season();
}
