// The realm's time: its clock, events that are due, and daily work.
#include "base/clock.h"
#include "base/log.h"
#include "devserver/realm.h"
#include "record/season.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

struct TimerKind {
    std::string tag, field, delay;
    std::function<void(Lord&, Row&)> ofLord;
    std::function<void(RealmView&, Row&)> ofWorld;
};
std::vector<TimerKind>& TimerKinds() {
    static auto* kinds = new std::vector<TimerKind>;
    return *kinds;
}

using DayWork = std::function<void(Realm&)>;
struct DailySlot {
    int64_t second;
    DayWork work;
};
struct DailyWork {
    std::function<std::vector<int64_t>()> seconds;
    DayWork work;
};
std::vector<DailyWork>& DailyWorks() {
    static auto* works = new std::vector<DailyWork>;
    return *works;
}
const std::vector<DailySlot>& DailySlots() {
    static auto* hours = new std::vector<DailySlot>;
    // Tables can't be read yet when the static DailyTimer objects are created.
    for (const DailyWork& daily : std::exchange(DailyWorks(), {}))
        for (int64_t second : daily.seconds()) hours->push_back({second, daily.work});
    return *hours;
}

int64_t NextTimeOfDay(const Realm& realm, int64_t second, int64_t after) {
    int64_t today = realm.DayOf(after) + second;
    return today > after ? today : today + secondsPerDay;
}

// The rooms whose rows the handlers of RowTimer and DailyTimer see when they run for `room`: that room and
// the one with everybody's rows. For a country, the room of its season is added.
std::vector<Room> VisibleRooms(const Room& room) {
    std::vector<Room> rooms{{Room::All, 0}};
    if (room.kind == Room::Country) rooms.push_back({Room::Season, room.id / 16});
    if (room.kind != Room::All) rooms.push_back(room);
    return rooms;
}

}  // namespace

void RowTimer::Add(Tag tag, Tag field, const char* delay, std::function<void(Lord&, Row&)> work) {
    TimerKinds().push_back({tag, field, delay, std::move(work), nullptr});
}
void RowTimer::Add(Tag tag, Tag field, const char* delay, std::function<void(RealmView&, Row&)> work) {
    TimerKinds().push_back({tag, field, delay, nullptr, std::move(work)});
}

namespace {

std::function<std::vector<int64_t>()> At(int hour, int minute) {
    return [second = hour * 3600 + minute * 60] { return std::vector<int64_t>{second}; };
}

void RunDailyWork(RealmView& who, const std::function<void()>& work) {
    base::RunGuarded("a daily event", [&] { who.realm().RunTransaction(who, work); });
}
DayWork ForAll(void (*work)(Realm&)) {
    return [work](Realm& realm) {
        RealmView everybody(realm, VisibleRooms({Room::All, 0}));
        RunDailyWork(everybody, [&] { work(realm); });
    };
}
DayWork ForEach(void (*work)(Lord&)) {
    return [work](Realm& realm) {
        for (Lord* lord : realm.Lords()) RunDailyWork(*lord, [&] { work(*lord); });
    };
}
DayWork ForEach(void (*work)(RealmView&)) {
    return [work](Realm& realm) {
        for (int64_t id : realm.RoomsOf(Room::Season))
            if (RealmView season(realm, VisibleRooms({Room::Season, id})); season.FindOne<record::wartime>())
                RunDailyWork(season, [&] { work(season); });
    };
}

}  // namespace

DailyTimer::DailyTimer(int hour, int minute, void (*work)(Realm&)) {
    DailyWorks().push_back({At(hour, minute), ForAll(work)});
}
DailyTimer::DailyTimer(int hour, int minute, void (*work)(Lord&)) {
    DailyWorks().push_back({At(hour, minute), ForEach(work)});
}
DailyTimer::DailyTimer(int hour, int minute, void (*work)(RealmView&)) {
    DailyWorks().push_back({At(hour, minute), ForEach(work)});
}
DailyTimer::DailyTimer(Seconds seconds, void (*work)(Realm&)) {
    DailyWorks().push_back({seconds, ForAll(work)});
}
DailyTimer::DailyTimer(Seconds seconds, void (*work)(Lord&)) {
    DailyWorks().push_back({seconds, ForEach(work)});
}
DailyTimer::DailyTimer(Seconds seconds, void (*work)(RealmView&)) {
    DailyWorks().push_back({seconds, ForEach(work)});
}
std::vector<int64_t> FullHours(int64_t from, int64_t until) {
    std::vector<int64_t> seconds;
    for (int64_t hour = from; hour < until; ++hour) seconds.push_back(3600 * hour);
    return seconds;
}

int64_t Realm::CorrectedDeviceTime() const {
    return static_cast<int64_t>(base::TheClock().DeviceTime()) + timeOffset + clockCorrection_;
}
int64_t Realm::Now() const { return moment_ ? moment_ : isLate_ ? reached_ : CorrectedDeviceTime(); }
int64_t Realm::DayOf(int64_t time) const { return (time + zone) / secondsPerDay * secondsPerDay - zone; }

bool Realm::IsCatchingUp() const {
    constexpr int64_t pause = 600;
    return CorrectedDeviceTime() - Now() > pause;
}

void Realm::SetZoneFromClock(int64_t clocksZone) {
    constexpr int64_t westernmost = -12 * 3600, easternmost = 14 * 3600;
    zone = (clocksZone - timeOffset - clockCorrection_) % secondsPerDay;
    if (zone < westernmost) zone += secondsPerDay;
    if (zone > easternmost) zone -= secondsPerDay;
}

