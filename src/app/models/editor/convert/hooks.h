// Steps that a conversion applies to a table's rows on their way into the game's tables. The configuration
// names the hooks. An error ends the conversion and names the row.
#pragma once
#include <functional>
#include <string>

#include "script/askey.h"

// Changes a table's rows in place. `dropFolder` contains the drop tables.
using DivideHook = std::function<void(const script::Table& rows, const std::string& dropFolder)>;
// Returns the data for the next step; nil ends the file's conversion without output.
using ExtraStep = std::function<script::Value(const script::Value& data, const script::Table& parameters)>;

struct ConvertHooks {
    std::map<std::string, DivideHook, std::less<>> divide;
    std::map<std::string, ExtraStep, std::less<>> extra;
};
const ConvertHooks& TheConvertHooks();

// Finds a hook by its name, with or without "app.models.editor.templateinit." in
// front. Throws if there is none.
const DivideHook& FindDivideHook(std::string_view name);
const ExtraStep& FindExtraStep(std::string_view name);

void AddDropHooks(ConvertHooks& hooks);
void AddReshapeHooks(ConvertHooks& hooks);

// Clear what hooks keep from one file for the next, since sheets change between conversions.
void ForgetDrops();
void ForgetTaskChapters();

// Runs a data file and returns its rows or its single record. A missing file gives nil.
script::Value RunDataFile(const std::string& path);
// Runs a data file and returns its rows. Throws if the file doesn't exist or has invalid cells.
script::Table ReadRequiredDataFile(const std::string& path);
