// Measures the longest frame while the player waits for something.
#pragma once
#include <malloc.h>

#include <thread>

#include "app/controls/scenestack.h"
#include "base/clock.h"
#include "engine/background.h"
#include "engine/engine.h"
#include "engine/window.h"

// Measures the processor time that the game's thread needs for each frame, from a tap until everything is
// loaded and idle. Processor time isn't affected by other programs. Drawing isn't counted, since without a
// graphics card the processor also computes the pixels.
class FreezeMeter {
  public:
    explicit FreezeMeter(engine::Window& window) : window_(window) {
        TouchMemory();
        engine::RunJobsImmediately(false);
    }
    ~FreezeMeter() { engine::RunJobsImmediately(true); }
    FreezeMeter(const FreezeMeter&) = delete;

    double LongestFrame(const std::function<void()>& tapped,
                        int quiet = 60) {  // the measurement ends after this many idle frames
        double longest = MeasureFrame(tapped);
        for (int rest = 0; rest < quiet; rest = IsBusy() ? 0 : rest + 1)
            longest = std::max(longest, MeasureFrame([] {}));
        return longest;
    }

  private:
    static bool IsBusy() { return engine::CountBackgroundJobs() > 0 || scenestack.IsChanging(); }

    // Accesses new memory before the measurement, so that later allocations reuse it. On a virtual machine
    // the first access to 4 MB can take 10 ms, on a device only 1 ms.
    static void TouchMemory() {
        constexpr int block = 16 << 20, blocks = 8;
        mallopt(M_MMAP_THRESHOLD, 2 * block);
        mallopt(M_TRIM_THRESHOLD, 2 * block * blocks);
        std::vector<std::vector<char>> touched;
        for (int i = 0; i < blocks; ++i) touched.emplace_back(block, char{1});
    }

    double MeasureFrame(const std::function<void()>& tapped) {
        const double start = base::TheClock().ThreadTime();
        tapped();
        engine::TheEngine().Step(0);
        const double took = base::TheClock().ThreadTime() - start;
        window_.Draw();
        // Gives background loaders the time that they have between two frames in the game.
        std::this_thread::sleep_for(std::chrono::milliseconds(12));
        return took;
    }

    engine::Window& window_;
};
