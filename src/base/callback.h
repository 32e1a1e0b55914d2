// A function that may be replaced or dropped while it runs. Its captured state is kept between calls.
#pragma once
#include <functional>
#include <memory>

namespace base {

template <class Signature>
class Callback;

template <class Result, class... Args>
class Callback<Result(Args...)> {
  public:
    Callback(std::nullptr_t = nullptr) {}
    Callback(std::function<Result(Args...)> function) {
        if (function) function_ = std::make_shared<std::function<Result(Args...)>>(std::move(function));
    }
    explicit operator bool() const { return function_ != nullptr; }
    // Holds the function until the call returns, since the callback may be replaced
    // meanwhile. Copies share the function.
    Result operator()(Args... args) const {
        auto kept = function_;
        return (*kept)(std::forward<Args>(args)...);
    }

  private:
    std::shared_ptr<std::function<Result(Args...)>> function_;
};

}  // namespace base
