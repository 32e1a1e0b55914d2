// Reads and writes the text form of the game's data tables. Only the game's own files are read here, never a text that
// came from outside (script::ReadLiteral reads those).
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "script/value.h"

class Serializer {
  public:
    static Serializer& Instance();

    // The value that the text describes, its texts in the current language. Nothing for an empty text or one that doesn't
    // compile. The name stands in messages.
    script::Value unserialize(const std::string& text, const std::string& name = "data text");
    // A config table by its game name ("config/item/1.lua"); nothing when there is no such file.
    script::Value ReadFile(const std::string& name);
    script::Table ReadTable(const std::string& name) { return ReadFile(name).AsTable(); }

    std::string serialize(const script::Value& value) const;

    // Translates a text; set by the localisation. Empty: texts stay as they are.
    std::function<std::string(const std::string& text)> stringConvertFunc;
    // Every table read so far in the language that is current now, in place.
    void refreshStringConvert();
    void Forget() { read_.clear(); }  // the script state ends

  private:
    struct Read {
        std::string text, name;
        script::Table table;
    };
    std::vector<Read> read_;
};

inline Serializer& Serialize = Serializer::Instance();
