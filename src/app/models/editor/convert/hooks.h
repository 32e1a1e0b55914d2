// What a conversion does with a table's rows on their way into the game's tables. The configuration names
// hooks; a failure ends the conversion and names the row.
#pragma once
#include <functional>
#include <string>

#include "script/askey.h"

// Changes a table's rows in place. The folder holds the drop tables.
using DivideHook = std::function<void(const script::Table& rows, const std::string& dropFolder)>;
// Gives new data for the next step; nil ends the file's conversion without output.
using ExtraStep = std::function<script::Value(const script::Value& data, const script::Table& parameters)>;

struct ConvertHooks {
    std::map<std::string, DivideHook, std::less<>> divide;
    std::map<std::string, ExtraStep, std::less<>> extra;
};
const ConvertHooks& TheHooks();

// Of either kind by its name, which may stand below "app.models.editor.templateinit.". Throws when there is
// none.
const DivideHook& FindDivideHook(std::string_view name);
const ExtraStep& FindExtraStep(std::string_view name);

void AddDropHooks(ConvertHooks& hooks);
void AddReshapeHooks(ConvertHooks& hooks);

// What hooks keep from one file for the next: sheets change between conversions.
void ForgetDrops();
void ForgetTaskChapters();

// Runs a data file's text: rows, or one record. A missing file gives nil.
script::Value RunDataFile(const std::string& path);
// The same for a file that must be there and whose cells hold what they should.
script::Table NeedDataFile(const std::string& path);
