#include <gtest/gtest.h>

#include "base/format.h"
#include "base/log.h"
#include "script/script.h"
#include "script/stack.h"
#include "script/steplimit.h"

using namespace script;

namespace {

struct Pair {
    bool ok;
    double left;
    operator Results() const { return {ok, left}; }
};

struct Purse {  // not a script::Object; scripts reach it through Instance()
    static Purse& Instance() {
        static Purse purse;
        return purse;
    }
    int coins = 2;
    std::function<int(int)> Spender() {
        return [this](int price) { return coins -= price; };
    }
    int Change(int price) { return coins - price; }
    void Show(const std::function<void(const std::vector<int>&)>& look) { look({coins, 1}); }
};

struct Hero : Object {
    double level = 3;
    Pair Pay(double price, int times) { return {price * times <= level, level - price * times}; }
    std::optional<std::string> Title(bool longForm) { return longForm ? std::optional("Sir") : std::nullopt; }
    static std::map<int64_t, std::vector<int>> Ranks() { return {{3, {1, 2}}}; }
    void Sort(std::vector<int64_t>& numbers) { std::sort(numbers.begin(), numbers.end()); }
    int Compare(const std::shared_ptr<Hero>& other, const std::function<int(int)>& weigh) {
        return weigh(static_cast<int>(level - other->level));
    }
    bool IsScriptSingleton() const override { return isSingle; }
    bool isSingle = false;
    double Power(double factor) { return level * factor; }
    std::string Fail() { throw std::runtime_error("no such hero"); }
    const Methods* ScriptMethods() const override {
        static const Methods methods{{"Power", Method<&Hero::Power>},
                                     {"Fail", Method<&Hero::Fail>},
                                     {"Pay", Method<&Hero::Pay, 1>},
                                     {"Title", Method<&Hero::Title, true>},
                                     {"Ranks", Field<&Hero::Ranks>},
                                     {"Sort", ListMethod<&Hero::Sort>},
                                     {"Compare", Calling<Method<&Hero::Compare>, 1>},
                                     {"most", Field<100>},
                                     {"level", Variable<&Hero::level>},
                                     {"coins", Variable<&Purse::coins>},
                                     {"Spender", Method<&Purse::Spender>},
                                     {"Change", OrNil<Method<&Purse::Change>>},
                                     {"Show", Method<&Purse::Show>}};
        return &methods;
    }
};

std::string ErrorOf(const std::function<void()>& call) {
    try {
        call();
    } catch (const Error& error) {
        return error.what();
    }
    return "no error";
}

}  // namespace

TEST(ScriptValue, IsNilAfterItWasMoved) {
    Value name("盾");
    EXPECT_EQ(Value(std::move(name)).Text(), "盾");
    EXPECT_TRUE(name.IsNil());
}

TEST(ScriptTable, ReadsFieldsAndFormulas) {
    Table row =
        Evaluate("{id=7, name='盾', list={5,6,7}, sub={x=1.5}, f=function(lv) return lv*2+1 end}", "row")
            .AsTable();
    EXPECT_EQ(row.Int("id"), 7);
    EXPECT_EQ(row.Text("name"), "盾");
    EXPECT_EQ(row.Sub("sub").Number("x"), 1.5);
    EXPECT_EQ(row.Sub("none").Sub("deeper").Number("x", -1), -1);
    EXPECT_EQ(row.Sub("list").Numbers(), (std::vector<double>{5, 6, 7}));
    EXPECT_EQ(row.Func("f").Number({4}), 9);
    EXPECT_EQ(row.Func("f")(4).Text(), "9");
    EXPECT_EQ(row["sub"], row["sub"]);
    std::string keys;
    for (const Entry& entry : Evaluate("{[10]=1,[2]=1,b=1,a=1}", "keys").AsTable().Entries())
        keys += entry.key.Text() + " ";
    EXPECT_EQ(keys, "2 10 a b ");
}

TEST(ScriptObject, IsReadCalledAndComparedByScripts) {
    auto hero = std::make_shared<Hero>();
    Function check =
        Evaluate("function(h, kept) h.level = h.level + 1; return h:Power(2), h == kept.hero, h.nothing end",
                 "f")
            .AsFunction();
    Table kept = Table::New({{"hero", hero}});
    const Value args[] = {hero, kept};
    std::vector<Value> results = check.CallAll(Args(args, 2));
    EXPECT_EQ(results[0].Number(), 8);
    EXPECT_TRUE(results[1].IsTrue());
    EXPECT_TRUE(results[2].IsNil());
    EXPECT_EQ(kept["hero"].As<Hero>(), hero);
    EXPECT_NE(
        ErrorOf([&] { Evaluate("function(h) h:Fail() end", "f").AsFunction()(hero); }).find("no such hero"),
        std::string::npos);
    EXPECT_NE(ErrorOf([&] { Evaluate("function(h) h.other = 1 end", "f").AsFunction()(hero); }).find("other"),
              std::string::npos);
}

