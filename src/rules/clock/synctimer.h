// The server's clock on this device. Every reading of "now" and every calendar date goes through it.
#pragma once
#include <cstdint>
#include <functional>
#include <string>

constexpr int64_t aDay = 86400;  // seconds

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

    void Reset();  // as before the server's first reply
    void Init();   // offers the time to data texts
    std::function<void()> ask;  // for the server's time; the reply goes to OnReply
    void OnReply(int64_t serverTime, int64_t zone);
    void Skip(double seconds);  // in which no frame ran, by the device's clock; asks anew

    // Seconds with their fraction; the device's clock before the server's first reply.
    double Now() const;
    int64_t GetServerTime() const { return static_cast<int64_t>(Now()); }
    Calendar GetLocalDate(int64_t time) const;  // in the server's zone
    Calendar GetLocalDate() const { return GetLocalDate(GetServerTime()); }
    int64_t GetLocalTime(const Calendar& date) const;  // fields out of range are carried over
    bool IsSameDay(int64_t a, int64_t b) const;

    double Ratio() const { return ratio_; }

  private:
    int64_t Zone() const;
    void Tick(double elapsed);
    void Ask() {
        if (ask) ask();
    }

    uint64_t timer_ = 0;  // runs from the first reply on
    int64_t base_ = 0, zone_ = 0;  // of the last reply
    double ticks_ = 0.001;         // frame time since then
    double ratio_ = 1;             // server seconds for each counted one
    double checkInterval_ = 5, nextCheck_ = 5;
    double deviceReference_ = 0, serverReference_ = 0;
    int lagCount_ = 3;
};

inline ServerClock& SyncTimer = ServerClock::Instance();
