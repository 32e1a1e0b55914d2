#include "app/views/campaignmap/buildinglines.h"

#include "app/controls/scriptmodule.h"
#include "base/text.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "script/bind.h"

namespace {

enum : int64_t { defenders = 1, wall, yield, strength, seats };

int64_t HourlyYield(const script::Table& level) {
    const double time = level.Number("buildTime"),
                 bonus = War().GetWarBuildOreAddPrecent(level.Int("cyType"));
    return time > 0 ? static_cast<int64_t>(level.Number("buildAmt") * 3600 / time * (100 + bonus) / 100) : 0;
}

void Fill(std::string& text, int64_t kind, const script::Table& level, const std::string& prefix) {
    const auto put = [&](const char* name, int64_t value) {
        base::ReplacePlaceholder(text, prefix + name, std::to_string(value));
    };
    if (kind == defenders) put("amt", level.Int("armyAmt"));
    if (kind == wall) put("durablePercent", level.Int("durablePercent"));
    if (kind == yield) put("yield", HourlyYield(level));
    if (kind == seats) put("amt", level.Int("amount"));
    if (kind == strength)
        for (const script::Entry& entry : level.Sub("desc").Entries())
            base::ReplacePlaceholder(text, prefix + entry.key.Text(), entry.value.Text());
}

const ScriptModule personalBuildingModule{"UIWarCityPersonalBuilding",
                                          {{"GetUpgradeInfo", script::Method<&GetUpgradeInfo>}}};

}  // namespace

// The highest level has separate texts, without values for a next level.
std::string GetUpgradeInfo(const script::Table& building, int64_t level, int line) {
    const script::Table levels =
        War().GetWarCityBuildingUpgradeTmpl(building.Int("tmplid"), building.Int("cityId"));
    const script::Table now = levels.Sub(level), next = levels.Sub(level + 1);
    if (!now && !next) return "";
    const int64_t kind = building.Int("buildtype");
    const script::Value description =
        localization.Describe(next ? "warbuildingInfo" : "warbuildingMaxInfo", {building, line});
    if (description.IsNil()) return "";
    std::string text = description.Text();
    if (next) Fill(text, kind, next, "next");
    Fill(text, kind, now, "");
    if (kind == yield) {
        const char* name = CURRENCY_NAME(now.Int("cyType"));
        base::ReplacePlaceholder(text, "cyName", name ? GetDesc(name) : "");
    }
    return text;
}
