// game [--server ADDRESS:PORT] [--account NAME] [--seconds N]: the client. With an account it logs in by itself; after N
// seconds it ends, with an error when one was reported.
#include "app/controls/app.h"
#include "app/controls/common/settings.h"
#include "app/views/base/modelscreens.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/window.h"
#include "script/script.h"

using engine::TheEngine;

namespace {

struct Options {
    std::string server, account;
    double seconds = 0;
};

Options Read(int count, char** arguments) {
    Options options;
    for (int i = 1; i + 1 < count; i += 2) {
        std::string name = arguments[i], value = arguments[i + 1];
        if (name == "--server") options.server = value;
        if (name == "--account") options.account = value;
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

void Run(const Options& options) {
    engine::Window window("game", engine::designSize);
    base::TheFiles().SetWritablePath(WritableFolder());
    LoadSettings();
    if (size_t colon = options.server.rfind(':'); colon != std::string::npos) {
        script::SetGlobal("SERVER_IP", options.server.substr(0, colon));
        script::SetGlobal("SERVER_PORT", std::atoi(options.server.c_str() + colon + 1));
    }
    MyApp& app = MyApp::Start();
    InstallModelScreens();
    app.run();

    double start = base::TheClock().Monotonic(), last = start, owed = 0;
    while (!TheEngine().ending) {
        window.TakeInput();
        double now = base::TheClock().Monotonic();
        // The game counts in frames of 1/60 s; after a long halt it goes on from now.
        owed = std::min(owed + now - last, 0.25);
        last = now;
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
    if (options.seconds > 0 && base::ErrorCount() > 0) printInfo("%d errors were reported", base::ErrorCount());
    return options.seconds > 0 && base::ErrorCount() > 0 ? 1 : 0;
}
