// Taps on anything that takes touches, like a small child. Now and then it taps repeatedly at one place in
// any rhythm, with one finger or two. Meanwhile the connection drops, requests are refused or never answered,
// the device hangs and its clock jumps, places are discovered, armies arrive and barriers fall. From time to
// time it tries to return to a map: each screen must have a way out, and the map must take taps. Reports taps
// that led to errors, that paid for something the player couldn't have seen, that were lost without a sign,
// or that locked the screen.
#include <random>
#include <set>
#include <thread>
#include <unistd.h>

#include "app/controls/app.h"
#include "app/controls/feedback.h"
#include "app/controls/popup.h"
#include "app/controls/reports.h"
#include "app/controls/scenestack.h"
#include "app/controls/screenturn.h"
#include "app/models/campaignmap/warentry.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/login/loginmanager.h"
#include "app/models/mapnews.h"
#include "app/views/base/modelscreens.h"
#include "base/arguments.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/log.h"
#include "devserver/economy.h"
#include "devserver/features/journey.h"
#include "devserver/features/tasks.h"
#include "devserver/features/warseason.h"
#include "devserver/grow.h"
#include "devserver/played.h"
#include "devserver/server.h"
#include "engine/background.h"
#include "engine/engine.h"
#include "engine/lackedbuttons.h"
#include "engine/layoutcheck.h"
#include "engine/picture.h"
#include "engine/rendertexture.h"
#include "engine/scene.h"
#include "engine/widget.h"
#include "engine/widgetat.h"
#include "message/player.h"
#include "message/warmap.h"
#include "native/tags/refusals.h"
#include "record/player.h"
#include "record/season.h"
#include "record/world.h"
#include "row/warmap.h"
#include "rules/economy/currencytypes.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tables/settings.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/mapmanager.h"
#include "script/script.h"
#include "tools/tapwatch.h"

using namespace engine;

namespace {

constexpr const char* usage =
    R"(usage: monkey [TAPS] [SEED] [ACCOUNT]
Taps at random on the client's screens, by default 1000 times with the seed 1 and the new account "lord", while connections break.
The accounts are those of ./play; "pupil" is at the beginning of the war's tutorial.
The exit code is 1 if there were errors, screens without a way out, or no way back into the game.
  QUIRKS=later  records may arrive after the replies
  LOADER=1      pictures load on a thread of their own, as in the game; runs with the same seed then differ
  SHOTS=FOLDER   saves a picture of each screen without a way out
  LOG=1          prints the log with its times
)";

constexpr const char *land = "worldmap.mapscene", *war = "campaignmap.mapscene", *city = "city.uicity";

base::ManualClock steppedClock(1700000000);
std::minstd_rand lots;
size_t RandomBelow(size_t size) { return lots() % size; }
std::string last;  // the last action or event

TapWatch* watch = nullptr;

