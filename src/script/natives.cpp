// How scripts access native objects and functions.
#include "base/format.h"
#include "base/log.h"
#include "script/stack.h"

namespace script {
namespace {

// Registry keys of tables that belong to the script state.
char objectsKey, methodsKey, objectMetaKey, nativeMetaKey;

// The content of a native object's userdata.
struct ObjectBox {
    std::weak_ptr<Object> object;
    ObjectPtr strong;  // empty for objects that scripts hold weakly
};

struct FunctionBox {
    std::function<Results(Args)> function;
};

// Runs native code for a script. An exception becomes a script error after all
// C++ objects here are destroyed.
template <class Body>
int CallProtected(lua_State* L, const Body& body) {
    try {
        return body();
    } catch (const std::exception& error) {
        luaL_where(L, 1);
        lua_pushstring(L, error.what());
        lua_concat(L, 2);
    }
    return -1;
}
#define RETURN_OR_RAISE(results) \
    int count = (results);       \
    return count < 0 ? lua_error(L) : count

int PushResults(lua_State* L, const Results& results) {
    luaL_checkstack(L, static_cast<int>(results.more.size()) + 8, "too many results");
    Stack::Push(L, results.first);
    for (const Value& value : results.more) Stack::Push(L, value);
    return 1 + static_cast<int>(results.more.size());
}

int CallMemberOn(lua_State* L, const ObjectPtr& self, int firstArg) try {
    auto call = reinterpret_cast<Member::Call>(lua_touserdata(L, lua_upvalueindex(1)));
    const char* name = lua_tostring(L, lua_upvalueindex(2));
    if (!self) throw Error(base::Format("%s is called without an object: write object:%s()", name, name));
    std::vector<Value> args = Stack::ReadAll(L, firstArg);
    return PushResults(L, call(*self, Args(args.data(), args.size(), name)));
} catch (const TypeError& wrong) {  // a value inside an argument has the wrong type
    throw Error(base::Format("%s: %s", lua_tostring(L, lua_upvalueindex(2)), wrong.what()));
}

int CallMethod(lua_State* L) {
    RETURN_OR_RAISE(CallProtected(L, [L] { return CallMemberOn(L, Stack::ObjectAt(L, 1), 2); }));
}

// A method bound to its object: it may be called with or without the object as first argument.
int CallBoundMethod(lua_State* L) {
    RETURN_OR_RAISE(CallProtected(L, [L] {
        int self = lua_upvalueindex(3);
        return CallMemberOn(L, Stack::ObjectAt(L, self), lua_rawequal(L, 1, self) ? 2 : 1);
    }));
}

// Pushes a function that calls the member. `name` is the stack index of the member's name.
void PushMethod(lua_State* L, const Member* member, int name) {
    lua_pushlightuserdata(L, &methodsKey);
    lua_rawget(L, LUA_REGISTRYINDEX);
    lua_pushlightuserdata(L, const_cast<Member*>(member));
    lua_rawget(L, -2);
    if (lua_isnil(L, -1)) {
        lua_pop(L, 1);
        lua_pushlightuserdata(L, const_cast<Member*>(member));
        lua_pushlightuserdata(L, reinterpret_cast<void*>(member->call));
        lua_pushvalue(L, name);
        lua_pushcclosure(L, CallMethod, 2);
        lua_pushvalue(L, -1);
        lua_insert(L, -3);
        lua_rawset(L, -4);
    }
    lua_remove(L, -2);
}

int ObjectIndex(lua_State* L) {
    RETURN_OR_RAISE(CallProtected(L, [L] {
        ObjectPtr self = Stack::ObjectAt(L, 1);
        if (!self || lua_type(L, 2) != LUA_TSTRING) {
            lua_pushnil(L);
            return 1;
        }
        size_t length = 0;
        const char* text = lua_tolstring(L, 2, &length);
        std::string_view name(text, length);
        Value value = self->ScriptGet(name);
        const Member* member = value.IsNil() ? self->FindMember(name) : nullptr;
        if (!member || member->isField) {
            Stack::Push(L, value);
        } else if (self->IsScriptSingleton()) {
            lua_pushlightuserdata(L, reinterpret_cast<void*>(member->call));
            lua_pushvalue(L, 2);
            lua_pushvalue(L, 1);
            lua_pushcclosure(L, CallBoundMethod, 3);
        } else {
            PushMethod(L, member, 2);
        }
        return 1;
    }));
}

int ObjectNewIndex(lua_State* L) {
    RETURN_OR_RAISE(CallProtected(L, [L] {
        ObjectPtr self = Stack::ObjectAt(L, 1);
        if (!self) throw Error("can't set a field of a deleted object");
        self->ScriptSet(Stack::Read(L, 2).Text(), Stack::Read(L, 3));
        return 0;
    }));
}

int ObjectText(lua_State* L) {
    RETURN_OR_RAISE(CallProtected(L, [L] {
        ObjectPtr self = Stack::ObjectAt(L, 1);
        Stack::Push(L, Value(self ? self->ScriptName() : "object that is gone"));
        return 1;
    }));
}

int DestroyObjectBox(lua_State* L) {
    static_cast<ObjectBox*>(lua_touserdata(L, 1))->~ObjectBox();
    return 0;
}

int CallNative(lua_State* L) {
    RETURN_OR_RAISE(CallProtected(L, [L] {
        auto* box = static_cast<FunctionBox*>(lua_touserdata(L, lua_upvalueindex(1)));
        std::vector<Value> args = Stack::ReadAll(L, 1);
        return PushResults(L, box->function(Args(args.data(), args.size())));
    }));
}

int DestroyFunctionBox(lua_State* L) {
    static_cast<FunctionBox*>(lua_touserdata(L, 1))->~FunctionBox();
    return 0;
}

int PrintLine(lua_State* L) {
    RETURN_OR_RAISE(CallProtected(L, [L] {
        std::string line;
        for (const Value& value : Stack::ReadAll(L, 1)) line += value.Text();
        base::Print(line);
        return 0;
    }));
}

void SetField(lua_State* L, const char* name, lua_CFunction function) {
    lua_pushcfunction(L, function);
    lua_setfield(L, -2, name);
}

}  // namespace

ObjectPtr Stack::ObjectAt(lua_State* L, int index) {
    if (lua_type(L, index) != LUA_TUSERDATA || !lua_getmetatable(L, index)) return nullptr;
    lua_pushlightuserdata(L, &objectMetaKey);
    lua_rawget(L, LUA_REGISTRYINDEX);
    bool same = lua_rawequal(L, -1, -2);
    lua_pop(L, 2);
    return same ? static_cast<ObjectBox*>(lua_touserdata(L, index))->object.lock() : nullptr;
}

void Stack::Push(lua_State* L, const ObjectPtr& object) {
    luaL_checkstack(L, 8, "too deep");
    lua_pushlightuserdata(L, &objectsKey);
    lua_rawget(L, LUA_REGISTRYINDEX);
    lua_pushlightuserdata(L, object.get());
    lua_rawget(L, -2);
    // Addresses are reused: the userdata found here may belong to an object that died at the same address.
    if (lua_isnil(L, -1) || static_cast<ObjectBox*>(lua_touserdata(L, -1))->object.lock() != object) {
        lua_pop(L, 1);
        void* memory = lua_newuserdata(L, sizeof(ObjectBox));
        const bool weakly = object->IsHeldWeaklyByScripts();
        new (memory) ObjectBox{object, weakly ? nullptr : object};
        if (weakly) object->OnHeldWeaklyByScript();
        lua_pushlightuserdata(L, &objectMetaKey);
        lua_rawget(L, LUA_REGISTRYINDEX);
        lua_setmetatable(L, -2);
        lua_pushlightuserdata(L, object.get());
        lua_pushvalue(L, -2);
        lua_rawset(L, -4);
    }
    lua_remove(L, -2);
}

void Stack::AddNatives(lua_State* L) {
    lua_pushcfunction(L, PrintLine);
    lua_setglobal(L, "print");

    // A weak table from objects to userdata, so that an object keeps its identity while a script uses it.
    lua_newtable(L);
    lua_newtable(L);
    lua_pushstring(L, "v");
    lua_setfield(L, -2, "__mode");
    lua_setmetatable(L, -2);
    StoreTable(L, &objectsKey);
    lua_newtable(L);
    StoreTable(L, &methodsKey);

    lua_newtable(L);
    SetField(L, "__index", ObjectIndex);
    SetField(L, "__newindex", ObjectNewIndex);
    SetField(L, "__tostring", ObjectText);
    SetField(L, "__gc", DestroyObjectBox);
    lua_pushboolean(L, false);
    lua_setfield(L, -2, "__metatable");
    StoreTable(L, &objectMetaKey);
    lua_newtable(L);
    SetField(L, "__gc", DestroyFunctionBox);
    StoreTable(L, &nativeMetaKey);
}

Function Function::Native(std::function<Results(Args)> function) {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    void* memory = lua_newuserdata(L, sizeof(FunctionBox));
    new (memory) FunctionBox{std::move(function)};
    lua_pushlightuserdata(L, &nativeMetaKey);
    lua_rawget(L, LUA_REGISTRYINDEX);
    lua_setmetatable(L, -2);
    lua_pushcclosure(L, CallNative, 1);
    return Function(Stack::PopReference(L));
}

}  // namespace script
