// Entry point of the client and the editor.
#include <SDL_main.h>  // on phones, SDL defines the program's entry point, which calls main()
#include <sys/utsname.h>

#include <functional>
#include <map>
#include <thread>

#include "app/debug/devconsole.h"
#include "app/debug/remoteconsole.h"
#include "base/clock.h"
#include "base/crashes.h"
#include "base/files.h"
#include "base/framelog.h"
#include "base/log.h"
#include "editor/editormain.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/presence.h"
#include "engine/window.h"
#include "native/platforminterface.h"
#include "rules/tables/localization.h"
#include "rules/tables/settings.h"
#include "update/clientstart.h"
#include "update/updateflow.h"

using engine::TheEngine;

namespace {

constexpr const char* usage =
    R"(game [--server ADDRESS:PORT] [--account NAME] [--channel KEY] [--accounts PORT] [--network KIND] [--seconds N]
    With an account it logs in by itself, with a channel as that one's build (its account server is this device's, at that port), with a
    network other than "WIFI" as on a phone under way; after N seconds it ends, with an error when one was reported.
game --editor [--work FOLDER] [--page TAB] [--seconds N]
game --check ... says whether it knows these arguments, and ends.
)";

struct Options : ClientOptions {
    std::string network;
    double seconds = 0;
    bool isEditor = false, isCheck = false;
    EditorOptions editor;
};

// Throws std::invalid_argument for unknown arguments.
Options Read(std::vector<std::string> words) {
    Options options;
    const auto takeFirst = [&](const char* word) {
        const bool isThere = !words.empty() && words.front() == word;
        if (isThere) words.erase(words.begin());
        return isThere;
    };
    options.isCheck = takeFirst("--check");
    options.isEditor = takeFirst("--editor");
    std::map<std::string, std::string*> texts{{"--server", &options.server},
                                              {"--account", &options.account},
                                              {"--channel", &options.channel},
                                              {"--accounts", &options.accounts},
                                              {"--network", &options.network}};
    if (options.isEditor) texts = {{"--work", &options.editor.work}, {"--page", &options.editor.pages}};
    std::string seconds;
    texts["--seconds"] = &seconds;
    for (size_t i = 0; i < words.size(); i += 2) {
        const auto text = texts.find(words[i]);
        if (text == texts.end()) throw std::invalid_argument("unknown: " + words[i]);
        if (i + 1 == words.size()) throw std::invalid_argument(words[i] + " what?");
        *text->second = words[i + 1];
    }
    options.seconds = std::atof(seconds.c_str());
    return options;
}

// Starts the log with the information that support needs: timestamps and the version.
void BeginLog() {
    base::LogByFrames();
    utsname system{};
    uname(&system);
    const std::string version = update::UpdateFlow::PackagedVersion();
    printInfo("version %s, %s %s", version.empty() ? "of a build" : version, system.sysname, system.release);
}

std::unique_ptr<engine::Window> OpenWindow(bool isEditor) try {
    auto window = std::make_unique<engine::Window>(isEditor ? "editor" : "霜铁王冠记", engine::designSize);
    window->SetIcon("icon/loading/logo.png");
    return window;
} catch (const std::exception& error) {
    LoadSettings();
    localization.DefaultLanguage();
    localization.InitLanguage();
    engine::ShowMessageBox(GetDesc("霜铁王冠记"),
                           GetDesc("游戏无法打开窗口：{1}", std::string("\n") + error.what()));
    throw;
}

// If frames have taken this many seconds, the picture is drawn before the next one.
constexpr double slowestPicture = 0.05;

void Run(const Options& options) {
    if (!options.isEditor) {
        DevConsole.Start();
        OpenRemoteConsole();
    }
    const auto opened = OpenWindow(options.isEditor);
    engine::Window& window = *opened;
    base::TheFiles().SetWritablePath(engine::WritableFolder());
    options.isEditor ? StartEditor(options.editor) : StartClient(options);

    double start = base::TheClock().Monotonic(), last = start, owed = 0;
    while (!TheEngine().ending) {
        window.TakeInput();
        if (engine::ThePresence().IsAway()) {
            window.WaitForInput();
            continue;
        }
        double now = base::TheClock().Monotonic();
        // The game runs in frames of 1/60 s. After a long interruption it continues from the current time. If
        // frames take longer than 1/60 s, the game runs more slowly instead of drawing fewer pictures.
        owed = std::min(owed + now - last, 0.25);
        last = now;
        if (owed < engine::frameSeconds) {
            std::this_thread::sleep_for(std::chrono::duration<double>(engine::frameSeconds - owed));
            continue;
        }
        while (owed >= engine::frameSeconds) {
            TheEngine().Frame();
            owed = base::TheClock().Monotonic() - now < slowestPicture ? owed - engine::frameSeconds : 0;
        }
        window.Draw();
        if (options.seconds > 0 && now - start > options.seconds) break;
    }
}

int Play(const Options& options) {
    BeginLog();
    base::TellCrashes();
    if (!options.network.empty()) IPlatformInterface::getInstance().networkKind = options.network;
    try {
        Run(options);
    } catch (const std::exception& error) {
        base::ReportError(error.what());
        return 1;
    }
    const size_t faults = static_cast<size_t>(base::ErrorCount()) + base::Flaws().size();
    if (options.seconds <= 0 || faults == 0) return 0;
    printInfo("%d errors were reported", faults);
    return 1;
}

}  // namespace

int main(int count, char** arguments) {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    if (words == std::vector<std::string>{"--help"}) return std::fputs(usage, stdout), 0;
    Options options;
    try {
        options = Read(words);
    } catch (const std::invalid_argument& error) {
        std::fprintf(stderr, "%s\n%s", error.what(), usage);
        return 2;
    }
    if (options.isCheck) return 0;
    const int result = Play(options);
    engine::ThePresence().End(result);
    return result;
}
