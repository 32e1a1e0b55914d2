// The longest frame of what a player waits for.
#pragma once
#include <malloc.h>

#include <thread>

#include "app/controls/scenestack.h"
#include "base/clock.h"
#include "engine/background.h"
#include "engine/engine.h"
#include "engine/window.h"

// Processor time of the game's thread, so that other programs don't count: from the tap until all has loaded and rests. Drawing is left
// out, since here the processor fills the pixels as well.
class Halts {
  public:
    explicit Halts(engine::Window& window) : window_(window) {
        TouchMemory();
        engine::JobsAtOnce(false);
    }
    ~Halts() { engine::JobsAtOnce(true); }
    Halts(const Halts&) = delete;

    double Longest(const std::function<void()>& tapped,
                   int quiet = 60) {  // so many frames without work end it
        double longest = Frame(tapped);
        for (int rest = 0; rest < quiet; rest = IsBusy() ? 0 : rest + 1)
            longest = std::max(longest, Frame([] {}));
        return longest;
    }

  private:
    static bool IsBusy() { return engine::BackgroundJobs() > 0 || scenestack.IsChanging(); }

    // A virtual machine can take 10 ms for 4 MB that a process has never touched, where a device takes one: it is touched before.
    static void TouchMemory() {
        constexpr int block = 16 << 20, blocks = 8;
        mallopt(M_MMAP_THRESHOLD, 2 * block);
        mallopt(M_TRIM_THRESHOLD, 2 * block * blocks);
        std::vector<std::vector<char>> touched;
        for (int i = 0; i < blocks; ++i) touched.emplace_back(block, char{1});
    }

    double Frame(const std::function<void()>& tapped) {
        const double start = base::TheClock().Thread();
        tapped();
        engine::TheEngine().Step(0);
        const double took = base::TheClock().Thread() - start;
        window_.Draw();
        std::this_thread::sleep_for(std::chrono::milliseconds(12));  // what a loader has between two frames
        return took;
    }

    engine::Window& window_;
};
