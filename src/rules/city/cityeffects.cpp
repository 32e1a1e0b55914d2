// Effects of buildings. Each building has its own table, with one row per level.
#include <cmath>

#include "config/city.h"
#include "config/heroes.h"
#include "record/army.h"
#include "record/city.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"
#include "rules/hero/heromanager.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/world/raidreport.h"

namespace {
script::Table SoldierSchoolRows(int func) {
    return Config("home/soldierschooltp" + std::to_string(func - CityMgr::BuildingFunc_SoldierSchoolTp1 + 1));
}
}  // namespace

script::Table CityMgr::EffectRow(const char* table, int func, int64_t level) {
    return Config(std::string("home/") + table).Sub(level == CurrentLevel ? LevelOfFunc(func) : level);
}

AttributeMap CityMgr::GetHeadQuarterAttrs(int64_t level) {
    return BuildingOfFunc(BuildingFunc_HeadQuarter)
               ? AttributeMap(EffectRow("headquarter", BuildingFunc_HeadQuarter, level))
               : AttributeMap();
}

double CityMgr::GetChurchProtect(int64_t level) {
    config::church row =
        BuildingOfFunc(BuildingFunc_Church) ? EffectRow("church", BuildingFunc_Church, level) : nullptr;
    return row ? row.protect() : 0;
}

double CityMgr::GetChurchProtectSource(int64_t source, bool isAttacker) {
    RuleConstants& rules = LogicGlobalDef;
    const double church = GetChurchProtect();  // only applies on the world maps, not in the war
    if (source == rules.Int("CombatSource_Normal"))
        return isAttacker ? rules.Number("CombatProtect_Normal") + church : 0;
    if (source == rules.Int("CombatSource_Raid"))
        return rules.Number(isAttacker ? "CombatProtect_RaidAtk" : "CombatProtect_RaidDef") + church;
    if (source == rules.Int("CombatSource_War")) return rules.Number("CombatProtect_War");
    if (source == rules.Int("CombatSource_MapMonster"))
        return isAttacker ? rules.Number("CombatProtect_Monster") + church : 0;
    if (source == rules.Int("CombatSource_WarCastellan")) return rules.Number("CombatProtect_WarCastellan");
    return 600;
}

int64_t CityMgr::DrillGroundValue(int64_t level, const char* field) {
    script::Table row =
        BuildingOfFunc(BuildingFunc_Team) ? EffectRow("troops", BuildingFunc_Team, level) : nullptr;
    return row ? row.Int(field) : 0;
}

int64_t CityMgr::WithHeroExpBonus(int64_t promised) {
    return promised * std::max<int64_t>(10000, GetHeroExp()) / 10000;
}

int64_t CityMgr::GetTeamSpRaceLimit(const RecordPtr& teamOrHero) {
    RecordPtr hero = teamOrHero;
    if (hero && hero->tag() == "team") hero = GetRecord<record::hero>(hero->Int("heroId"));
    if (!hero || hero->tag() != "hero") return 0;
    config::hero row = Heroes().GetHeroTemplate(hero->Int("tmplId"));
    return row ? row.spRaceLimit() : 0;
}

std::optional<int64_t> CityMgr::GetTeamBuildinglv(int64_t teams) {
    for (const script::Entry& entry : Config("home/troops").Entries())
        if (entry.value.AsTable().Int("team") >= teams) return entry.key.Int();
    return std::nullopt;
}

int64_t CityMgr::GetTeamSoldierTmplLimitLv(int64_t slots) {
    if (slotLevels_.empty())
        for (const script::Entry& entry : Config("home/troops").Entries())
            slotLevels_.try_emplace(entry.value.AsTable().Int("tSoldierTmplLimit"), entry.key.Int());
    auto found = slotLevels_.find(slots);
    return found == slotLevels_.end() ? 0 : found->second;
}

double CityMgr::GetCurrencyIncrease(int currency, int64_t level) {
    int func = BuildingFunc_CurrencyIncrease2 + currency - 2;
    if (currency < 2 || currency > 5 || !BuildingOfFunc(func)) return 0;
    config::yieldbonus row = EffectRow(("currencyincrease" + std::to_string(currency)).c_str(), func, level);
    return row ? row.value() : 0;
}

script::Table CityMgr::GetSoldierSchoolTmpl(int func, int64_t level) {
    return SoldierSchoolRows(func).Sub(level);
}

const AttributeMap& CityMgr::GetSoldierSchoolAttr(int func, int64_t level) {
    static const AttributeMap none;
    if (!BuildingOfFunc(func)) return none;
    if (level == CurrentLevel) level = LevelOfFunc(func);
    auto [sums, isNew] = schools_.try_emplace({func, level});
    if (isNew)
        for (const script::Entry& row : SoldierSchoolRows(func).Entries())
            if (row.key.Int() >= 1 && row.key.Int() <= level)
                for (const auto& [name, value] : AttributeMap(row.value.AsTable()))
                    sums->second[name] += value;
    return sums->second;
}

std::string CityMgr::GetWallDesc(int64_t level) {
    config::wall row = GetWallTmpl(level);
    return row ? row.buffdesc() : GetDesc("无效果");
}

int64_t CityMgr::GetSkillLevelLimit(int64_t level) {
    config::heroschool row = EffectRow("academy", BuildingFunc_Academy, level);
    return row ? row.skillLv() : 1;
}

double CityMgr::GetMagicTowerMagic(int64_t level) {
    config::heroschool row = EffectRow("academy", BuildingFunc_Academy, level);
    return row ? row.magic() : 0;
}

CityMgr::WallProtect CityMgr::GetWallProtectTmpl(int64_t used) {
    if (used < 0) {
        auto raid = PlayerRaidRecord();
        used = raid && IsToday(raid->refreshTime()) ? raid->wallProtectUseCount() : 0;
    }
    return {Config("home/wallprotect").Sub(used), used};
}

// The amount of this currency that its producers hold. They share their storage, so the sum is capped
// instead of each amount.
double CityMgr::PreCalcOreAmount(int currency) { return OreAmountThatFits(currency, 0); }

double CityMgr::OreAmountThatFits(int currency, double booked) {
    double produced = 0, capacity = 0;
    for (const script::Entry& entry : GetBuildingTmpls().Entries()) {
        config::building building = entry.value.AsTable();
        if (!IsProducer(building) || building.param() != currency) continue;
        script::Table levels = GetOreTmpl(building.tmplId());
        auto record = OneRecord<record::homebuilding>({.tmplId = building.id()});
        config::producer row = levels && record ? levels.Sub(record->level()) : nullptr;
        if (!row || row.buildTime() <= 0) continue;
        const int64_t periods = PeriodsSince(record->refreshTime(), row.buildTime());
        produced += static_cast<double>(periods) * row.buildAmt();
        capacity += row.storage();
    }
    return std::min(produced, std::max(0.0, capacity - std::max(0.0, booked)));
}
