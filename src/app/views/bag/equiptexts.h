// What equipment gives, in the markup of rich texts.
#pragma once
#include "script/value.h"

std::string AttributeText(const script::Table& entry);  // {type, param, value}
// The same in white, with what a skill does.
std::string FullAttributeText(const script::Table& entry);
std::string SetBonusText(const script::Table& bonus);   // its own text, or its attributes
// A value with luck says so; others are white, not green.
std::string ExtraAttributeText(const script::Table& tmpl, double value);
