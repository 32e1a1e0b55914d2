#include "battle/buff/formula.h"

#include <cmath>

#include "base/log.h"
#include "battle/buff/owner.h"

namespace battle {

Formula::Formula(const script::Table& params, script::Key key, const std::string& where) {
    const script::Value value = params[key];
    function_ = value.AsFunction();
    number_ = value.Number();
    if (!function_) return;
    const int declared = function_.ParameterCount();
    parameters_ = declared < 0 ? 99 : declared;
    where_ = where;
}

script::Value Formula::Argument(const BuffOwner* unit) {
    return unit ? script::Value(std::const_pointer_cast<script::Object>(unit->shared_from_this()))
                : script::Value();
}

script::Value Formula::RunForValue(script::Args args) const {
    if (!function_) return {};
    try {
        return function_.Call(args);
    } catch (const script::Error& error) {
        if (!std::exchange(failed_, true)) printMismatch("%s: %s", where_, error.what());
        return {};
    }
}

double Formula::Run(script::Args args) const {
    const double result = function_ ? RunForValue(args).Number() : number_;
    if (std::isfinite(result)) return result;
    if (!std::exchange(failed_, true)) printInfo("%s returned %f, so 0 is used instead", where_, result);
    return 0;
}

double Formula::ForLevel(double level) const {
    constexpr int kept = 1000;
    if (!function_) return number_;
    const script::Value argument(level);
    if (!(level >= 0 && level < kept) || level != std::floor(level)) return Run(script::Args(&argument, 1));
    const size_t place = static_cast<size_t>(level);
    if (byLevel_.size() <= place) byLevel_.resize(place + 1, std::nan(""));
    if (std::isnan(byLevel_[place])) byLevel_[place] = Run(script::Args(&argument, 1));
    return byLevel_[place];
}

}  // namespace battle
