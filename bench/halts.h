// Measures the longest frame while the player waits for something.
#pragma once
#include <malloc.h>

#include <thread>

#include "app/controls/scenestack.h"
#include "base/clock.h"
#include "engine/background.h"
#include "engine/engine.h"
#include "engine/window.h"

// Counts the processor time of the game's thread, so that other programs don't matter, from the tap until
// everything is loaded and idle. Drawing is left out, since here the processor also computes the pixels.
class Halts {
  public:
    explicit Halts(engine::Window& window) : window_(window) {
        TouchMemory();
        engine::JobsAtOnce(false);
    }
    ~Halts() { engine::JobsAtOnce(true); }
    Halts(const Halts&) = delete;

    double Longest(const std::function<void()>& tapped,
                   int quiet = 60) {  // the measurement ends after this many idle frames
        double longest = Frame(tapped);
        for (int rest = 0; rest < quiet; rest = IsBusy() ? 0 : rest + 1)
            longest = std::max(longest, Frame([] {}));
        return longest;
    }

  private:
    static bool IsBusy() { return engine::BackgroundJobs() > 0 || scenestack.IsChanging(); }

    // On a virtual machine the first access to 4 MB of new memory can take 10 ms, which takes 1 ms on a
    // device. So the memory is touched beforehand.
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
        // The time that background loaders have between two frames.
        std::this_thread::sleep_for(std::chrono::milliseconds(12));
        return took;
    }

    engine::Window& window_;
};
