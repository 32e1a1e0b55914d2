// Structured data that comes as texts in pieces: battle reports, replays, what a mail carries.
#pragma once
#include <string>

#include "script/value.h"

// Reads one table literal as pure data and merges it into `base`, key by key: tables into tables, everything
// else in place of what stood there. A text that can't be read leaves `base` as it was; without a base the
// table itself.
script::Table ReadMailExParam(const std::string& text, script::Table base = {});
