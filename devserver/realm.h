// The game's world: all lords and what they share. It goes on whoever is logged in.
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
    Lord& Must(int64_t playerId);  // throws "玩家不存在"
    std::vector<Lord*> Lords();    // in the order in which they came

    int64_t Number(const std::string& of) { return ++numbers_[of]; }  // 1, 2, ... by name: what isn't a row's id
    std::vector<int64_t> RoomsOf(Room::Kind kind) const;  // those in which rows stand
    std::vector<Row*> RowsIn(const Room& room);

    // Seconds since 1970; they never go back. While something due runs, the moment at which it was due.
    int64_t Now() const;
    int64_t timeOffset = 0;  // that it is meant to be ahead of the device's clock
    int64_t zone = 8 * 3600;  // seconds that the hours of the day are ahead of those in UTC
    void KeepHoursOf(int64_t clocksZone);  // also when the time is ahead of that clock
    int64_t DayOf(int64_t time) const;  // its midnight before
    // The computer has slept for long, and what was due meanwhile isn't done yet.
    bool IsCatchingUp() const;
    int64_t Lot(int64_t count);  // 0 to count - 1
    template <class T>
    const T& AnyOf(const std::vector<T>& some) {
        if (some.empty()) throw std::logic_error("a lot among nothing");
        return some[static_cast<size_t>(Lot(std::ssize(some)))];
    }
    size_t LotByWeight(const std::vector<int64_t>& weights);
    void Shuffle(uint64_t luck);  // all later lots fall otherwise; 0: they don't

    // All of it or nothing: when the work throws, no record has changed and nobody was told anything. Rules answer `who`. At the
    // end everybody hears what is new. Work within work is taken back by itself.
    void Do(World& who, const std::function<void()>& work);

    // Fields of the row whose time has come and still stands there: nothing comes of it any more.
    std::vector<std::string> PastTimes(const Row& row) const;

    // Runs what was due until now, in its order: whatever ends later (Due) and the days' hours (Daily). After so many seconds of
    // work it stops, and time stands where it got until it goes on.
    void Advance(double patience = INFINITY);

  private:
    friend class Row;
    friend class World;
    friend class Lord;
    friend class Listener;
    friend class Keeper;
    struct DueAt {
        int64_t time;
        std::string tag;
        Room room;
        int64_t id;
        int which;
        int64_t said;  // by the row: what has failed comes later
        auto operator<=>(const DueAt&) const = default;
    };
    int64_t Clock() const;  // the device's, with the offset and the bridge
    void GoOnFrom(int64_t time);  // a clock that was put back stops nothing
    void SetBridge(int64_t seconds);
    using Tables = std::vector<std::unique_ptr<RecordTable>>;  // by the places of their schemas; null where nothing ever stood

    RecordTable* Table(const Room& room, const RecordSchema& schema);
    RecordTable& TableFor(const Room& room, const RecordSchema& schema);
    std::shared_ptr<Row> Make(const Room& room, const std::string& tag, const Fields& fields, int64_t id = 0);
    Row& Add(Room room, const std::string& tag, const Fields& fields);
    void Put(const std::shared_ptr<Row>& row);
    void Take(const std::shared_ptr<Row>& row);
    void Change(Row& row, int column, const Datum& value);
    void Changed(Row& row, bool gone, bool isTold = true);
    void Schedule(Row& row, bool gone);
    void LeavePast(const Row& row, const std::vector<std::string>& fields);
    void Undo(std::function<void()> undo) {
        if (depth_ > 0) undo_.push_back(std::move(undo));
    }
    void Follow();
    bool HasNews(Lord& lord, size_t follower);
    void Run(DueAt due);

    std::map<Room, Tables> rooms_;
    std::map<int64_t, std::unique_ptr<Lord>> lords_;
    std::map<std::string, int64_t> numbers_;  // the last id given, by tag
    std::set<DueAt> due_;
    std::map<std::pair<const Row*, int>, DueAt> dueOf_;
    std::vector<Listener*> listeners_;
    std::vector<std::function<void()>> undo_;
    std::set<int64_t> touched_;  // lords whose rows changed
    bool isKept_ = false;  // by a Keeper, who takes what is new from time to time
    std::set<std::tuple<std::string, Room, int64_t>> unsaved_;
    std::set<int64_t> unsavedLords_;
    int depth_ = 0;
    int64_t moment_ = 0, dailyUntil_ = 0;
    int64_t bridge_ = 0;  // over the time by which the device's clock went back, until that is put right
    int64_t wentBackAt_ = 0;  // what that clock had shown before
    int64_t reached_ = 0;  // time when all was done that was due
    bool isLate_ = false;  // more was due than it had patience for
    uint64_t lots_;
};

// What a row's field says: the time at which something ends. The server sees to it, whoever is logged in.
//
//     const Due trained{"trainsoldier", "endTime", [](Lord& lord, Row& order) { ... }};
//
// A new time in the field counts instead of the former one; 0 is no time. The work usually clears the field or deletes the row.
//
//     const Due harvest{"resourcecity", "startTime", "WarCountryRes_TotalTime", ...};      // so many seconds after it, a constant
struct Due {
    Due(const char* tag, const char* field, void (*work)(Lord& lord, Row& row));  // of rows that a lord has
    Due(const char* tag, const char* field, void (*work)(World& world, Row& row));  // of rows that stand in another room
    Due(const char* tag, const char* field, const char* delay, void (*work)(Lord& lord, Row& row));
    Due(const char* tag, const char* field, const char* delay, void (*work)(World& world, Row& row));
};

// Every day at that time in the server's zone; at 0:00 a new day begins. What concerns each lord, or each season of the war, by himself
// takes one: a mistake with him is no other one's.
struct Daily {
    using Seconds = std::vector<int64_t> (*)();  // of the day, when a table names the times
    Daily(int hour, int minute, void (*work)(Realm& realm));
    Daily(int hour, int minute, void (*work)(Lord& lord));
    Daily(int hour, int minute, void (*work)(World& season));
    Daily(Seconds seconds, void (*work)(Realm& realm));
    Daily(Seconds seconds, void (*work)(Lord& lord));
    Daily(Seconds seconds, void (*work)(World& season));
};
std::vector<int64_t> FullHours(int64_t from, int64_t until);  // their seconds of the day, the last one without

// Runs for each lord whose rows have changed, before anybody hears of it, until nothing changes any more. It is cheaper when it
// names the tags from whose rows its work follows.
struct OnChange {
    explicit OnChange(void (*follow)(Lord& lord));
    OnChange(std::vector<std::string> tags, void (*follow)(Lord& lord));
};

}  // namespace dev
