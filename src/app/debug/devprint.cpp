#include "app/debug/devprint.h"

#include "base/log.h"

namespace {

// Parses two hexadecimal digits. Returns 255 for anything else.
uint8_t ParseHexByte(std::string_view text, size_t at) {
    int value = 0;
    for (size_t i = at; i < at + 2; ++i) {
        char c = i < text.size() ? text[i] : '?';
        if (!std::isxdigit(static_cast<unsigned char>(c))) return 255;
        value = value * 16 + (c <= '9' ? c - '0' : (c | 32) - 'a' + 10);
    }
    return static_cast<uint8_t>(value);
}

}  // namespace

PrintRing& PrintRing::Instance() {
    static auto* ring = new PrintRing;
    return *ring;
}

void PrintRing::Start() {
    static bool started = false;
    if (std::exchange(started, true)) return;
    auto former = std::make_shared<base::PrintFunc>();
    *former = base::SetPrintFunc([this, former](const std::string& text) {
        AddLines(text);
        (*former)(text);
    });
}

void PrintRing::AddLines(const std::string& text) {
    std::string_view rest = text;
    std::lock_guard lock(mutex_);
    auto color = defaultColor;
    if (rest.starts_with("RGB:")) {
        color = {ParseHexByte(rest, 4), ParseHexByte(rest, 6), ParseHexByte(rest, 8), 255};
        rest.remove_prefix(std::min<size_t>(10, rest.size()));
    }
    while (true) {
        size_t end = std::min(rest.find('\n'), rest.size());
        lines_.push_back({std::string(rest.substr(0, end)), color});
        if (lines_.size() > MaxPrintAmount) lines_.pop_front();
        ++printed_;
        if (end == rest.size()) return;
        rest.remove_prefix(end + 1);
    }
}

int PrintRing::GetPrintAmount() const {
    std::lock_guard lock(mutex_);
    return static_cast<int>(lines_.size());
}

std::optional<PrintRing::Line> PrintRing::GetPrintLine(int number) const {
    std::lock_guard lock(mutex_);
    if (number < 1 || number > static_cast<int>(lines_.size())) return std::nullopt;
    return lines_[number - 1];
}

void PrintRing::SetHeight(int number, float height) {
    std::lock_guard lock(mutex_);
    if (number >= 1 && number <= static_cast<int>(lines_.size())) lines_[number - 1].height = height;
}

uint64_t PrintRing::CountPrinted() const {
    std::lock_guard lock(mutex_);
    return printed_;
}
