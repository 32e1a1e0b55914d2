// Config tables by their names: "home/building" is the file "config/home/building.lua".
//
// A table is read when first asked for, kept, and shared by all who ask: nobody writes into it but a ConfigCompletion.
#pragma once
#include <functional>
#include <string>

#include "script/value.h"

script::Table Config(const std::string& name);  // a missing file is reported and reads as an empty table
// One of the files that a folder has for each id; no table when there is none.
script::Table Config(const std::string& folder, int64_t id);

// What a table, or each row of a folder, is given when it is read, before anybody sees it.
struct ConfigCompletion {
    using Complete = void (*)(int64_t id, script::Table& table);
    ConfigCompletion(const char* name, Complete complete);
};

// The editor reads a folder's rows anew at every call, so that what it has just exported counts.
inline bool keepsConfigRows = true;

void TranslateConfigs();  // the language changed: new texts in every table that was read, in place
void ForgetConfigs();  // the script state ends
