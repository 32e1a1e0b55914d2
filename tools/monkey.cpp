// monkey [TAPS] [SEED] [SCENE]: taps whatever takes touches, as a small child would, now and then four times a second at one place,
// while the connection drops, requests are refused or never answered, the device hangs and its clock jumps, and while places are found,
// armies arrive and barriers fall. Tells which taps led to errors, paid for something that had just come beneath the finger, or locked
// the screen, and ends with 1 when there were any, or when there was no way back into the game. With a scene ("campaignmap.mapscene")
// it goes back there now and then. MANNERS=later lets records come behind their replies.
#include <random>
#include <set>
#include <thread>

#include "app/controls/app.h"
#include "app/controls/feedback.h"
#include "app/controls/popup.h"
#include "app/controls/reports.h"
#include "app/controls/scenestack.h"
#include "app/models/login/loginmanager.h"
#include "app/models/mapnews.h"
#include "app/views/base/modelscreens.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/log.h"
#include "devserver/server.h"
#include "engine/background.h"
#include "engine/engine.h"
#include "engine/layoutcheck.h"
#include "engine/scene.h"
#include "engine/widget.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/settings.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/world/mapmanager.h"
#include "script/script.h"

using namespace engine;

namespace {

base::ManualClock steppedClock(1700000000);

void Run(int frames) {
    for (int i = 0; i < frames; ++i) {
        TheEngine().Step(0);  // one frame
        std::this_thread::sleep_for(std::chrono::microseconds(300));
    }
}

void Collect(Node& node, std::vector<Widget*>& found, std::set<std::string>& views) {
    if (!node.IsVisible()) return;
    if (auto* view = dynamic_cast<ViewBase*>(&node)) views.insert(view->getName());
    if (auto* widget = dynamic_cast<Widget*>(&node); widget && widget->IsTouchEnabled()) found.push_back(widget);
    for (const NodePtr& child : node.Children()) Collect(*child, found, views);
}

std::string PathTo(const Node& node) {
    std::string path = node.Name();
    for (const Node* parent = node.Parent(); parent; parent = parent->Parent())
        if (!parent->Name().empty()) path = parent->Name() + "/" + path;
    return path;
}

bool IsInGame(dev::Server& server) {
    return server.FirstLord() && !scenestack.rootScene.empty() && scenestack.rootScene != "MainScene" && scenestack.rootScene != "uireconnect";
}

void Tap(const Widget& widget) {
    Vec2 place = widget.ToWorld({widget.GetSize().width / 2, widget.GetSize().height / 2});
    TheEngine().touches.Began(1, place);
    TheEngine().touches.Ended(1, place);
}

NodePtr TopAt(Vec2 place) {
    std::vector<Widget*> widgets;
    std::set<std::string> views;
    if (Node* scene = TheEngine().RunningScene()) Collect(*scene, widgets, views);
    const auto top = std::find_if(widgets.rbegin(), widgets.rend(), [place](const Widget* widget) { return widget->IsTouchable(place); });
    return top == widgets.rend() ? nullptr : (*top)->Self();
}

// What a tap may cost, as the server has it: the client may hear of it later.
std::vector<int64_t> Holdings(dev::Lord& lord) {
    std::vector<int64_t> held;
    for (int currency = CURRENCY_TYPE::RMB; currency <= CURRENCY_TYPE::Silver; ++currency)
        held.push_back(lord.Must("player").Int(CURRENCY_NAME(currency)));
    for (const char* things : {"hero", "equip"}) held.push_back(std::ssize(lord.All(things)));
    int64_t items = 0;
    for (const dev::Row* item : lord.All("item")) items += item->Int("stack");
    held.push_back(items);
    return held;
}

// Four times a second. What he hasn't seen costs him nothing.
void TapOn(Vec2 place, dev::Server& server) {
    constexpr int beat = 15;  // frames
    NodePtr former = TopAt(place);
    for (int i = 0; i < 8 && server.FirstLord(); ++i) {
        const NodePtr target = TopAt(place);
        const std::vector<int64_t> before = Holdings(*server.FirstLord());
        const bool isHeard = TheEngine().touches.IsEnabled();  // else an earlier tap is being answered
        TheEngine().touches.Began(1, place);
        TheEngine().touches.Ended(1, place);
        Run(beat);
        if (!server.FirstLord()) return;
        const bool hasPaid = !std::ranges::equal(before, Holdings(*server.FirstLord()), std::ranges::less_equal());
        if (hasPaid && isHeard && target && target != former) base::ReportError("paid for what he hadn't seen: " + PathTo(*target), base::Harm::Some);
        former = target;
    }
}

// What happens in the world while he taps.
void BringNews(dev::Lord& lord, size_t which) {
    if (scenestack.rootScene == "campaignmap.mapscene" && War().Map()) {
        const auto map = War().Map();
        if (map->barriers.empty()) return;
        const int64_t road = std::next(map->barriers.begin(), static_cast<std::ptrdiff_t>(which % map->barriers.size()))->first;
        if (!lord.One("warpathbreak", {{"pathKey", road}})) lord.Add("warpathbreak", {{"pathKey", road}, {"newOpen", 1}});
    } else if (Maps().IsOnLand()) {
        const auto map = Maps().GetMapConfig(Maps().GetMapID());
        auto place = std::next(map->build.begin(), static_cast<std::ptrdiff_t>(which % map->build.size()));
        if (!lord.One("building", {{"tmplId", place->second.id}})) lord.Add("building", {{"tmplId", place->second.id}, {"status", 0}});
        if (which % 3 == 0) MapNews().PushBlinkPosition(place->second.position);
    }
    lord.Sync();
}

// The server answers again. The client finds the way back alone, or with a tap on what it offers.
void ComeBack(dev::Server& server) {
    for (const auto& [tag, times] : server.requests) server.Delay(tag, 0);
    for (int i = 0; i < 200 && (!IsInGame(server) || scenestack.IsChanging()); ++i) {
        std::vector<Widget*> widgets;
        std::set<std::string> views;
        if (Node* scene = TheEngine().RunningScene()) Collect(*scene, widgets, views);
        auto leads = [](const Widget* widget) {  // a feast may lie over an alert
            return widget->IsNamed("btAlertSure") || widget->IsNamed("btLogin") || widget->IsNamed("btClose");
        };
        if (auto way = std::find_if(widgets.rbegin(), widgets.rend(), leads); way != widgets.rend()) Tap(**way);
        Run(30);
    }
}

// What a day brings beside the taps. The request is one that was sent before.
std::string Trouble(dev::Server& server, int request, size_t kind) {
    switch (kind) {
        case 0: return server.DropConnections(), "a lost connection";
        case 1: return server.RefuseNext(request, "不行"), base::Format("a refusal of %d", request);
        case 2: return server.Delay(request, 40), base::Format("silence about %d", request);
        case 3: return TheEngine().Frame(3), "a device that hung";
        case 4: return server.CutLines(), "a cut line";
        default: return steppedClock.SetDevice(steppedClock.Device() + (kind % 2 ? 86400 : -86400)), "a clock that jumped";
    }
}

}  // namespace

