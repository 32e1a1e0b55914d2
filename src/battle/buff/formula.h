// A template value that is either a number or a formula.
#pragma once
#include <string>
#include <type_traits>
#include <vector>

#include "script/value.h"

namespace battle {

class BuffOwner;

class Formula {
  public:
    Formula() {}
    // Reads params[key]. `where` names the template in error messages.
    Formula(const script::Table& params, script::Key key, const std::string& where);

    bool IsFunction() const { return static_cast<bool>(function_); }
    double Number() const { return number_; }  // 0 when the value is a function or absent

    // Returns the function's result, or the number when there is no function. A function that fails is
    // reported once and counts as 0, as does a result that isn't finite. Most formulas only use the level.
    // The other arguments are therefore only created for functions that declare more parameters, and the
    // result for each level is cached.
    template <class... T>
    double operator()(double level, const T&... args) const {
        if (parameters_ <= 1) return ForLevel(level);
        const script::Value list[] = {script::Value(level), Argument(args)...};
        return Run(script::Args(list, 1 + sizeof...(T)));
    }
    double ForLevel(double level) const;
    // Returns the result of a function whose first argument isn't the level, or the number when there is no
    // function.
    template <class... T>
    double CallWith(const T&... args) const {
        const script::Value list[] = {Argument(args)...};
        return Run(script::Args(list, sizeof...(T)));
    }
    double Run(script::Args args) const;

    // Calls a function that returns a boolean or a unit. Returns nil when the function fails or when there is
    // none.
    template <class... T>
    script::Value TryCall(const T&... args) const {
        const script::Value list[] = {Argument(args)...};
        return RunForValue(script::Args(list, sizeof...(T)));
    }

    // Converts an argument of a formula to a script value. Units become objects.
    static script::Value Argument(const BuffOwner* unit);
    static script::Value Argument(const BuffOwner& unit) { return Argument(&unit); }
    static script::Value Argument(const script::Value& value) { return value; }

  private:
    script::Value RunForValue(script::Args args) const;

    script::Function function_;
    double number_ = 0;
    int parameters_ = 0;
    mutable bool failed_ = false;
    mutable std::vector<double> byLevel_;
    std::string where_;
};

}  // namespace battle
