// Measures how much memory and time the game needs on a device. Each figure is printed with its target
// (docs/figures.md).
#include <unistd.h>

#include "app/controls/popup.h"
#include "app/controls/scenestack.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/login/loginmanager.h"
#include "base/arguments.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/framelog.h"
#include "bench/battlescene.h"
#include "bench/client.h"
#include "bench/freezemeter.h"
#include "bench/heap.h"
#include "bench/largeaccount.h"
#include "bench/packedsheets.h"
#include "bench/sprites.h"
#include "devserver/people.h"
#include "devserver/server.h"
#include "engine/background.h"
#include "engine/packedsheet.h"
#include "engine/texture.h"
#include "script/script.h"
#include "tests/support/neighbours.h"
#include "tools/viewexamples.h"

using namespace engine;

namespace {

constexpr const char* usage =
    "usage: bench_figures [city] [halts] [large] [realm] [crowd] [sprites]\n"
    "Prints the memory and time that the game needs, beside their targets (docs/figures.md). By default all parts run.\n";

int answered = 0;  // number of requests that the server has received
const dev::AfterEachRequest counts{[](dev::Lord&, int) { ++answered; }};

struct Figures {
    Window& window;
    int64_t before = heap::programBytes;  // memory of the libraries themselves
    bool misses = false;  // whether the game has needed more memory than it should

    // The original standard output, to which the figures are printed. The game's log goes to a file instead
    // (see main).
    static inline FILE* const paper = fdopen(dup(STDOUT_FILENO), "w");
    static void Print(const std::string& what, double value, const char* unit, const std::string& wanted) {
        std::fprintf(paper, "%-48s %8.1f %-4s %s\n", what.c_str(), value, unit, wanted.c_str());
        std::fflush(paper);
    }

    // ---- sprites

    double MeasureFrameRate(float size) {
        TheEngine().RunScene(SpriteScene(size));
        auto now = [] {
            return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
        };
        for (int i = 0; i < 10; ++i) DrawFrame(window);
        double start = now();
        int frames = 0;
        for (; now() - start < 5; ++frames) DrawFrame(window);
        return frames / (now() - start);
    }

    // Frames per second of the same scene in another engine (bench/love); 0 if that engine isn't installed.
    static double MeasureFrameRateInLove(int size) {
        std::string command = base::Format("LIBGL_ALWAYS_SOFTWARE=1 love '%s' %d 2>/dev/null",
                                           base::Files::SourcePath("bench/love"), size);
        std::unique_ptr<FILE, decltype(&pclose)> output(popen(command.c_str(), "r"), pclose);
        double frames = 0;
        int units = 0;
        if (!output || std::fscanf(output.get(), "%d units: %lf", &units, &frames) != 2) return 0;
        return frames;
    }

    void MeasureSprites() {
        for (int size : {32, 12}) {
            double frames = 0, elsewhere = 0;
            // The best of three runs, since other work on the machine disturbs some of them.
            for (int turn = 0; turn < 3; ++turn) {
                frames = std::max(frames, MeasureFrameRate(static_cast<float>(size)));
                elsewhere = std::max(elsewhere, MeasureFrameRateInLove(size));
            }
            Print(base::Format("10,000 moving sprites of %d units", size), frames, "/s",
                  elsewhere > 0 ? base::Format("%.1f times bench/love (wanted 2)", frames / elsewhere)
                                : "apt-get install love to compare");
        }
    }

    // ---- memory

