// Reports mistyped names of columns while tests run. A config table's row gives an empty text or 0 for a column
// that it doesn't have, and for a value of another type.
#ifdef CHECKS_FIELDS
#include <iterator>
#include <map>
#include <set>
#include <sstream>

#include "base/files.h"
#include "base/log.h"
#include "script/script.h"
#include "script/stack.h"

namespace script {

// The linker defines these as the borders of the program's own data, such as the names in its code.
extern "C" const char __executable_start, _end;

namespace {

// The columns of all rows at the same place, such as "heros" and "heros.starAttr". The rows' metatables refer
// to it.
struct Columns {
    std::string place;
    Columns* table;  // the columns of the table's first level
    std::map<std::string, Columns, std::less<>> inner;  // by name
    unsigned types = 0;  // of the column's values, as bits
    bool isComplete = false;

    bool Has(std::string_view name, int type) const {
        const auto found = inner.find(name);
        return found != inner.end() && (type == LUA_TNIL || (found->second.types >> type & 1) != 0);
    }
};

// Adds the columns of the table on top of the stack.
void Add(lua_State* L, Columns& columns) {
    luaL_checkstack(L, 8, "too deep");
    lua_newtable(L);
    lua_pushlightuserdata(L, &columns);
    lua_rawseti(L, -2, 1);
    lua_setmetatable(L, -2);
    lua_pushnil(L);
    while (lua_next(L, -2)) {
        Columns* inner = &columns;
        const std::string name = lua_type(L, -2) == LUA_TSTRING ? lua_tostring(L, -2) : "";
        const bool isRow = name.empty() || name.find('.') != name.npos;  // a view's name, for example
        if (!isRow)
            inner = &columns.inner.try_emplace(name, columns.place + "." + name, columns.table).first->second;
        inner->types |= 1u << lua_type(L, -1);
        if (lua_istable(L, -1)) Add(L, *inner);
        lua_pop(L, 1);
    }
}

Columns* ColumnsOf(lua_State* L, int row) {
    if (!lua_getmetatable(L, row)) return nullptr;
    lua_rawgeti(L, -1, 1);
    auto* columns = static_cast<Columns*>(lua_touserdata(L, -1));
    lua_pop(L, 2);
    return columns;
}

// Columns that only other tables have, those of one table ("item.star"), and tables that may lack any column.
bool IsOptional(std::string_view name) {
    static const auto* names = [] {
        std::istringstream list(
            base::Files::ReadPath(base::Files::SourcePath("tools/optionalfields.txt")).value_or(""));
        return new std::set<std::string, std::less<>>(std::istream_iterator<std::string>(list), {});
    }();
    return names->empty() || names->contains(name);  // programs that are away from their sources have no list
}

// Reads the other rows of a table that has a file for each row.
void Complete(Columns& table) {
    if (std::exchange(table.isComplete, true)) return;
    const std::string folder = "config/" + table.place + "/";
    for (const std::string& file : base::TheFiles().List(folder))
        if (const auto text = base::TheFiles().Read(folder + file); file.ends_with(".lua") && text) try {
                NoteColumns(folder + file, Evaluate(*text, file).AsTable());
            } catch (const Error&) {  // reported when the game reads the file
            }
}

}  // namespace

void NoteColumns(const std::string& file, const Table& rows) {
    static auto* tables = new std::map<std::string, Columns>;
    constexpr std::string_view tablesFolder = "config/";
    if (!file.starts_with(tablesFolder)) return;
    std::string name = file.substr(tablesFolder.size(), file.rfind('.') - tablesFolder.size());
    const size_t folder = name.rfind('/');
    const bool isRow = std::isdigit(static_cast<unsigned char>(name[folder + 1]));
    if (isRow) name.resize(folder);
    Columns& columns = tables->try_emplace(name, name).first->second;
    columns.table = &columns;
    if (!isRow) columns.isComplete = true;
    lua_State* L = Stack::State();
    StackGuard guard(L);
    Stack::Push(L, rows);
    Add(L, columns);
}

void CheckRead(lua_State* L, const Key& key, int wanted) {
    if (wanted == LUA_TNUMBER   ? lua_isnumber(L, -1)
        : wanted == LUA_TSTRING ? lua_isstring(L, -1)
                                : !lua_isnil(L, -1))
        return;
    const std::string_view name = Stack::TextOf(key);
    const bool isInCode = &__executable_start <= name.data() && name.data() < &_end;
    Columns* columns = isInCode ? ColumnsOf(L, -2) : nullptr;  // other names are keys from data
    if (!columns || columns->Has(name, wanted) || IsOptional(name) || IsOptional(columns->place)) return;
    const std::string place = columns->place + "." + std::string(name);
    if (IsOptional(place)) return;
    Complete(*columns->table);
    if (!columns->Has(name, wanted))
        printMismatch("no config table has a %s in %s",
                      wanted == LUA_TNIL ? "value" : lua_typename(L, wanted), place);
}

}  // namespace script
#endif
