#include "tools/livesapart.h"

#include <sys/wait.h>
#include <unistd.h>

#include <map>

#include "base/format.h"

namespace fs = std::filesystem;

namespace {

std::map<pid_t, fs::path>& TemporaryFolders() {
    static std::map<pid_t, fs::path> homes;
    return homes;
}

fs::path NewFolder() {
    std::string name = fs::temp_directory_path() / "life-XXXXXX";
    if (!mkdtemp(name.data())) throw std::runtime_error("can't make " + name);
    return name;
}

void StartProcess(unsigned seed, const fs::path& log, const SimulateLife& live) {
    const LifeFolders home{NewFolder(), log.parent_path()};
    std::fflush(nullptr);
    if (const pid_t child = fork()) return void(TemporaryFolders()[child] = home.own);
    const int screen = dup(STDOUT_FILENO);
    if (!std::freopen(log.c_str(), "w", stdout)) std::_Exit(1);
    std::setvbuf(stdout, nullptr, _IOLBF, 0);  // so that the log can be read during the simulation
    setenv("TMPDIR", home.own.c_str(), 1);
    setenv("KEPT", (home.own / "now.world").c_str(), 1);
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "none", 1);  // music would take up to a tenth of the time
    LifeResult life{"", true};
    try {
        life = live(seed, home);
    } catch (const std::exception& error) {
        life.end = error.what();
    }
    dprintf(screen, "%s: %s\n", log.stem().c_str(), life.end.c_str());
    std::fflush(stdout);
    std::_Exit(life.isBlocked);
}

// Waits for the end of one life. Returns false if the player was blocked, or if the process failed.
bool AwaitProcess() {
    int status = 0;
    fs::remove_all(TemporaryFolders().extract(wait(&status)).mapped());
    if (WIFSIGNALED(status)) printf("a simulated player's process has crashed\n");
    return status == 0;
}

}  // namespace

int SimulateLives(const fs::path& log, unsigned seed, const SimulateLife& live) {
    StartProcess(seed, log, live);
    return AwaitProcess() ? 0 : 1;
}

int SimulateLives(unsigned count, unsigned firstSeed, const fs::path& folder, const SimulateLife& live) {
    const char* jobs = std::getenv("JOBS");
    const unsigned most = jobs ? std::stoul(jobs) : 4;
    fs::create_directories(folder);
    int isBlocked = 0;
    for (unsigned begun = 0, ended = 0; ended < count;)
        if (begun < count && begun - ended < most) {
            const unsigned seed = firstSeed + begun++;
            StartProcess(seed, folder / base::Format("%d.log", seed), live);
        } else {
            isBlocked |= !AwaitProcess();
            ++ended;
        }
    return isBlocked;
}
