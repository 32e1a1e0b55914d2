// A small file of keys and values: the player's settings on this device. Numbers stay
// numbers, texts stay texts.
#pragma once
#include <map>
#include <optional>
#include <string>

namespace base {

struct KeyValue {
    std::string text;
    bool isNumber = false;
    bool operator==(const KeyValue&) const = default;
};
using KeyValues = std::map<std::string, KeyValue>;

KeyValues ReadKeyValues(const std::string& path);  // empty when there is no readable file
void WriteKeyValues(const std::string& path, const KeyValues& values);  // logs errors

}  // namespace base
