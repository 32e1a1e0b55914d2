#include "battle/attributes.h"

#include "script/value.h"

namespace battle {
namespace {

constexpr const char* keys[ATTR_TYPE_COUNT] = {
    "attack",         "defence",       "magic",       "hp",          "speed",        "dmgMin",
    "dmgMax",         "accuracy",      "dodge",       "damagetimes", "drain",        "regen",
    "criticalrisist", "counterrisist", "healamplify", "soldiers",    "soldierlimit", "magicgrow"};

}  // namespace

const char* AttrKey(ATTR_TYPE type) { return keys[static_cast<size_t>(type)]; }

std::optional<ATTR_TYPE> AttrOfKey(std::string_view key) {
    for (int i = 0; i < ATTR_TYPE_COUNT; ++i)
        if (key == keys[i]) return static_cast<ATTR_TYPE>(i);
    return {};
}

Attributes::Attributes(const script::Table& table) {
    for (int i = 0; i < ATTR_TYPE_COUNT; ++i)
        if (script::Value value = table[keys[i]]; !value.IsNil())
            Set(static_cast<ATTR_TYPE>(i), value.Number());
}

script::Value Attributes::Get(std::string_view key) const {
    const std::optional<ATTR_TYPE> type = AttrOfKey(key);
    return type && Has(*type) ? script::Value((*this)[*type]) : script::Value();
}

}  // namespace battle
