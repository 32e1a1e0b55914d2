#include "tables/unit.h"

#include "base/files.h"
#include "script/script.h"
#include "tables/read.h"

using script::Function;
using script::Table;
using script::Value;

namespace tables {

Table Read(const std::string& name) {
    const std::string file = "config/" + name + ".lua";
    const std::optional<std::string> text = base::TheFiles().Read(file);
    if (!text) throw std::runtime_error("can't read " + file);
    const Table table = script::Evaluate(*text, file).AsTable();
    script::CompileFormulas(table, file);
    return table;
}

Table Unit(Table fields) {
    const Table attributes = Table::New(
        {{"hp", 100}, {"attack", 200}, {"defence", 100}, {"magic", 60}, {"speed", 5}, {"soldiers", 1000}});
    Table unit =
        Table::New({{"attributes", attributes},
                    {"finalAttributes", attributes},
                    {"hp", 100},
                    {"count", 40},
                    {"initCount", 50},
                    {"isDefend", false},
                    {"damageTaken", 1000},
                    {"damageDealt", 5000},
                    {"info", Table::New({{"level", 1}, {"star", 2}})},
                    {"GetSurroundSoldierAmount", Function::Native([](script::Args) { return Value(2); })}});
    const auto hero = [](script::Args args) {
        const double strength = args[1].IsTrue() ? 10 : 60;  // the defending hero is weaker
        return Value(
            Table::New({{"attributes",
                         Table::New({{"attack", strength}, {"defence", strength}, {"magic", strength}})}}));
    };
    unit.Set("field", Table::New({{"GetTeamHero", Function::Native(hero)}}));
    for (const script::Entry& field : fields.Entries()) unit.Set(field.key.Text(), field.value);
    return unit;
}

std::vector<Value> Arguments(int kind, const std::string& key, double level, const Table& unit) {
    constexpr double number = 50, number2 = 32, grow = 4, magic = 60;
    const Table saved = Table::New({{"damage", 1000}});
    if (key == "extravalue") return {unit, unit, 3, level};
    if (key == "unitlv") return {10, level};
    if (key == "damage") return {unit, unit};  // effects that arm triggers store the result
    if (key == "countFunc") return {level, unit, number, unit, number, 1, grow, number2};
    if (key == "value") {
        if (kind == 1) return {level, unit, unit};
        if (kind == 9) return {level, 3};
        if (kind == 12 || kind == 13) return {level, 10, 40, unit, saved};
        if (kind == 14) return {level, 40, 50, unit, unit};
        if (kind == 16) return {level, magic, number, unit, magic, 1, grow, number2, unit};
        if (kind == 17) return {level, magic, number, unit, 1, grow, number2};
        if (kind == 36) return {level, 40, 50};
        if (kind == 45)
            return {level, 1000, 3, Function::Native([](script::Args range) { return range[1]; })};
    }
    return {level, unit, unit};
}

}  // namespace tables
