// What a skill's templates do, in the words of its description.
#pragma once
#include <optional>
#include <string>

#include "script/value.h"

std::string stripMarkup(std::string text);
// Of one buff effect; nothing for kinds that descriptions don't tell. An empty text still takes its place in
// a list.
std::optional<std::string> describeBuff(int effect);
std::string buildEffectDesc(const script::Table& skill);
