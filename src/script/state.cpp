#include "base/log.h"
#include "base/text.h"
#include "script/stack.h"
#include "script/steplimit.h"

namespace script {
namespace {

lua_State* state = nullptr;
unsigned generation = 0;
int references = 0;
// The maximum number of instructions for the outermost call, and the number so far. Instructions are only
// counted if there is a maximum.
int64_t mostSteps = 0, steps = 0;
int calls = 0;                     // nesting depth

// Registry keys of tables that belong to the script state.
char functionInfoKey, fairGlobalsKey;
bool withoutRandom = false;

int AddTraceback(lua_State* L) {
    const char* message = lua_tostring(L, 1);
    luaL_traceback(L, L, message ? message : "error without a text", 1);
    return 1;
}

// The globals without random numbers, which would make two runs of a fight differ.
void PushGlobalsWithoutRandom(lua_State* L) {
    lua_newtable(L);
    lua_newtable(L);  // the new "math"
    lua_getglobal(L, "math");
    lua_pushnil(L);
    while (lua_next(L, -2)) {
        const std::string name = lua_tostring(L, -2);
        lua_pushvalue(L, -2);
        lua_insert(L, -2);
        name.starts_with("random") ? lua_pop(L, 2) : lua_rawset(L, -5);
    }
    lua_pop(L, 1);
    lua_setfield(L, -2, "math");
    lua_newtable(L);
    lua_pushvalue(L, LUA_GLOBALSINDEX);
    lua_setfield(L, -2, "__index");
    lua_setmetatable(L, -2);
}

bool IsStepLimitReached() { return mostSteps > 0 && steps >= mostSteps; }

constexpr int stepsCounted = 100000;  // instructions between two calls of CountSteps

void CountSteps(lua_State* L, lua_Debug*) {
    steps += stepsCounted;
    if (!IsStepLimitReached()) return;
    // Calls CountSteps at each instruction from now on, so that the script can't catch the error with pcall
    // and go on.
    lua_sethook(L, CountSteps, LUA_MASKCOUNT, 1);
    luaL_error(L, "the script runs too long, perhaps in an endless loop");
}

void RestartStepCount(lua_State* L) {
    steps = 0;
    lua_sethook(L, mostSteps > 0 ? CountSteps : nullptr, LUA_MASKCOUNT, stepsCounted);
}

lua_State* OpenState() {
    lua_State* L = luaL_newstate();
    if (!L) throw std::bad_alloc();
    // The JIT compiler is off: on some processors it computes a * b + c with one rounding instead of two, and
    // the two sides of a fight would get different results. The library "jit" isn't loaded, since it could
    // switch the compiler on again.
    luaJIT_setmode(L, 0, LUAJIT_MODE_ENGINE | LUAJIT_MODE_OFF);
    const luaL_Reg libraries[] = {{"", luaopen_base},
                                  {LUA_MATHLIBNAME, luaopen_math},
                                  {LUA_STRLIBNAME, luaopen_string},
                                  {LUA_TABLIBNAME, luaopen_table},
                                  {LUA_BITLIBNAME, luaopen_bit}};
    for (const auto& [name, open] : libraries) {
        lua_pushcfunction(L, open);
        lua_pushstring(L, name);
        lua_call(L, 1, 0);
    }
    lua_pushcfunction(L, luaopen_debug);
    lua_call(L, 0, 1);
    lua_getfield(L, -1, "getinfo");
    Stack::StoreTable(L, &functionInfoKey);
    for (const char* name : {"debug", "load", "loadstring", "loadfile", "dofile", "collectgarbage", "getfenv",
                             "setfenv", "module", "require", "newproxy", "gcinfo", "package"}) {
        lua_pushnil(L);
        lua_setglobal(L, name);
    }
    lua_getglobal(L, "string");
    lua_pushnil(L);
    lua_setfield(L, -2, "dump");
    lua_settop(L, 0);
    PushGlobalsWithoutRandom(L);
    Stack::StoreTable(L, &fairGlobalsKey);
    Stack::AddNatives(L);
    if (mostSteps > 0) RestartStepCount(L);
    return L;
}

// Closes the state before static objects are destroyed, since native functions in
// the state may still use them.
struct StateCloser {
    ~StateCloser() {
        if (state) lua_close(std::exchange(state, nullptr));
        ++generation;
    }
};

}  // namespace

Ref::Ref(int id, unsigned generation) : id(id), generation(generation) { ++references; }
Ref::~Ref() {
    --references;
    if (state && generation == script::generation) luaL_unref(state, LUA_REGISTRYINDEX, id);
}

lua_State* Stack::State() {
    if (!state) {
        static StateCloser ending;
        state = OpenState();
    }
    return state;
}
unsigned Stack::Generation() { return generation; }

void Stack::Push(lua_State* L, const Ref& ref) {
    if (ref.generation == generation)
        lua_rawgeti(L, LUA_REGISTRYINDEX, ref.id);
    else
        lua_pushnil(L);
}

void Stack::Push(lua_State* L, const Key& key) {
    if (key.isNumber_)
        lua_pushnumber(L, key.number_);
    else
        lua_pushlstring(L, key.text_.data(), key.text_.size());
}

void Stack::Push(lua_State* L, const Value& value) {
    luaL_checkstack(L, 8, "too deep");
    switch (value.type_) {
        case Type::Nil: return lua_pushnil(L);
        case Type::Boolean: return lua_pushboolean(L, value.number_ != 0);
        case Type::Number: return lua_pushnumber(L, value.number_);
        case Type::Text: {
            const std::string& text = value.RawText();
            return lua_pushlstring(L, text.data(), text.size());
        }
        case Type::Table:
        case Type::Function: return Push(L, *static_cast<const Ref*>(value.box_.get()));
        case Type::Object: return Push(L, value.AsObject());
    }
}

Value Stack::Read(lua_State* L, int index) {
    switch (lua_type(L, index)) {
        case LUA_TBOOLEAN: return Value(lua_toboolean(L, index) != 0);
        case LUA_TNUMBER: return Value(lua_tonumber(L, index));
        case LUA_TSTRING: {
            size_t length = 0;
            const char* text = lua_tolstring(L, index, &length);
            return Value(std::string_view(text, length));
        }
        case LUA_TTABLE: lua_pushvalue(L, index); return Value(Type::Table, PopReference(L));
        case LUA_TFUNCTION: lua_pushvalue(L, index); return Value(Type::Function, PopReference(L));
        case LUA_TUSERDATA: return Value(ObjectAt(L, index));
        default: return {};
    }
}

std::vector<Value> Stack::ReadAll(lua_State* L, int first) {
    std::vector<Value> values;
    int top = lua_gettop(L);
    values.reserve(std::max(0, top - first + 1));
    for (int i = first; i <= top; ++i) values.push_back(Read(L, i));
    return values;
}

std::shared_ptr<const Ref> Stack::PopReference(lua_State* L) {
    int id = luaL_ref(L, LUA_REGISTRYINDEX);
    return std::make_shared<const Ref>(id, generation);
}

namespace {

// Calls the function and leaves its results on the stack.
void PushCall(lua_State* L, const Ref* function, const std::function<int()>& pushArgs, int results) {
    if (!function || function->generation != generation)
        throw Error("a function that doesn't exist is called");
    lua_pushcfunction(L, AddTraceback);
    int handler = lua_gettop(L);
    Stack::Push(L, *function);
    const int arguments = pushArgs();
    if (calls++ == 0) IsStepLimitReached() ? RestartStepCount(L) : void(steps = 0);
    const int failure = lua_pcall(L, arguments, results, handler);
    --calls;
    if (failure != 0) {
        std::string message = lua_tostring(L, -1) ? lua_tostring(L, -1) : "script error";
        if (IsStepLimitReached()) throw StepLimitExceeded(message);
        throw Error(message);
    }
    lua_remove(L, handler);
}

}  // namespace

Value Function::Call(Args args) const {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    PushCall(
        L, ref_.get(),
        [&] {
            for (const Value& arg : args) Stack::Push(L, arg);
            return static_cast<int>(args.size());
        },
        1);
    return Stack::Read(L, -1);
}

Value Function::TryCallWith(Args args) const try { return Call(args); } catch (const Error& error) {
    printMismatch("%s", error.what());
    return {};
}

std::vector<Value> Function::CallAll(Args args) const {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    int before = lua_gettop(L);
    PushCall(
        L, ref_.get(),
        [&] {
            for (const Value& arg : args) Stack::Push(L, arg);
            return static_cast<int>(args.size());
        },
        LUA_MULTRET);
    return Stack::ReadAll(L, before + 1);
}

double Function::Number(std::initializer_list<double> args, double fallback) const {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    PushCall(
        L, ref_.get(),
        [&] {
            for (double arg : args) lua_pushnumber(L, arg);
            return static_cast<int>(args.size());
        },
        1);
    return lua_isnumber(L, -1) ? lua_tonumber(L, -1) : fallback;
}

int Function::ParameterCount() const {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    lua_pushlightuserdata(L, &functionInfoKey);
    lua_rawget(L, LUA_REGISTRYINDEX);
    if (!ref_) return 0;
    Stack::Push(L, *ref_);
    lua_pushliteral(L, "u");
    if (lua_pcall(L, 2, 1, 0) != 0 || !lua_istable(L, -1)) return -1;
    lua_getfield(L, -1, "isvararg");
    lua_getfield(L, -2, "nparams");
    return lua_toboolean(L, -2) ? -1 : static_cast<int>(lua_tointeger(L, -1));
}

Function Compile(std::string_view text, const std::string& name) {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    if (luaL_loadbufferx(L, text.data(), text.size(), ("@" + name).c_str(), "t") != 0)
        throw Error(lua_tostring(L, -1));
    if (withoutRandom) {
        lua_pushlightuserdata(L, &fairGlobalsKey);
        lua_rawget(L, LUA_REGISTRYINDEX);
        lua_setfenv(L, -2);
    }
    return Stack::PopFunction(L);
}

WithoutRandom::WithoutRandom() : before_(std::exchange(withoutRandom, true)) {}
WithoutRandom::~WithoutRandom() { withoutRandom = before_; }

Value Evaluate(std::string_view text, const std::string& name) {
    size_t start = text.find_first_not_of(" \t\r\n");
    bool complete = start != std::string_view::npos && text.substr(start).starts_with("return");
    return Compile(complete ? std::string(text) : "return " + std::string(text), name)();
}

namespace {

// Converts the texts of one table into another. The source and target tables lie on top of the stack.
// Setting an existing field is allowed while a table is traversed.
void ConvertTop(lua_State* L, const ConvertText& convert, bool ascii, int depth) {
    if (depth > 100) throw Error("a table holds itself or is nested too deeply");
    luaL_checkstack(L, 8, "too deep");
    int target = lua_gettop(L), source = target - 1;
    lua_pushnil(L);
    while (lua_next(L, source)) {
        if (lua_type(L, -1) == LUA_TTABLE) {
            lua_pushvalue(L, -2);
            lua_rawget(L, target);
            if (lua_istable(L, -1)) ConvertTop(L, convert, ascii, depth + 1);
            lua_pop(L, 1);
        } else if (lua_type(L, -1) == LUA_TSTRING) {
            size_t length = 0;
            const char* text = lua_tolstring(L, -1, &length);
            if (ascii || !base::IsAscii({text, length})) {
                std::string converted = convert(std::string(text, length));
                lua_pushvalue(L, -2);
                lua_pushlstring(L, converted.data(), converted.size());
                lua_rawset(L, target);
            }
        }
        lua_pop(L, 1);
    }
}

}  // namespace

void ConvertTexts(const Table& source, const Table& target, const ConvertText& convert, bool ascii) {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    Stack::Push(L, source);
    Stack::Push(L, target);
    if (lua_istable(L, -1) && lua_istable(L, -2)) ConvertTop(L, convert, ascii, 0);
}

void SetGlobal(const std::string& name, const Value& value) {
    lua_State* L = Stack::State();
    Stack::Push(L, value);
    lua_setglobal(L, name.c_str());
}

Value GetGlobal(const std::string& name) {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    lua_getglobal(L, name.c_str());
    return Stack::Read(L, -1);
}

void Reset() {
    if (state) lua_close(std::exchange(state, nullptr));
    ++generation;
}

void LimitSteps(int64_t most) {
    mostSteps = most;
    if (state) RestartStepCount(state);
}

int ReferenceCount() { return references; }

size_t MemoryBytes() {
    lua_State* L = Stack::State();
    lua_gc(L, LUA_GCCOLLECT, 0);
    return static_cast<size_t>(lua_gc(L, LUA_GCCOUNT, 0)) * 1024;
}

}  // namespace script
