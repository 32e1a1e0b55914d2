// game [--server ADDRESS:PORT] [--account NAME] [--channel KEY] [--network KIND] [--seconds N]: the client. With an
// account it logs in by itself, with a channel as that one's build, with a network other than "WIFI" as on a phone under
// way; after N seconds it ends, with an error when one was reported.
// game --editor [--work FOLDER] [--page TAB] [--seconds N]: the editor.
#include <thread>

#include "app/controls/app.h"
#include "app/controls/reports.h"
#include "app/debug/devconsole.h"
#include "app/debug/remoteconsole.h"
#include "app/models/channel/testchannel.h"
#include "app/models/login/savedlogin.h"
#include "app/views/base/modelscreens.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/log.h"
#include "editor/editormain.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "engine/widget.h"
#include "engine/window.h"
#include "native/platforminterface.h"
#include "rules/tables/settings.h"
#include "update/updateflow.h"

using engine::TheEngine;

namespace {

struct Options {
    std::string server, account, channel;
    double seconds = 0;
    bool isEditor = false;
    EditorOptions editor;
};

Options Read(int count, char** arguments) {
    Options options;
    options.isEditor = count > 1 && std::string(arguments[1]) == "--editor";
    for (int i = options.isEditor ? 2 : 1; i + 1 < count; i += 2) {
        std::string name = arguments[i], value = arguments[i + 1];
        if (name == "--work") options.editor.work = value;
        if (name == "--page") options.editor.pages = value;
        if (name == "--server") options.server = value;
        if (name == "--account") options.account = value;
        if (name == "--channel") options.channel = value;
        if (name == "--network") IPlatformInterface::getInstance().networkKind = value;
        if (name == "--seconds") options.seconds = std::atof(value.c_str());
    }
    return options;
}

std::string WritableFolder() {
    if (const char* folder = std::getenv("GAME_DATA")) return folder;
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    return data ? std::string(data) + "/game" : std::string(home ? home : ".") + "/.local/share/game";
}

// The login scene starts with what was used last.
void SaveLogin(const Options& options) {
    LoginParams params;
    if (!options.channel.empty()) {
        params["ip"] = {};  // the channel tells it
    } else if (size_t colon = options.server.rfind(':'); colon != std::string::npos) {
        params["ip"] = base::KeyValue{options.server.substr(0, colon), false};
        params["port"] = base::KeyValue{options.server.substr(colon + 1), true};
    }
    if (!options.account.empty()) params["account"] = base::KeyValue{options.account, false};
    SetLoginParams(params);
}

void StartGame(bool logIn) {
    MyApp::Start();
    InstallErrorHook();
    InstallModelScreens();
    AppStatic->run();
    if (!logIn) return;
    static uint64_t untilShown = TheEngine().scheduler.Every(0.5, [](double) {
        engine::Node* scene = TheEngine().RunningScene();
        auto button = scene ? scene->Find<engine::Widget>("btLogin") : nullptr;
        if (button && button->IsVisible() && button->Click()) TheEngine().scheduler.Cancel(untilShown);
    });
}

void StartClient(const Options& options) {
    SaveLogin(options);
    LoadSettings();
    if (std::string channel = options.channel.empty() ? SettingText("TEST_KIT") : options.channel;
        !channel.empty())
        UseTestKit(channel);
    update::UpdateFlow::Start([logIn = !options.account.empty()] { StartGame(logIn); });
}

void Run(const Options& options) {
    if (!options.isEditor) {
        DevConsole.Start();
        OpenRemoteConsole();
    }
    engine::Window window(options.isEditor ? "editor" : "game", engine::designSize);
    base::TheFiles().SetWritablePath(WritableFolder());
    options.isEditor ? StartEditor(options.editor) : StartClient(options);

    double start = base::TheClock().Monotonic(), last = start, owed = 0;
    while (!TheEngine().ending) {
        window.TakeInput();
        double now = base::TheClock().Monotonic();
        // The game counts in frames of 1/60 s; after a long halt it goes on from now.
        owed = std::min(owed + now - last, 0.25);
        last = now;
        if (owed < engine::frameSeconds) {
            std::this_thread::sleep_for(std::chrono::duration<double>(engine::frameSeconds - owed));
            continue;
        }
        for (; owed >= engine::frameSeconds; owed -= engine::frameSeconds) TheEngine().Frame();
        window.Draw();
        if (options.seconds > 0 && now - start > options.seconds) break;
    }
}

}  // namespace

int main(int count, char** arguments) {
    Options options = Read(count, arguments);
    try {
        Run(options);
    } catch (const std::exception& error) {
        base::ReportError(error.what());
    }
    const size_t faults = static_cast<size_t>(base::ErrorCount()) + base::Flaws().size();
    if (options.seconds <= 0 || faults == 0) return 0;
    printInfo("%d errors were reported", faults);
    return 1;
}
