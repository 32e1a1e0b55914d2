// Requests and replies as classes, which the build makes from data/messages/ (docs/data.md, "Requests").
// `Each` of a class calls a function with its values and their names, in the order in which they are sent.
#pragma once
#include <optional>
#include <vector>

#include "base/format.h"
#include "native/netmsg.h"

template <class T>
concept TypedRequest = requires { typename T::Reply; };

// The reply to a request that is only accepted or refused.
struct NoValues {
    static void Each(auto&, const auto&) {}
};

template <class T>
concept OptionalValue = requires(T part) { part.has_value(); };
template <class T>
concept ListOfValues = requires(T part) { part.emplace_back(); };
template <class T>
concept Reward = requires(T part) { part.type, part.param, part.amount; };  // such as `Drop`

// Calls `use` with each number and text of a request or reply. Lists begin with their count, and an optional
// value that isn't set is left out.
template <class T>
void ForEachValue(const T& part, const auto& use) {
    if constexpr (OptionalValue<T>) {
        if (part) use(*part);
    } else if constexpr (ListOfValues<T>) {
        use(int64_t{std::ssize(part)});
        for (const auto& element : part) ForEachValue(element, use);
    } else if constexpr (Reward<T>) {
        use(part.type), use(part.param), use(part.amount);
    } else if constexpr (requires { T::Each(part, use); }) {
        T::Each(part, [&](const auto& inner, const char*) { ForEachValue(inner, use); });
    } else {
        use(part);
    }
}

// Reads a request or reply, or the next part of one. Throws if a value is missing that isn't optional.
template <class T>
T ReadTyped(const TqrNetMsg& message) {
    T part{};
    if constexpr (std::is_same_v<T, int64_t>) {
        part = message.ReadLLong();
    } else if constexpr (std::is_same_v<T, double>) {
        part = message.ReadNumber();
    } else if constexpr (std::is_same_v<T, std::string>) {
        part = message.ReadString();
    } else if constexpr (OptionalValue<T>) {
        if (!message.AtEnd()) part = ReadTyped<typename T::value_type>(message);
    } else if constexpr (ListOfValues<T>) {
        part.resize(static_cast<size_t>(message.ReadCount()));
        for (auto& element : part) element = ReadTyped<typename T::value_type>(message);
    } else if constexpr (Reward<T>) {
        part.type = message.ReadLLong(), part.param = message.ReadLLong(), part.amount = message.ReadNumber();
    } else {
        T::Each(part, [&](auto& inner, const char* name) {
            using Inner = std::remove_reference_t<decltype(inner)>;
            if (message.AtEnd() && !OptionalValue<Inner>)
                throw NetMsgError(base::Format("message %d ends before its \"%s\"", message.Tag(), name));
            inner = ReadTyped<Inner>(message);
        });
    }
    return part;
}

TqrNetMsg ToMessage(const TypedRequest auto& request) {
    TqrNetMsg message(request.messageTag);
    ForEachValue(request, [&](const auto& value) { message.Write(value); });
    return message;
}
