// Texts with computed numbers, colours and pictures.
#pragma once
#include <map>
#include <string>

// Replaces "${label#expression}" by the expression's value; the label is optional. For the game's own texts
// only.
//     ApplyDesc("伤害提高${1#(1+lv)*6}%", {{"lv", 3}})  ->  "伤害提高24%"
// A wrong one is told, and its text stays as it is.
std::string ApplyDesc(const std::string& text, const std::map<std::string, double>& parameters = {});
std::string CalculateDesc(const std::string& text,
                          const std::map<std::string, double>& parameters);  // throws there

// A text of at most `limit` characters; a longer one is cut to end with the suffix.
std::string CheckLongString(const std::string& text, int limit, const std::string& suffix = "…");
struct StringLength {
    int characters, width;  // a character of more than one byte is two wide
};
StringLength GetStringLen(const std::string& text);

// Faces written as "[3]" become pictures of the text's markup; other words in such brackets stay as they are.
std::string ParseFace(const std::string& markup);
// What a player typed, as markup: it shows as it stands, but for its faces.
std::string TypedText(const std::string& text);
