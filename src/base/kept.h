// A function that is called later, maybe after the view that passed it has closed:
//
//     void CallLater(Kept<void()> function, double delay = 0);
//
// The compiler refuses a lambda that captures a node, for example as `this`: pass node.WeakCallback(lambda).
// It also refuses a std::function, which may contain such a lambda: make that a `Kept`, too. It can't know how
// long other objects live, such as a view's helper that isn't a node. Only clang can tell what a lambda
// captures; GCC accepts every lambda.
#pragma once
#include <concepts>
#include <functional>

namespace base {

template <class Signature>
struct KeptSignature {};

template <class T>
std::true_type IsUnchecked(const std::function<T>*);
template <class T>
std::false_type IsUnchecked(const std::function<KeptSignature<T>>*);
std::false_type IsUnchecked(...);

template <class F>
void CheckKept();

template <class Lambda>
struct CheckCaptures {
    // The compiler calls this with each captured value, or with a pointer to it if it's an object.
    template <class... T>
    void operator()(const char*, const T&...) const {
        (Check<T>(), ...);
    }
    template <class T>
    static void Check() {
        static_assert(
            !requires(T node) { node->LifeToken(); },
            "this callback may outlive a node that it uses: pass WeakCallback(lambda)");
        using Object = std::remove_cv_t<std::remove_pointer_t<T>>;
        if constexpr (requires { &Object::operator(); }) CheckKept<Object>();
    }
};

template <class F>
void CheckKept() {
    static_assert(!decltype(IsUnchecked(static_cast<F*>(nullptr)))::value,
                  "this function may use a node: make it a `Kept`");
#if __has_builtin(__builtin_dump_struct)
    if constexpr (std::is_class_v<F>)
        if (false) __builtin_dump_struct(static_cast<F*>(nullptr), CheckCaptures<F>());
#endif
}

template <class T>
using FunctionOf = std::conditional_t<std::is_function_v<T>, std::function<T>, T>;

}  // namespace base

// A specialisation, so that another std::function that is made from an empty one is empty, too.
template <class T>
class std::function<base::KeptSignature<T>> : public base::FunctionOf<T> {
  public:
    function(std::nullptr_t = nullptr) {}
    template <class F>
    requires std::constructible_from<base::FunctionOf<T>, F>
    function(F call) : base::FunctionOf<T>(std::move(call)) {
        base::CheckKept<F>();
    }
};

// T is a signature, or a class that is derived from std::function.
template <class T>
using Kept = std::function<base::KeptSignature<T>>;
