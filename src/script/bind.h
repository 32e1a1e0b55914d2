// Turns C++ functions and fields into what data texts call and read; arguments and results are converted by their types.
#pragma once
#include <optional>

#include "script/object.h"

namespace script {

template <class T>
Results Give(const T& result);

// What a text passes as a parameter of the type T. Types of their own have a function From(Value), or a constructor from
// the table that they are read from. Nodes and records must be there; pointers to them may be left out.
template <class T>
struct Convert {
    static decltype(auto) From(const Value& value) {
        if constexpr (std::is_same_v<T, Value>)
            return T(value);
        else if constexpr (std::is_same_v<T, bool>)
            return value.Truth();
        else if constexpr (std::is_floating_point_v<T>)
            return static_cast<T>(value.Number());
        else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
            return static_cast<T>(value.Int());
        else if constexpr (std::is_same_v<T, std::string>)
            return value.IsNil() ? std::string() : value.Text();
        else if constexpr (std::is_same_v<T, std::string_view>)
            return std::string_view(value.RawText());
        else if constexpr (std::is_same_v<T, Table>)
            return value.AsTable();
        else if constexpr (std::is_same_v<T, Function>)
            return value.AsFunction();
        else if constexpr (std::is_base_of_v<Object, T>)
            return value.Need<T>();
        else if constexpr (std::is_pointer_v<T>)
            return value.IsNil() ? nullptr : &value.Need<std::remove_pointer_t<T>>();
        else if constexpr (requires { T::From(value); })
            return T::From(value);
        else if constexpr (std::is_constructible_v<T, const Table&>)
            return T(value.AsTable());
        else
            return value.Need<typename T::element_type>(), value.As<typename T::element_type>();
    }
};
template <class T>
struct Convert<std::vector<T>> {
    static std::vector<T> From(const Value& value) {
        const Table table = value.AsTable();
        std::vector<T> list;
        for (int i = 1; i <= table.Length(); ++i) list.push_back(Convert<T>::From(table[i]));
        return list;
    }
};
template <class T>
struct Convert<std::optional<T>> {
    static std::optional<T> From(const Value& value) {
        return value.IsNil() ? std::nullopt : std::optional<T>(Convert<T>::From(value));
    }
};
template <class R, class... A>
struct Convert<std::function<R(A...)>> {
    static std::function<R(A...)> From(const Value& value) {
        const Function function = value.AsFunction();
        if (!function) return nullptr;
        return [function](A... args) -> R {
            if constexpr (std::is_void_v<R>)
                function(Give(args).first...);
            else
                return Convert<R>::From(function(Give(args).first...));
        };
    }
};

template <class R, class... P>
Results Give(const std::function<R(P...)>& function);

// A vector becomes a list, a map a table, an absent optional or pointer nil. Other structs say themselves what they are: with an
// operator Value, or with an operator Results for several values.
template <class T>
Results Give(const T& result) {
    if constexpr (std::is_convertible_v<const T&, Results>) {
        return result;
    } else if constexpr (std::is_enum_v<T>) {
        return static_cast<int64_t>(result);
    } else if constexpr (std::is_pointer_v<T>) {
        return result ? Value(result->shared_from_this()) : Value();
    } else if constexpr (requires { result.has_value(); }) {
        return result ? Give(*result) : Results();
    } else if constexpr (requires { typename T::mapped_type; }) {
        Table table = Table::New();
        for (const auto& [key, value] : result) table.Set(key, Give(value).first);
        return table;
    } else {
        Table list = Table::New();
        for (const auto& element : result) list.Append(Give(element).first);
        return list;
    }
}

// `absent`: what the last parameters get when a text leaves them out.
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
            return run(Argument<I, P, absent...>(args)...), Results();
        else
            return Give(run(Argument<I, P, absent...>(args)...));
    }
    template <size_t index, class T, auto... absent>
    static decltype(auto) Argument(const Args& args) {
        using Plain = std::remove_cvref_t<T>;
        constexpr size_t given = sizeof...(P) - sizeof...(absent);
        if constexpr (index >= given) {
            if (args[index].IsNil())
                return Convert<Plain>::From(std::get<index - given>(std::tuple(absent...)));
        }
        return Convert<Plain>::From(args[index]);
    }
};

template <class R, class... P>
Results Give(const std::function<R(P...)>& function) {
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

// Whose member is meant: the text's object, or the only one of a class that texts don't know.
template <class C>
C& Owner(Object& self) {
    if constexpr (!std::is_base_of_v<Object, C> && requires { C::Instance(); })
        return C::Instance();
    else
        return dynamic_cast<C&>(self);
}

template <auto function, auto... absent>
Results Call(Object& self, Args args) {
    return decltype(SignatureOf(function))::template Call<absent...>(
        args, [&](auto&&... values) -> decltype(auto) {
            if constexpr (std::is_member_pointer_v<decltype(function)>)
                return (Owner<decltype(ClassOf(function))>(self).*
                        function)(std::forward<decltype(values)>(values)...);
            else
                return function(std::forward<decltype(values)>(values)...);
        });
}
// A member function, or a plain one or a lambda that needs no object.
template <auto function, auto... absent>
constexpr Member Method = &Call<function, absent...>;

// A function that changes the list it is given: the text's own list is changed, too.
template <class R, class List>
List ListOfSignature(Signature<R, List&>);
template <auto function>
constexpr Member ListMethod = [](Object& self, Args args) {
    auto list = Convert<decltype(ListOfSignature(SignatureOf(function)))>::From(args[0]);
    if constexpr (std::is_member_pointer_v<decltype(function)>)
        (Owner<decltype(ClassOf(function))>(self).*function)(list);
    else
        function(list);
    const Table changed = Give(list).first.AsTable();  // may refuse a value, before anything is written
    Table own = args[0].AsTable();
    for (int i = 1; i <= changed.Length(); ++i) own.Set(i, changed[i]);
};

// For what says with 0 that there is none: the text gets nil.
template <const Member& member>
constexpr Member OrNil = [](Object& self, Args args) -> Results {
    Results results = member.call(self, args);
    return results.first == Value(0) ? Results() : results;
};

template <auto field>
Results Read(Object& self, Args) {
    if constexpr (std::is_member_object_pointer_v<decltype(field)>)
        return Give(Owner<decltype(ClassOf(field))>(self).*field);
    else if constexpr (std::is_member_pointer_v<decltype(field)> || requires { field(); })
        return Call<field>(self, Args(nullptr, 0));
    else if constexpr (std::is_pointer_v<decltype(field)>)
        return Give(*field);
    else
        return Give(field);
}
// A data member, what a function without parameters gives, or a constant.
template <auto field>
constexpr Member Field{&Read<field>, true};

template <auto field, auto... set>
Results Write(Object& self, Args value) {
    if constexpr (sizeof...(set) > 0) {
        return Call<set...>(self, value);
    } else {
        auto& place = Owner<decltype(ClassOf(field))>(self).*field;
        place = Convert<std::remove_cvref_t<decltype(place)>>::From(value[0]);
        return {};
    }
}
// A field that texts may change as well: a data member, or what gives it and what sets it.
template <auto field, auto... set>
constexpr Member Variable{&Read<field>, true, &Write<field, set...>};

}  // namespace script
