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

template <class Row>
Row EffectRow(int func, int64_t level) {
    return Config<Row>().Sub(level == CityMgr::CurrentLevel ? City().LevelOfFunc(func) : level);
}

config::drillground DrillGround(int64_t level) {
    if (!City().BuildingOfFunc(CityMgr::BuildingFunc_Team)) return {};
    return EffectRow<config::drillground>(CityMgr::BuildingFunc_Team, level);
}

script::Table SoldierSchoolRows(int func) {
    return Config("home/soldierschooltp" + std::to_string(func - CityMgr::BuildingFunc_SoldierSchoolTp1 + 1));
}

}  // namespace

config::embassy CityMgr::GetEmbassyTmpl(int64_t level) {
    return EffectRow<config::embassy>(BuildingFunc_Embassy, level);
}
config::vault CityMgr::GetVaultTmpl(int64_t level) {
    return EffectRow<config::vault>(BuildingFunc_Vault, level);
}
config::recruitingoffice CityMgr::GetRecruitTmpl(int64_t level) {
    return EffectRow<config::recruitingoffice>(BuildingFunc_Recruit, level);
}
config::wall CityMgr::GetWallTmpl(int64_t level) { return EffectRow<config::wall>(BuildingFunc_Wall, level); }
config::turret CityMgr::GetTurretTmpl(int64_t level) {
    return EffectRow<config::turret>(BuildingFunc_Turret, level);
}
config::herohall CityMgr::GetHeroTowerTmpl(int64_t level) {
    return EffectRow<config::herohall>(BuildingFunc_Hero, level);
}
config::magictower CityMgr::GetMagicTowerTmpl(int64_t level) {
    return EffectRow<config::magictower>(BuildingFunc_MagicTower, level);
}
config::storehouse CityMgr::GetStorageTmpl(int64_t level) { return Config<config::storehouse>().Sub(level); }
ConfigTable<config::producer> CityMgr::GetOreTmpl(int64_t kind) { return Config("home/ore").Sub(kind); }
ConfigTable<config::wallprotection> CityMgr::GetWallProtectTmplAll() {
    return Config<config::wallprotection>();
}

int64_t CityMgr::GetMaxTeam(int64_t level) { return DrillGround(level).team(); }
int64_t CityMgr::GetSpRaceLimit(int64_t level) { return DrillGround(level).spRaceLimit(); }
int64_t CityMgr::GetTeamSoldierTmplLimit(int64_t level) { return DrillGround(level).tSoldierTmplLimit(); }
int64_t CityMgr::GetHeroExp(int64_t level) { return DrillGround(level).heroExp(); }

AttributeMap CityMgr::GetHeadQuarterAttrs(int64_t level) {
    return BuildingOfFunc(BuildingFunc_HeadQuarter)
               ? AttributeMap(EffectRow<config::headquarters>(BuildingFunc_HeadQuarter, level))
               : AttributeMap();
}

double CityMgr::GetChurchProtect(int64_t level) {
    return BuildingOfFunc(BuildingFunc_Church)
               ? EffectRow<config::church>(BuildingFunc_Church, level).protect()
               : 0;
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

int64_t CityMgr::WithHeroExpBonus(int64_t promised) {
    return promised * std::max<int64_t>(10000, GetHeroExp()) / 10000;
}

int64_t CityMgr::GetTeamSpRaceLimit(const RecordPtr& teamOrHero) {
    RecordPtr hero = teamOrHero;
    if (hero && hero->tag() == "team") hero = GetRecord<record::hero>(hero->Int("heroId"));
    if (!hero || hero->tag() != "hero") return 0;
    return Heroes().GetHeroTemplate(hero->Int("tmplId")).spRaceLimit();
}

std::optional<int64_t> CityMgr::GetTeamBuildinglv(int64_t teams) {
    for (const script::Entry& entry : Config<config::drillground>().Entries())
        if (config::drillground(entry.value.AsTable()).team() >= teams) return entry.key.Int();
    return std::nullopt;
}

int64_t CityMgr::GetTeamSoldierTmplLimitLv(int64_t slots) {
    if (slotLevels_.empty())
        for (const script::Entry& entry : Config<config::drillground>().Entries())
            slotLevels_.try_emplace(config::drillground(entry.value.AsTable()).tSoldierTmplLimit(),
                                    entry.key.Int());
    auto found = slotLevels_.find(slots);
    return found == slotLevels_.end() ? 0 : found->second;
}

double CityMgr::GetCurrencyIncrease(int currency, int64_t level) {
    int func = BuildingFunc_CurrencyIncrease2 + currency - 2;
    if (currency < 2 || currency > 5 || !BuildingOfFunc(func)) return 0;
    const config::yieldbonus row = Config("home/currencyincrease" + std::to_string(currency))
                                       .Sub(level == CurrentLevel ? LevelOfFunc(func) : level);
    return row.value();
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
    const auto row = EffectRow<config::heroschool>(BuildingFunc_Academy, level);
    return row ? row.skillLv() : 1;
}

double CityMgr::GetMagicTowerMagic(int64_t level) {
    return EffectRow<config::heroschool>(BuildingFunc_Academy, level).magic();
}

CityMgr::WallProtect CityMgr::GetWallProtectTmpl(int64_t used) {
    if (used < 0) {
        auto raid = PlayerRaidRecord();
        used = raid && IsToday(raid->refreshTime()) ? raid->wallProtectUseCount() : 0;
    }
    return {Config<config::wallprotection>().Sub(used), used};
}

// The amount of this currency that its producers hold. They share their storage, so the sum is capped
// instead of each amount.
double CityMgr::PreCalcOreAmount(int currency) { return OreAmountThatFits(currency, 0); }

double CityMgr::OreAmountThatFits(int currency, double booked) {
    double produced = 0, capacity = 0;
    for (const config::building& building : GetBuildingTmpls().Rows()) {
        if (!IsProducer(building) || building.param() != currency) continue;
        auto record = OneRecord<record::homebuilding>({.tmplId = building.id()});
        config::producer row = record ? GetOreTmpl(building.tmplId()).Sub(record->level()) : nullptr;
        if (row.buildTime() <= 0) continue;
        const int64_t periods = PeriodsSince(record->refreshTime(), row.buildTime());
        produced += static_cast<double>(periods) * row.buildAmt();
        capacity += row.storage();
    }
    return std::min(produced, std::max(0.0, capacity - std::max(0.0, booked)));
}
