#include "rules/tables/logicglobaldef.h"

#include "base/files.h"
#include "base/format.h"
#include "base/mismatch.h"
#include "rules/records/recordsource.h"
#include "rules/tables/config.h"

RuleConstants& RuleConstants::Instance() {
    static auto* constants = new RuleConstants;
    return *constants;
}

const script::Table& RuleConstants::All() {
    if (all_) return all_;
    all_ = script::Table::New();
    for (const std::string& file : base::TheFiles().List("config/constants"))
        for (const script::Entry& entry : Config("constants/" + file.substr(0, file.rfind('.'))).Entries()) {
            std::string name = entry.key.Text();
            if (all_.Has(name))
                throw std::runtime_error(base::Format("%s: the constant %s exists already", file, name));
            all_.Set(name, entry.value);
        }
    script::Table skipped = script::Table::New();  // "WarCountryRes_SkipPlayerCityList" as a set
    for (double city : all_.Sub("WarCountryRes_SkipPlayerCityList").Numbers()) skipped.Set(city, true);
    all_.Set("WarCountryRes_SkipPlayerCitys", skipped);
    return all_;
}

static void ReportMissing(const char* kind, std::string_view name) {
    TheRecordSource().HandleMissingConstant(base::Mismatch("no %s %s", kind, name));
}

double RuleConstants::Number(std::string_view name) {
    auto found = numbers_.find(std::string(name));
    if (found != numbers_.end()) return found->second;
    script::Value value = All()[name];
    if (value.type() != script::Type::Number) return ReportMissing("rule constant", name), 0;
    return numbers_[std::string(name)] = value.Number();
}

script::Table RuleConstants::List(std::string_view name) {
    script::Table list = All().Sub(name);
    if (!list) ReportMissing("list of rule constants", name);
    return list;
}

void RuleConstants::Forget() {
    all_ = nullptr;
    numbers_.clear();
}
