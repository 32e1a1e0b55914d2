// Texts for the attributes of equipment, with rich text markup.
#pragma once
#include "script/value.h"

std::string AttributeText(const script::Table& entry);  // {type, param, value}
// The same in white. "Full" adds the description of a skill, "Plain"
// shows only that description if there is one.
std::string FullAttributeText(const script::Table& entry);
std::string PlainAttributeText(const script::Table& entry);
// The bonus's "desc" text if it has one, otherwise its attributes.
std::string SetBonusText(const script::Table& bonus);
// An extra attribute. Lucky values are marked in the text; others are white instead of green.
struct ExtraAttribute {
    std::string text, description;  // `description`: the skill's effect, empty for plain numbers
    bool lucky;
};
ExtraAttribute ReadExtraAttribute(const script::Table& tmpl, double value);
std::string ExtraAttributeText(const script::Table& tmpl, double value);  // with the description
