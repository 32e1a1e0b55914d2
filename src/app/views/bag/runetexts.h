// What artifacts and runes give, line by line, in the markup of rich texts.
#pragma once
#include <string>
#include <vector>

#include "engine/richtext.h"
#include "packages/mvc/scope.h"

std::vector<std::string> RuneTexts(int64_t runeItem);    // of a rune by its item
std::vector<std::string> InlaidTexts(int64_t artifact);  // of the runes in an artifact, by its dataId
// Each base attribute of a kind of equipment, written by that function.
std::vector<std::string> BaseTexts(const script::Table& tmpl, std::string (*text)(const script::Table&));
void ShowLines(const Members<engine::RichText>& lines,
               const std::vector<std::string>& texts);  // others are hidden
