// What equipment gives, in the markup of rich texts.
#pragma once
#include "script/value.h"

std::string AttributeText(const script::Table& entry);  // {type, param, value}
// The same in white, with what a skill does, and with nothing but that.
std::string FullAttributeText(const script::Table& entry);
std::string PlainAttributeText(const script::Table& entry);
std::string SetBonusText(const script::Table& bonus);   // its own text, or its attributes
// An extra attribute. A value with luck says so; others are white, not green.
struct ExtraAttribute {
    std::string text, description;  // what its skill does; none for plain numbers
    bool lucky;
};
ExtraAttribute ReadExtraAttribute(const script::Table& tmpl, double value);
std::string ExtraAttributeText(const script::Table& tmpl, double value);  // with the description
