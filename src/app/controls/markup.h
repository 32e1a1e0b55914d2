// Texts with computed numbers, colours and pictures.
#pragma once
#include <map>
#include <string>

// Replaces "${label#expression}" by the expression's value; the label is optional. For the game's own texts
// only.
//     ApplyDesc("伤害提高${1#(1+lv)*6}%", {{"lv", 3}})  ->  "伤害提高24%"
// An error is logged, and the text stays as it is.
std::string ApplyDesc(const std::string& text, const std::map<std::string, double>& parameters = {});
std::string CalculateDesc(const std::string& text,
                          const std::map<std::string, double>& parameters);  // throws on an error

// A text of at most `limit` characters; a longer one is cut to end with the suffix.
std::string CheckLongString(const std::string& text, int limit, const std::string& suffix = "…");
struct StringLength {
    int characters, width;  // a character beyond ASCII is two wide
};
StringLength GetStringLen(const std::string& text);

// Replaces faces that are written as "[3]" by pictures in the text's markup. Other words in such brackets
// stay as they are.
std::string ParseFace(const std::string& markup);
// Converts what a player has typed to markup. It is shown as typed, except for faces.
std::string PlayerTextToMarkup(const std::string& text);
