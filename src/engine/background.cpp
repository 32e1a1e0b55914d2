#include "engine/background.h"

#include <condition_variable>
#include <thread>

#include "base/log.h"
#include "engine/engine.h"

namespace engine {
namespace {

struct Job {
    std::function<void()> work, then;
    std::string error;
};

// One thread: a phone has few, and files are read one after another anyway.
class Loader {
  public:
    Loader() : thread_([this] { Work(); }) {}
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
    void Work() {
        while (true) {
            std::shared_ptr<Job> job;
            {
                std::unique_lock lock(mutex_);
                wake_.wait(lock, [this] { return ending_ || !jobs_.empty(); });
                if (ending_) return;
                job = std::move(jobs_.front());
                jobs_.pop_front();
            }
            try {
                job->work();
            } catch (const std::exception& error) {
                job->error = error.what();
            }
            base::Post([job = std::move(job)] {
                if (!job->error.empty()) printErrorWithoutThrow("%s", job->error);
                if (job->then) job->then();
            });
        }
    }

    std::mutex mutex_;
    std::condition_variable wake_;
    std::deque<std::shared_ptr<Job>> jobs_;
    bool ending_ = false;
    std::thread thread_;
};

}  // namespace

static int jobs = 0;
static bool atOnce = false;
int BackgroundJobs() { return jobs; }
void JobsAtOnce(bool on) { atOnce = on; }

void InBackground(std::function<void()> work, std::function<void()> then) {
    static Loader loader;
    ++jobs;
    auto back = [then = std::move(then)] {
        --jobs;
        if (then) then();
    };
    if (atOnce) {
        base::Guarded("background", work);
        return base::Post(back);
    }
    loader.Add(std::make_shared<Job>(Job{std::move(work), back, {}}));
}

}  // namespace engine
