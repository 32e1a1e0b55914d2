// Reads and writes data tables in their text format. Use it only for the game's own files, since the text is
// run as code. For text from outside, use script::ReadLiteral.
#pragma once
#include <functional>
#include <string>

#include "script/value.h"

class Serializer {
  public:
    static Serializer& Instance();

    // Evaluates the text and translates its texts to the current language. Returns nil for an empty text and
    // on errors. `name` is used in error messages.
    script::Value unserialize(const std::string& text, const std::string& name = "data text");
    // Reads a data table by its path ("config/item/1.lua"). Returns nil if the file is missing or broken; a
    // broken file is reported.
    script::Value ReadFile(const std::string& name);

    std::string serialize(const script::Value& value) const;

    // The value with its texts translated to the current language. Tables are modified in place.
    script::Value Translate(const script::Value& value) const;
    // Translates a text; set by the localisation. If empty, texts aren't translated.
    std::function<std::string(const std::string& text)> stringConvertFunc;
};

inline Serializer& Serialize = Serializer::Instance();
