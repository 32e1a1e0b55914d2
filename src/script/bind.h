// Turns a member function into something data texts can call: arguments and result are converted by their types.
#pragma once
#include "script/object.h"

namespace script {

template <class T>
struct Convert {
    using Plain = std::remove_cv_t<std::remove_reference_t<T>>;
    static Plain From(const Value& value) {
        if constexpr (std::is_same_v<Plain, Value>)
            return value;
        else if constexpr (std::is_same_v<Plain, bool>)
            return value.Truth();
        else if constexpr (std::is_floating_point_v<Plain>)
            return static_cast<Plain>(value.Number());
        else if constexpr (std::is_integral_v<Plain> || std::is_enum_v<Plain>)
            return static_cast<Plain>(value.Int());
        else if constexpr (std::is_same_v<Plain, std::string>)
            return value.IsNil() ? std::string() : value.Text();
        else if constexpr (std::is_same_v<Plain, std::string_view>)
            return value.RawText();
        else if constexpr (std::is_same_v<Plain, Table>)
            return value.AsTable();
        else if constexpr (std::is_same_v<Plain, Function>)
            return value.AsFunction();
        else
            return std::dynamic_pointer_cast<typename Plain::element_type>(value.AsObject());
    }
};

template <auto member>
struct Caller;
template <class R, class C, class... P, R (C::*member)(P...)>
struct Caller<member> {
    template <size_t... I>
    static Value Run(C& self, const Args& args, std::index_sequence<I...>) {
        if constexpr (std::is_void_v<R>) {
            (self.*member)(Convert<P>::From(args[I])...);
            return {};
        } else {
            return Value((self.*member)(Convert<P>::From(args[I])...));
        }
    }
    static Value Call(Object& self, Args args) {
        return Run(dynamic_cast<C&>(self), args, std::index_sequence_for<P...>());
    }
};
template <class R, class C, class... P, R (C::*member)(P...) const>
struct Caller<member> {
    template <size_t... I>
    static Value Run(const C& self, const Args& args, std::index_sequence<I...>) {
        return Value((self.*member)(Convert<P>::From(args[I])...));
    }
    static Value Call(Object& self, Args args) {
        return Run(dynamic_cast<C&>(self), args, std::index_sequence_for<P...>());
    }
};

template <auto member>
constexpr MethodCall Method = &Caller<member>::Call;

}  // namespace script
