// Conditions in data texts: the first alternative that passes makes the client step in with its action.
#include "app/models/steplists.h"
#include "base/log.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tables/config.h"

namespace {

constexpr int countRecords = 2;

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

bool Matches(const Record& record, const script::Table& filter) {
    if (!filter) return true;
    for (const script::Entry& entry : filter.Entries()) {
        const Datum& field = record.Get(entry.key.Text());
        script::Table condition = entry.value.AsTable();
        if (condition ? !Compare(condition.Text("opt"), field.real, condition.Number("value"))
                      : !(field == Datum::From(entry.value)))
            return false;
    }
    return true;
}

bool PassesCount(const script::Table& check) {
    script::Table param = check.Sub("param");
    std::string sum = param.Text("value");
    double total = 0;
    for (const RecordPtr& record : GetManager<PlayerDataMgr>().GetPlayerDataAll(param.Text("name")))
        if (Matches(*record, param.Sub("filter"))) total += sum.empty() ? 1 : record->Number(sum);
    return Compare(check.Text("opt", ">="), total, check.Number("value"));
}

bool Passes(const script::Value& check) {
    if (script::Function function = check.AsFunction()) return function().Truth();
    script::Table count = check.AsTable();
    return count && count.Int("type") == countRecords && PassesCount(count);
}

bool PassesAll(const script::Value& check) {
    if (check.IsNil()) return true;
    script::Table list = check.AsTable();
    if (!list || list[1].IsNil()) return Passes(check);
    for (int i = 1; !list[i].IsNil(); ++i)
        if (!Passes(list[i])) return false;
    return true;
}

}  // namespace

bool StepLists::TriggerCondition(const script::Value& condition) {
    if (condition.IsNil() || condition == script::Value(0)) return false;
    script::Table tmpl =
        condition.type() == script::Type::Number ? Config("condition", condition.Int()) : condition.AsTable();
    if (!tmpl) throw std::runtime_error("can't find client condition tmpl " + condition.Text());
    auto fires = [this](const script::Table& alternative) {
        if (alternative["opt"].IsNil() || !PassesAll(alternative["check"])) return false;
        TriggerOpt(alternative["opt"]);
        return true;
    };
    if (tmpl[1].IsNil()) return fires(tmpl);
    for (int i = 1; !tmpl[i].IsNil(); ++i)
        if (fires(tmpl.Sub(i))) return true;
    return false;
}
