#pragma once
#include <string>
#include <vector>

#include "engine/richtext.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "script/value.h"

// The text node with this name, replaced by a plain one if it is a rich text. Null if the layout has none.
engine::Text* FindText(const Scope& layout, const std::string& name);

// Replaces the placeholders in a layout's text ("{1}" and so on) by values. A text without placeholders stays
// as it is. If the text is empty, a single value is shown alone.
std::string FillWords(const std::string& words, const std::vector<script::Value>& values);

// Replaces the placeholders in the text that a layout gives to a rich text. The values are markup. Code must
// not set this text in any other way.
void SetLocalText(engine::RichText& text, const std::vector<script::Value>& values);
template <class... T>
void SetLocalString(engine::RichText& text, const T&... values) {
    SetLocalText(text, {script::Value(values)...});
}
