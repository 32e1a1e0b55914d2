// Describes what a skill's templates do, in the words of skill descriptions.
#pragma once
#include <optional>
#include <string>

#include "config/names/skills.h"
#include "script/value.h"

std::string stripMarkup(std::string text);
// Describes one buff effect. Returns nothing for kinds that descriptions don't mention. An empty text still
// counts as an element of a list.
std::optional<std::string> describeBuff(int effect);
std::string buildEffectDesc(const config::skill& skill);
