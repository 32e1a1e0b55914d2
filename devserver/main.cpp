// The stand-alone development server.
#include "devserver/server.h"

#include <cmath>
#include <csignal>
#include <ctime>

#include "native/tags/session.h"
#include "rules/tables/settings.h"

#include "base/arguments.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/log.h"
#include "devserver/features/combat.h"
#include "devserver/newworld.h"
#include "devserver/people.h"
#include "devserver/web/accountserver.h"
#include "devserver/web/updateserver.h"
#include "base/scheduler.h"

namespace {

constexpr const char* usage =
    R"(usage: gameserver [OPTION VALUE]...
  --port N          listens on this port of 127.0.0.1; by default on a free one
  --port-file FILE  written as soon as the server listens: line 1 is its port, line 2 the port of the channels' account server, line 3 the
                    address of the update server
  --world FILE      saves the world in this file; by default it isn't saved
  --earlier FILE    copies the old content of the --world file to this file and starts a new world
  --zone HOURS      UTC offset of the server's time; by default that of the computer
  --speed N         the world's time runs N times as fast
  --update FOLDER   also starts a server that offers the update in this folder
  --fault KIND      "cut": some downloads of the update break off; "damaged": some files arrive damaged
  --console         lets clients change all records of their player, as the developer console does
)";

volatile std::sig_atomic_t isEnding = 0;

// Starts the account server. If another development server already uses the configured
// port, it takes a free one.
std::unique_ptr<AccountServer> StartAccountServer(dev::Server& server) {
    LoadSettings();
    try {
        return std::make_unique<AccountServer>(server, static_cast<int>(Setting("ACCOUNT_PORT").Int()));
    } catch (const std::runtime_error&) {
        return std::make_unique<AccountServer>(server);
    }
}

// Starts the update server, if there is a folder with an update. It is as slow as a mobile network, so that
// the update's progress can be seen.
std::unique_ptr<UpdateServer> StartUpdateServer(const std::string& folder, const std::string& fault) {
    if (folder.empty()) return nullptr;
    auto server = std::make_unique<UpdateServer>(folder);
    server->SetSpeed(500'000);
    if (fault == "cut") server->cut = 3;
    if (fault == "damaged") server->damaged = 3;
    return server;
}

void AdvanceTime(dev::Server& server, int64_t seconds) {
    server.realm.timeOffset += seconds;
    server.Broadcast(server.TimeMessage());
}

int64_t LocalUtcOffset() {
    const auto now = static_cast<time_t>(base::TheClock().DeviceTime());
    tm local{};
    return localtime_r(&now, &local) ? local.tm_gmtoff : 0;
}

}  // namespace

int main(int count, char** arguments) {
    constexpr double hour = 3600;
    int port = 0;
    double speed = 1, zone = static_cast<double>(LocalUtcOffset()) / hour;
    std::string portFile, world, earlier, update, fault;
    base::Arguments options(count, arguments, usage);
    options.Read("--port", port);
    options.Read("--port-file", portFile);
    options.Read("--world", world);
    options.Read("--earlier", earlier);
    options.Read("--zone", zone);
    options.Read("--speed", speed);
    options.Read("--update", update);
    options.Read("--fault", fault);
    if (options.TakeFlag("--console")) dev::LetConsoleModifyRecords();
    options.ExitIfAnyLeft();
    try {
        if (!earlier.empty()) dev::ReplaceWorld(world, earlier);
        dev::Server server(port, world);
        server.realm.SetZoneFromClock(std::lround(zone * hour));
        dev::AddServerLords(server.realm);
        printInfo("the development server listens on 127.0.0.1:%d", server.Port());
        auto accounts = StartAccountServer(server);
        auto updates = StartUpdateServer(update, fault);
        const std::string ports =
            base::Format("%d\n%d\n%s\n", server.Port(), accounts->Port(), updates ? updates->Address() : "");
        if (!portFile.empty() && !base::Files::WritePath(portFile, ports))
            throw std::runtime_error("can't write " + portFile);
        if (speed > 1)
            base::TheScheduler().Every(
                1, [&server, speed](double) { AdvanceTime(server, static_cast<int64_t>(speed) - 1); });
        const auto end = [](int) { isEnding = 1; };
        std::signal(SIGTERM, end);
        // Keep ignoring it under nohup: the terminal may be closed.
        if (std::signal(SIGHUP, end) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
        double last = base::TheClock().MonotonicTime();
        while (!isEnding) {
            server.WaitForWork(10);
            double now = base::TheClock().MonotonicTime();
            base::RunPostedWork();
            base::TheScheduler().Advance(now - last);
            last = now;
        }
        dev::SettleFights(server.realm);  // the player may have closed the window during a fight
        if (server.worldFile) server.worldFile->Save();
        return 0;
    } catch (const std::exception& error) {
        printErrorWithoutThrow("%s", error.what());
        return 1;
    }
}
