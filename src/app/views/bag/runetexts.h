// Texts for the attributes of artifacts and runes, one per line, with rich text markup.
#pragma once
#include <string>
#include <vector>

#include "config/names/equipment.h"
#include "engine/richtext.h"
#include "packages/mvc/scope.h"

std::vector<std::string> RuneTexts(int64_t runeItem);  // takes the rune's item id
std::vector<std::string> InlaidRuneTexts(int64_t artifact);  // takes the artifact's dataId
// The texts of all attributes in the list, formatted by `text`.
std::vector<std::string> AttributeTexts(const ConfigTable<config::equipmentattribute>& attributes,
                                        std::string (*text)(const config::equipmentattribute&));
void ShowLines(const Members<engine::RichText>& lines,
               const std::vector<std::string>& texts);  // hides unused lines
