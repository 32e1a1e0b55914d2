// Keeps the last 2000 printed lines for the developer console. Lines still reach the log as before.
#pragma once
#include <deque>
#include <mutex>
#include <optional>
#include <string>

#include "base/geometry.h"

class PrintRing {
  public:
    static constexpr int MaxPrintAmount = 2000;
    struct Line {
        std::string log;
        std::optional<base::Color> color;
        float height = 0;  // as the console measured it; 0: not yet
    };
    static PrintRing& Instance();

    void Start();  // takes over all printing from now on
    int GetPrintAmount() const;
    std::optional<Line> GetPrintLine(int number) const;  // 1 is the oldest
    void SetHeight(int number, float height);
    // Grows with every printed line: whoever shows them looks whether it changed.
    uint64_t Printed() const;
    // Of lines without a colour of their own.
    std::optional<base::Color> defaultColor;

  private:
    void Keep(const std::string& text);
    mutable std::mutex mutex_;  // loader and socket threads print too
    std::deque<Line> lines_;
    uint64_t printed_ = 0;
};

inline PrintRing& DevPrint = PrintRing::Instance();