    void Step(double seconds) {
        for (int frame = 0; frame < seconds * 60; ++frame) TheEngine().Step(0);
        window.Draw();
    }
    bool RunUntil(const std::function<bool()>& holds) {
        for (int frame = 0; frame < 6000 && !holds(); ++frame) {
            TheEngine().Step(0);
            if (CountBackgroundJobs() > 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return holds();
    }
    void EnterCity() {
        AppStatic->enterScene("city.uicity");
        if (!RunUntil([] { return scenestack.rootScene == "city.uicity" && !scenestack.IsChanging(); }))
            throw std::runtime_error("the city doesn't open");
        for (int i = 0; i < 10; ++i) Step(1);
        // Removes news popups.
        for (const NodePtr& child : std::vector(TheEngine().RunningScene()->Children()))
            if (const auto view = std::dynamic_pointer_cast<ViewBase>(child);
                view && view->getName() != "city.uicity")
                view->RemoveFromParent();
        Step(1);
    }
    void PrintMemory(const std::string& where, int most = 110) {
        double textures = static_cast<double>(Texture::ByteCount()),
               own = static_cast<double>(heap::programBytes - before) +
                     static_cast<double>(script::MemoryBytes());
        Print("heap " + where, (own + textures) / 1e6, "MB",
              base::Format("wanted: below %d; %.1f of it textures", most, textures / 1e6));
        misses |= (own + textures) / 1e6 >= most;
    }
    void OpenAllViews() {
        for (const auto& [name, arguments] : ViewExamples()) {
            if (arguments == "-") continue;
            auto scene = New<Scene>("figures");
            TheEngine().RunScene(scene);
            try {
                ViewPtr view = AppStatic->MakeView(name, ReadViewArguments(arguments));
                if (!view->Parent()) scene->AddChild(view);
            } catch (const std::exception& error) {
                std::fprintf(stderr, "%s: %s\n", name.c_str(), error.what());
            }
            Step(0.5);
            RunUntil([] { return !scenestack.IsChanging(); });
        }
    }

    // Opens all popups one after the other over the city, which stays open.
    void OpenAllPopups() {
        for (const auto& [name, arguments] : ViewExamples()) {
            const ViewClass* kind = ViewClass::Find(name);
            if (arguments == "-" || !kind || !kind->popup || scenestack.rootScene != "city.uicity") continue;
            base::RunGuarded(name.c_str(), [&] { AppStatic->MakeView(name, ReadViewArguments(arguments)); });
            Step(0.5);
            CloseAllSecondaryViews();
            Step(0.5);
        }
    }

    void LogIn(dev::Server& server) {
        auto& login = GetManager<LoginManager>();
        login.Connect("127.0.0.1", server.Port());
        login.Login("lord", "any");
        RunUntil([&] { return server.FirstLord() != nullptr; });
        Step(3);  // until all records and the first scene have arrived
        if (!RunUntil([] { return !scenestack.rootScene.empty() && !scenestack.IsChanging(); }))
            throw std::runtime_error("the login didn't finish");
    }
    // Logs in to a world in which every view has something to show, and opens the city.
    std::unique_ptr<dev::Server> LogInAndFillViews() {
        int64_t start = heap::programBytes;
        auto server = std::make_unique<dev::Server>();
        server->FindOrCreateLord("lord");
        before += heap::programBytes - start;  // the server's data doesn't count
        LogIn(*server);
        start = heap::programBytes;
        FillViews(*server);
        before += heap::programBytes - start;
        server->FirstLord()->SendChanges();
        Step(1);
        EnterCity();
        return server;
    }
    void MeasureCity() {
        const auto server = LogInAndFillViews();
        PrintMemory("in the home city");
        OpenAllPopups();
        PrintMemory("after its windows, without a change of scene");
        const double hour = base::TheClock().MonotonicTime() + 3600;
        OpenAllViews();
        EnterCity();
        PrintMemory("after every screen was opened");
        OpenAllViews();
        EnterCity();
        while (base::TheClock().MonotonicTime() < hour) Step(10);
        PrintMemory("after an hour, every screen opened twice");
        GetManager<LoginManager>().DoDisConnect();
    }

    // ---- freezes

    void MeasureSceneChanges() {
        dev::Server server;
        LogIn(server);
        EnterCity();
        // Loads the picture of the door before the measurement, as the first scene's loader does in the game.
        const PicturePtr door = ThePictures().Get("door.jpg");
        FreezeMeter freezes(window);
        const auto scene = [](const char* name) { return [name] { AppStatic->enterScene(name); }; };
        const auto popup = [](const char* name) {
            return [name] { AppStatic->MakeView(name, ReadViewArguments(ViewExample(name))); };
        };
        const std::pair<const char*, std::function<void()>> ways[] = {
            {"heroes", scene("hero.uiherolist")},
            {"teams", scene("team.uiteam")},
            {"the season's window", popup("war.season.uiseason")},
            {"a city's window", popup("war.uiwarcitydetail")},
            {"a fight",
             [] {
                 PrepareBattle();
                 AppStatic->enterScene("combat.combatscene");
             }},
            {"the world map", scene("worldmap.mapscene")},
            {"the war map", scene("campaignmap.mapscene")}};
        double home = 0;
        const auto tell = [](const std::string& what, double longest) {
            Print("longest frame on the way to " + what, longest * 1e3, "ms", "wanted: below 33");
        };
        for (const char* time : {"", ", again"})
            for (const auto& [what, open] : ways) {
                tell(std::string(what) + time, freezes.LongestFrame(open));
                home = std::max(home, freezes.LongestFrame(scene("city.uicity")));
            }
        tell("the city", home);
        GetManager<LoginManager>().DoDisConnect();
    }

    // Our own art has no packed sheets, but artists may deliver some. While the loader reads their textures,
    // the game's thread looks for other pictures. Waiting for the loader takes no processor time, so this
    // measures real time. The best of several runs counts, since other programs make frames longer, too.
    void MeasurePackedSheets() {
        constexpr int sheets = 3, turns = 5;
        const std::vector<std::string> names =
            WritePackedSheets(base::TheFiles().WritablePath() + "packed", sheets);
        const auto now = [] { return std::chrono::steady_clock::now(); };
        double best = 1e9;
        for (int turn = 0; turn < turns; ++turn) {
            FreezeMeter background(window);  // turns the loader on
            int loaded = 0, frame = 0;
            double longest = 0;
            for (const std::string& name : names)
                ThePictures().LoadSheetInBackground(name, [&] { ++loaded; });
            while (loaded < sheets) {
                const auto start = now();
                ThePictures().Has(base::Format("packed%d/0.png", frame++ % sheets));
                TheEngine().Step(0);
                longest = std::max(longest, std::chrono::duration<double>(now() - start).count());
                std::this_thread::sleep_for(std::chrono::milliseconds(12));
            }
            best = std::min(best, longest);
            for (const std::string& name : names) ThePictures().RemoveSheet(name);
            ForgetPackedSheets();
        }
        Print("longest frame while packed sheets load", best * 1e3, "ms", "wanted: below 33");
    }

    // ---- an account and a server with ten times our amount of data

    // Opens a view: a popup above the current scene, or a scene in its place.
    static void OpenView(const std::string& name, const std::string& arguments) {
        if (name == "war.uiwarbattlebefore")
            // In the game, the screens that lead to this view set `nextSeen`.
            Campaign().nextSeen = std::atoll(arguments.c_str());
        if (!ViewClass::Find(name)->popup)
            return AppStatic->EnterSceneWithArgs(name, ReadViewArguments(arguments));
        const ViewPtr view = AppStatic->MakeView(name, ReadViewArguments(arguments));
        if (!view->Parent()) TheEngine().RunningScene()->AddChild(view);
    }
    void MeasureLargeAccount() {
        constexpr int mostOnFullServer = 140;
        const auto server = LogInAndFillViews();
        auto account = std::make_unique<LargeAccount>();
        FreezeMeter freezes(window);
        const auto tell = [](const std::string& what, double longest) {
            Print("longest frame of " + what, longest * 1e3, "ms", "wanted: below 33");
        };
        tell("a full server's first records", freezes.LongestFrame([&] { account->SendRecords(); }));
        const auto open = [&](const std::string& name, const std::string& arguments) {
            constexpr int quiet = 15;
            return freezes.LongestFrame(
                [&] { base::RunGuarded(name.c_str(), [&] { OpenView(name, arguments); }); }, quiet);
        };
        tell("opening a chat of 20,000 lines", open("chat.uichatmain", "1"));
        tell("a new line in it", freezes.LongestFrame([&] { account->SendChatLine(); }));
        CloseAllSecondaryViews();
        tell("opening the rankings", open("ranking.uirankingmain", ""));
        tell("3,000 lords in them", freezes.LongestFrame([&] { account->SendRankings(); }));
        account = nullptr;  // freed, since the client now has all of its data
        EnterCity();
        PrintMemory("of a full server's client in the home city", mostOnFullServer);
        for (const bool popups : {true, false}) {
            std::multimap<double, std::string, std::greater<>> longest;
            for (const auto& [name, arguments] : ViewExamples()) {
                const ViewClass* kind = ViewClass::Find(name);
                if (arguments == "-" || !kind || name.starts_with("editor.") || kind->popup != popups)
                    continue;
                if (popups && scenestack.rootScene != "city.uicity") EnterCity();
                if (!popups && !kind->autoLayout) continue;
                longest.emplace(open(name, arguments), name);
                CloseAllSecondaryViews();
                RunUntil([] { return !scenestack.IsChanging(); });
                Step(0.5);
            }
            constexpr int told = 12;
            int number = 0;
            for (const auto& [seconds, name] : longest)
                if (++number <= told) tell(name, seconds);
            if (popups) PrintMemory("after its windows, without a change of scene", mostOnFullServer);
        }
        EnterCity();
        PrintMemory("after all its scenes", mostOnFullServer);
        GetManager<LoginManager>().DoDisConnect();
    }

    // ---- the server

    // Measures the lords that the server plays: they march, raid, fight, build and talk while a player is
    // online.
    void MeasureRealm() {
        constexpr int lords = 1000, seconds = 600;
        auto& clock = dynamic_cast<base::ManualClock&>(base::TheClock());
        clock.Advance(6 * 3600);  // about noon, when most of them are active
        dev::Server server;
        dev::Lord& player = server.FindOrCreateLord("figures");
        dev::Listener device(player);
        player.listener = &device;
        int64_t empty = heap::programBytes;
        answered = 0;
        dev::AddServerLords(server.realm, lords);
        Print("memory of a lord on the server", static_cast<double>(heap::programBytes - empty) / lords / 1e3,
              "KB", "");
        double start = clock.ProcessorTime();
        for (int second = 0; second < seconds; ++second) {
            clock.Advance(1);
            server.realm.Advance();
        }
        Print("a realm of 1,000 lords", (clock.ProcessorTime() - start) / seconds * 100, "%",
              "of a processor's core (wanted: below 100)");
        for (int requests : {10000, 20000, 30000}) {
            for (; answered < requests; clock.Advance(1)) {
                server.realm.Advance();
                device.outgoing.clear();
            }
            Print(base::Format("its memory after %d requests", requests),
                  static_cast<double>(heap::programBytes - empty) / 1e6, "MB", "");
        }
        player.listener = nullptr;
    }

    // Returns the number of rows that the client has with old values, or although the server has deleted
    // them.
    static int64_t CountStaleRows(dev::Lord& player) {
        int64_t stale = 0;
        PlayerDataMgr& known = GetManager<PlayerDataMgr>();
        for (const std::string& tag : known.Tags())
            for (const RecordPtr& record : known.GetPlayerDataAll(tag)) {
                const dev::Row* row = player.Find(tag, record->dataId());
                const auto isSame = [&](const RecordSchema::Column& column) {
                    return record->Get(column.name) == row->Get(column.name);
                };
                stale += !row || !std::ranges::all_of(record->schema().columns, isSame);
            }
        return stale;
    }
    // Measures an hour in which a player watches the war map. The server runs in the same process.
    void MeasureWarMap() {
        constexpr int lords = 200, frames = 3600 * 60;
        dev::Server server;
        dev::AddServerLords(server.realm, lords);
        LogIn(server);
        AppStatic->enterScene("campaignmap.mapscene");
        if (!RunUntil(
                [] { return scenestack.rootScene == "campaignmap.mapscene" && !scenestack.IsChanging(); }))
            throw std::runtime_error("the war map doesn't open");
        Step(10);
        TheEngine().Step(0);
        base::Clock& clock = base::TheClock();
        const int64_t held = heap::programBytes;
        double longest = 0, total = 0;
        for (int frame = 0; frame < frames; ++frame) {
            const double start = clock.ProcessorTime();
            TheEngine().Step(0);
            const double took = clock.ProcessorTime() - start;
            longest = std::max(longest, took);
            total += took;
        }
        Print("an hour beside 200 lords, a step", total / frames * 1e3, "ms",
              base::Format("%.0f at most", longest * 1e3));
        Print("what it adds to the heap", static_cast<double>(heap::programBytes - held) / 1e6, "MB", "");
        Print("rows that the client has otherwise", static_cast<double>(CountStaleRows(*server.FirstLord())),
              "", "wanted: none");
        GetManager<LoginManager>().DoDisConnect();
    }
};

}  // namespace

// Arguments select the parts to run: city, halts, large, realm, crowd, sprites.
int main(int count, char** arguments) {
    std::set<std::string> parts;
    const std::set<std::string> all{"city", "halts", "large", "realm", "crowd", "sprites"};
    for (base::Arguments words(count, arguments, usage); !words.IsEmpty();) {
        const std::string part = words.Next();
        if (!all.contains(part)) words.ExitWithError("unknown part " + part);
        parts.insert(part);
    }
    setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
    static base::ManualClock clock;
    base::SetClock(&clock);
    RunJobsImmediately(true);
    base::TheFiles().SetWritablePath("/tmp/bench_figures");
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    if (!std::freopen("/tmp/bench_figures/log.txt", "w", stdout)) return 1;
    base::WriteLogPerFrame();
    Window window("bench", designSize);
    window.Draw();
    heap::FindDriver();
    Figures figures{window};
    LoadSettings();
    MyApp::Start();
    InstallModelScreens();
    const auto runs = [&parts](const char* part) { return parts.empty() || parts.contains(part); };
    if (runs("city")) figures.MeasureCity();
    if (runs("halts")) {
        figures.MeasureSceneChanges();
        figures.MeasurePackedSheets();
    }
    if (runs("large")) figures.MeasureLargeAccount();
    if (runs("realm")) figures.MeasureRealm();
    if (runs("crowd")) figures.MeasureWarMap();
    if (runs("sprites")) figures.MeasureSprites();
    std::fflush(stdout);
    _exit(figures.misses);  // skips the cleanup, which the figures don't measure
}
