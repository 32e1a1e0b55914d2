#pragma once
#include <string>

#include "script/value.h"

// An equipment attribute in rich-text markup. For a skill bonus, `description` describes the skill at that
// level.
struct AttrText {
    std::string text, description;
    operator script::Results() const;  // {}, {text} or {text, description}
};
AttrText GetEquipAttrTypeDescHtml(int64_t type, int64_t param, double value);
