// The game's world: all lords and what they share. It goes on no matter who is logged in.
#pragma once
#include <cmath>
#include <functional>
#include <set>

#include "devserver/lord.h"
#include "devserver/rows.h"

namespace dev {

class Realm {
  public:
    explicit Realm(uint64_t seed = 1);
    ~Realm();

    Lord& NewLord();
    Lord* Find(int64_t playerId);
    Lord& FindOrThrow(int64_t playerId);  // throws "玩家不存在"
    std::vector<Lord*> Lords();  // in the order in which they were created

    // The next number of a series, from 1 on, for numbers that aren't row ids.
    int64_t NextNumber(const std::string& of) { return ++numbers_[of]; }
    std::vector<int64_t> RoomsOf(Room::Kind kind) const;  // ids of the rooms of that kind that contain rows
    std::vector<Row*> RowsIn(const Room& room);

    // Seconds since 1970. Never goes back. While a due event runs, this is the time at which it was due.
    int64_t Now() const;
    int64_t timeOffset = 0;  // seconds by which the realm's time is deliberately ahead of the device's clock
    int64_t zone = 8 * 3600;  // the server's UTC offset in seconds
    // Sets `zone` so that the hours of the day match the device's clock, even if the
    // realm's time is ahead of it.
    void SetZoneFromClock(int64_t clocksZone);
    int64_t DayOf(int64_t time) const;  // the midnight at which the day of `time` began
    // True while events that were due during a long pause, such as the computer's sleep,
    // are still being processed.
    bool IsCatchingUp() const;
    int64_t RandomBelow(int64_t count);  // a random number from 0 to count - 1
    template <class T>
    const T& RandomOf(const std::vector<T>& some) {
        if (some.empty()) throw std::logic_error("can't draw from an empty list");
        return some[static_cast<size_t>(RandomBelow(std::ssize(some)))];
    }
    size_t RandomByWeight(const std::vector<int64_t>& weights);
    void ChangeRandomSeed(uint64_t luck);  // changes all later random draws; 0 leaves them as they are

    // Runs `work` as a transaction. If it throws, all changes are rolled back and nothing is sent. While it
    // runs, the rules read the records that `who` sees. At the end, changes are sent to all clients. Calls
    // can be nested: an inner call that throws only rolls back its own changes.
    void RunTransaction(RealmView& who, const std::function<void()>& work);

    // Returns the names of the row's fields whose time has been processed (see RowTimer) and still stands in
    // the row. These times don't trigger anything again.
    std::vector<std::string> PastTimes(const Row& row) const;

    // Processes everything that has become due, in order: events (RowTimer) and daily work
    // (DailyTimer). Stops after `patience` seconds of work; the realm's time then stands still until
    // the next call continues.
    void Advance(double patience = INFINITY);

  private:
    friend class Place;
    friend class RealmView;
    friend class Lord;
    friend class Listener;
    friend class WorldFile;
    struct DueTimer {
        int64_t time;
        std::string tag;
        Room room;
        int64_t id;
        int which;
        int64_t said;  // the time in the row; `time` is later if the event is retried after a failure
        auto operator<=>(const DueTimer&) const = default;
    };
    int64_t CorrectedDeviceTime() const;  // the device's clock plus timeOffset and clockCorrection_
    // Keeps the realm's time going if the device's clock was set back.
    void AdjustToClockChange(int64_t time);
    void SetClockCorrection(int64_t seconds);
    // Indexed by SchemaIndex(schema); null if the room never had such rows.
    using Tables = std::vector<std::unique_ptr<RecordTable>>;

    RecordTable* Table(const Room& room, const RecordSchema& schema);
    RecordTable& TableFor(const Room& room, const RecordSchema& schema);
    std::shared_ptr<Row> MakeRow(const Room& room, const std::string& tag, const Fields& fields,
                                 int64_t id = 0);
    Row& Add(Room room, const std::string& tag, const Fields& fields);
    void InsertRow(const std::shared_ptr<Row>& row);
    void RemoveRow(const std::shared_ptr<Row>& row);
    void Change(Row& row, int column, const Datum& value);
    void HandleChange(Row& row, bool gone, bool isTold = true);
    void Schedule(Row& row, bool gone);
    void RestorePastTimes(const Row& row, const std::vector<std::string>& fields);
    void AddUndoStep(std::function<void()> undo) {
        if (depth_ > 0) undo_.push_back(std::move(undo));
    }
    void RunChangeHandlers();
    bool HaveTagsChanged(Lord& lord, size_t follower);
    void Run(DueTimer due);

