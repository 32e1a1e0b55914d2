#include "base/format.h"

#include <cstdio>

namespace base {
namespace {

struct Spec {
    std::string flags;  // as written between '%' and the conversion character
};

std::string Printf(const std::string& format, auto value) {
    char small[128];
    int length = std::snprintf(small, sizeof small, format.c_str(), value);
    if (length < static_cast<int>(sizeof small)) return std::string(small, std::max(length, 0));
    std::string text(length + 1, '\0');
    std::snprintf(text.data(), text.size(), format.c_str(), value);
    text.resize(length);
    return text;
}

std::string ArgumentText(const FormatArg& arg) {
    switch (arg.kind) {
        case FormatArg::Kind::Signed: return std::to_string(arg.whole);
        case FormatArg::Kind::Unsigned: return std::to_string(static_cast<uint64_t>(arg.whole));
        case FormatArg::Kind::Real: return NumberText(arg.real);
        case FormatArg::Kind::Boolean: return arg.whole ? "true" : "false";
        case FormatArg::Kind::Text: return std::string(arg.text);
    }
    return {};
}

std::string Convert(const Spec& spec, char conversion, const FormatArg& arg) {
    bool isText = arg.kind == FormatArg::Kind::Text;
    if (conversion == 's' || isText) {
        std::string text = ArgumentText(arg);
        if (spec.flags.empty()) return text;
        return Printf("%" + spec.flags + "s", text.c_str());
    }
    bool isReal = arg.kind == FormatArg::Kind::Real;
    switch (conversion) {
        case 'f':
        case 'e':
        case 'g':
        case 'G':
            return Printf("%" + spec.flags + conversion, isReal ? arg.real : static_cast<double>(arg.whole));
        case 'c': return std::string(1, static_cast<char>(arg.whole));
        default: {
            // A real number that is too large for a 64-bit integer is printed as a real number.
            if (isReal && !(arg.real > -9.2e18 && arg.real < 9.2e18)) return NumberText(arg.real);
            long long whole = isReal ? static_cast<long long>(arg.real) : arg.whole;
            if (conversion == 'i') conversion = 'd';
            if (conversion == 'd' && arg.kind == FormatArg::Kind::Unsigned) conversion = 'u';
            return Printf("%" + spec.flags + "ll" + conversion, whole);
        }
    }
}

}  // namespace

std::string FormatList(std::string_view format, std::initializer_list<FormatArg> args) {
    std::string out;
    out.reserve(format.size() + 16 * args.size());
    const FormatArg* next = args.begin();
    for (size_t i = 0; i < format.size(); ++i) {
        if (format[i] != '%' || i + 1 == format.size()) {
            out += format[i];
            continue;
        }
        size_t start = ++i;
        while (i < format.size() && std::strchr("-+ #0123456789.", format[i])) ++i;
        Spec spec{std::string(format.substr(start, i - start))};
        while (i < format.size() && std::strchr("lhzjt", format[i])) ++i;
        if (i == format.size()) return out;
        char conversion = format[i];
        if (conversion == '%') {
            out += '%';
        } else if (!std::strchr("sdiuxXcfegG", conversion)) {
            out += format.substr(start - 1, i - start + 2);
        } else if (next == args.end()) {
            out += "nil";
        } else {
            out += Convert(spec, conversion, *next++);
        }
    }
    return out;
}

std::string NumberText(double value) {
    char text[40];
    std::snprintf(text, sizeof text, "%.14g", value);
    return text;
}

}  // namespace base
