// Logs in, loses the connection and reconnects again and again, as mobile players do.
#include <malloc.h>
#include <unistd.h>

#include <thread>

#include "app/controls/app.h"
#include "app/controls/scenestack.h"
#include "app/models/login/loginmanager.h"
#include "app/views/base/modelscreens.h"
#include "base/arguments.h"
#include "base/files.h"
#include "base/log.h"
#include "devserver/server.h"
#include "engine/engine.h"
#include "engine/node.h"
#include "engine/texture.h"
#include "rules/tables/settings.h"

namespace {

constexpr const char* usage =
    "usage: relogin [TIMES]\n"
    "Logs in, loses the connection and reconnects, by default 100 times. The exit code is 1 if there were errors or memory grew.\n";

void WaitFor(const char* what, const std::function<bool()>& holds) {
    for (int frame = 0; frame < 3600; ++frame) {
        if (holds()) return;
        engine::TheEngine().RunFrame();
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    throw std::runtime_error(std::string("timeout while waiting for ") + what);
}

bool IsInGame() { return scenestack.rootScene == "city.uicity" && !scenestack.IsChanging(); }

size_t AllocatedBytes() { return mallinfo2().uordblks; }

}  // namespace

int main(int count, char** arguments) {
    base::Arguments words(count, arguments, usage);
    const int times = words.NextNumber(100);
    words.ExitIfAnyLeft();
    std::string folder = "/tmp/relogin" + std::to_string(getpid());
    int failed = 0;
    try {
        base::SetPrintFunc([](const std::string&) {});
        base::TheFiles().SetWritablePath(folder);
        dev::Server server;
        LoadSettings();
        MyApp::Start();
        InstallModelScreens();
        engine::TheEngine().SetScreenSize(engine::designSize);
        LoginManager& login = GetManager<LoginManager>();
        login.loginSta = Sta_LsAllocate;  // the login screen sets this state, too
        size_t before = 0;
        for (int i = 0; i < times; ++i) {
            login.Connect("127.0.0.1", server.Port());
            login.Login("lord", "any");
            WaitFor("the first scene", IsInGame);
            server.DropConnections();
            WaitFor("the lost connection", [] { return !IsInGame(); });
            WaitFor("the new connection", IsInGame);
            login.DoDisConnect();
            WaitFor("the logout", [&] { return !server.FirstLord(); });
            // By now everything that is cached for the whole run exists.
            if (i == times / 2) before = AllocatedBytes();
        }
        size_t after = AllocatedBytes();
        std::printf("%d logins and losses, %d errors, memory %zu KB, then %zu KB\n", times,
                    base::ErrorCount(), before / 1024, after / 1024);
        failed = base::ErrorCount() > 0 || after > before + before / 20;
    } catch (const std::exception& error) {
        std::printf("%s\n", error.what());
        failed = 1;
    }
    base::Files::RemovePath(folder);
    return failed;
}
