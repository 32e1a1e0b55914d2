// Reads tables that were written by other programs.
#pragma once
#include <string>

#include "script/value.h"

// A null table if the file is missing or broken; a broken one is reported.
script::Table ReadJsonFile(const std::string& name);
