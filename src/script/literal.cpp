// Reads table literals as data. Nothing here compiles or runs code.
#include "base/format.h"
#include "base/utf8.h"
#include "script/script.h"

namespace script {
namespace {

class Reader {
  public:
    Reader(std::string_view text, const LiteralLimits& limits) : text_(text), limits_(limits) {
        if (text.size() > limits.bytes) Fail("the text is too long");
    }

    Value ReadAll() {
        SkipSpacesAndComments();
        if (text_.substr(at_).starts_with("return") && !IsNamePart(Peek(6))) at_ += 6;
        Value value = ReadValue(0);
        SkipSpacesAndComments();
        if (at_ != text_.size()) Fail("something follows the value");
        return value;
    }

  private:
    [[noreturn]] void Fail(const char* cause) {
        auto line = 1 + std::count(text_.begin(), text_.begin() + std::min(at_, text_.size()), '\n');
        throw Error(base::Format("line %d: %s", line, cause));
    }
    char Peek(size_t ahead = 0) const { return at_ + ahead < text_.size() ? text_[at_ + ahead] : '\0'; }
    static bool IsDigit(char c) { return c >= '0' && c <= '9'; }
    static bool IsNameStart(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; }
    static bool IsNamePart(char c) { return IsNameStart(c) || IsDigit(c); }

    void SkipSpacesAndComments() {
        while (at_ < text_.size()) {
            char c = text_[at_];
            if (c == ' ' || (c >= '\t' && c <= '\r')) {
                ++at_;
            } else if (c == '-' && Peek(1) == '-') {
                at_ += 2;
                if (LongBracketLevel() < 0)
                    at_ = std::min(text_.find('\n', at_), text_.size());
                else
                    ReadLongText();
            } else {
                return;
            }
        }
    }

    // The level of the long bracket that opens here, -1 if there is none.
    int LongBracketLevel() const {
        if (Peek() != '[') return -1;
        int level = 0;
        while (Peek(1 + level) == '=') ++level;
        return Peek(1 + level) == '[' ? level : -1;
    }

    std::string ReadLongText() {
        int level = LongBracketLevel();
        std::string end = "]" + std::string(level, '=') + "]";
        size_t start = at_ + level + 2;
        if (start < text_.size() && text_[start] == '\n') ++start;
        size_t stop = text_.find(end, start);
        if (stop == std::string_view::npos) Fail("a long text doesn't end");
        at_ = stop + end.size();
        return std::string(text_.substr(start, stop - start));
    }

    std::string ReadQuoted() {
        char quote = text_[at_++];
        std::string out;
        while (true) {
            char c = Peek();
            if (at_ >= text_.size() || c == '\n') Fail("a text doesn't end");
            ++at_;
            if (c == quote) return out;
            if (c != '\\') {
                out += c;
                continue;
            }
            char e = Peek();
            ++at_;
            constexpr std::string_view names = "abfnrtv\\\"'\n";
            constexpr std::string_view bytes = "\a\b\f\n\r\t\v\\\"'\n";
            if (size_t index = names.find(e); index != std::string_view::npos && e != '\0') {
                out += bytes[index];
            } else if (IsDigit(e)) {
                int code = e - '0';
                for (int i = 0; i < 2 && IsDigit(Peek()); ++i) code = code * 10 + (text_[at_++] - '0');
                if (code > 255) Fail("an escape is above 255");
                out += static_cast<char>(code);
            } else {
                Fail("an unknown escape");
            }
        }
    }

    Value ReadNumber() {
        size_t end = at_;
        while (end < text_.size() && (IsNamePart(text_[end]) || text_[end] == '.' ||
                                      ((text_[end] == '-' || text_[end] == '+') &&
                                       (end == at_ || std::tolower(text_[end - 1]) == 'e'))))
            ++end;
        std::string number(text_.substr(at_, end - at_));
        char* stop = nullptr;
        double value = std::strtod(number.c_str(), &stop);
        if (number.empty() || *stop != '\0') Fail("a value is expected");
        at_ = end;
        return Value(value);
    }

    Value ReadValue(int depth) {
        SkipSpacesAndComments();
        if (++values_ > limits_.values) Fail("too many values");
        char c = Peek();
        if (c == '{') return ReadTable(depth + 1);
        if (c == '"' || c == '\'') return Value(ReadQuoted());
        if (LongBracketLevel() >= 0) return Value(ReadLongText());
        if (IsDigit(c) || c == '-' || c == '.') return ReadNumber();
        std::string_view name = ReadName();
        if (name == "true") return Value(true);
        if (name == "false") return Value(false);
        if (name == "nil") return Value();
        Fail("a value is expected");
    }

    std::string_view ReadName() {
        size_t start = at_;
        if (IsNameStart(Peek()))
            while (IsNamePart(Peek())) ++at_;
        return text_.substr(start, at_ - start);
    }

    void Put(Table table, Key key, const Value& value, size_t start) {
        if (!limits_.hasRepeats && table.Has(key)) {
            at_ = start;
            Fail("this key appears twice");
        }
        table.Set(key, value);
    }

    Value ReadTable(int depth) {
        if (depth > limits_.depth) Fail("tables are nested too deeply");
        ++at_;
        Table table = Table::New();
        int next = 1;
        while (true) {
            SkipSpacesAndComments();
            if (Peek() == '}') break;
            size_t start = at_;
            Value key;
            if (Peek() == '[' && LongBracketLevel() < 0) {
                ++at_;
                key = ReadValue(depth);
                SkipSpacesAndComments();
                if (Peek() != ']') Fail("a key doesn't end with ]");
                ++at_;
            } else {
                key = Value(ReadName());
            }
            SkipSpacesAndComments();
            if ((start != at_) && Peek() == '=' && key.Text() != "") {
                ++at_;
                Value value = ReadValue(depth);
                if (key.type() == Type::Number && !std::isnan(key.Number()))
                    Put(table, key.Number(), value, start);
                else if (key.type() == Type::Text)
                    Put(table, key.RawText(), value, start);
                else
                    Fail("a key is neither a number nor a text");
            } else {
                at_ = start;
                Put(table, next++, ReadValue(depth), start);
            }
            SkipSpacesAndComments();
            if (Peek() == ',' || Peek() == ';')
                ++at_;
            else if (Peek() != '}')
                Fail("a comma or } is expected");
        }
        ++at_;
        return Value(table);
    }

    std::string_view text_;
    const LiteralLimits& limits_;
    size_t at_ = 0, values_ = 0;
};

}  // namespace

Value ReadLiteral(std::string_view text, const LiteralLimits& limits) {
    return Reader(text, limits).ReadAll();
}

}  // namespace script
