// Handles to dynamic data: config tables, formulas, and the values passed between scripts and native code.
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

// A script that doesn't compile, a formula that fails, or a value of the wrong type.
struct Error : base::Mismatch {
    explicit Error(const std::string& text) : base::Mismatch("%s", text) {}
};

// A value has the wrong type: "a number is needed, not table".
struct TypeError : Error {
    TypeError(const std::string& wanted, const Value& given);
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
    // These throw above 2^53, since scripts use doubles.
    Value(int64_t value);
    Value(uint64_t value);
    Value(double value) : type_(Type::Number), number_(value) {}
    Value(const char* text);
    Value(const void*) = delete;  // a pointer must not convert to bool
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
    bool IsTrue() const { return type_ != Type::Nil && (type_ != Type::Boolean || number_ != 0); }
    explicit operator bool() const { return IsTrue(); }

    // The value as a number. A text that contains a number is converted; everything else gives the fallback.
    double Number(double fallback = 0) const;
    int64_t Int(int64_t fallback = 0) const;  // rounds towards zero
    // Converts the value to a text. Texts stay unchanged, and numbers are written as scripts print them.
    // Other values give "true", "false", "nil", the object's name or the type's name.
    std::string Text() const;
    const std::string& RawText() const;  // "" if the value isn't a text
    Table AsTable() const;
    Function AsFunction() const;
    ObjectPtr AsObject() const;
    template <class T>
    std::shared_ptr<T> As() const {  // null if the value isn't a T
        return std::dynamic_pointer_cast<T>(AsObject());
    }
    template <class T>
    T& GetOrThrow() const {  // throws if the value isn't a T
        auto object = As<T>();
        if (!object) throw TypeError(KindName(typeid(T)), *this);
        return *object;
    }

    // Conversions for the parameters of C++ functions. An omitted argument gives an empty value, and a wrong
    // type throws. False counts as omitted, because a script's expression `known and 5` gives false if
    // `known` is false.
    bool IsLeftOut() const { return IsNil() || (type_ == Type::Boolean && number_ == 0); }
    double ReadNumber(int64_t most) const;  // `most`: the largest absolute value allowed
    int64_t ReadInteger(int64_t least, int64_t most) const;
    std::string ReadText() const;
    const std::string& ReadRawText() const;
    Table ReadTable() const;
    Function ReadFunction() const;

    // A field of a table or an object; nil when there is none, or when the value is neither.
    Value operator[](std::string_view name) const;
    Value operator[](int) const = delete;  // use AsTable()[1]

    // Compares numbers, texts and booleans by value, and tables, functions and objects by identity.
    bool operator==(const Value& other) const;

  private:
    static std::string KindName(const std::type_info& type);
    friend class Stack;
    friend class Table;
    friend class Function;
    Value(Type type, std::shared_ptr<const void> box);

    Type type_ = Type::Nil;
    double number_ = 0;
    std::shared_ptr<const void> box_;  // std::string, Ref or Object
};

// The key of a field: a text or a number.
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
    Table() {}  // an empty handle
    Table(std::nullptr_t) {}
    static Table New(std::initializer_list<std::pair<Key, Value>> fields = {});
    static Table List(const std::vector<Value>& elements);

    explicit operator bool() const { return ref_ != nullptr; }
    bool operator==(const Table& other) const;  // compares the tables' identity, not their content

    Value operator[](Key key) const;
    bool Has(Key key) const;
    double Number(Key key, double fallback = 0) const;
    int64_t Int(Key key, int64_t fallback = 0) const;
    bool IsTrue(Key key) const;
    std::string Text(Key key, std::string_view fallback = {}) const;
    Table Sub(Key key) const;
    Function Func(Key key) const;
    void Set(Key key, const Value& value);

    // The number of elements from 1 on without gaps.
    int Length() const;
    void Append(const Value& value) { Set(Length() + 1, value); }

    // All fields, numeric keys first, then texts in byte order, so that results don't depend on hashing.
    std::vector<Entry> Entries() const;
    // The fields that are tables, e.g. the rows of a list. The list may begin at any number.
    std::vector<Table> Rows() const;
    // The numbers or texts of a list, for data that is read once into a typed struct.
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

// Arguments of a call from a script; reading past the end gives nil.
class Args {
  public:
    // `callee` is used in error messages and must outlive the call.
    Args(const Value* first, size_t count, std::string_view callee = {})
        : first_(first), count_(count), callee_(callee) {}
    size_t size() const { return count_; }
    const Value& operator[](size_t index) const;
    // A required object. `wanted` describes it in the error message: "the map".
    template <class T>
    std::shared_ptr<T> GetOrThrow(size_t index, std::string_view wanted) const {
        auto object = (*this)[index].As<T>();
        if (!object) ThrowWrongArgument(index, wanted);
        return object;
    }
    Function GetFunctionOrThrow(size_t index) const;
    // Throws an error that names the function, the argument, what it must be and what was passed.
    [[noreturn]] void ThrowWrongArgument(size_t index, std::string_view wanted) const;
    Args WithCallee(std::string_view callee) const { return {first_, count_, callee}; }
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

// The results of a call from a script: usually one value, sometimes none or several.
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
    Function() {}  // an empty handle
    Function(std::nullptr_t) {}
    // A native function that scripts can hold and call. An exception becomes an error in the calling script.
    static Function Native(std::function<Results(Args)> function);

    explicit operator bool() const { return ref_ != nullptr; }
    bool operator==(const Function& other) const;

    // Calls the function and returns its first result. On failure it throws Error with
    // the script's stack in the text.
    template <class... T>
    Value operator()(const T&... args) const {
        const Value list[] = {Value(args)..., Value()};
        return Call(Args(list, sizeof...(T)));
    }
    Value Call(Args args) const;
    // Like operator(), for functions from tables: an error is reported once instead of thrown, and the
    // result is nil, which reads as false, 0 or an empty handle.
    template <class... T>
    Value TryCall(const T&... args) const {
        const Value list[] = {Value(args)..., Value()};
        return TryCallWith(Args(list, sizeof...(T)));
    }
    Value TryCallWith(Args args) const;
    std::vector<Value> CallAll(Args args) const;  // returns all results
    // The number of declared parameters, so that callers can skip arguments that the function doesn't take;
    // -1 if it takes any number.
    int ParameterCount() const;
    // For formulas that return numbers: no Value is created. A result that isn't a number gives the fallback.
    double Number(std::initializer_list<double> args, double fallback = 0) const;

  private:
    friend class Value;
    friend class Stack;
    explicit Function(std::shared_ptr<const Ref> ref) : ref_(std::move(ref)) {}
    std::shared_ptr<const Ref> ref_;
};

}  // namespace script
