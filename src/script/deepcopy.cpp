#include "script/deepcopy.h"

#include "script/askey.h"
#include "script/stack.h"

namespace script {
namespace {

void PushCopy(lua_State* L, int depth) {  // pushes a copy of the table on top
    constexpr int deepest = 100;
    if (depth > deepest) throw Error("a table holds itself or is nested too deeply");
    luaL_checkstack(L, 8, "too deep");
    const int table = lua_gettop(L);
    lua_createtable(L, static_cast<int>(lua_objlen(L, table)), 0);
    lua_pushnil(L);
    while (lua_next(L, table)) {
        lua_pushvalue(L, -2);
        lua_insert(L, -2);  // stack: key, key, value
        if (lua_istable(L, -1)) {
            PushCopy(L, depth + 1);
            lua_remove(L, -2);
        }
        lua_rawset(L, table + 1);
    }
}

}  // namespace

Value DeepCopy(const Value& value) {
    if (value.type() != Type::Table) return value;
    lua_State* L = Stack::State();
    StackGuard guard(L);
    Stack::Push(L, value);
    PushCopy(L, 0);
    return Stack::Read(L, -1);
}

void Merge(Table into, const Table& from) {
    for (const auto& [key, value] : from.Entries()) {
        const Table own = into[AsKey(key)].AsTable(), added = value.AsTable();
        if (own && added)
            Merge(own, added);
        else
            into.Set(AsKey(key), value);
    }
}

}  // namespace script