TEST(ScriptObject, ArgumentsAndResultsFollowTheSignature) {
    auto hero = std::make_shared<Hero>();
    const auto run = [&](const std::string& body) {
        std::string told;
        const Value args[] = {hero, std::make_shared<Hero>()};
        const Function function = Evaluate("function(h, other) " + body + " end", "f").AsFunction();
        for (const Value& result : function.CallAll(Args(args, 2))) told += result.Text() + " ";
        return told;
    };
    EXPECT_EQ(run("return h:Pay(2)"), "true 1 ") << "an omitted parameter has its default, 1";
    EXPECT_EQ(run("return h:Pay(2, false)"), "true 1 ")
        << "false counts as an omitted parameter, as in `known and 7`";
    EXPECT_EQ(run("return h:Pay(2, 2)"), "false -1 ");
    EXPECT_EQ(run("return h:Title(), h:Title(false), h.most"), "Sir nil 100 ");
    EXPECT_EQ(run("return h.Ranks[3][2], #h.Ranks[3]"), "2 2 ");
    EXPECT_EQ(run("local list = {3, 1, 2} h:Sort(list) return list[1], list[3]"), "1 3 ");
    EXPECT_EQ(run("local list = {2^60, 1} return (pcall(h.Sort, h, list)), list[2]"), "false 1 ")
        << "a list with a number that scripts can't hold isn't changed";
    EXPECT_EQ(run("h.level = 5 return h:Compare(other, function(more) return more * 10 end)"), "20 ");
    EXPECT_EQ(run("h.coins = h.coins + 5 return h:Spender()(3), h.coins"), "4 4 ");
    EXPECT_EQ(run("return h:Change(3), h:Change(4)"), "1 nil ") << "a result of 0 becomes nil";
    EXPECT_EQ(run("local sum h:Show(function(list) sum = list[1] + list[2] end) return sum"), "5 ");
    for (const char* without : {"h.most = 3", "h:Compare()", "h:Compare({})", "h.Pay(2)"})
        EXPECT_NE(ErrorOf([&] { run(without); }), "no error") << without;
    hero->isSingle = true;
    EXPECT_EQ(run("return h.Pay(2)"), "true 3 ") << "a manager's function may be called without the manager";
    EXPECT_EQ(run("return h:Pay(2)"), "true 3 ");
}

TEST(ScriptObject, AWrongArgumentIsNamed) {
    const std::pair<const char*, const char*> calls[] = {
        {"h:Pay({})", "Pay: argument 1 must be a number, not table"},
        {"h:Pay('much')", "Pay: argument 1 must be a number, not \"much\""},
        {"h:Pay(0/0)", "Pay: argument 1 must be a number, not "},
        {"h:Pay(1, 2^31)", "Pay: argument 2 must be a number from -1073741824 to 1073741824, not 2147483648"},
        {"h:Pay(1, -1e300)", "Pay: argument 2 must be a number from "},
        {"h:Sort({1, 'x'})", "Sort: argument 1 must be a list with a number at 2, not table"},
        {"h:Sort(h)", "Sort: argument 1 must be a table, not object"},
        {"h:Compare({}, print)", "Compare: argument 1 must be an object of the kind "},
        {"h:Compare(h)", "Compare: argument 2 must be a function, not nil"},
        {"h:Compare(h, 5)", "Compare: argument 2 must be a function, not 5"},
        {"h.Pay(2)", "Pay is called without an object"},
        {"h.level = {}", "level: argument 1 must be a number, not table"}};
    const Value hero = std::make_shared<Hero>();
    for (const auto& [call, told] : calls) {
        const std::string error =
            ErrorOf([&] { Evaluate(base::Format("function(h) %s end", call), "f").AsFunction()(hero); });
        EXPECT_NE(error.find(told), std::string::npos) << call << " gives another error: " << error;
    }
}

TEST(ScriptObject, IsDeletedWithItsLastReference) {
    std::weak_ptr<Hero> weak;
    {
        auto hero = std::make_shared<Hero>();
        weak = hero;
        Table::New({{"hero", hero}});
    }
    MemoryBytes();  // collects garbage
    MemoryBytes();
    EXPECT_TRUE(weak.expired());
}

TEST(ScriptState, GivesNoAccessToTheDevice) {
    for (const char* name :
         {"io", "os", "package", "debug", "ffi", "load", "loadstring", "dofile", "require"})
        EXPECT_TRUE(GetGlobal(name).IsNil()) << name;
    EXPECT_NE(ErrorOf([] { Compile("\x1bLJ\x02", "bytes"); }), "no error");
}

TEST(ScriptState, NumbersKeepTheirValueOrAreRefused) {
    EXPECT_EQ(Value(int64_t{9007199254740992}).Text(), "9.007199254741e+15");
    EXPECT_NE(ErrorOf([] { Value(int64_t{9007199254740993}); }), "no error");
    EXPECT_NE(ErrorOf([] { Value(~uint64_t{0}); }), "no error");
    EXPECT_NE(ErrorOf([] { Table::New().Set(std::nan(""), 1); }), "no error");
    EXPECT_EQ(Value(0.1 + 0.2).Text(), "0.3");
    EXPECT_EQ(Value(6620101).Text(), "6620101");
}

