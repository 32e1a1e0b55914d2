#include "support/game.h"

#include <unistd.h>

#include <filesystem>
#include <ranges>
#include <set>
#include <thread>

#include "app/controls/hastytap.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/scenestack.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/login/savedlogin.h"
#include "app/views/base/modelscreens.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/background.h"
#include "engine/device.h"
#include "engine/http.h"
#include "engine/layoutcheck.h"
#include "engine/picture.h"
#include "engine/rendertexture.h"
#include "engine/widget.h"
#include "rules/clock/synctimer.h"
#include "rules/records/changes.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tables/settings.h"

using engine::Node;
using engine::NodePtr;
using engine::TheEngine;

Game::Game() {
    static struct : base::ManualClock {
        double ProcessorTime() override { return processor += 0.0001; }  // each reading advances it by 0.1 ms
        double processor = 0;
    } clock;
    base::SetClock(&clock);
    engine::RunJobsImmediately(true);
    // The tests need no pixels unless they take screenshots.
    engine::ThePictures().readsWhenDrawn = !std::getenv("SHOTS");
    static bool started = false;
    if (!std::exchange(started, true)) {
        std::string folder =
            std::filesystem::temp_directory_path() / ("game_test_" + std::to_string(getpid()));
        std::filesystem::remove_all(folder);  // may be left over from an earlier run with the same process id
        base::TheFiles().SetWritablePath(folder);
        const char* pictured = std::getenv("SHOT_LANGUAGE");
        engine::TheDevice().languageCode = pictured ? pictured : "zh-Hans";
        LoadSettings();
        MyApp::Start();
        InstallModelScreens();
    }
}

namespace {
// SCREEN=2400x1080 runs the tests with that screen size.
engine::Size PlayedScreen() {
    engine::Size size = engine::designSize;
    if (const char* wished = std::getenv("SCREEN")) std::sscanf(wished, "%fx%f", &size.width, &size.height);
    return size;
}
}  // namespace

void Game::SetUp() {
    base::SetErrorHook([this](const std::string& text, base::Harm) { errors_.push_back(text); });
    RunUntil([] { return engine::CountBackgroundJobs() == 0; }, 60);
    SyncTimer.Reset();  // tests step time faster than a server's clock runs
    GetManager<PlayerDataMgr>().logFields = false;  // long games would log millions of lines
    GetManager<PlayerDataMgr>().lastPlayerID = -1;  // each login counts as that of a new player
    TheEngine().SetScreenSize(PlayedScreen());
    TheEngine().PopToRootScene();
    TheEngine().RunScene(engine::New<engine::Scene>("test"));
    scenestack.rootScene.clear();  // an earlier test may have ended on the war map
    scenestack.upScene.clear();
}

namespace {
// Returns whether the node contains a view of the editor or of the console. These show names of code on
// purpose.
bool IsForDevelopers(const Node& node) {
    auto* view = dynamic_cast<const ViewBase*>(&node);
    return (view && (view->getName().starts_with("editor.") || view->getName().starts_with("debug."))) ||
           std::ranges::any_of(node.Children(),
                               [](const engine::NodePtr& child) { return IsForDevelopers(*child); });
}

void ReadScreen() {
    static std::set<std::string> told;  // reports each fault once per process
    if (::IsEditor() || IsForDevelopers(*TheEngine().RunningScene())) return;
    for (const std::string& fault : engine::TextFaults(*TheEngine().RunningScene()))
        if (told.insert(fault).second) ADD_FAILURE() << fault;
}
}  // namespace

void Game::TearDown() {
    ReadScreen();
    TheEngine().RunScene(engine::New<engine::Scene>("after"));
    Step(0.2);
    base::SetErrorHook(nullptr);
    FailOnErrors();
}

void Game::FailOnErrors() {
    for (const std::string& error : TakeErrors())
        if (!IsExpected(error)) ADD_FAILURE() << error;
}

std::vector<std::string> Game::TakeErrors() {
    static size_t known = 0;
    for (; known < base::ReportedFlaws().size(); ++known) errors_.push_back(base::ReportedFlaws()[known]);
    return std::exchange(errors_, {});
}

