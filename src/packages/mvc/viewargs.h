// The arguments that a view is opened with: numbers, texts, records, nodes, tables and C++ callbacks.
#pragma once
#include <vector>

#include "base/kept.h"
#include "script/object.h"

using ViewArgs = std::vector<script::Value>;
using CallArgs = script::Args;  // reading past the end gives nil

// Turns a C++ callback into an argument: a function without parameters, or one that takes CallArgs.
template <class F>
script::Function Callback(F function) {
    base::CheckKept<F>();
    return script::Function::Native([function = std::move(function)](CallArgs args) mutable -> script::Value {
        if constexpr (std::is_invocable_v<F&, CallArgs>) {
            if constexpr (std::is_void_v<std::invoke_result_t<F&, CallArgs>>)
                function(args);
            else
                return function(args);
        } else if constexpr (std::is_void_v<std::invoke_result_t<F&>>) {
            function();
        } else {
            return function();
        }
        return {};
    });
}

template <class T>
script::Value ViewArg(const T& value) {
    using Plain = std::decay_t<T>;
    if constexpr (std::is_pointer_v<Plain> && std::is_base_of_v<script::Object, std::remove_pointer_t<Plain>>)
        return value ? script::Value(value->shared_from_this()) : script::Value();
    else if constexpr (std::is_convertible_v<const T&, script::Value>)
        return value;
    else
        return Callback(value);
}
