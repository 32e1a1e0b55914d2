#include "app/views/campaignmap/buildinglines.h"

#include "app/controls/scriptmodule.h"
#include "base/text.h"
#include "config/warmap.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityrecovery.h"
#include "rules/war/fiefyields.h"
#include "script/bind.h"

namespace {

void Fill(std::string& text, int64_t kind, const config::warbuildinglevel& level, const std::string& prefix) {
    const auto put = [&](const char* name, int64_t value) {
        base::ReplacePlaceholder(text, prefix + name, std::to_string(value));
    };
    if (kind == CityBuilding::Defenders) put("amt", level.armyAmt());
    if (kind == CityBuilding::Wall) put("durablePercent", level.durablePercent());
    if (kind == CityBuilding::Yield) put("yield", FiefYield(level, false));
    if (kind == CityBuilding::Fiefs) put("amt", level.amount());
    if (kind == CityBuilding::Strength)
        for (const script::Entry& entry : level.desc().Entries())
            base::ReplacePlaceholder(text, prefix + entry.key.Text(), entry.value.Text());
}

const ScriptModule personalBuildingModule{"UIWarCityPersonalBuilding",
                                          {{"GetUpgradeInfo", script::Method<&GetUpgradeInfo>}}};

}  // namespace

// The highest level has separate texts, without values for a next level.
std::string GetUpgradeInfo(const config::warbuilding& building, int64_t level, int line) {
    const auto levels = War().GetWarCityBuildingUpgradeTmpl(building.tmplid(), building.cityId());
    const config::warbuildinglevel now = levels.Sub(level), next = levels.Sub(level + 1);
    if (!now && !next) return "";
    const int64_t kind = building.buildtype();
    const script::Value description =
        localization.Describe(next ? "warbuildingInfo" : "warbuildingMaxInfo", {building, line});
    if (description.IsNil()) return "";
    std::string text = description.Text();
    if (next) Fill(text, kind, next, "next");
    Fill(text, kind, now, "");
    if (kind == CityBuilding::Yield) {
        const char* name = CURRENCY_NAME(now.cyType());
        base::ReplacePlaceholder(text, "cyName", name ? GetDesc(name) : "");
    }
    return text;
}
