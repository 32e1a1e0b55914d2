#include "script/json.h"

#include <nlohmann/json.hpp>

#include "base/format.h"
#include "script/stack.h"

namespace script {
namespace {

using nlohmann::json;

constexpr int deepest = 200;

// Builds the value on the script state's stack while the text is read, so that big files need no second copy.
class Builder : public nlohmann::json_sax<json> {
  public:
    Builder(lua_State* L, std::string_view text, const std::string& name) : L_(L), text_(text), name_(name) {}

    bool null() override { return lua_pushnil(L_), Put(); }
    bool boolean(bool value) override { return lua_pushboolean(L_, value), Put(); }
    bool number_integer(number_integer_t value) override { return Number(static_cast<double>(value)); }
    bool number_unsigned(number_unsigned_t value) override {
        if (value < 100'000'000'000'000) return Number(static_cast<double>(value));
        string_t digits = std::to_string(value);
        return string(digits);
    }
    bool number_float(number_float_t value, const string_t&) override { return Number(value); }
    bool string(string_t& value) override { return lua_pushlstring(L_, value.data(), value.size()), Put(); }
    bool binary(binary_t&) override { return false; }
    bool start_object(size_t) override { return Open(-1); }
    bool key(string_t& value) override { return lua_pushlstring(L_, value.data(), value.size()), true; }
    bool end_object() override { return Close(); }
    bool start_array(size_t) override { return Open(0); }
    bool end_array() override { return Close(); }

    bool parse_error(size_t position, const std::string&, const json::exception& error) override {
        std::string cause = error.what();  // "[json.exception...] parse error at line 1, column 2: cause"
        size_t place = cause.find(": ");
        Fail(position, place == std::string::npos ? cause : cause.substr(place + 2));
    }

  private:
    [[noreturn]] void Fail(size_t position, const std::string& cause) const {
        auto line = 1 + std::count(text_.begin(), text_.begin() + std::min(position, text_.size()), '\n');
        throw Error(base::Format("%s:%d: %s", name_, line, cause));
    }
    bool Number(double value) { return lua_pushnumber(L_, value), Put(); }
    bool Open(int first) {
        if (lists_.size() == deepest) Fail(0, "lists and objects are nested too deeply");
        lists_.push_back(first);
        luaL_checkstack(L_, 4, "JSON");
        lua_newtable(L_);
        return true;
    }
    bool Close() {
        lists_.pop_back();
        return Put();
    }
    // Stores the value on top of the stack in the table below it. The outermost value stays on the stack.
    bool Put() {
        if (lists_.empty()) return true;
        if (lists_.back() < 0)
            lua_rawset(L_, -3);
        else
            lua_rawseti(L_, -2, ++lists_.back());
        return true;
    }

    lua_State* L_;
    std::string_view text_;
    const std::string& name_;
    std::vector<int> lists_;  // the length of each open list, -1 for an object
};

void WriteText(std::string& out, const std::string& text) {
    out += json(text).dump(-1, ' ', false, json::error_handler_t::replace);
}

void Write(std::string& out, const Value& value, int depth) {
    if (depth > deepest) throw Error("a table is nested too deeply for JSON");
    switch (value.type()) {
        case Type::Nil: out += "null"; return;
        case Type::Boolean: out += value.IsTrue() ? "true" : "false"; return;
        case Type::Text: WriteText(out, value.RawText()); return;
        case Type::Number: {
            double number = value.Number();
            if (!std::isfinite(number)) throw Error("JSON can't hold the number " + base::NumberText(number));
            bool whole = number == std::floor(number) && std::abs(number) <= 9007199254740992.0;
            out += whole ? std::to_string(static_cast<int64_t>(number)) : base::NumberText(number);
            return;
        }
        case Type::Table: break;
        default: throw Error(std::string("JSON can't hold a ") + TypeName(value.type()));
    }
    Table table = value.AsTable();
    std::vector<Entry> entries = table.Entries();
    bool list = !entries.empty() && static_cast<size_t>(table.Length()) == entries.size();
    out += list ? '[' : '{';
    for (size_t i = 0; i < entries.size(); ++i) {
        if (i > 0) out += ',';
        if (!list) {
            WriteText(out, entries[i].key.Text());
            out += ':';
        }
        Write(out, entries[i].value, depth + 1);
    }
    out += list ? ']' : '}';
}

}  // namespace

Value ReadJson(std::string_view text, const std::string& name) {
    lua_State* L = Stack::State();
    StackGuard guard(L);
    Builder builder(L, text, name);
    json::sax_parse(text, &builder);
    return Stack::Read(L, -1);
}

std::string WriteJson(const Value& value) {
    std::string out;
    Write(out, value, 0);
    return out;
}

}  // namespace script
