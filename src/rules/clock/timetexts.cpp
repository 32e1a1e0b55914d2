#include "rules/clock/timetexts.h"

#include "base/format.h"
#include "base/text.h"
#include "rules/clock/synctimer.h"
#include "rules/tables/localization.h"

namespace {

struct Unit {
    const char* letters;
    int64_t seconds;
    const char* word;
};
constexpr Unit units[] = {{"dd", secondsPerDay, "天"}, {"hh", 3600, "时"}, {"mm", 60, "分"}, {"ss", 1, "秒"}};

}  // namespace

std::string FormatTime(const std::string& format, int64_t seconds) {
    std::string text = format;
    int64_t values[3] = {}, left = seconds;
    int count = 0;
    for (const Unit& unit : {units[1], units[2], units[3]}) {
        if (text.find(unit.letters) == std::string::npos) continue;
        base::ReplaceAll(text, unit.letters, "d");
        values[count++] = unit.seconds == 1 ? left % 60 : left / unit.seconds;
        left %= unit.seconds == 1 ? 60 : unit.seconds;
    }
    return base::Format(text, values[0], values[1], values[2]);
}

std::string ClockText(int64_t seconds) { return FormatTime("%.2hh:%.2mm:%.2ss", seconds); }

std::string DescTime(const std::string& format, int64_t seconds, const TimeWords& options) {
    struct Part {
        size_t place;
        const Unit* unit;
        int64_t value;
        bool shown;
    };
    std::vector<Part> parts;
    int64_t left = seconds;
    bool begun = false;
    for (const Unit& unit : units) {
        size_t place = format.find(unit.letters);
        if (place == std::string::npos) continue;
        int64_t value = unit.seconds == 1 ? left % 60 : left / unit.seconds;
        left %= unit.seconds == 1 ? 60 : unit.seconds;
        begun = begun || value > 0;
        parts.push_back({place, &unit, value, begun});
    }
    if (parts.empty()) return {};
    if (!begun) parts.back().shown = true;
    std::sort(parts.begin(), parts.end(), [](const Part& a, const Part& b) { return a.place < b.place; });
    int count = 0;
    std::string text = format;
    for (Part& part : parts) {
        bool lastChance = &part == &parts.back() && count == 0;
        if (options.maxUnits > 0 && count >= options.maxUnits)
            part.shown = false;
        else if (options.skipZero && part.value == 0 && !lastChance)
            part.shown = false;
        count += part.shown;
    }
    for (const Part& part : parts) {
        auto word = options.words.find(part.unit->letters);
        std::string shown = std::to_string(part.value) +
                            (word != options.words.end() ? word->second : GetDesc(part.unit->word));
        base::ReplaceAll(text, part.unit->letters, part.shown ? shown : std::string());
    }
    while (text.ends_with(' ')) text.pop_back();  // some languages put spaces between the units: "3d 2h"
    return text;
}

DayTime GetYMDT(int64_t time) {
    Calendar date = SyncTimer.GetLocalDate(time);
    Calendar midnight{.year = date.year, .month = date.month, .day = date.day};
    return {date.year, date.month, date.day, time - SyncTimer.GetLocalTime(midnight)};
}

int64_t GetNextDayTime(int64_t time) { return time - GetYMDT(time).seconds + secondsPerDay; }

std::optional<int64_t> FormatStrTime(const script::Value& value) {
    if (value.type() == script::Type::Number) return value.Int();
    const std::string& text = value.RawText();
    Calendar date;
    int length = 0;
    int count = std::sscanf(text.c_str(), "%d/%d/%d%n", &date.year, &date.month, &date.day, &length);
    if (count != 3 || text[static_cast<size_t>(length)] != ' ' ||
        !std::isdigit(static_cast<unsigned char>(text.c_str()[length + 1])))
        return std::nullopt;
    const char* clock = text.c_str() + length + 1;
    if (std::sscanf(clock, "%d:%d:%d%n", &date.hour, &date.minute, &date.second, &length) != 3 ||
        clock[length] != '\0')
        return std::nullopt;
    return SyncTimer.GetLocalTime(date);
}
