// The one long-lived script state with its two readers.
//
// It offers math, string, table, bit and the plain globals; nothing reaches files, the device or the loader.
#pragma once
#include "script/object.h"
#include "script/value.h"

namespace script {

// Compiles the game's own text; the name stands in error messages. Throws Error when it doesn't compile.
Function Compile(std::string_view text, const std::string& name);

// Compiles and runs one expression ("{...}" or "return {...}") and gives its value.
Value Evaluate(std::string_view text, const std::string& name);

// Puts the functions that formula texts define in their place: every text of the table, at any depth, that begins with
// "function". Texts inside are found a second time as functions, so a second run changes nothing. A text that doesn't
// compile stays one; the first of them is thrown as an Error at the end.
void CompileFormulas(const Table& table, const std::string& name);

// While one lives, texts are compiled that must give the same in every run of a fight: they know no `math.random`.
class WithoutChance {
  public:
    WithoutChance();
    ~WithoutChance();
    WithoutChance(const WithoutChance&) = delete;
    WithoutChance& operator=(const WithoutChance&) = delete;

  private:
    const bool before_;
};

// Reads a table literal as pure data and runs nothing: for whatever came from outside. Throws Error with line and
// cause. Understands nested tables, numbers, quoted and long strings, true, false, nil, comments and "return".
struct LiteralLimits {
    int depth = 64;
    size_t bytes = 16u << 20;
    size_t values = 1u << 20;
    bool hasRepeats = true;  // of two fields with one key the later one counts
};
Value ReadLiteral(std::string_view text, const LiteralLimits& limits = {});

// Puts `convert` of every text of `source`, at any depth, into the same place of `target`, which may be the same table.
// Keys stay; texts of plain ASCII aren't asked for unless `ascii` is set.
using ConvertText = std::function<std::string(const std::string& text)>;
void ConvertTexts(const Table& source, const Table& target, const ConvertText& convert, bool ascii = false);

// Names that every data text sees.
void SetGlobal(const std::string& name, const Value& value);
Value GetGlobal(const std::string& name);

// Ends the state and starts an empty one: files were replaced. Handles into the old state read as empty, and
// calling an old function throws.
void Reset();

// Tables, functions and objects that native code holds; tests compare it before and after.
int ReferenceCount();
size_t MemoryBytes();

}  // namespace script
