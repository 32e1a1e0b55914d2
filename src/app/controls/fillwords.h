#pragma once
#include <string>
#include <vector>

#include "engine/richtext.h"
#include "script/value.h"

// A layout's words with the values in their places ("{1}" and so on). Words without a place give way to a single value.
std::string FillWords(const std::string& words, const std::vector<script::Value>& values);

// The same on a rich text, which nobody else fills. The values are markup.
void SetLocalText(engine::RichText& text, const std::vector<script::Value>& values);
template <class... T>
void SetLocalString(engine::RichText& text, const T&... values) {
    SetLocalText(text, {script::Value(values)...});
}
