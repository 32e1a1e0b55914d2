#pragma once
#include <string>
#include <vector>

#include "engine/richtext.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "script/value.h"

// The text of that name, plain from now on; null where the layout has none.
engine::Text* TextIn(const Scope& layout, const std::string& name);

// A layout's words with the values in their places ("{1}" and so on). Words without a place stay as they are; where a layout has none,
// a single value stands alone.
std::string FillWords(const std::string& words, const std::vector<script::Value>& values);

// The same on a rich text, which nobody else fills. The values are markup.
void SetLocalText(engine::RichText& text, const std::vector<script::Value>& values);
template <class... T>
void SetLocalString(engine::RichText& text, const T&... values) {
    SetLocalText(text, {script::Value(values)...});
}
