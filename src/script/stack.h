// The only header that uses the Lua interface. For src/script only.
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
    static lua_State* State();  // created on first use
    static unsigned Generation();

    static void Push(lua_State* L, const Value& value);
    static void Push(lua_State* L, const Key& key);
    static void Push(lua_State* L, const ObjectPtr& object);
    static void Push(lua_State* L, const Ref& ref);  // nil if the ref belongs to a closed state
    static Value Read(lua_State* L, int index);
    // All values from `first` to the top of the stack.
    static std::vector<Value> ReadAll(lua_State* L, int first);
    static std::shared_ptr<const Ref> PopReference(lua_State* L);  // pops the value on top
    // Null if it isn't an object, or if the object was destroyed.
    static ObjectPtr ObjectAt(lua_State* L, int index);

    static void AddNatives(lua_State* L);  // adds the native functions to a new state
    // Pops the value on top and stores it in the registry.
    static void StoreTable(lua_State* L, void* key) {
        lua_pushlightuserdata(L, key);
        lua_insert(L, -2);
        lua_rawset(L, LUA_REGISTRYINDEX);
    }

    static std::string_view TextOf(const Key& key) { return key.text_; }  // empty for a number
    static void Push(lua_State* L, const Table& table) { table.ref_ ? Push(L, *table.ref_) : lua_pushnil(L); }
    static Function PopFunction(lua_State* L) { return Function(PopReference(L)); }
};

// Restores the stack's height when it is destroyed.
class StackGuard {
  public:
    explicit StackGuard(lua_State* L) : L_(L), top_(lua_gettop(L)) { luaL_checkstack(L, 16, "too deep"); }
    ~StackGuard() { lua_settop(L_, top_); }

  private:
    lua_State* L_;
    int top_;
};

}  // namespace script
