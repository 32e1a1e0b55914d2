// A value of a template that is a number or a formula text.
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
    // Reads params[key]. `where` names the template in errors.
    Formula(const script::Table& params, script::Key key, const std::string& where);

    bool IsFunction() const { return static_cast<bool>(function_); }
    double Number() const { return number_; }  // 0 when the value is a function or absent

    // The function's result; the number when there is no function. A function that fails is reported once and
    // counts as 0, as does a result that is no finite number. Most formulas look at the level alone, so the
    // other arguments are only made for those that declare more, and each level is computed once.
    template <class... T>
    double operator()(double level, const T&... args) const {
        if (parameters_ <= 1) return ForLevel(level);
        const script::Value list[] = {script::Value(level), Argument(args)...};
        return Run(script::Args(list, 1 + sizeof...(T)));
    }
    double ForLevel(double level) const;
    // The same for functions whose first argument isn't the level.
    template <class... T>
    double Of(const T&... args) const {
        const script::Value list[] = {Argument(args)...};
        return Run(script::Args(list, sizeof...(T)));
    }
    double Run(script::Args args) const;

    // For functions that give a truth or a unit; nil when it fails.
    template <class... T>
    script::Value Ask(const T&... args) const {
        const script::Value list[] = {Argument(args)...};
        return RunForValue(script::Args(list, sizeof...(T)));
    }

    // Units are known to data texts as objects.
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
