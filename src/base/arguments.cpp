#include "base/arguments.h"

#include <cmath>
#include <cstdio>
#include <cstdlib>

namespace base {

Arguments::Arguments(int count, char** words, const char* usage) : usage_(usage) {
    if (count > 1) words_.assign(words + 1, words + count);
    if (IsEmpty() || (words_.front() != "--help" && words_.front() != "-h")) return;
    std::fputs(usage_, stdout);
    std::exit(0);
}

std::string Arguments::Next(const std::string& other) {
    if (IsEmpty()) return other;
    const std::string word = words_.front();
    words_.erase(words_.begin());
    return word;
}

double Arguments::NextNumber(double other) { return IsEmpty() ? other : Number(Next()); }

bool Arguments::Take(const char* word) {
    const bool isThere = !IsEmpty() && words_.front() == word;
    if (isThere) Next();
    return isThere;
}

void Arguments::ReadPairs(const std::map<std::string, std::variant<std::string*, double*>>& values) {
    while (!IsEmpty()) {
        const std::string name = Next();
        const auto value = values.find(name);
        if (value == values.end()) Refuse("unknown argument " + name);
        if (IsEmpty()) Refuse(name + " needs a value");
        if (auto* const* text = std::get_if<std::string*>(&value->second))
            **text = Next();
        else
            *std::get<double*>(value->second) = NextNumber(0);
    }
}

void Arguments::End() const {
    if (!IsEmpty()) Refuse("unknown argument " + words_.front());
}

double Arguments::Number(const std::string& word) const {
    char* end = nullptr;
    const double number = std::strtod(word.c_str(), &end);
    if (word.empty() || *end || !std::isfinite(number)) Refuse("\"" + word + "\" isn't a number");
    return number;
}

void Arguments::Refuse(const std::string& fault) const {
    std::fprintf(stderr, "%s\n%s", fault.c_str(), usage_);
    std::exit(2);
}

}  // namespace base
