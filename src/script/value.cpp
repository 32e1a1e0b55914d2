#include "script/value.h"

#include "base/format.h"
#include "base/log.h"
#include "script/stack.h"

namespace script {

const char* TypeName(Type type) {
    constexpr const char* names[] = {"nil", "boolean", "number", "string", "table", "function", "object"};
    return names[static_cast<int>(type)];
}

Value::Value(Type type, std::shared_ptr<const void> box)
    : type_(box ? type : Type::Nil), box_(std::move(box)) {}
Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept { *this = std::move(other); }
Value& Value::operator=(const Value& other) = default;
Value& Value::operator=(Value&& other) noexcept {
    type_ = std::exchange(other.type_, Type::Nil);  // so that the moved-from value can still be read
    number_ = other.number_;
    box_ = std::move(other.box_);
    return *this;
}
Value::~Value() = default;

namespace {
template <class T>
double ExactNumber(T value) {
    constexpr int64_t exact = int64_t{1} << 53;
    if (std::cmp_greater(value, exact) || std::cmp_less(value, -exact))
        throw Error(base::Format("the whole number %d is too large to be stored exactly", value));
    return static_cast<double>(value);
}
}  // namespace

Value::Value(int64_t value) : Value(ExactNumber(value)) {}
Value::Value(uint64_t value) : Value(ExactNumber(value)) {}
Value::Value(const char* text) : Value(text ? Value(std::string_view(text)) : Value()) {}
Value::Value(std::string_view text) : type_(Type::Text), box_(std::make_shared<const std::string>(text)) {}
Value::Value(const Table& table) : Value(Type::Table, table.ref_) {}
Value::Value(const Function& function) : Value(Type::Function, function.ref_) {}
Value::Value(const ObjectPtr& object) : Value(Type::Object, object) {}

double Value::Number(double fallback) const {
    if (type_ == Type::Number) return number_;
    if (type_ != Type::Text) return fallback;
    const std::string& text = RawText();
    char* end = nullptr;
    double number = std::strtod(text.c_str(), &end);
    if (end == text.c_str()) return fallback;
    while (*end == ' ' || (*end >= '\t' && *end <= '\r')) ++end;
    return end == text.c_str() + text.size() ? number : fallback;
}

int64_t Value::Int(int64_t fallback) const {
    double number = Number(std::nan(""));
    return number > -9.2e18 && number < 9.2e18 ? static_cast<int64_t>(number) : fallback;
}

std::string Value::Text() const {
    switch (type_) {
        case Type::Text: return RawText();
        case Type::Number: return base::NumberText(number_);
        case Type::Boolean: return number_ != 0 ? "true" : "false";
        case Type::Object: return AsObject()->ScriptName();
        default: return TypeName(type_);
    }
}

const std::string& Value::RawText() const {
    static const std::string none;
    return type_ == Type::Text ? *static_cast<const std::string*>(box_.get()) : none;
}

Value Value::operator[](std::string_view name) const {
    if (type_ == Type::Table) return AsTable()[name];
    ObjectPtr object = AsObject();
    return object ? object->ScriptGet(name) : Value();
}

namespace {
// Describes the value for log messages. Long texts are cut.
std::string DescribeValue(const Value& value) {
    constexpr size_t most = 60;
    std::string text = value.Text();
    if (text.size() > most) text = text.substr(0, most) + "...";
    return value.type() == Type::Text ? '"' + text + '"' : text;
}
}  // namespace

TypeError::TypeError(const std::string& wanted, const Value& given)
    : Error(base::Format("%s is needed, not %s", wanted, DescribeValue(given))), wanted(wanted) {}

std::string Value::KindName(const std::type_info& type) {
    return "an object of the kind " + base::DemangledName(type.name());
}

double Value::ReadNumber(int64_t most) const {
    if (IsLeftOut()) return 0;
    const double number = Number(std::nan(""));
    if (std::abs(number) <= static_cast<double>(most)) return number;
    throw TypeError(std::isnan(number) ? "a number" : base::Format("a number from %d to %d", -most, most),
                    *this);
}

int64_t Value::ReadInteger(int64_t least, int64_t most) const {
    const auto whole = static_cast<int64_t>(ReadNumber(most));
    if (whole < least) throw TypeError(base::Format("a number from %d to %d", least, most), *this);
    return whole;
}

std::string Value::ReadText() const {
    if (IsNil()) return {};
    if (type_ > Type::Text) throw TypeError("a text", *this);
    return Text();
}

const std::string& Value::ReadRawText() const {
    if (!IsNil() && type_ != Type::Text) throw TypeError("a text", *this);
    return RawText();
}

Table Value::ReadTable() const {
    if (!IsLeftOut() && type_ != Type::Table) throw TypeError("a table", *this);
    return AsTable();
}

Function Value::ReadFunction() const {
    if (!IsLeftOut() && type_ != Type::Function) throw TypeError("a function", *this);
    return AsFunction();
}

Table Value::AsTable() const {
    return type_ == Type::Table ? Table(std::static_pointer_cast<const Ref>(box_)) : Table();
}
Function Value::AsFunction() const {
    return type_ == Type::Function ? Function(std::static_pointer_cast<const Ref>(box_)) : Function();
}
ObjectPtr Value::AsObject() const {
    if (type_ != Type::Object) return nullptr;
    return std::const_pointer_cast<Object>(std::static_pointer_cast<const Object>(box_));
}

bool Value::operator==(const Value& other) const {
    if (type_ != other.type_) return false;
    switch (type_) {
        case Type::Nil: return true;
        case Type::Boolean:
        case Type::Number: return number_ == other.number_;
        case Type::Text: return RawText() == other.RawText();
        case Type::Object: return box_ == other.box_;
        case Type::Table: return AsTable() == other.AsTable();
        case Type::Function: return AsFunction() == other.AsFunction();
    }
    return false;
}

const Value& Args::operator[](size_t index) const {
    static const Value nil;
    return index < count_ ? first_[index] : nil;
}

Function Args::GetFunctionOrThrow(size_t index) const {
    const Function function = (*this)[index].AsFunction();
    if (!function) ThrowWrongArgument(index, "a function");
    return function;
}

void Args::ThrowWrongArgument(size_t index, std::string_view wanted) const {
    throw Error(base::Format("%s: argument %d must be %s, not %s", callee_.empty() ? "function" : callee_,
                             index + 1, wanted, DescribeValue((*this)[index])));
}

}  // namespace script
