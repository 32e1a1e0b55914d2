#include "rules/records/countcheck.h"

#include <algorithm>

#include "config/tasks.h"

namespace {

bool MatchesValue(const Datum& field, const script::Value& wanted) {
    const script::Table test = wanted.AsTable();
    if (!test) return field == Datum::From(wanted);
    if (test.Text("opt") == "=") return field == Datum::From(test["value"]);  // works for texts too
    if (test.Has("opt")) return Compare(test.Text("opt"), field.AsDouble(), test.Number("value"));
    return std::ranges::any_of(test.Entries(),
                               [&](const script::Entry& one) { return field == Datum::From(one.value); });
}

}  // namespace

bool Compare(const std::string& op, double left, double right) {
    if (op == ">") return left > right;
    if (op == "<") return left < right;
    if (op == ">=") return left >= right;
    if (op == "<=") return left <= right;
    if (op == "=") return left == right;
    if (op != "&") return false;
    auto bits = [](double value) { return static_cast<uint32_t>(static_cast<int64_t>(value)); };
    return static_cast<int32_t>(bits(left) & bits(right)) > 0;
}

bool PassesFilter(const Record& record, const script::Table& filter) {
    return !filter || std::ranges::all_of(filter.Entries(), [&](const script::Entry& entry) {
        return MatchesValue(record.Get(entry.key.Text()), entry.value);
    });
}

double CountMatching(const config::taskgoal& param) {
    const std::string tag = param.name(), field = param.value();
    double total = 0;
    for (const RecordPtr& record : AllRecords(tag.c_str()))
        if (PassesFilter(*record, param.filter())) total += field.empty() ? 1 : record->Number(field);
    return total;
}

namespace {

constexpr int countRecords = 2;

bool PassesCountCheck(const config::conditioncheck& check) {
    return Compare(check.opt(">="), CountMatching(check.param()), check.value());
}

bool PassesCheck(const script::Value& check) {
    if (script::Function function = check.AsFunction()) return function.TryCall().IsTrue();
    const config::conditioncheck count = check.AsTable();
    return count && count.type() == countRecords && PassesCountCheck(count);
}

}  // namespace

bool PassesAllChecks(const script::Value& check) {
    if (check.IsNil()) return true;
    script::Table list = check.AsTable();
    if (!list || list[1].IsNil()) return PassesCheck(check);
    for (int i = 1; !list[i].IsNil(); ++i)
        if (!PassesCheck(list[i])) return false;
    return true;
}