// Loops mustn't be compiled, because compiled loops round differently on different processors. Only the
// library "jit" can tell what was compiled. It is opened after the loop, because that switches the compiler
// on.
TEST(ScriptState, NeverCompilesLoops) {
    Reset();
    const Function loop =
        Evaluate("function() local x = 1 for i = 1, 1e5 do x = x * 0.5 + i end return x end", "loop")
            .AsFunction();
    loop();
    lua_State* L = Stack::State();
    lua_pushcfunction(L, luaopen_jit);
    lua_call(L, 0, 0);
    lua_getfield(L, LUA_REGISTRYINDEX, "_PRELOAD");
    lua_getfield(L, -1, "jit.util");
    lua_call(L, 0, 1);
    const Function trace = Stack::Read(L, -1).AsTable().Func("traceinfo");
    EXPECT_TRUE(trace(1).IsNil());
    loop();
    EXPECT_FALSE(trace(1).IsNil()) << "opening 'jit' has switched the compiler on";
    Reset();
}

TEST(ScriptLiteral, ReadsDataAndRunsNothing) {
    Table row =
        ReadLiteral("return { [1]=5, name='a\\n\\65', [\"k\"]={true,nil,false}, -- note\n 3.5e1; [[long]] }")
            .AsTable();
    EXPECT_EQ(row.Number(1), 35);
    EXPECT_EQ(row.Text("name"), "a\nA");
    EXPECT_EQ(row.Text(2), "long");
    EXPECT_TRUE(row.Sub("k")[1].IsTrue());
    for (const char* bad :
         {"{f=function() end}", "{os.exit()}", "{1,", "{[{}]=1}", "1 2", "", "{a=b}", "'open", "{[nil]=1}"})
        EXPECT_NE(ErrorOf([&] { ReadLiteral(bad); }), "no error") << bad;
    EXPECT_EQ(ErrorOf([] { ReadLiteral(std::string(1000000, '{')); }),
              "line 1: tables are nested too deeply");
}

TEST(ScriptReset, OldHandlesReadAsEmpty) {
    Table row = Evaluate("{a=1, f=function() return 1 end}", "row").AsTable();
    Function f = row.Func("f");
    Reset();
    EXPECT_EQ(row.Int("a"), 0);
    EXPECT_NE(ErrorOf([&] { f(); }), "no error");
    EXPECT_EQ(Evaluate("{a=2}", "row").AsTable().Int("a"), 2);
}

TEST(ScriptTable, FormulaTextsBecomeFunctionsAtAnyDepth) {
    Table row = Evaluate("{a='function(lv) return lv * 2 end', list={{f='function() return 5 end'}}}", "row")
                    .AsTable();
    row.Set("name", "a function");
    CompileFormulas(row, "row");
    EXPECT_EQ(row.Func("a").Number({4}), 8);
    EXPECT_EQ(row.Text("name"), "a function");
    EXPECT_EQ(row.Sub("list").Sub(1).Func("f").Number({}), 5);
    Table broken = Table::New({{"chance", "function(lv return end"}, {"other", "function() return 6 end"}});
    EXPECT_NE(ErrorOf([&] { CompileFormulas(broken, "effect 7"); }).find("effect 7:chance"),
              std::string::npos);
    EXPECT_EQ(broken.Func("other").Number({}), 6) << "a broken formula spoils only itself";
}

TEST(ScriptFunction, FightsCantUseRandomNumbers) {
    const char* text = "function() return math.random and 1 or math.max(2, 0) end";
    EXPECT_EQ(Evaluate(text, "f").AsFunction().Number({}), 1);
    const WithoutRandom fair;
    EXPECT_EQ(Evaluate(text, "f").AsFunction().Number({}), 2);
}

TEST(ScriptFunction, EndsAfterALimitOfSteps) {
    script::LimitSteps(1'000'000);
    const script::Function endless = script::Compile("while true do end", "loop"),
                           brief = script::Compile("return 7", "brief");
    script::SetGlobal("within", script::Function::Native([&](script::Args) { return endless(); }));
    EXPECT_THROW(endless(), script::StepLimitExceeded);
    EXPECT_THROW(script::Compile("pcall(within) while true do pcall(within) end", "loops")(),
                 script::StepLimitExceeded);
    EXPECT_EQ(brief(), script::Value(7));
    script::LimitSteps(0);
    EXPECT_EQ(script::Compile("local sum = 0 for i = 1, 2000000 do sum = sum + 1 end return sum", "long")(),
              script::Value(2000000));
    script::SetGlobal("within", {});
}

TEST(ScriptFunction, ReportsTheNumberOfItsParameters) {
    auto count = [](const char* text) { return Evaluate(text, "f").AsFunction().ParameterCount(); };
    EXPECT_EQ(count("function() return 1 end"), 0);
    EXPECT_EQ(count("function(level, owner) return level end"), 2);
    EXPECT_EQ(count("function(level, ...) return ... end"), -1);
    EXPECT_EQ(Function::Native([](Args) { return Value(); }).ParameterCount(), -1);
    EXPECT_TRUE(GetGlobal("debug").IsNil());
}
