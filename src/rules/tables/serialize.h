// Reads and writes the text form of the game's data tables. Only the game's own files are read here, never a text that
// came from outside (script::ReadLiteral reads those).
#pragma once
#include <functional>
#include <string>

#include "script/value.h"

class Serializer {
  public:
    static Serializer& Instance();

    // The value that the text describes, its texts in the current language. Nothing for an empty text or one that doesn't
    // compile or run. The name stands in messages.
    script::Value unserialize(const std::string& text, const std::string& name = "data text");
    // A table by its game name ("config/item/1.lua"); nothing when there is no such file, or a broken one, which is told.
    script::Value ReadFile(const std::string& name);

    std::string serialize(const script::Value& value) const;

    // The value with its texts in the current language; a table is changed in place.
    script::Value Translated(const script::Value& value) const;
    // Translates a text; set by the localisation. Empty: texts stay as they are.
    std::function<std::string(const std::string& text)> stringConvertFunc;
};

inline Serializer& Serialize = Serializer::Instance();
