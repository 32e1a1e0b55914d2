// The formatter of the whole program: printf-like texts, checked arguments, no locale.
#pragma once
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

namespace base {

// An argument of any printable kind. "%s" takes every kind, "%d", "%x" and "%f" take every number.
class FormatArg {
  public:
    enum class Kind : uint8_t { Signed, Unsigned, Real, Text, Boolean };

    template <class T, std::enable_if_t<std::is_arithmetic_v<T> || std::is_enum_v<T>, int> = 0>
    FormatArg(T value) {
        if constexpr (std::is_same_v<T, bool>) {
            kind = Kind::Boolean;
            whole = value;
        } else if constexpr (std::is_floating_point_v<T>) {
            kind = Kind::Real;
            real = value;
        } else {
            kind = std::is_signed_v<T> || std::is_enum_v<T> ? Kind::Signed : Kind::Unsigned;
            whole = static_cast<int64_t>(value);
        }
    }
    FormatArg(std::string_view value) : kind(Kind::Text), text(value) {}
    FormatArg(const std::string& value) : kind(Kind::Text), text(value) {}
    FormatArg(const char* value) : kind(Kind::Text), text(value ? value : "nil") {}

    Kind kind;
    int64_t whole = 0;
    double real = 0;
    std::string_view text;
};

// Supports %% %s %d %i %u %x %X %c %f %e %g with flags, width and precision. A missing argument prints as
// "nil" and extra arguments are ignored, so that a wrong log line never harms the program.
std::string FormatList(std::string_view format, std::initializer_list<FormatArg> args);

template <class... Args>
std::string Format(std::string_view format, const Args&... args) {
    return FormatList(format, {FormatArg(args)...});
}

// A number as scripts print it: 14 significant digits, no decimal point for whole numbers.
std::string NumberText(double value);

}  // namespace base
