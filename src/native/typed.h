// Requests, replies and pushed messages as classes, which the build makes from data/messages/ (docs/data.md,
// "Requests"). An object of such a class converts to the message that is sent.
#pragma once
#include <optional>
#include <vector>

#include "base/format.h"
#include "native/netmsg.h"

template <class T>
concept TypedRequest = requires { typename T::Reply; };
template <class T>
concept TypedPush = TypedMessage<T> && !TypedRequest<T>;

// The reply to a request that is only accepted or refused.
struct NoValues {
    static NoValues Read(const TqrNetMsg&) { return {}; }
    static void ForEach(const auto&) {}
};

// The initial value of all values that aren't optional. clang refuses a message that leaves one out, since 0 may mean
// "all". In a lambda its error doesn't name the value, but calls the whole lambda immediate.
struct MustBeNamed {
#ifdef __clang__
    template <class T>
    consteval operator T() const {
        throw "this value must be named";
    }
#else
    template <class T>
    constexpr operator T() const {
        return {};
    }
#endif
};

template <class T>
concept OptionalValue = requires(T part) { part.has_value(); };
template <class T>
concept ListOfValues = requires(T part) { part.pop_back(); } && !std::is_same_v<T, std::string>;
template <class T>
concept Reward = requires(T part) { part.type, part.param, part.amount; };  // such as `Drop`

// Calls `use` with each number and text of a message. Lists begin with their count, and an optional value that
// isn't set is left out.
template <class T>
void ForEachValue(const T& part, const auto& use) {
    if constexpr (OptionalValue<T>) {
        if (part) ForEachValue(*part, use);
    } else if constexpr (ListOfValues<T>) {
        use(int64_t{std::ssize(part)});
        for (const auto& element : part) ForEachValue(element, use);
    } else if constexpr (requires { part.ForEach(use); }) {
        part.ForEach([&](const auto& inner) { ForEachValue(inner, use); });
    } else if constexpr (Reward<T>) {
        use(part.type), use(part.param), use(part.amount);
    } else {
        use(part);
    }
}

template <TypedMessage T>
TqrNetMsg::TqrNetMsg(const T& typed) : TqrNetMsg(T::messageTag) {
    ForEachValue(typed, [&](const auto& value) { Write(value); });
}

// Reads the next value or list of a message. Throws if it is missing and not optional.
template <class T>
T ReadValue(const TqrNetMsg& message, const char* name) {
    if constexpr (OptionalValue<T>) {
        if (message.AtEnd()) return {};
        return ReadValue<typename T::value_type>(message, name);
    } else {
        if (message.AtEnd())
            throw NetMsgError(base::Format("message %d ends before its \"%s\"", message.Tag(), name));
        if constexpr (std::is_same_v<T, int64_t>) {
            return message.ReadLLong();
        } else if constexpr (std::is_same_v<T, bool>) {
            return message.ReadLLong() != 0;
        } else if constexpr (std::is_same_v<T, double>) {
            return message.ReadNumber();
        } else if constexpr (std::is_same_v<T, std::string>) {
            return message.ReadString();
        } else if constexpr (ListOfValues<T>) {
            T list;
            for (int left = message.ReadCount(); left > 0; --left)
                list.push_back(ReadValue<typename T::value_type>(message, name));
            return list;
        } else if constexpr (requires { T::Read(message); }) {
            return T::Read(message);
        } else {
            static_assert(Reward<T>);
            T reward;
            reward.type = message.ReadLLong(), reward.param = message.ReadLLong();
            reward.amount = message.ReadNumber();
            return reward;
        }
    }
}
