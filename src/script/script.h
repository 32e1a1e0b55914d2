// The game's single script state, and two ways to read script text: compiling it, or parsing it as data.
//
// Scripts have math, string, table, bit and the basic globals, but nothing that reaches files,
// the device or the code loader.
#pragma once
#include "script/object.h"
#include "script/value.h"

namespace script {

// Compiles a script of the game. `name` appears in error messages. Throws Error if it doesn't compile.
Function Compile(std::string_view text, const std::string& name);

// Compiles and runs one expression ("{...}" or "return {...}") and returns its value.
Value Evaluate(std::string_view text, const std::string& name);

// Replaces formula texts by the functions that they define: every text in the table, at any depth, that
// begins with "function". Fields that are functions already stay, so a second run changes nothing. A text
// that doesn't compile stays a text, and the first such error is thrown at the end.
void CompileFormulas(const Table& table, const std::string& name);

// While an instance exists, scripts are compiled without `math.random`, since they must give the same result
// in every run of a fight.
class WithoutRandom {
  public:
    WithoutRandom();
    ~WithoutRandom();
    WithoutRandom(const WithoutRandom&) = delete;
    WithoutRandom& operator=(const WithoutRandom&) = delete;

  private:
    const bool before_;
};

struct LiteralLimits {
    int depth = 64;
    size_t bytes = 16u << 20;
    size_t values = 1u << 20;
    bool hasRepeats = true;  // allows duplicate keys; the last one is used
};
// Reads a table literal as pure data, without running code. For texts from outside. Throws
// Error with line and cause. Supports nested tables, numbers, quoted and long strings, true,
// false, nil, comments and "return".
Value ReadLiteral(std::string_view text, const LiteralLimits& limits = {});

using ConvertText = std::function<std::string(const std::string& text)>;
// Converts every text in `source`, at any depth, and stores it in the same place of `target`, which may be
// the same table. Keys aren't converted, and ASCII texts only if `ascii` is set.
void ConvertTexts(const Table& source, const Table& target, const ConvertText& convert, bool ascii = false);

// Globals that all scripts see.
void SetGlobal(const std::string& name, const Value& value);
Value GetGlobal(const std::string& name);

// Closes the script state and opens an empty one on the next use, since files were replaced. Handles into the
// old state read as empty, and calling an old function throws.
void Reset();

// The number of tables and functions that native code holds. Tests compare it before and after.
int ReferenceCount();
size_t MemoryBytes();

}  // namespace script
