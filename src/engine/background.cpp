#include "engine/background.h"

#include <condition_variable>
#include <thread>

#include "base/clock.h"
#include "base/log.h"
#include "engine/engine.h"

namespace engine {
namespace {

struct Job {
    std::function<void()> work, then;
    std::string fault;
};

// Runs `work` and returns the message of its exception, or an empty text. The game goes on
// without files that are broken.
std::string RunAndCatchError(const std::function<void()>& work) {
    try {
        work();
        return {};
    } catch (const std::exception& error) {
        return error.what();
    }
}
void LogFault(const std::string& fault) {
    if (!fault.empty()) printFlaw("%s", fault);
}

// Runs jobs on a single thread, because phones have few cores and files are read one after another anyway.
class Loader {
  public:
    Loader() : thread_([this] { RunJobs(); }) {}
    ~Loader() {
        {
            std::lock_guard lock(mutex_);
            ending_ = true;
        }
        wake_.notify_all();
        thread_.join();
    }
    void Add(std::shared_ptr<Job> job) {
        std::lock_guard lock(mutex_);
        jobs_.push_back(std::move(job));
        wake_.notify_one();
    }

  private:
    void RunJobs() {
        while (true) {
            std::shared_ptr<Job> job;
            {
                std::unique_lock lock(mutex_);
                wake_.wait(lock, [this] { return ending_ || !jobs_.empty(); });
                if (ending_) return;
                job = std::move(jobs_.front());
                jobs_.pop_front();
            }
            job->fault = RunAndCatchError(job->work);
            QueueFinishedJob(std::move(job));
        }
    }

    void QueueFinishedJob(std::shared_ptr<Job> job) {
        std::lock_guard lock(mutex_);
        done_.push_back(std::move(job));
        if (done_.size() == 1) base::PostToMainThread([this] { FinishJobs(); });
    }

    // Finishes jobs by calling their `then` on the game thread. Once these calls have used their share of a
    // frame's time, the other jobs wait for the next frame.
    void FinishJobs() {
        constexpr double share = 0.004;
        const double end = base::TheClock().ThreadTime() + share;
        for (std::shared_ptr<Job> job = FirstDone(); job; job = NextDone()) {
            LogFault(job->fault);
            base::RunGuarded("what was loaded", job->then);
            if (base::TheClock().ThreadTime() >= end) {
                if (NextDone()) base::PostToMainThread([this] { FinishJobs(); });
                return;
            }
        }
    }
    std::shared_ptr<Job> FirstDone() {
        std::lock_guard lock(mutex_);
        return done_.front();
    }
    std::shared_ptr<Job> NextDone() {
        std::lock_guard lock(mutex_);
        done_.pop_front();
        return done_.empty() ? nullptr : done_.front();
    }

    std::mutex mutex_;
    std::condition_variable wake_;
    std::deque<std::shared_ptr<Job>> jobs_, done_;
    bool ending_ = false;
    std::thread thread_;
};

}  // namespace

static int jobs = 0;
static bool atOnce = false;
int CountBackgroundJobs() { return jobs; }
void RunJobsImmediately(bool on) { atOnce = on; }

void RunInBackground(std::function<void()> work, std::function<void()> then) {
    static Loader loader;
    ++jobs;
    auto back = [then = std::move(then)] {
        --jobs;
        if (then) then();
    };
    if (atOnce) {
        LogFault(RunAndCatchError(work));
        return base::PostToMainThread(back);
    }
    loader.Add(std::make_shared<Job>(Job{std::move(work), back, {}}));
}

}  // namespace engine
