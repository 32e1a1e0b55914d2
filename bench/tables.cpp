// Reads every effect and trigger of the game, and compares it with plain LuaJIT that loads and runs the same
// files.
#include <benchmark/benchmark.h>

#include <lua.hpp>

#include "base/files.h"
#include "battle/buff/templates.h"

namespace {

std::vector<std::string> Names(const std::string& folder) {
    std::vector<std::string> names;
    for (const std::string& name : base::TheFiles().List(folder)) names.push_back(folder + name);
    return names;
}
const std::vector<std::string> effects = Names("config/buff/effects/"),
                               triggers = Names("config/buff/triggers/");

int IdFromPath(const std::string& name) { return std::atoi(name.c_str() + name.rfind('/') + 1); }

void GameGetters(benchmark::State& state) {
    for (auto _ : state) {
        battle::BuffTables getter;
        for (const std::string& name : effects)
            benchmark::DoNotOptimize(getter.GetEffectTmpl(IdFromPath(name)));
        for (const std::string& name : triggers)
            benchmark::DoNotOptimize(getter.GetTriggerTmpl(IdFromPath(name)));
    }
}
BENCHMARK(GameGetters)->Unit(benchmark::kMillisecond);

// Compiles all texts in the table that begin with "function", since the game has to do that, too.
void CompileFormulas(lua_State* lua) {
    const int table = lua_gettop(lua);
    for (lua_pushnil(lua); lua_next(lua, table); lua_settop(lua, table + 1)) {
        if (lua_istable(lua, -1)) CompileFormulas(lua);
        if (lua_type(lua, -1) != LUA_TSTRING) continue;
        const std::string text = lua_tostring(lua, -1);
        if (text.rfind("function", 0) != 0) continue;
        lua_pushvalue(lua, table + 1);
        luaL_loadstring(lua, ("return " + text).c_str());
        lua_call(lua, 0, 1);
        lua_rawset(lua, table);
    }
}

void PlainLuaJIT(benchmark::State& state) {
    lua_State* lua = luaL_newstate();
    luaL_openlibs(lua);
    for (auto _ : state) {
        for (const auto* names : {&effects, &triggers}) {
            for (const std::string& name : *names) {
                const std::string text = "return " + *base::Files::ReadPath(base::TheFiles().FullPath(name));
                luaL_loadstring(lua, text.c_str());
                lua_call(lua, 0, 1);
                CompileFormulas(lua);
                lua_settop(lua, 0);
            }
        }
    }
    lua_close(lua);
}
BENCHMARK(PlainLuaJIT)->Unit(benchmark::kMillisecond);

}  // namespace
