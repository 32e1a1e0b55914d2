// Answers that screens ask for every second (red dots, counts): kept until a record changes that they were
// read from.
//
//     Kept<bool> dot_;
//     bool Have() { return dot_([&] { return ...; }); }
//
// What an answer depends on is noted while it is worked out, by the functions of records.h. An answer that
// looked at the clock holds for that second only.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

class ReadNotes {
  public:
    ReadNotes();  // notes what is read until it ends; notes nest
    ~ReadNotes();
    ReadNotes(const ReadNotes&) = delete;

    static void Read(const char* tag);
    // For a model that answers from its own memory: the event by which it tells of changes (changes.h), a constant.
    static void ReadEvent(const char* key);
    static void ReadClock();

    class Sources {
      public:
        bool Unchanged() const;
        void ReadAgain() const;  // for the notes of whoever uses the kept answer

      private:
        friend class ReadNotes;
        std::vector<std::pair<std::string, uint64_t>> tags_;  // and when their records had changed last
        std::vector<std::pair<const char*, int>> events_;  // and how often they had been told
        int64_t second_ = -1;  // of the clock, if that was read
        int64_t player_ = 0;  // who asked
        bool known_ = false;
    };
    Sources Taken() const;

  private:
    std::vector<const char*> tags_, events_;
    bool clock_ = false;
    ReadNotes* outer_;
};

template <class T>
class Kept {
  public:
    template <class Ask>
    const T& operator()(Ask&& ask) {
        if (sources_.Unchanged()) {
            sources_.ReadAgain();
            return value_;
        }
        ReadNotes notes;
        sources_ = {};  // an answer that fails isn't kept
        value_ = ask();
        sources_ = notes.Taken();
        return value_;
    }

  private:
    T value_{};
    ReadNotes::Sources sources_;
};
