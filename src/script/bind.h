// Makes C++ functions and fields available to scripts. Arguments and results are converted by their types.
#pragma once
#include <limits>
#include <optional>

#include "base/kept.h"
#include "script/object.h"

namespace script {

template <class T>
Results ToScript(const T& result);

// Converts the value that a script passes for a parameter of type T. A struct needs a static function
// From(Value), or a constructor that takes a Table. Nodes and records are required arguments, pointers to
// them are optional ones.
template <class T>
struct Convert {
    static decltype(auto) From(const Value& value) {
        if constexpr (std::is_same_v<T, Value>)
            return T(value);
        else if constexpr (std::is_same_v<T, bool>)
            return value.IsTrue();
        else if constexpr (std::is_floating_point_v<T>)
            return static_cast<T>(value.ReadNumber(most));
        else if constexpr (std::is_enum_v<T>)
            return static_cast<T>(Convert<std::underlying_type_t<T>>::From(value));
        else if constexpr (std::is_integral_v<T>)
            return static_cast<T>(value.ReadInteger(std::is_signed_v<T> ? -most : 0, most));
        else if constexpr (std::is_same_v<T, std::string>)
            return value.ReadText();
        else if constexpr (std::is_same_v<T, std::string_view>)
            return std::string_view(value.ReadRawText());
        else if constexpr (std::is_same_v<T, Table>)
            return value.ReadTable();
        else if constexpr (std::is_same_v<T, Function>)
            return value.ReadFunction();
        else if constexpr (std::is_base_of_v<Object, T>)
            return value.GetOrThrow<T>();
        else if constexpr (std::is_pointer_v<T>)
            return value.IsLeftOut() ? nullptr : &value.GetOrThrow<std::remove_pointer_t<T>>();
        else if constexpr (requires { T::From(value); })
            return T::From(value);
        else if constexpr (std::is_constructible_v<T, const Table&>)
            return T(value.ReadTable());
        else
            return value.GetOrThrow<typename T::element_type>(), value.As<typename T::element_type>();
    }

  private:
    // The largest number accepted. Scripts use doubles, which are exact up to 2^53. The limits of smaller
    // types leave room for the called function to add to a number or convert it to an integer.
    static constexpr int64_t LargestAccepted() {
        if constexpr (std::is_integral_v<T> && (std::is_unsigned_v<T> || sizeof(T) < sizeof(int)) &&
                      sizeof(T) < 8)
            return std::numeric_limits<T>::max();
        return int64_t{1} << (sizeof(T) == 8 ? 53 : 30);
    }
    static constexpr int64_t most = LargestAccepted();
};
template <class T>
bool IsLeftOut(const Value& value) {
    constexpr bool takesFalse = std::is_same_v<T, bool> || std::is_same_v<T, Value>;
    return takesFalse ? value.IsNil() : value.IsLeftOut();
}

template <class T>
struct Convert<std::vector<T>> {
    static std::vector<T> From(const Value& value) {
        const Table table = value.ReadTable();
        std::vector<T> list;
        for (int i = 1; i <= table.Length(); ++i) try {
                list.push_back(Convert<T>::From(table[i]));
            } catch (const TypeError& wrong) {
                throw TypeError("a list with " + wrong.wanted + " at " + std::to_string(i), value);
            }
        return list;
    }
};
template <class T>
struct Convert<std::optional<T>> {
    static std::optional<T> From(const Value& value) {
        return IsLeftOut<T>(value) ? std::nullopt : std::optional<T>(Convert<T>::From(value));
    }
};
template <class R, class... A>
struct Convert<std::function<R(A...)>> {
    template <class Wanted = std::function<R(A...)>>
    static Wanted From(const Value& value) {
        const Function function = value.ReadFunction();
        if (!function) return nullptr;
        return [function](A... args) -> R {
            if constexpr (std::is_void_v<R>)
                function(ToScript(args).first...);
            else
                return Convert<R>::From(function(ToScript(args).first...));
        };
    }
};

template <class Signature>
struct Convert<Kept<Signature>> {
    static Kept<Signature> From(const Value& value) {
        return Convert<std::function<Signature>>::template From<Kept<Signature>>(value);
    }
};

// Converts the argument at this index. Errors name the argument and the called function.
template <class T>
decltype(auto) Argument(const Args& args, size_t index) {
    try {
        return Convert<T>::From(args[index]);
    } catch (const TypeError& wrong) {
        args.ThrowWrongArgument(index, wrong.wanted);
    }
}

template <class R, class... P>
Results ToScript(const std::function<R(P...)>& function);
template <class Signature>
Results ToScript(const Kept<Signature>& function) {
    return ToScript(static_cast<const std::function<Signature>&>(function));
}

// Converts a C++ result for a script. A vector becomes a list, a map a table, an absent optional
// or null pointer nil. Other structs define their own conversion: an operator Value, or an
// operator Results for several values.
template <class T>
Results ToScript(const T& result) {
    if constexpr (std::is_convertible_v<const T&, Results>) {
        return result;
    } else if constexpr (std::is_enum_v<T>) {
        return static_cast<int64_t>(result);
    } else if constexpr (std::is_pointer_v<T>) {
        return result ? Value(result->shared_from_this()) : Value();
    } else if constexpr (requires { result.has_value(); }) {
        return result ? ToScript(*result) : Results();
    } else if constexpr (requires { typename T::mapped_type; }) {
        Table table = Table::New();
        for (const auto& [key, value] : result) table.Set(key, ToScript(value).first);
        return table;
    } else {
        Table list = Table::New();
        for (const auto& element : result) list.Append(ToScript(element).first);
        return list;
    }
}

// Calls a function with a script's arguments, converted to the parameter types P, and converts its result.
// `absent` are default values for the last parameters.
template <class R, class... P>
struct Signature {
    template <auto... absent, class Run>
    static Results Call(const Args& args, const Run& run) {
        return Call<absent...>(args, run, std::index_sequence_for<P...>());
    }