int main(int count, char** arguments) {
    int taps = count > 1 ? std::atoi(arguments[1]) : 1000;
    std::minstd_rand random(count > 2 ? static_cast<unsigned>(std::atoi(arguments[2])) : 1);
    auto any = [&](size_t size) { return random() % size; };
    std::string folder = "/tmp/monkey" + std::to_string(getpid()), last;
    std::map<std::string, int> errors;
    std::set<std::string> views;
    base::TheFiles().SetWritablePath(folder);
    base::SetClock(&steppedClock);
    JobsAtOnce(true);
    int lockedOut = 0;
    {
        dev::Server server;
        LoadSettings();
        MyApp::Start();
        InstallModelScreens();
        base::SetPrintFunc([](const std::string&) {});
        base::SetErrorHook([&](const std::string& text, base::Harm) {
            if (errors[text.substr(0, text.find('\n'))]++ == 0) std::printf("after %s\n    %s\n", last.c_str(), text.c_str());
        });
        TheEngine().SetScreen(designSize);
        script::SetGlobal("SERVER_PORT", server.Port());
        script::SetGlobal("DEV_DEFAULT_ACCOUNT", "lord");
        AppStatic->run();
        constexpr int stay = 60;
        int locked = 0;  // taps
        for (int i = 0; i < taps; ++i) {
            if (!IsInGame(server)) ComeBack(server);
            if (!IsInGame(server)) {
                ++lockedOut;
                std::vector<Widget*> widgets;
                std::set<std::string> shown;
                if (Node* scene = TheEngine().RunningScene()) Collect(*scene, widgets, shown);
                std::printf("no way back into the game after %s: connection %d, on", last.c_str(),
                            static_cast<int>(GetManager<LoginManager>().connectStatus));
                for (const std::string& view : shown) std::printf(" %s", view.c_str());
                std::printf("%s\n", scenestack.IsChanging() ? " (changing)" : "");
            }
            constexpr int peace = 25;  // taps between two troubles
            if (i % peace == peace - 1 && !server.requests.empty()) {
                for (const auto& [tag, times] : server.requests) server.Delay(tag, 0);
                last = Trouble(server, std::next(server.requests.begin(), static_cast<std::ptrdiff_t>(any(server.requests.size())))->first, any(7));
            }
            if (count > 3 && i % stay == 0) {
                last = "entering";
                AppStatic->enterScene(arguments[3]);
                Run(200);
            }
            constexpr int news = 40, longestLock = 250;  // taps; answers take 40 s at most
            if (i % news == 0 && IsInGame(server)) BringNews(*server.FirstLord(), any(1000));
            locked = TheEngine().touches.IsEnabled() ? 0 : locked + 1;
            if (locked == longestLock) base::ReportError("the screen takes no touches any more", base::Harm::Some);
            Node* scene = TheEngine().RunningScene();
            std::vector<Widget*> widgets;
            if (scene) Collect(*scene, widgets, views);
            if (scene)
                for (const std::string& fault : TextFaults(*scene)) base::ReportError(fault, base::Harm::Some);
            if (!widgets.empty()) {
                Widget& widget = *widgets[any(widgets.size())];
                last = PathTo(widget);
                Vec2 place = widget.ToWorld({widget.GetSize().width / 2, widget.GetSize().height / 2});
                if (any(20) == 0) TapOn(place, server);
                TheEngine().touches.Began(1, place);
                if (any(8) == 0) {
                    Vec2 to{static_cast<float>(any(1136)), static_cast<float>(any(640))};
                    for (int step = 1; step <= 5; ++step) TheEngine().touches.Moved(1, place + (to - place) * (0.2f * static_cast<float>(step)));
                    place = to;
                }
                TheEngine().touches.Ended(1, place);
            }
            Run(12);
        }
    }
    std::printf("%d taps on %zu views, %zu different errors, locked out %d times\n", taps, views.size(), errors.size(), lockedOut);
    base::Files::RemovePath(folder);
    std::fflush(stdout);
    std::_Exit(errors.empty() && !lockedOut ? 0 : 1);
}
