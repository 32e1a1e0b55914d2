#include "base/format.h"
#include "script/stack.h"

namespace script {
namespace {

// Pushes table[key], nil when there is no table. Raw access to a plain table raises no error.
void PushField(lua_State* L, const Ref* table, const Key& key) {
    if (!table || table->generation != Stack::Generation()) {
        lua_pushnil(L);
        return;
    }
    Stack::Push(L, *table);
    Stack::Push(L, key);
    lua_rawget(L, -2);
}

bool IsSameTable(const Ref* a, const Ref* b) {
    if (a == b) return true;
    if (!a || !b || a->generation != b->generation || a->generation != Stack::Generation()) return false;
    lua_State* L = Stack::State();
    StackGuard guard(L);
    Stack::Push(L, *a);
    Stack::Push(L, *b);
    return lua_rawequal(L, -1, -2);
}

}  // namespace

Table Table::New(std::initializer_list<std::pair<Key, Value>> fields) {
    lua_State* L = Stack::State();
    lua_createtable(L, 0, static_cast<int>(fields.size()));
    Table table(Stack::PopReference(L));
    for (const auto& [key, value] : fields) table.Set(key, value);
    return table;
}

Table Table::List(const std::vector<Value>& elements) {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    lua_createtable(L, static_cast<int>(elements.size()), 0);
    int index = 0;
    for (const Value& element : elements) {
        Stack::Push(L, element);
        lua_rawseti(L, -2, ++index);
    }
    return Table(Stack::PopReference(L));
}

bool Table::operator==(const Table& other) const { return IsSameTable(ref_.get(), other.ref_.get()); }

Value Table::operator[](Key key) const {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    PushField(L, ref_.get(), key);
    return Stack::Read(L, -1);
}

bool Table::Has(Key key) const {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    PushField(L, ref_.get(), key);
    return !lua_isnil(L, -1);
}

double Table::Number(Key key, double fallback) const {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    PushField(L, ref_.get(), key);
    return lua_isnumber(L, -1) ? lua_tonumber(L, -1) : fallback;
}

int64_t Table::Int(Key key, int64_t fallback) const {
    double number = Number(key, static_cast<double>(fallback));
    return number > -9.2e18 && number < 9.2e18 ? static_cast<int64_t>(number) : fallback;
}

bool Table::IsTrue(Key key) const {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    PushField(L, ref_.get(), key);
    return lua_toboolean(L, -1);
}

std::string Table::Text(Key key, std::string_view fallback) const {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    PushField(L, ref_.get(), key);
    if (!lua_isstring(L, -1)) return std::string(fallback);
    size_t length = 0;
    const char* text = lua_tolstring(L, -1, &length);
    return {text, length};
}

Table Table::Sub(Key key) const {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    PushField(L, ref_.get(), key);
    return lua_istable(L, -1) ? Table(Stack::PopReference(L)) : Table();
}

Function Table::Func(Key key) const {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    PushField(L, ref_.get(), key);
    return lua_isfunction(L, -1) ? Stack::PopFunction(L) : Function();
}

void Table::Set(Key key, const Value& value) {
    if (!ref_ || ref_->generation != Stack::Generation())
        throw Error("can't set a field of a table that doesn't exist");
    lua_State* L = Stack::State();
    StackGuard guard(L);
    Stack::Push(L, *ref_);
    Stack::Push(L, key);
    if (!lua_rawequal(L, -1, -1)) throw Error("a table's key can't be NaN");
    Stack::Push(L, value);
    lua_rawset(L, -3);
}

int Table::Length() const {
    if (!ref_ || ref_->generation != Stack::Generation()) return 0;
    lua_State* L = Stack::State();
    StackGuard guard(L);
    Stack::Push(L, *ref_);
    return static_cast<int>(lua_objlen(L, -1));
}

std::vector<Entry> Table::Entries() const {
    std::vector<Entry> entries;
    if (!ref_ || ref_->generation != Stack::Generation()) return entries;
    lua_State* L = Stack::State();
    StackGuard guard(L);
    Stack::Push(L, *ref_);
    entries.reserve(std::max<size_t>(8, lua_objlen(L, -1)));
    lua_pushnil(L);
    while (lua_next(L, -2)) {
        entries.push_back({Stack::Read(L, -2), Stack::Read(L, -1)});
        lua_pop(L, 1);
    }
    const auto before = [](const Entry& a, const Entry& b) {
        if (a.key.type() != b.key.type()) return a.key.type() < b.key.type();
        if (a.key.type() == Type::Text) return a.key.RawText() < b.key.RawText();
        return a.key.Number() < b.key.Number();
    };
    // Lists are sorted already.
    if (!std::ranges::is_sorted(entries, before)) std::ranges::sort(entries, before);
    return entries;
}

std::vector<Table> Table::Rows() const {
    std::vector<Table> rows;
    for (const Entry& entry : Entries())
        if (Table row = entry.value.AsTable()) rows.push_back(std::move(row));
    return rows;
}

std::vector<double> Table::Numbers() const {
    std::vector<double> numbers(Length());
    for (size_t i = 0; i < numbers.size(); ++i) numbers[i] = Number(static_cast<int>(i + 1));
    return numbers;
}

std::vector<std::string> Table::Texts() const {
    std::vector<std::string> texts(Length());
    for (size_t i = 0; i < texts.size(); ++i) texts[i] = Text(static_cast<int>(i + 1));
    return texts;
}

bool Function::operator==(const Function& other) const { return IsSameTable(ref_.get(), other.ref_.get()); }

}  // namespace script