  private:
    template <auto... absent, class Run, size_t... I>
    static Results Call(const Args& args, const Run& run, std::index_sequence<I...>) {
        if constexpr (std::is_void_v<R>)
            return run(Passed<I, P, absent...>(args)...), Results();
        else
            return ToScript(run(Passed<I, P, absent...>(args)...));
    }
    template <size_t index, class T, auto... absent>
    static decltype(auto) Passed(const Args& args) {
        using Plain = std::remove_cvref_t<T>;
        constexpr size_t given = sizeof...(P) - sizeof...(absent);
        if constexpr (index >= given) {
            if (IsLeftOut<Plain>(args[index]))
                return Convert<Plain>::From(std::get<index - given>(std::tuple(absent...)));
        }
        return Argument<Plain>(args, index);
    }
};

template <class R, class... P>
Results ToScript(const std::function<R(P...)>& function) {
    if (!function) return {};
    return Function::Native([function](Args args) { return Signature<R, P...>::Call(args, function); });
}

template <class C, class R, class... P>
Signature<R, P...> SignatureOf(R (C::*)(P...));
template <class C, class R, class... P>
Signature<R, P...> SignatureOf(R (C::*)(P...) const);
template <class R, class... P>
Signature<R, P...> SignatureOf(R (*)(P...));
template <class F>
decltype(SignatureOf(&F::operator())) SignatureOf(F);
template <class C, class T>
C ClassOf(T C::*);

// The object whose member is used: the script's object, or the singleton of a class
// that isn't visible to scripts.
template <class C>
C& ObjectAs(Object& self) {
    if constexpr (!std::is_base_of_v<Object, C> && requires { C::Instance(); })
        return C::Instance();
    else if (auto* owner = dynamic_cast<C*>(&self))
        return *owner;
    else  // a script took the method from one object and calls it on another
        return Value(self.shared_from_this()).GetOrThrow<C>();
}

template <auto function, auto... absent>
Results Call(Object& self, Args args) {
    return decltype(SignatureOf(function))::template Call<absent...>(
        args, [&](auto&&... values) -> decltype(auto) {
            if constexpr (std::is_member_pointer_v<decltype(function)>)
                return (ObjectAs<decltype(ClassOf(function))>(self).*
                        function)(std::forward<decltype(values)>(values)...);
            else
                return function(std::forward<decltype(values)>(values)...);
        });
}
// A member function, or a free function or lambda that needs no object.
template <auto function, auto... absent>
constexpr Member Method = &Call<function, absent...>;

// A function that changes the list passed to it. The changes are copied back to the script's list.
template <class R, class List>
List ListOfSignature(Signature<R, List&>);
template <auto function>
constexpr Member ListMethod = [](Object& self, Args args) {
    auto list = Argument<decltype(ListOfSignature(SignatureOf(function)))>(args, 0);
    if constexpr (std::is_member_pointer_v<decltype(function)>)
        (ObjectAs<decltype(ClassOf(function))>(self).*function)(list);
    else
        function(list);
    const Table changed = ToScript(list).first.AsTable();  // may throw, so it comes before any change
    Table own = args[0].AsTable();
    for (int i = 1; i <= changed.Length(); ++i) own.Set(i, changed[i]);
};

// Wraps a function that returns 0 for "none", so that scripts get nil instead.
template <const Member& member>
constexpr Member OrNil = [](Object& self, Args args) -> Results {
    Results results = member.call(self, args);
    return results.first == Value(0) ? Results() : results;
};

// Wraps a function that keeps callbacks for later. If one of the arguments at `places` isn't a function, the
// call throws at once instead of failing later.
template <const Member& member, size_t... places>
constexpr Member Calling = [](Object& self, Args args) -> Results {
    (args.GetFunctionOrThrow(places), ...);
    return member.call(self, args);
};

template <auto field>
Results Read(Object& self, Args) {
    if constexpr (std::is_member_object_pointer_v<decltype(field)>)
        return ToScript(ObjectAs<decltype(ClassOf(field))>(self).*field);
    else if constexpr (std::is_member_pointer_v<decltype(field)> || requires { field(); })
        return Call<field>(self, Args(nullptr, 0));
    else if constexpr (std::is_pointer_v<decltype(field)>)
        return ToScript(*field);
    else
        return ToScript(field);
}
// A data member, the result of a function without parameters, or a constant.
template <auto field>
constexpr Member Field{&Read<field>, true};

template <auto field, auto... set>
Results Write(Object& self, Args value) {
    if constexpr (sizeof...(set) > 0) {
        return Call<set...>(self, value);
    } else {
        auto& place = ObjectAs<decltype(ClassOf(field))>(self).*field;
        place = Argument<std::remove_cvref_t<decltype(place)>>(value, 0);
        return {};
    }
}
// A field that scripts may also change: a data member, or a getter and a setter.
template <auto field, auto... set>
constexpr Member Variable{&Read<field>, true, &Write<field, set...>};

}  // namespace script