    std::map<Room, Tables> rooms_;
    std::map<int64_t, std::unique_ptr<Lord>> lords_;
    // The last number of each series; ids of rows are counted by tag.
    std::map<std::string, int64_t> numbers_;
    std::set<DueTimer> due_;
    std::map<std::pair<const Row*, int>, DueTimer> dueOf_;
    std::vector<Listener*> listeners_;
    std::vector<std::function<void()>> undo_;
    std::set<int64_t> changedLords_;  // lords whose rows changed
    bool hasWorldFile_ = false;  // true if a WorldFile saves the realm, so that changes are collected for it
    std::set<std::tuple<std::string, Room, int64_t>> unsaved_;
    std::set<int64_t> unsavedLords_;
    int depth_ = 0;
    int64_t moment_ = 0, dailyUntil_ = 0;
    // Seconds added to the device's clock after it was set back, until it is set forward again.
    int64_t clockCorrection_ = 0;
    int64_t wentBackAt_ = 0;  // what the device's clock showed before it was set back
    int64_t reached_ = 0;  // everything that was due until this time has been done
    bool isLate_ = false;  // Advance() stopped before everything due was done
    uint64_t randomState_;
};

// Runs work at the time that a column of a row contains, no matter who is logged in.
//
//     const RowTimer trained{&record::trainsoldier::endTime, [](Lord& lord, record::trainsoldier& order) { ... }};
//
// A new value in the field replaces the old time; 0 means no time. The work usually clears the
// field or deletes the row.
//
// With a delay, the work runs that many seconds after the time in the field. The delay
// is the name of a constant:
//
//     const RowTimer harvest{&record::resourcecity::startTime, "WarCountryRes_TotalTime", ...};
struct RowTimer {
    // `work` takes a Lord& for rows in a lord's own room, and a RealmView& for rows in other rooms.
    template <class Kind, class Work>
    RowTimer(int64_t (Kind::*time)() const, Work work) : RowTimer(time, "", work) {}
    template <class Kind, class Work>
    RowTimer(int64_t (Kind::*time)() const, const char* delay, Work work)
        : RowTimer(Kind::recordTag, record::NameOf(time), delay, work) {}
    template <class Work>
    RowTimer(const TagName& tag, const std::string& field, const char* delay, Work work) {
        Add(tag, field, delay, ForAnyRow(std::function(work)));
    }

  private:
    using Tag = const std::string&;
    static void Add(Tag tag, Tag field, const char* delay, std::function<void(Lord&, Row&)> work);
    static void Add(Tag tag, Tag field, const char* delay, std::function<void(RealmView&, Row&)> work);
};

// Runs work every day at a time in the server's zone; a new day begins at 0:00. Work that concerns
// each lord or each season of the war should take a Lord or a season: an error in one of them then
// doesn't affect the others.
struct DailyTimer {
    using Seconds = std::vector<int64_t> (*)();  // seconds of the day, for times that come from a table
    DailyTimer(int hour, int minute, void (*work)(Realm& realm));
    DailyTimer(int hour, int minute, void (*work)(Lord& lord));
    DailyTimer(int hour, int minute, void (*work)(RealmView& season));
    DailyTimer(Seconds seconds, void (*work)(Realm& realm));
    DailyTimer(Seconds seconds, void (*work)(Lord& lord));
    DailyTimer(Seconds seconds, void (*work)(RealmView& season));
};
// Each full hour as a second of the day, without `until`.
std::vector<int64_t> FullHours(int64_t from, int64_t until);

// Runs for each lord whose rows have changed, before the changes are sent, and again until nothing changes
// any more. Naming the tags that the work depends on avoids needless runs.
struct OnChange {
    explicit OnChange(void (*follow)(Lord& lord));
    OnChange(std::vector<std::string> tags, void (*follow)(Lord& lord));
};

}  // namespace dev
