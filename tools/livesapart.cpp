#include "tools/livesapart.h"

#include <sys/wait.h>
#include <unistd.h>

#include "base/files.h"

namespace fs = std::filesystem;

namespace {

void Begin(unsigned seed, const fs::path& folder, const Live& live) {
    std::fflush(nullptr);
    if (fork()) return;
    const int screen = dup(STDOUT_FILENO);
    if (!std::freopen((folder.string() + ".log").c_str(), "w", stdout)) std::_Exit(1);
    std::setvbuf(stdout, nullptr, _IOLBF, 0);  // it can be read while he lives
    setenv("KEPT", (folder / "now.world").c_str(), 1);
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "none", 1);  // music costs as much as a tenth of a life
    Life life{"", true};
    try {
        life = live(seed, folder);
    } catch (const std::exception& error) {
        life.end = error.what();
    }
    dprintf(screen, "%s: %s\n", folder.filename().c_str(), life.end.c_str());
    fs::remove_all(folder);
    base::Files::RemovePath(base::TheFiles().WritablePath());
    std::fflush(stdout);
    std::_Exit(life.isHeld);
}

// False: it held him, or he ended otherwise.
bool AwaitEnd() {
    int status = 0;
    wait(&status);
    if (WIFSIGNALED(status)) printf("one of them has crashed\n");
    return status == 0;
}

}  // namespace

int LiveApart(const fs::path& folder, unsigned seed, const Live& live) {
    Begin(seed, folder, live);
    return AwaitEnd() ? 0 : 1;
}

int LiveApart(unsigned count, unsigned firstSeed, const fs::path& folder, const Live& live) {
    const char* jobs = std::getenv("JOBS");
    const unsigned most = jobs ? std::stoul(jobs) : 4;
    int isHeld = 0;
    for (unsigned begun = 0, ended = 0; ended < count;)
        if (begun < count && begun - ended < most) {
            const unsigned seed = firstSeed + begun++;
            const fs::path own = folder / std::to_string(seed);
            fs::remove_all(own);  // whoever lived there was ended
            fs::create_directories(own);
            Begin(seed, own, live);
        } else {
            isHeld |= !AwaitEnd();
            ++ended;
        }
    return isHeld;
}
