// Texts for the attributes of artifacts and runes, one per line, with rich text markup.
#pragma once
#include <string>
#include <vector>

#include "config/names/equipment.h"
#include "engine/richtext.h"
#include "packages/mvc/scope.h"

std::vector<std::string> RuneTexts(int64_t runeItem);  // takes the rune's item id
std::vector<std::string> InlaidRuneTexts(
    int64_t artifact);  // all runes in an artifact, by the artifact's dataId
// The template's base attributes, formatted by `text`.
std::vector<std::string> BaseAttributeTexts(const config::equipment& tmpl,
                                            std::string (*text)(const config::equipmentattribute&));
void ShowLines(const Members<engine::RichText>& lines,
               const std::vector<std::string>& texts);  // hides unused lines
