// Structured data that the server sends as texts in several pieces: battle reports, replays and data of
// mails.
#pragma once
#include <string>
#include <vector>

#include "script/value.h"

// Reads a table literal without running any code, and merges it into `base`. Tables are merged recursively,
// all other values are replaced. If the text can't be read, `base` stays unchanged. Without a base, returns
// the table itself.
script::Table ReadMailExParam(const std::string& text, script::Table base = {});
// Merges the pieces of one table. Returns null if there are none.
script::Table ReadPieces(const std::vector<std::string>& pieces);
