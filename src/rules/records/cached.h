// Caches answers that several screens ask for (red dots, counts) until one of the records they were computed
// from changes.
//
//     Cached<bool> dot_;
//     bool HasDot() { return dot_([&] { return ...; }); }
//
// The functions of records.h note what is read while the answer is computed. An answer that read the clock is
// valid for that second only.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

class ReadTracker {
  public:
    ReadTracker();  // notes every read until it is destroyed; can be nested
    ~ReadTracker();
    ReadTracker(const ReadTracker&) = delete;

    static void TrackRead(const char* tag);
    // Notes that the answer also depends on data that a model stores itself. The key is the event that
    // announces changes of that data (changes.h) and must be a string constant.
    static void TrackEvent(const char* key);
    static void TrackClock();
    static void TrackUntil(int64_t time);  // notes that the answer changes at that server time

    class Sources {
      public:
        bool AreUnchanged() const;
        void RepeatReads() const;  // repeats the noted reads, for an outer cached answer that uses this one

      private:
        friend class ReadTracker;
        // Record tags, and when their records last changed.
        std::vector<std::pair<std::string, uint64_t>> tags_;
        // Event keys, and how often they had been announced.
        std::vector<std::pair<const char*, int>> events_;
        int64_t second_ = -1;  // server time if the clock was read, else -1
        int64_t until_ = INT64_MAX;
        int64_t player_ = 0;  // player whose records were read
        bool known_ = false;
    };
    Sources CollectSources() const;

  private:
    std::vector<const char*> tags_, events_;
    bool clock_ = false;
    int64_t until_ = INT64_MAX;
    ReadTracker* outer_;
};

template <class T>
class Cached {
  public:
    template <class Ask>
    const T& operator()(Ask&& ask) {
        if (sources_.AreUnchanged()) {
            sources_.RepeatReads();
            return value_;
        }
        ReadTracker notes;
        sources_ = {};  // if `ask` throws, nothing stays cached
        value_ = ask();
        sources_ = notes.CollectSources();
        return value_;
    }

  private:
    T value_{};
    ReadTracker::Sources sources_;
};