void Realm::SetClockCorrection(int64_t seconds) {
    if (seconds == clockCorrection_) return;
    const int64_t clocksZone = zone + timeOffset + clockCorrection_;
    clockCorrection_ = seconds;
    SetZoneFromClock(clocksZone);
}

void Realm::AdjustToClockChange(int64_t time) {
    constexpr int64_t moment = 60, hour = 3600, year = 365 * secondsPerDay;
    // No pause is that long: the device's clock was behind and has been corrected.
    if (time > 0 && CorrectedDeviceTime() - time > year) {
        const int64_t clocksZone = zone + timeOffset + clockCorrection_;
        timeOffset -= CorrectedDeviceTime() - time;
        SetZoneFromClock(clocksZone);
    }
    const int64_t clock = CorrectedDeviceTime() - timeOffset - clockCorrection_,
                  shown = time - timeOffset - clockCorrection_, forward = clock - shown;
    // The device's clock was set back earlier, and has since run a day past the time that it showed then.
    // Nobody has set it forward again, so it is correct now. The realm's time stays ahead of it for good.
    if (shown > wentBackAt_ + secondsPerDay) timeOffset += std::exchange(clockCorrection_, 0);
    if (forward > moment && clock > wentBackAt_ - hour)
        SetClockCorrection(std::max<int64_t>(0, clockCorrection_ - forward));
    if (time <= CorrectedDeviceTime()) return;
    wentBackAt_ = std::max(clockCorrection_ > 0 ? wentBackAt_ : 0, shown);
    SetClockCorrection(clockCorrection_ + time - CorrectedDeviceTime());
}

// ---- events

void Realm::Schedule(Row& row, bool gone) {
    for (size_t i = 0; i < TimerKinds().size(); ++i) {
        const TimerKind& kind = TimerKinds()[i];
        if (kind.tag != row.tag()) continue;
        std::pair<const Row*, int> key{&row, static_cast<int>(i)};
        int64_t time = gone ? 0 : row.Int(kind.field);
        if (time > 0 && !kind.delay.empty()) time += LogicGlobalDef.Int(kind.delay);
        auto former = dueOf_.find(key);
        if (former != dueOf_.end()) {
            if (former->second.said == time) continue;
            due_.erase(former->second);
            dueOf_.erase(former);
        }
        if (time <= 0) continue;
        DueTimer at{time, row.tag(), RoomOf(row), row.id(), static_cast<int>(i), time};
        due_.insert(at);
        dueOf_.emplace(key, at);
    }
}

std::vector<std::string> Realm::PastTimes(const Row& row) const {
    std::vector<std::string> fields;
    for (auto own = dueOf_.lower_bound({&row, 0}); own != dueOf_.end() && own->first.first == &row; ++own)
        if (!due_.contains(own->second)) fields.push_back(TimerKinds()[own->second.which].field);
    return fields;
}

void Realm::RestorePastTimes(const Row& row, const std::vector<std::string>& fields) {
    for (const std::string& field : fields)
        for (auto own = dueOf_.lower_bound({&row, 0}); own != dueOf_.end() && own->first.first == &row; ++own)
            if (TimerKinds()[own->second.which].field == field) due_.erase(own->second);
}

void Realm::Run(DueTimer due) {
    const TimerKind& kind = TimerKinds()[due.which];
    RealmView world(*this, VisibleRooms(due.room));
    Lord* lord = due.room.kind == Room::Lord ? Find(due.room.id) : nullptr;
    RealmView& who = lord ? *lord : world;
    Row* row = who.Find(due.tag, due.id);
    if (!row) return;
    try {
        RunTransaction(who, [&] {
            if (kind.ofWorld)
                kind.ofWorld(who, *row);
            else
                kind.ofLord(FindOrThrow(due.room.id), *row);
        });
    } catch (...) {  // nothing has changed; try again later, when whatever was missing may be there
        constexpr int64_t pause = 3600;
        due.time = Now() + pause;
        due_.insert(dueOf_[{row, due.which}] = due);
        throw;
    }
}

void Realm::Advance(double patience) {
    const double began = base::TheClock().MonotonicTime();
    AdjustToClockChange(reached_);
    const int64_t now = CorrectedDeviceTime();
    dailyUntil_ = std::min(dailyUntil_, now);  // a test may set the clock back after creating the realm
    while (true) {
        int64_t hour = INT64_MAX;
        for (const DailySlot& daily : DailySlots())
            hour = std::min(hour, NextTimeOfDay(*this, daily.second, dailyUntil_));
        int64_t next = std::min(hour, due_.empty() ? INT64_MAX : due_.begin()->time);
        if (next > now) break;
        isLate_ = base::TheClock().MonotonicTime() - began > patience;
        if (isLate_) return;
        moment_ = std::max(next, reached_);
        base::RunGuarded("the server's clock", [&] {
            if (next == hour) {
                int64_t before = std::exchange(dailyUntil_, hour);
                for (const DailySlot& daily : DailySlots())
                    if (NextTimeOfDay(*this, daily.second, before) == hour) daily.work(*this);
                return;
            }
            DueTimer due = *due_.begin();
            due_.erase(due_.begin());  // an event runs only once, even if the row keeps its time
            if (hasWorldFile_) unsaved_.emplace(due.tag, due.room, due.id);
            Run(due);
        });
        reached_ = std::max(reached_, std::exchange(moment_, 0));
    }
    isLate_ = false;
    reached_ = now;
    if (DailySlots().empty()) dailyUntil_ = now;
}

}  // namespace dev
