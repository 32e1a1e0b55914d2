// Handles to dynamic data: config tables, formula texts and what they pass to native code and back.
//
// All handles belong to the game thread. Reading an absent field is no error: it gives nil, 0, "" or an empty
// handle. Tables are read raw, without metatables.
#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "base/mismatch.h"

namespace script {

class Args;
class Function;
class Object;
class Table;
class Value;
struct Ref;  // keeps one table or function alive in the script state

using ObjectPtr = std::shared_ptr<Object>;

// A text that doesn't compile, a formula that failed, a value of the wrong kind.
struct Error : base::Mismatch {
    explicit Error(const std::string& text) : base::Mismatch("%s", text) {}
};

// A value isn't what its reader needs: "a number is needed, not table".
struct WrongKind : Error {
    WrongKind(const std::string& wanted, const Value& given);
    std::string wanted;
};

enum class Type : uint8_t { Nil, Boolean, Number, Text, Table, Function, Object };
const char* TypeName(Type type);  // "nil", "boolean", "number", "string", "table", "function", "object"

class Value {
  public:
    Value() {}
    Value(std::nullptr_t) {}
    Value(bool value) : type_(Type::Boolean), number_(value) {}
    Value(int value) : type_(Type::Number), number_(value) {}
    Value(unsigned value) : type_(Type::Number), number_(value) {}
    Value(int64_t value);  // throws above 2^53: data texts count in doubles
    Value(uint64_t value) : Value(static_cast<int64_t>(value)) {}
    Value(double value) : type_(Type::Number), number_(value) {}
    Value(const char* text);
    Value(const void*) = delete;  // a pointer isn't true or false
    Value(std::string_view text);
    Value(const std::string& text) : Value(std::string_view(text)) {}
    Value(const Table& table);
    Value(const Function& function);
    Value(const ObjectPtr& object);
    template <class T, class = std::enable_if_t<std::is_base_of_v<Object, T>>>
    Value(const std::shared_ptr<T>& object) : Value(ObjectPtr(object)) {}
    Value(const Value& other);
    Value(Value&& other) noexcept;
    Value& operator=(const Value& other);
    Value& operator=(Value&& other) noexcept;
    ~Value();

    Type type() const { return type_; }
    bool IsNil() const { return type_ == Type::Nil; }
    bool Truth() const { return type_ != Type::Nil && (type_ != Type::Boolean || number_ != 0); }
    explicit operator bool() const { return Truth(); }

    // What the value is read as; a text that holds a number reads as that number, everything else as the fallback.
    double Number(double fallback = 0) const;
    int64_t Int(int64_t fallback = 0) const;  // rounds towards zero
    // Texts as they are, numbers as the data texts print them, others "true", "false", "nil" or their kind.
    std::string Text() const;
    const std::string& RawText() const;  // "" when the value is no text
    Table AsTable() const;
    Function AsFunction() const;
    ObjectPtr AsObject() const;
    template <class T>
    std::shared_ptr<T> As() const {  // null for anything else
        return std::dynamic_pointer_cast<T>(AsObject());
    }
    template <class T>
    T& Need() const {  // throws for anything else
        auto object = As<T>();
        if (!object) throw WrongKind(KindName(typeid(T)), *this);
        return *object;
    }

    // What a parameter takes: nothing when it is left out, its own kind, and an error for anything else.
    bool IsLeftOut() const {
        return IsNil() || (type_ == Type::Boolean && number_ == 0);
    }  // `known and 5` gives false
    double ReadNumber(int64_t most) const;  // without its sign
    int64_t ReadWhole(int64_t least, int64_t most) const;
    std::string ReadText() const;
    const std::string& ReadRawText() const;
    Table ReadTable() const;
    Function ReadFunction() const;

    // A field of a table or an object; nil when there is none, or when the value is neither.
    Value operator[](std::string_view name) const;
    Value operator[](int) const = delete;  // AsTable()[1]

    // The same number, text, boolean, or the same table, function or object.
    bool operator==(const Value& other) const;

  private:
    static std::string KindName(const std::type_info& type);
    friend class Stack;
    friend class Table;
    friend class Function;
    Value(Type type, std::shared_ptr<const void> box);

    Type type_ = Type::Nil;
    double number_ = 0;
    std::shared_ptr<const void> box_;  // text, Ref or Object
};

// Names a field: a text or a number.
class Key {
  public:
    Key(const char* text) : text_(text ? text : "") {}
    Key(std::string_view text) : text_(text) {}
    Key(const std::string& text) : text_(text) {}
    Key(int number) : number_(number), isNumber_(true) {}
    Key(unsigned number) : number_(number), isNumber_(true) {}
    Key(int64_t number) : number_(static_cast<double>(number)), isNumber_(true) {}
    Key(double number) : number_(number), isNumber_(true) {}

