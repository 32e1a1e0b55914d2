// Keeps the last 2000 printed lines for the developer console. They are also written to the log as usual.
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
        float height = 0;  // measured by the console; 0 if not measured yet
    };
    static PrintRing& Instance();

    void Start();  // from now on, keeps everything that is printed
    int GetPrintAmount() const;
    std::optional<Line> GetPrintLine(int number) const;  // 1 is the oldest
    void SetHeight(int number, float height);
    // Number of lines printed so far. If it has changed, there are new lines to show.
    uint64_t CountPrinted() const;
    // Colour of lines that don't specify one.
    std::optional<base::Color> defaultColor;

  private:
    void AddLines(const std::string& text);
    mutable std::mutex mutex_;  // needed because loader and socket threads print too
    std::deque<Line> lines_;
    uint64_t printed_ = 0;
};

inline PrintRing& DevPrint = PrintRing::Instance();
