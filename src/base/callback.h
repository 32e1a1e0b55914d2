// A function that may be replaced or dropped while it runs, and keeps what it captured from one call to the next.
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
    // Copies share the function.
    Result operator()(Args... args) const {
        auto kept = function_;
        return (*kept)(std::forward<Args>(args)...);
    }

  private:
    std::shared_ptr<std::function<Result(Args...)>> function_;
};

}  // namespace base