  private:
    friend class Stack;
    std::string_view text_;
    double number_ = 0;
    bool isNumber_ = false;
};

struct Entry;

class Table {
  public:
    Table() {}  // no table
    Table(std::nullptr_t) {}
    static Table New(std::initializer_list<std::pair<Key, Value>> fields = {});
    static Table List(const std::vector<Value>& elements);

    explicit operator bool() const { return ref_ != nullptr; }
    bool operator==(const Table& other) const;  // the same table, not equal content

    Value operator[](Key key) const;
    bool Has(Key key) const;
    double Number(Key key, double fallback = 0) const;
    int64_t Int(Key key, int64_t fallback = 0) const;
    bool Truth(Key key) const;
    std::string Text(Key key, std::string_view fallback = {}) const;
    Table Sub(Key key) const;
    Function Func(Key key) const;
    void Set(Key key, const Value& value);

    // Elements 1 to Length() without gaps.
    int Length() const;
    void Append(const Value& value) { Set(Length() + 1, value); }

    // All fields: numbers ascending, then texts in byte order, so that results don't depend on hashing.
    std::vector<Entry> Entries() const;
    // Those of them that are tables: a list's rows, whichever number the first one has.
    std::vector<Table> Rows() const;
    // Numbers of a list of numbers, texts of a list of texts: for what is read once into a typed struct.
    std::vector<double> Numbers() const;
    std::vector<std::string> Texts() const;

  private:
    friend class Value;
    friend class Stack;
    explicit Table(std::shared_ptr<const Ref> ref) : ref_(std::move(ref)) {}
    std::shared_ptr<const Ref> ref_;
};

struct Entry {
    Value key, value;
};

// Arguments of a call from a data text; reading past the end gives nil.
class Args {
  public:
    // `callee` is named by errors, and outlives the call.
    Args(const Value* first, size_t count, std::string_view callee = {})
        : first_(first), count_(count), callee_(callee) {}
    size_t size() const { return count_; }
    const Value& operator[](size_t index) const;
    // An object that the callee can't do without. `wanted` says what it is: "the map".
    template <class T>
    std::shared_ptr<T> Need(size_t index, std::string_view wanted) const {
        auto object = (*this)[index].As<T>();
        if (!object) Refuse(index, wanted);
        return object;
    }
    Function NeedFunction(size_t index) const;
    // Throws an error that names callee and argument, what is wanted there and what came.
    [[noreturn]] void Refuse(size_t index, std::string_view wanted) const;
    Args Named(std::string_view callee) const { return {first_, count_, callee}; }
    const Value* begin() const { return first_; }
    const Value* end() const { return first_ + count_; }
    Args From(size_t index) const {
        index = std::min(index, count_);
        return {first_ + index, count_ - index, callee_};
    }

  private:
    const Value* first_;
    size_t count_;
    std::string_view callee_;
};

// What a call of a data text gets back: mostly one value, sometimes none or several.
struct Results {
    Results() {}
    template <class T, class = std::enable_if_t<std::is_convertible_v<T, Value>>>
    Results(T&& value) : first(std::forward<T>(value)) {}
    Results(std::initializer_list<Value> values) : Results(std::vector<Value>(values)) {}
    explicit Results(std::vector<Value> values) {
        if (values.empty()) return;
        first = std::move(values.front());
        more.assign(std::next(values.begin()), values.end());
    }

    Value first;
    std::vector<Value> more;
};

class Function {
  public:
    Function() {}  // no function
    Function(std::nullptr_t) {}
    // A native function that data texts can hold and call. An exception becomes an error in the calling text.
    static Function Native(std::function<Results(Args)> function);

    explicit operator bool() const { return ref_ != nullptr; }
    bool operator==(const Function& other) const;

    // Calls it and gives its first result; a failure throws Error with the script's stack in the text.
    template <class... T>
    Value operator()(const T&... args) const {
        const Value list[] = {Value(args)..., Value()};
        return Call(Args(list, sizeof...(T)));
    }
    Value Call(Args args) const;
    // The same for a function that a table holds: its mistake is told once and is no answer, which reads as "no", 0 or none.
    template <class... T>
    Value Ask(const T&... args) const {
        const Value list[] = {Value(args)..., Value()};
        return Answer(Args(list, sizeof...(T)));
    }
    Value Answer(Args args) const;
    std::vector<Value> CallAll(Args args) const;  // every result
    // How many parameters it declares, so that callers can leave out what it can't see; -1 for any number of them.
    int Parameters() const;
    // For formulas that give numbers: no Value is made. A result that is no number gives the fallback.
    double Number(std::initializer_list<double> args, double fallback = 0) const;

  private:
    friend class Value;
    friend class Stack;
    explicit Function(std::shared_ptr<const Ref> ref) : ref_(std::move(ref)) {}
    std::shared_ptr<const Ref> ref_;
};

}  // namespace script
