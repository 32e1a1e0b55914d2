#include "rules/city/buildingtexts.h"

#include "base/format.h"
#include "base/text.h"
#include "config/city.h"
#include "config/heroes.h"
#include "rules/army/soldiermanager.h"
#include "rules/clock/timetexts.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/forgemanager.h"
#include "rules/economy/hourlyyields.h"
#include "rules/economy/tavernmgr.h"
#include "rules/hero/heroraising.h"
#include "rules/tables/localization.h"
#include "rules/world/buildingmanager.h"

namespace {

using Values = std::vector<std::pair<std::string, std::string>>;

constexpr int64_t hour = 3600;

std::string PlainNumber(double value) { return base::NumberText(value); }

Values ReadFields(const script::Table& row, std::initializer_list<const char*> names) {
    Values values;
    if (row)
        for (const char* name : names) values.emplace_back(name, row.Text(name));
    return values;
}

constexpr const char* storedCurrencies[] = {"coin", "wood", "stone", "iron", "crystal"};

std::string HighestSoldierLevel(int64_t level) {
    constexpr int64_t reference = 1101;  // soldier type whose rank names are used for all types
    int64_t soldierLevel = Soldiers().GetBarrackTmpl(level).soldierLv();
    auto rank = Soldiers().GetSoldierUpLvTmpl(reference, soldierLevel);
    std::string text = rank.lvTag().empty() ? std::to_string(soldierLevel) : rank.lvTag();
    if (rank.lvSubTag() > 0) text += GetDesc("(+{1})", rank.lvSubTag());
    return text;
}

Values BuildingFunctionValues(int func, int64_t level, bool longTimes) {
    CityMgr& city = City();
    switch (func) {
        case CityMgr::BuildingFunc_Recruit:
            return ReadFields(city.GetRecruitTmpl(level), {"buildAmt", "totalAmt"});
        case CityMgr::BuildingFunc_Wall: {
            config::wall row = city.GetWallTmpl(level);
            if (!row) return {};
            int64_t seconds = row.protectTime();
            return {{"buffdesc", GetDesc(row.buffdesc())},
                    {"protecttime", longTimes ? DescTime("hhmmss", seconds, {.skipZero = true, .maxUnits = 2})
                                              : std::to_string(seconds)}};
        }
        case CityMgr::BuildingFunc_Vault: {
            const config::vault row = city.GetVaultTmpl(level);
            Values values;
            if (row)
                for (const char* name : storedCurrencies)
                    values.emplace_back(name, PlainNumber(row.Number(name)));
            return values;
        }
        case CityMgr::BuildingFunc_Embassy: {
            config::embassy row = city.GetEmbassyTmpl(level);
            if (!row) return {};
            return {{"assistTimes", std::to_string(row.help())},
                    {"borrowMax", PlainNumber(row.borrowMax() / 10)}};
        }
        case CityMgr::BuildingFunc_Academy:
            return {{"skilllv", std::to_string(city.GetSkillLevelLimit(level))},
                    {"magic", PlainNumber(city.GetMagicTowerMagic(level))}};
        case CityMgr::BuildingFunc_MagicTower: return ReadFields(city.GetMagicTowerTmpl(level), {"magic"});
        case CityMgr::BuildingFunc_Hero:
            return ReadFields(city.GetHeroTowerTmpl(level), {"attack", "defence"});
        case CityMgr::BuildingFunc_HeadQuarter:
            return {{"soldiers", PlainNumber(city.GetHeadQuarterAttrs(level)["soldiers"])}};
        case CityMgr::BuildingFunc_Church: return {{"protect", PlainNumber(city.GetChurchProtect(level))}};
        case CityMgr::BuildingFunc_Team:
            return {{"maxteam", std::to_string(city.GetMaxTeam(level))},
                    {"heroexp", std::to_string(city.GetHeroExp(level) / 100)},
                    {"exphour", std::to_string(ExpOfTraining(hour, level))},
                    {"spRace", std::to_string(city.GetSpRaceLimit(level))},
                    {"soldierTmpl", std::to_string(city.GetTeamSoldierTmplLimit(level))}};
        case CityMgr::BuildingFunc_Soldier:
            return {{"buildlimit", std::to_string(Soldiers().GetSoldierBuildLimit(level))},
                    {"soldierLv", HighestSoldierLevel(level)}};
        case CityMgr::BuildingFunc_Tavern: return ReadFields(Tavern().GetTavernPowerTmpl(level), {"defence"});
        case CityMgr::BuildingFunc_Hall: {
            const config::recruitlevel recruits = Tavern().GetTavernLvTmpl(level);
            const std::string heroLevel = recruits ? std::to_string(recruits.heroLevel()) : "";
            return {{"herolv", heroLevel},
                    {"Herolv", heroLevel},  // spelled as in the placeholder "{nextHerolv}"
                    {"lvnum", std::to_string(Buildings().FieldLimitAtHallLevel(level))}};
        }
    }
    return {};
}

Values ValuesAtLevel(const config::building& tmpl, int64_t level, bool longTimes) {
    if (tmpl.type() == CityMgr::Storage) {
        const config::storehouse row = City().GetStorageTmpl(level);
        Values values;
        for (const char* name : storedCurrencies)
            values.emplace_back(name, ShortAmountText(row.Number(name)));
        return values;
    }
    if (CityMgr::IsProducer(tmpl)) {
        const config::producer row = City().GetOreTmpl(tmpl.tmplId()).Sub(level);
        if (row.buildTime() <= 0) return {{"yield", "0"}, {"storage", "0"}};
        return {{"yield", PlainNumber(ProducerYield(row))}, {"storage", PlainNumber(row.storage())}};
    }
    int func = static_cast<int>(tmpl.func());
    if (func >= CityMgr::BuildingFunc_CurrencyIncrease2 && func <= CityMgr::BuildingFunc_CurrencyIncrease5) {
        int currency = func - CityMgr::BuildingFunc_CurrencyIncrease2 + CURRENCY_TYPE::Coin;
        return {{"name", Currencies().GetCurrencyName(currency)},
                {"increase", PlainNumber(City().GetCurrencyIncrease(currency, level) / 10)}};
    }
    return BuildingFunctionValues(func, level, longTimes);
}

std::string JoinBuildingNames(const std::vector<config::building>& buildings) {
    std::string names;
    for (const config::building& building : buildings)
        names += (names.empty() ? "" : ", ") + GetDesc(building.name());
    return names.empty() ? GetDesc("无") : names;
}

// The line about an attribute that a soldier school improves. `wording` is {attribute, text, text about the
// next level}.
std::string SchoolEffectLine(const script::Table& wording, const BuildingState& building, int64_t level,
                             bool next) {
    int func = static_cast<int>(building.tmpl.func());
    std::string attribute = wording.Text(1), text = wording.Text(2);
    double value = City().GetSoldierSchoolAttr(func, level)[attribute];
    script::Table step = next ? City().GetSoldierSchoolTmpl(func, building.level + 1) : nullptr;
    if (step && step.Has(attribute)) text += wording.Text(3);
    base::ReplacePlaceholder(text, "soldiertype",
                             GetDesc("soldierType", func - CityMgr::BuildingFunc_SoldierSchoolTp1 + 1));
    base::ReplacePlaceholder(text, "attrname", GetDesc(attribute));
    base::ReplacePlaceholder(text, "attrvalue", PlainNumber(value));
    if (step) base::ReplacePlaceholder(text, "nextattrvalue", PlainNumber(value + step.Number(attribute)));
    return text;
}

// A line about the smithy's next level. Line 1 is about the group of forging hours that the level opens, and
// line 2 is about shorter forging times. If the level opens no group, line 1 is about the forging times.
std::string SmithyEffectLine(const BuildingState& building, int line) {
    auto wording = [&](int i) {
        return GetDesc("buildingInfo", building.tmpl.type(), building.tmpl.func(), i);
    };
    ForgeManager::Effect effect = Forge().getSmithUpgradeEffect(building.level + 1);
    std::string text = wording(line);
    if (line > 2) return text;
    if (effect.group && line == 1) {
        base::ReplacePlaceholder(text, "1", std::to_string(effect.group));
        return text;
    }
    if (!effect.group && line == 2) return {};
    text = wording(2);
    base::ReplacePlaceholder(text, "1", std::to_string(effect.index));
    base::ReplacePlaceholder(text, "2", PlainNumber(effect.reduction));
    return text;
}

}  // namespace

