// The text form of the map editor's files: a table literal whose texts are escaped, so that every text comes
// back as it was. Reading runs nothing and translates nothing.
#pragma once
#include <optional>
#include <string>

#include "script/script.h"

namespace editor {

std::optional<std::string> serialize(const script::Value& value, int depth = 1);  // nothing for nil
// Nil for a text that isn't one value.
script::Value unserialize(const script::Value& text, const script::LiteralLimits& limits = {});

}  // namespace editor