void Run(int frames) {
    for (int i = 0; i < frames; ++i) {
        TheEngine().Step(0);  // one frame
        watch->Update();
        // Frames pass faster here than on a device, so the loader's thread needs time to keep up.
        if (CountBackgroundJobs() > 0) std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}

// ---- what is visible

std::set<std::string> seenViews;  // views that have been shown so far

struct VisibleWidgets {
    std::vector<Widget*> widgets;  // those that take touches, from back to front
    std::set<std::string> views;

    void Add(Node& node) {
        if (!node.IsVisible()) return;
        if (auto* view = dynamic_cast<ViewBase*>(&node)) views.insert(view->getName());
        if (auto* widget = dynamic_cast<Widget*>(&node); widget && widget->IsTouchEnabled())
            widgets.push_back(widget);
        for (const NodePtr& child : node.Children()) Add(*child);
    }
    VisibleWidgets() {
        if (Node* scene = TheEngine().RunningScene()) Add(*scene);
        seenViews.insert(views.begin(), views.end());
    }
    std::string Views() const {
        std::string names;
        for (const std::string& view : views) names += " " + view;
        return names + (HandPosition() ? " and a hand" : "");
    }
};

std::string PathTo(const Node& node) {
    std::string path = node.Name();
    for (const Node* parent = node.Parent(); parent; parent = parent->Parent())
        if (!parent->Name().empty()) path = parent->Name() + "/" + path;
    return path;
}

bool IsInGame(dev::Server& server) {
    return server.FirstLord() && !scenestack.rootScene.empty() && scenestack.rootScene != "MainScene" &&
           scenestack.rootScene != "uireconnect";
}

// True if nothing covers the map and the game could show news there.
bool IsOnMap() {
    return scenestack.upScene.empty() && !scenestack.IsChanging() && ShownSecondaryViews().empty() &&
           IsScreenFree(ScreenPriority::MapNews);
}

// ---- taps

Vec2 MiddleOf(const Node& node) {
    return node.ToWorld({node.GetSize().width / 2, node.GetSize().height / 2});
}

void Tap(Vec2 place) {
    if (const auto widget = WidgetAt(place)) printInfo("tap on %s", PathTo(*widget));
    watch->NoteTap(place);
    TheEngine().touches.Began(1, place);
    TheEngine().touches.Ended(1, place);
}

void Drag(Vec2 from, Vec2 to) {
    constexpr int steps = 5;
    watch->MarkKnown(from);
    TheEngine().touches.Began(1, from);
    for (int step = 1; step <= steps; ++step)
        TheEngine().touches.Moved(1, from + (to - from) * (static_cast<float>(step) / steps));
    TheEngine().touches.Ended(1, to);
}

// Taps several times in any rhythm, with one finger or two. With two, the second one is down before
// the first one is lifted.
void TapOn(Vec2 place) {
    constexpr Vec2 aside{35, 0};
    const std::vector<Vec2> fingers =
        RandomBelow(3) ? std::vector{place} : std::vector{place - aside, place + aside};
    const int beat = 4 + static_cast<int>(RandomBelow(26));  // frames
    const size_t last = fingers.size() - 1;
    watch->WatchPlaces(fingers);
    for (size_t tap = 0; tap < 8 + last; ++tap) {
        const size_t comes = tap % fingers.size(), leaves = (tap + 1) % fingers.size();
        TheEngine().touches.Began(static_cast<int>(comes), fingers[comes]);
        if (tap >= last) {
            watch->NoteTap(fingers[leaves]);
            TheEngine().touches.Ended(static_cast<int>(leaves), fingers[leaves]);
        }
        Run(beat);
    }
    if (last) TheEngine().touches.Ended(0, fingers[0]);
}

// Taps on anything that takes touches, mostly on what is in front. If there is news, mostly taps on a
// button of the lower bar.
void TapAnything(bool hasNews) {
    VisibleWidgets sight;
    if (hasNews && RandomBelow(3))
        std::erase_if(sight.widgets,
                      [](const Widget* widget) { return !widget->Name().starts_with("func_"); });
    const Vec2 somewhere{static_cast<float>(RandomBelow(1136)), static_cast<float>(RandomBelow(640))};
    if (RandomBelow(6) == 0 || sight.widgets.empty()) {
        last = "a tap on the ground";
        return Tap(somewhere);
    }
    const Widget& widget =
        *sight.widgets[std::max(RandomBelow(sight.widgets.size()), RandomBelow(sight.widgets.size()))];
    const Vec2 place = MiddleOf(widget);
    last = PathTo(widget);
    if (RandomBelow(4) == 0) TapOn(place);
    watch->WatchPlaces({place});
    Run(static_cast<int>(RandomBelow(12)));
    if (RandomBelow(8) == 0)
        Drag(place, somewhere);
    else
        Tap(place);
}

// ---- events in the world meanwhile

void RevealRandomPlace(dev::Lord& lord) {
    const auto map = Maps().GetMapConfig(Maps().GetMapID());
    const int64_t id =
        std::next(map->build.begin(), static_cast<std::ptrdiff_t>(RandomBelow(map->build.size())))->second.id;
    if (!lord.FindOne<record::building>({.tmplId = id}))
        lord.Add<record::building>({.tmplId = id, .status = 0});
}

// Moves the player's marker on the map to a place that the player holds.
void MoveMarker(dev::Lord& lord) {
    const auto map = Maps().GetMapConfig(Maps().GetMapID());
    const auto held = lord.All<record::building>({.status = BUILDING_STATUS::OCCUPIED});
    const BuildEntry* place =
        held.empty() ? nullptr : map->Building(held[RandomBelow(held.size())]->tmplId());
    if (place) MapNews().PushBlinkPosition(place->position);
}

void OpenRoad(dev::Lord& lord) {
    const auto map = War().Map();
    if (!map || map->barriers.empty()) return;
    const int64_t road =
        std::next(map->barriers.begin(), static_cast<std::ptrdiff_t>(RandomBelow(map->barriers.size())))
            ->first;
    auto* open = lord.FindOne<row::warpathbreak>({.pathKey = road});
    (open ? *open : lord.Add<row::warpathbreak>({.pathKey = road})).Set({.newOpen = 1});
}

// Marching armies arrive, and the others set out.
void MoveArmies(dev::Lord& lord) {
    const auto map = War().Map();
    if (!map || map->cities.empty() || !lord.FindOne<record::warjoiner>()) return;
    const int64_t soon = lord.Now() + 2,
                  target = std::next(map->cities.begin(),
                                     static_cast<std::ptrdiff_t>(RandomBelow(map->cities.size())))
                               ->first;
    for (auto* army : lord.All<record::wararmy>({.armyPlayerId = lord.playerId()}))
        if (army->moveEndTime() > soon)
            army->Set({.moveEndTime = soon});
        else if (!army->moveEndTime())
            dev::SendRequest(
                lord, request::War_MoveArmy{.playerId = lord.playerId(),
                                            .countryId = lord.FindOrThrow<record::warjoiner>().countryId(),
                                            .orders = {{.teamId = army->teamId(), .cityId = target}}});
}

// Lets something new happen in the world. `hasMuch` is true for players who own a lot: they can pay for
// everything and discover places anywhere, since they have already taken what bars the way to them.
void BringNews(dev::Server& server, bool hasMuch) {
    dev::Lord& lord = *server.FirstLord();
    constexpr int64_t plenty = 50'000'000;
    for (int currency = CURRENCY_TYPE::RMB; hasMuch && currency <= CURRENCY_TYPE::Silver; ++currency)
        if (lord.FindOrThrow<record::player>().Int(CURRENCY_NAME(currency)) < plenty / 2)
            lord.FindOrThrow<record::player>().Set(CURRENCY_NAME(currency), plenty);
    const bool isOnWarMap = scenestack.rootScene == war, isOnLand = !isOnWarMap && Maps().IsOnLand();
    switch (RandomBelow(4)) {
        case 0:
            if (isOnWarMap) OpenRoad(lord);
            if (isOnLand && hasMuch) RevealRandomPlace(lord);
            break;
        case 1: isOnLand ? MoveMarker(lord) : MoveArmies(lord); break;
        case 2: MoveArmies(lord); break;
        default:
            server.Broadcast(
                push::Base_PushFloatMsg{.noticeId = 1, .texts = std::vector<std::string>{"王国的消息"}});
    }
    lord.SendChanges();
}

// Opens a screen after up to two seconds, as if the player had asked for it before the last taps.
void OpenScreenLate(dev::Server& server) {
    constexpr const char* panels[] = {"hero.uiherolist", "team.uiteam", "soldier.uisoldierlist"};
    last = "a screen that opened late";
    Run(static_cast<int>(RandomBelow(120)));
    if (IsInGame(server)) AppStatic->enterScene(panels[RandomBelow(std::size(panels))]);
}

void EndTrouble(dev::Server& server) {
    for (const auto& [tag, times] : server.requests) server.DelayReply(tag, 0);
}

// Causes a random fault: of the connection, the server, the device or its clock.
void MakeTrouble(dev::Server& server) {
    EndTrouble(server);
    // The requests that the client has sent so far. Those that get no reply are left out: the server can
    // neither refuse them nor reply late.
    std::vector<int> asked;
    for (const auto& [tag, times] : server.requests)
        if (!HasNoReply(tag)) asked.push_back(tag);
    if (asked.empty()) return;
    const int request = asked[RandomBelow(asked.size())];
    constexpr double secondsPerDay = 86400, aWhile = 3;
    switch (RandomBelow(7)) {
        case 0: last = "a lost connection", server.DropConnections(); break;
        case 1:
            last = base::Format("a refusal of the request %d", request), server.RefuseNext(request, "不行");
            break;
        case 2:
            last = base::Format("a missing reply to the request %d", request), server.DelayReply(request, 40);
            break;
        case 3:
            last = "a device that hung for some seconds", steppedClock.Advance(aWhile),
            TheEngine().RunFrame(aWhile);
            break;
        case 4: last = "a connection that went silent", server.SilenceConnections(); break;
        case 5:
            last = "a clock that went ahead",
            steppedClock.SetDeviceTime(steppedClock.DeviceTime() + secondsPerDay);
            break;
        default:
            last = "a clock that went back",
            steppedClock.SetDeviceTime(steppedClock.DeviceTime() - secondsPerDay);
    }
}

// ---- recovery

// Waits until the player is back in the game after a fault, and returns whether this succeeds. The client has
// to find the way back by itself, or with a tap on a button that it offers.
bool TryReturnToGame(dev::Server& server) {
    EndTrouble(server);
    for (int i = 0; i < 200 && (!IsInGame(server) || scenestack.IsChanging()); ++i) {
        const VisibleWidgets sight;
        // Includes close buttons, since a celebration may cover the alert.
        auto leads = [](const Widget* widget) {
            return widget->IsNamed("btAlertSure") || widget->IsNamed("btLogin") || IsCloseButton(*widget);
        };
        if (auto way = std::find_if(sight.widgets.rbegin(), sight.widgets.rend(), leads);
            way != sight.widgets.rend())
            Tap(MiddleOf(**way));
        Run(30);
    }
    return IsInGame(server);
}

// True if the button belongs to the map or its bars. Such a button opens another screen
// instead of closing this one.
bool BelongsToMap(const Node& button) {
    const Node* node = &button;
    while (node && (!dynamic_cast<const ViewBase*>(node) || node->Name() == "base.view.uiemptyview"))
        node = node->Parent();
    const std::set<std::string> bars{"worldmap.ui.uimain", "city.uicitymainui", "city.uicitymainuicurrency",
                                     scenestack.rootScene};
    return node && bars.contains(node->Name());
}

// The places to tap on for leaving a screen: what closes it, from front to back, then where the guide's hand
// points, then beside a popup, then everything else.
std::vector<Vec2> TapsToLeave() {
    const VisibleWidgets sight;
    std::vector<Vec2> ways, others;
    for (auto widget = sight.widgets.rbegin(); widget != sight.widgets.rend(); ++widget)
        if (IsCloseButton(**widget))
            ways.push_back(MiddleOf(**widget));
        else if (!BelongsToMap(**widget))
            others.push_back(MiddleOf(**widget));
    if (const auto hand = HandPosition()) ways.push_back(*hand);
    ways.push_back({5, designSize.height / 2});  // beside a popup
    ways.insert(ways.end(), others.begin(), others.end());
    return ways;
}

// Tries to return to the map. Returns false if no tap leads there.
bool TryReturnToMap(dev::Server& server) {
    // The number of taps, and the frames between two of them. Together they last longer than a missing reply,
    // which takes 40 s at most.
    constexpr int patience = 150, pause = 30;
    EndTrouble(server);
    std::map<std::string, size_t> tapped;  // number of taps, by the visible views
    for (int tries = 0; tries < patience; ++tries) {
        Run(pause);
        if (!IsInGame(server) || IsOnMap()) return true;
        const auto [times, isNew] = tapped.try_emplace(VisibleWidgets().Views());
        if (isNew) tries = 0;
        if (!TheEngine().touches.IsEnabled() || scenestack.IsChanging()) continue;
        // A tutorial only ends if the player follows it.
        if (const auto hand = HandPosition(); hand && tries > patience / 2) {
            Tap(*hand);
            continue;
        }
        const std::vector<Vec2> ways = TapsToLeave();
        const size_t turn = times->second++ / 2;  // tries each way out twice, since a tap may come too early
        // Every second time, taps on the first way out again, since something may have covered it before.
        Tap(ways[turn % 2 ? (turn + 1) / 2 % ways.size() : 0]);
    }
    return false;
}

// True if the map takes taps: a tap on the player's own picture must open their page. If a guide's hand
// shows, the tap goes there.
bool DoTapsWork(dev::Server& server) {
    constexpr int patience = 100, pause = 30;  // number of taps, and frames between them
    for (int tries = 0; tries < patience; ++tries) {
        if (!IsInGame(server) || !IsOnMap()) return true;
        const std::string before = VisibleWidgets().Views();
        Node* scene = TheEngine().RunningScene();
        const NodePtr own = scene ? FindVisibleNode(*scene, "playerInfoBg") : nullptr;
        if (const auto hand = HandPosition())
            Tap(*hand);
        else if (own)
            Tap(MiddleOf(*own));
        Run(pause);
        if (VisibleWidgets().Views() != before) return true;
    }
    return false;
}

// Follows the guide's hand for a while, and reads stories to their end.
void FollowGuides() {
    constexpr int taps = 30, pause = 40;  // number of taps, and frames between them
    last = "a tap at the hand";
    for (int i = 0; i < taps; ++i) {
        Node* scene = TheEngine().RunningScene();
        const NodePtr story = scene ? FindVisibleNode(*scene, "plotMask") : nullptr;
        const auto hand = HandPosition();
        if (story || hand || !ShownSecondaryViews().empty())
            Tap(story ? MiddleOf(*story) : hand ? *hand : TapsToLeave().front());
        Run(pause);
    }
}

// Reports each fault once.
void ReportOnce(const std::string& fault) {
    static std::set<std::string> told;
    if (!told.insert(fault).second) return;
    std::string now = fault + "\non" + VisibleWidgets().Views();
    for (const auto& [turn, name] : {std::pair{ScreenPriority::MapNews, "map news"},
                                     {ScreenPriority::News, "news"},
                                     {ScreenPriority::Guide, "guides"},
                                     {ScreenPriority::Alert, "alerts"}})
        if (!IsScreenFree(turn)) now += std::string(", no ") + name;
    if (!TheEngine().touches.IsEnabled()) now += ", no touches";
    if (const char* folder = std::getenv("SHOTS"))
        SaveScreenshot(base::Format("%s/%d.png", folder, told.size()));
    base::ReportError(now, base::Harm::Some);
}

bool IsRichAccount(const std::string& account) { return account.starts_with("lord"); }

// Prepares the account. "pupil" is at the beginning of the war's tutorial, "lord..." has completed it, and
// all others are new. Returns the maps that the player may be on.
std::vector<const char*> Begin(dev::Server& server, const std::string& account) {
    dev::Lord& lord = server.FindOrCreateLord(account);
    const bool isPupil = account == "pupil";
    if (isPupil)
        lord.realm().RunTransaction(lord, [&] {
            constexpr int64_t level = 9, country = 1;
            dev::SkipFirstTasks(lord);
            lord.FindOrThrow<record::player>().Set({.warGuide = 0});
            dev::EnterSeason(lord, dev::OpenSeason(lord.realm(), 1));
            dev::JoinWar(lord, country);
            dev::RaiseToLevel(lord, level);
            dev::ConquerEasyPlaces(lord, level);
        });
    // Pretends that another player was logged in before, so that the client deletes the records that the
    // server's rules have read in this process.
    GetManager<PlayerDataMgr>().lastPlayerID = lord.playerId() + 1;
    return isPupil || IsRichAccount(account) ? std::vector{land, war, city} : std::vector<const char*>{};
}

}  // namespace

