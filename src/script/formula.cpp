#include "base/format.h"
#include "script/stack.h"

namespace script {
namespace {

bool IsFormula(std::string_view text) {
    return text.starts_with("function") || text.starts_with("return function");
}

struct FormulaCompiler {
    lua_State* L;
    const std::string& name;
    std::string mistake;  // the first error; the remaining formulas are compiled, too

    // Compiles the formulas in the table on top of the stack. Setting an existing field is allowed while a
    // table is traversed.
    void CompileTable(int depth) {
        if (depth > 64) throw Error(base::Format("%s is nested too deeply", name));
        luaL_checkstack(L, 8, "too deep");
        const int table = lua_gettop(L);
        lua_pushnil(L);
        while (lua_next(L, table)) {
            if (lua_type(L, -1) == LUA_TTABLE) {
                CompileTable(depth + 1);
            } else if (lua_type(L, -1) == LUA_TSTRING) {
                size_t length = 0;
                const char* text = lua_tolstring(L, -1, &length);
                if (IsFormula({text, length})) StoreFunction(table, {text, length});
            }
            lua_pop(L, 1);
        }
    }

    // Compiles a formula and stores the function in its place. The formula's text lies on top of the stack,
    // its key below it.
    void StoreFunction(int table, std::string_view text) {
        const std::string place = name + ":" + Stack::Read(L, -2).Text();
        try {
            const Value function = Evaluate(text, place);
            lua_pushvalue(L, -2);
            Stack::Push(L, function);
            lua_rawset(L, table);
        } catch (const Error& error) {
            if (mistake.empty()) mistake = error.what();
        }
    }
};

}  // namespace

void CompileFormulas(const Table& table, const std::string& name) {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    Stack::Push(L, table);
    if (!lua_istable(L, -1)) return;
    FormulaCompiler compiling{L, name, {}};
    compiling.CompileTable(0);
    if (!compiling.mistake.empty()) throw Error(compiling.mistake);
}

}  // namespace script
