// Texts for the attributes of equipment, with rich text markup.
#pragma once
#include "config/names/equipment.h"
#include "script/value.h"

std::string AttributeText(const config::equipmentattribute& entry);
// These functions return the text of an attribute in white. They differ only for attributes that give a
// skill: FullAttributeText adds the skill's description, PlainAttributeText returns only that description.
std::string FullAttributeText(const config::equipmentattribute& entry);
std::string PlainAttributeText(const config::equipmentattribute& entry);
// The bonus's "desc" text if it has one, otherwise its attributes.
std::string SetBonusText(const script::Table& bonus);
// The text of an extra attribute. It ends with a mark if the value is lucky, otherwise it is white.
struct ExtraAttribute {
    std::string text, description;  // `description`: the skill's effect, empty for plain numbers
    bool lucky;
};
ExtraAttribute ReadExtraAttribute(const config::extraattribute& tmpl, double value);
std::string ExtraAttributeText(const config::extraattribute& tmpl, double value);  // with the description