int main(int count, char** arguments) {
    base::Arguments words(count, arguments, usage);
    const int taps = words.NextNumber(1000);
    lots.seed(words.NextNumber(1U));
    const std::string account = words.Next("lord"), folder = "/tmp/monkey" + std::to_string(getpid());
    words.ExitIfAnyLeft();
    std::set<std::string> errors;
    base::TheFiles().SetWritablePath(folder);
    base::SetClock(&steppedClock);
    RunJobsImmediately(!std::getenv("LOADER"));
    ThePictures().readsWhenDrawn = true;
    int played = 0;
    bool isLockedOut = false;
    {
        dev::Server server;
        LoadSettings();
        MyApp::Start();
        InstallModelScreens();
        base::SetPrintFunc([tells = std::getenv("LOG") != nullptr](const std::string& line) {
            if (tells) std::printf("%.2f %s\n", steppedClock.MonotonicTime(), line.c_str());
        });
        base::SetErrorHook([&](const std::string& text, base::Harm) {
            if (!errors.insert(text.substr(0, text.find('\n'))).second) return;
            std::printf("tap %d, after %s\n    %s\n", played, last.c_str(), text.c_str());
            std::fflush(stdout);
        });
        TheEngine().SetScreenSize(designSize);
        const std::vector<const char*> maps = Begin(server, account);
        TapWatch whatTapsDo(server);
        watch = &whatTapsDo;
        script::SetGlobal("SERVER_PORT", server.Port());
        script::SetGlobal("DEV_DEFAULT_ACCOUNT", account);
        AppStatic->run();
        for (; played < taps; ++played) {
            if (!IsInGame(server) && !TryReturnToGame(server)) {
                isLockedOut = true;
                std::printf("no way back into the game after %s: connection %d, on%s%s\n", last.c_str(),
                            static_cast<int>(GetManager<LoginManager>().connectStatus),
                            VisibleWidgets().Views().c_str(), scenestack.IsChanging() ? " (changing)" : "");
                break;
            }
            // The number of taps from one fault to the next, from one return to the map to the next, and from
            // one piece of news to the next.
            constexpr int peace = 25, stay = 40, calm = 8;
            if (played % peace == peace - 1) MakeTrouble(server);
            if (played % stay == 0) {
                if (!TryReturnToMap(server))
                    ReportOnce("no way back to the map");
                else if (!DoTapsWork(server))
                    ReportOnce("the map takes no taps");
                if (!maps.empty() && IsInGame(server)) {
                    last = "entering";
                    const char* map = maps[RandomBelow(maps.size())];
                    map == war ? EnterWar() : AppStatic->enterScene(map);
                    Run(200);
                }
                FollowGuides();
            }
            const bool hasNews = played % calm == 0 && IsInGame(server);
            if (hasNews) {
                BringNews(server, IsRichAccount(account));
                Run(static_cast<int>(RandomBelow(4)));  // the news arrives before the next tap, or after it
                if (RandomBelow(4) == 0) OpenScreenLate(server);
            }
            if (const Node* scene = TheEngine().RunningScene(); scene && IsInGame(server))
                for (const std::string& fault : TextFaults(*scene)) ReportOnce(fault);
            TapAnything(hasNews);
            Run(RandomBelow(5) ? 12 : 60);
        }
    }
    std::printf("%d taps on %zu views, %zu different errors%s\n", played, seenViews.size(), errors.size(),
                isLockedOut ? ", locked out" : "");
    base::Files::RemovePath(folder);
    std::fflush(stdout);
    std::_Exit(errors.empty() && !isLockedOut ? 0 : 1);
}