std::vector<config::building> BuildingsOpenedBy(int64_t building, int64_t level) {
    std::vector<config::building> opened;
    for (const config::building& other : City().GetBuildingTmpls().Rows()) {
        const config::buildinglevel shown = other.upgrade().Sub(0).condition().show();
        if (shown && shown.build() == building && shown.level() == level && other.id() != building)
            opened.push_back(other);
    }
    return opened;
}

BuildingInfo InfoKindOf(const BuildingState& building) {
    return !building.NextLevelRow() ? BuildingInfo::Max
           : building.level == 0    ? BuildingInfo::Zero
                                    : BuildingInfo::Upgrade;
}

std::string BuildingInfoTitle(BuildingInfo kind) {
    return GetDesc(kind == BuildingInfo::Max    ? "buildingMaxTitle"
                   : kind == BuildingInfo::Zero ? "buildingZeroTitle"
                                                : "buildingUpgradeTitle");
}

std::string BuildingInfoLine(const BuildingState& building, int line) {
    return BuildingInfoLine(building, line, InfoKindOf(building));
}

std::string BuildingInfoLine(const BuildingState& building, int line, BuildingInfo kind) {
    bool next = kind == BuildingInfo::Upgrade;
    const config::building& tmpl = building.tmpl;
    int64_t type = tmpl.type(), func = tmpl.func(), level = kind == BuildingInfo::Zero ? 1 : building.level;
    const char* key = next                        ? "buildingInfo"
                      : kind == BuildingInfo::Max ? "buildingMaxInfo"
                                                  : "buildingZeroInfo";
    script::Value wording = localization.Describe(key, {type, func, line});
    std::string text;
    if (script::Table list = wording.AsTable()) {
        if (func >= CityMgr::BuildingFunc_SoldierSchoolTp1 &&
            func <= CityMgr::BuildingFunc_SoldierSchoolTp3) {
            text = SchoolEffectLine(list, building, level, next);
        } else {  // a line with the number of producers that the next level opens
            auto opened = BuildingsOpenedBy(tmpl.id(), building.level + 1);
            auto count = std::count_if(opened.begin(), opened.end(), CityMgr::IsProducer);
            if (!next || count == 0) return {};
            text = list.Text(1);
            base::ReplacePlaceholder(text, "amount", std::to_string(count));
        }
    } else if (next && func == CityMgr::BuildingFunc_Blacksmith) {
        text = SmithyEffectLine(building, line);
    } else {
        text = wording.IsNil() ? "" : wording.Text();
        const Values now = ValuesAtLevel(tmpl, level, next);
        if (next) {
            for (const auto& [name, value] : ValuesAtLevel(tmpl, building.level + 1, true))
                base::ReplacePlaceholder(text, "next" + name, value);
            if (text.find("{buildings}") != std::string::npos)
                base::ReplacePlaceholder(text, "buildings",
                                         JoinBuildingNames(BuildingsOpenedBy(tmpl.id(), building.level + 1)));
        }
        for (const auto& [name, value] : now) base::ReplacePlaceholder(text, name, value);
    }
    base::ReplacePlaceholder(text, "buildLv", std::to_string(level));
    base::ReplacePlaceholder(text, "nextbuildLv", std::to_string(building.level + 1));
    return text;
}