ViewPtr Game::OpenWith(const std::string& viewName, ViewArgs args) {
    ViewPtr view = AppStatic->MakeView(viewName, std::move(args));
    if (!view->Parent()) {
        engine::Size screen = TheEngine().VisibleSize();
        if (!view->GetClass().autoLayout) view->SetPosition(screen.width / 2, screen.height / 2);
        Scene().AddChild(view);
    }
    Step(0.3);
    return view;
}

namespace {
NodePtr FindOnScreen(const Node& scene, const std::string& name) {
    for (const NodePtr& view : scene.Children() | std::views::reverse)
        if (NodePtr found = FindVisibleNode(*view, name)) return found;
    return nullptr;
}
}  // namespace

bool Game::Shows(const std::string& name) { return FindOnScreen(Scene(), name) != nullptr; }

Node& Game::Find(const std::string& name) {
    if (const NodePtr node = FindOnScreen(Scene(), name)) return *node;
    throw std::runtime_error("the screen shows no " + name);
}

namespace {
// Waits for pending replies, because touches are ignored until then.
void AwaitAnswers() {
    auto answered = [] { return MsgDelegate.GetWaitingDesc().empty(); };
    if (answered()) return;
    for (int frame = 0; frame < 600 && !answered(); ++frame) TheEngine().Step(0);
    TheEngine().Step(0.1);
}
}  // namespace

static void Press(const std::function<engine::Vec2()>& place) {
    constexpr int longest = 60;  // frames
    ReadScreen();
    for (int frame = 0; frame < longest && !TheEngine().touches.IsEnabled(); ++frame)
        TheEngine().Step(0);  // waits for camera flights and scene transitions
    ForgetTaps();
    const engine::Vec2 there = place();
    TheEngine().touches.Began(1, there);
    TheEngine().touches.Ended(1, there);
    TheEngine().Step(0.25);
}

void Game::TapAt(engine::Vec2 place) {
    Press([place] { return place; });
}

void Game::Tap(const std::string& name) {
    AwaitAnswers();
    Tap(Find(name));
}

void Game::Tap(const Node& node) {
    Press([&node,
           life = node.LifeToken()] {  // the place is read late, because an opening panel moves its buttons
        return life.expired() ? engine::Vec2()
                              : node.ToWorld({node.GetSize().width / 2, node.GetSize().height / 2});
    });
}

void Game::Drag(engine::Vec2 from, engine::Vec2 to) {
    AwaitAnswers();
    TheEngine().touches.Began(1, from);
    for (int i = 1; i <= 10; ++i) {
        TheEngine().touches.Moved(1, from + (to - from) * (static_cast<float>(i) / 10));
        Step();
    }
    TheEngine().touches.Ended(1, to);
}

std::string Game::Text(const std::string& name) {
    return dynamic_cast<engine::Widget&>(Find(name)).ScriptText();
}

void Game::ForgetPlayer() {
    GetManager<PlayerDataMgr>().m_nPlayerID = 0;
    // The next login counts as that of a new player, so that the managers are reset.
    GetManager<PlayerDataMgr>().lastPlayerID = -1;
    DispatchPlayerDataChangeImmediately("playerReset");
}

void Game::RememberAccount(const std::string& account) {
    SetLoginParams({{"account", base::KeyValue{account, false}}, {"ip", {}}, {"port", {}}});
}

bool Game::RunUntil(const std::function<bool()>& holds, double seconds) {
    int patience = 5000;  // milliseconds to wait for web servers on a busy machine
    for (int frame = 0; frame < seconds * 60 && !holds(); ++frame) {
        for (size_t asked = engine::CountPendingHttpRequests();
             asked > 0 && engine::CountPendingHttpRequests() == asked && patience > 0; --patience) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            base::RunPostedWork();
        }
        Step();
    }
    return holds();
}

void Game::TakeScreenshot(const std::string& name, engine::Size pixels) {
    const char* folder = std::getenv("SHOTS");
    if (!folder) return;
    if (pixels == engine::designSize) pixels = TheEngine().ScreenPixels();
    std::filesystem::create_directories(folder);
    for (int i = 0; i < 20; ++i)
        // Delivers pictures that were loaded in the background. The clock stands still, as in runs without
        // screenshots.
        base::RunPostedWork();
    engine::SaveScreenshot(std::string(folder) + "/" + name + ".png", pixels);
    for (const std::string& fault : engine::LayoutFaults(*TheEngine().RunningScene()))
        printInfo("layout fault in screenshot %s: %s", name, fault);
}
