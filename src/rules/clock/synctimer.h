// The server's clock, tracked on this device. The game takes the current time and all calendar dates from
// here.
#pragma once
#include <cstdint>
#include <functional>
#include <string>

constexpr int64_t secondsPerDay = 86400;

struct Calendar {
    int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    int weekday = 1;  // 1 is Sunday
    int yearday = 1;
};

class ServerClock {
  public:
    static ServerClock& Instance();
    ServerClock() = default;
    ~ServerClock();

    void Reset();  // back to the state before the server's first reply
    void Init();   // makes the time functions available to data scripts
    std::function<void()> ask;  // requests the server's time; the reply is passed to ApplyServerTime
    void ApplyServerTime(int64_t serverTime, int64_t zone);
    // Advances the clock by the time during which no frame ran, as measured by the device's clock, and asks
    // the server for its time again.
    void AdvanceBy(double seconds);

    // Seconds, including the fraction: the time of the record source whose records the rules read.
    double Now() const;
    // The same on the client. Returns the device's time until the server's first reply.
    double SyncedTime() const;
    int64_t SyncedZone() const { return zone_; }
    int64_t GetServerTime() const { return static_cast<int64_t>(Now()); }
    Calendar GetLocalDate(int64_t time) const;  // in the server's time zone
    Calendar GetLocalDate() const { return GetLocalDate(GetServerTime()); }
    int64_t GetLocalTime(const Calendar& date) const;  // out-of-range fields carry over
    bool IsSameDay(int64_t a, int64_t b) const;

    double Ratio() const { return ratio_; }

  private:
    void Tick(double elapsed);
    void Ask() {
        if (ask) ask();
    }

    uint64_t timer_ = 0;  // runs from the server's first reply on
    int64_t base_ = 0, zone_ = 0;  // the server's time and time zone from the last reply
    double ticks_ = 0.001;  // frame time since the last reply
    double ratio_ = 1;  // server seconds per second of frame time
    double checkInterval_ = 5, nextCheck_ = 5;
    double deviceReference_ = 0, serverReference_ = 0;
    int lagCount_ = 3;
};

inline ServerClock& SyncTimer = ServerClock::Instance();
