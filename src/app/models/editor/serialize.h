// The text format of the map editor's files: a table literal with escaped texts, so that every text is
// restored exactly. Reading runs no code and translates nothing.
#pragma once
#include <optional>
#include <string>

#include "script/script.h"

namespace editor {

std::optional<std::string> serialize(const script::Value& value, int depth = 1);  // nothing for nil
// Returns nil for a text that isn't a single value.
script::Value unserialize(const script::Value& text, const script::LiteralLimits& limits = {});

}  // namespace editor
