#include "base/arguments.h"

#include <algorithm>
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

bool Arguments::Read(const std::string& option, std::string& value) {
    const auto name = std::ranges::find(words_, option);
    if (name == words_.end()) return false;
    if (name + 1 == words_.end()) ExitWithError(option + " needs a value");
    value = name[1];
    words_.erase(name, name + 2);
    Read(option, value);  // if the option is repeated, the last value counts
    return true;
}

std::string Arguments::Next(const std::string& other) {
    if (IsEmpty()) return other;
    const std::string word = words_.front();
    if (word.starts_with("--")) ExitIfAnyLeft();  // an unknown option
    words_.erase(words_.begin());
    return word;
}

void Arguments::ExitIfAnyLeft() const {
    if (!IsEmpty()) ExitWithError("unknown argument " + words_.front());
}

double Arguments::Number(const std::string& word) const {
    char* end = nullptr;
    const double number = std::strtod(word.c_str(), &end);
    if (word.empty() || *end || !std::isfinite(number)) ExitWithError("\"" + word + "\" isn't a number");
    return number;
}

void Arguments::ExitWithError(const std::string& fault) const {
    std::fprintf(stderr, "%s\n%s", fault.c_str(), usage_);
    std::exit(2);
}

}  // namespace base
