// The only header that knows the Lua interface. For src/script alone.
#pragma once
#include <lua.hpp>

#include "script/script.h"

namespace script {

struct Ref {
    int id;
    unsigned generation;
    Ref(int id, unsigned generation);
    ~Ref();
    Ref(const Ref&) = delete;
    Ref& operator=(const Ref&) = delete;
};

class Stack {
  public:
    static lua_State* State();  // made on first use
    static unsigned Generation();

    static void Push(lua_State* L, const Value& value);
    static void Push(lua_State* L, const Key& key);
    static void Push(lua_State* L, const ObjectPtr& object);
    static void Push(lua_State* L, const Ref& ref);  // nil when the ref belongs to an ended state
    static Value Read(lua_State* L, int index);
    static std::vector<Value> ReadAll(lua_State* L, int first);  // and what lies above it
    static std::shared_ptr<const Ref> Keep(lua_State* L);  // pops the value on top
    static ObjectPtr ObjectAt(lua_State* L, int index);    // null when there is none, or it is gone

    static void AddNatives(lua_State* L);  // to a new state
    // Takes the value on top and keeps it with the state.
    static void StoreTable(lua_State* L, void* key) {
        lua_pushlightuserdata(L, key);
        lua_insert(L, -2);
        lua_rawset(L, LUA_REGISTRYINDEX);
    }

    static void Push(lua_State* L, const Table& table) { table.ref_ ? Push(L, *table.ref_) : lua_pushnil(L); }
    static Function KeepFunction(lua_State* L) { return Function(Keep(L)); }
};

// Leaves the stack as it was found.
class StackGuard {
  public:
    explicit StackGuard(lua_State* L) : L_(L), top_(lua_gettop(L)) { luaL_checkstack(L, 16, "too deep"); }
    ~StackGuard() { lua_settop(L_, top_); }

  private:
    lua_State* L_;
    int top_;
};

}  // namespace script
