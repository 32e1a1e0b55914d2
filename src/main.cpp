// Entry point of the client and the editor.
#include <SDL_main.h>  // on phones, SDL defines the program's entry point, which calls main()
#include <sys/utsname.h>

#include <thread>

#include "app/controls/languages.h"
#include "app/debug/devconsole.h"
#include "app/debug/remoteconsole.h"
#include "base/arguments.h"
#include "base/clock.h"
#include "base/crashes.h"
#include "base/files.h"
#include "base/framelog.h"
#include "base/log.h"
#include "editor/editormain.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/applifecycle.h"
#include "engine/window.h"
#include "native/platforminterface.h"
#include "rules/tables/localization.h"
#include "rules/tables/settings.h"
#include "update/clientstart.h"
#include "update/updateflow.h"

using engine::TheEngine;

namespace {

constexpr const char* usage =
    R"(usage: game [OPTION VALUE]...
  --server ADDRESS:PORT  the game server
  --account NAME         logs in with this account
  --channel KEY          runs as the build for this channel
  --accounts PORT        port of the channel's account server on this device
  --network KIND         "WIFI", or another network, such as "4G", to run as on a mobile connection
  --seconds N            quits after N seconds; the exit code is 1 if errors were reported
game --editor [--work FOLDER] [--page TAB] [--seconds N]
  opens the editor of fights and maps; TAB "all" shows the pages of every kind of template
game --check [ARGUMENT]...
  only checks whether these arguments are valid
)";

struct Options : ClientOptions {
    std::string network;
    double seconds = 0;
    bool isEditor = false, isCheck = false;
    EditorOptions editor;
};

Options Read(base::Arguments arguments) {
    Options options;
    options.isCheck = arguments.TakeFlag("--check");
    options.isEditor = arguments.TakeFlag("--editor");
    arguments.Read("--seconds", options.seconds);
    if (options.isEditor) {
        arguments.Read("--work", options.editor.work);
        arguments.Read("--page", options.editor.pages);
    } else {
        arguments.Read("--server", options.server);
        arguments.Read("--account", options.account);
        arguments.Read("--channel", options.channel);
        arguments.Read("--accounts", options.accounts);
        arguments.Read("--network", options.network);
    }
    arguments.ExitIfAnyLeft();
    if (!options.server.empty() && options.server.find(':') == std::string::npos)
        arguments.ExitWithError("--server needs an address and a port");
    return options;
}

// Starts the log with the information that support needs: timestamps and the version.
void BeginLog() {
    base::WriteLogPerFrame();
    utsname system{};
    uname(&system);
    const std::string version = update::UpdateFlow::PackagedVersion();
    printInfo("version %s, %s %s", version.empty() ? "unknown (not installed from a package)" : version,
              system.sysname, system.release);
}

std::unique_ptr<engine::Window> OpenWindow(bool isEditor) try {
    auto window = std::make_unique<engine::Window>(isEditor ? "editor" : "霜铁王冠记", engine::designSize);
    window->SetIcon("icon/loading/logo.png");
    return window;
} catch (const std::exception& error) {
    LoadSettings();
    DefaultLanguage();
    localization.InitLanguage();
    engine::ShowMessageBox(GetDesc("霜铁王冠记"),
                           GetDesc("游戏无法打开窗口：{1}", std::string("\n") + error.what()));
    throw;
}

// Seconds after which the picture is drawn, even if more frames of the game are due. These are skipped.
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

    double start = base::TheClock().MonotonicTime(), last = start, owed = 0;
    while (!TheEngine().ending) {
        window.HandleInput();
        if (engine::TheAppLifecycle().IsAway()) {
            window.WaitForInput();
            continue;
        }
        double now = base::TheClock().MonotonicTime();
        // The game runs in frames of 1/60 s. After a long interruption it continues from the current time. If
        // frames take longer than 1/60 s, the game runs more slowly instead of drawing fewer pictures.
        owed = std::min(owed + now - last, 0.25);
        last = now;
        if (owed < engine::frameSeconds) {
            std::this_thread::sleep_for(std::chrono::duration<double>(engine::frameSeconds - owed));
            continue;
        }
        while (owed >= engine::frameSeconds) {
            TheEngine().RunFrame();
            owed = base::TheClock().MonotonicTime() - now < slowestPicture ? owed - engine::frameSeconds : 0;
        }
        window.Draw();
        if (options.seconds > 0 && now - start > options.seconds) break;
    }
}

int Play(const Options& options) {
    BeginLog();
    base::InstallCrashHandler();
    if (!options.network.empty()) IPlatformInterface::getInstance().networkKind = options.network;
    try {
        Run(options);
    } catch (const std::exception& error) {
        base::ReportError(error.what());
        return 1;
    }
    const size_t faults = static_cast<size_t>(base::ErrorCount()) + base::ReportedFlaws().size();
    if (options.seconds <= 0 || faults == 0) return 0;
    printInfo("%d errors were reported", faults);
    return 1;
}

}  // namespace

int main(int count, char** arguments) {
    const Options options = Read(base::Arguments(count, arguments, usage));
    if (options.isCheck) return 0;
    const int result = Play(options);
    engine::TheAppLifecycle().End(result);
    return result;
}
