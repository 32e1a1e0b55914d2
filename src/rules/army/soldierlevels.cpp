// Levels of soldier types: their names and costs, and the limits set by the barracks.
#include <algorithm>
#include <cmath>

#include "battle/skilltmpl.h"
#include "config/city.h"
#include "config/heroes.h"
#include "config/skills.h"
#include "config/soldiers.h"
#include "record/army.h"
#include "record/city.h"
#include "record/player.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/droptypes.h"
#include "rules/hero/bonussources.h"
#include "rules/hero/heromanager.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

namespace {

// Adds to the row of each level the number of levels that have the same rank.
void CountLevelsPerRank(int64_t, script::Table& grades) {
    for (const script::Table& grade : grades.Rows()) {
        std::map<int64_t, int> length;
        for (const script::Table& row : grade.Rows()) ++length[row.Int("lvTag")];
        for (script::Table& row : grade.Rows()) row.Set("lvSubTagAmt", length[row.Int("lvTag")]);
    }
}
const ConfigCompletion levels{"soldier/upgradelevel", CountLevelsPerRank};

}  // namespace

ConfigTable<config::soldierlevel> SoldierManager::LevelCostRows(int64_t tmplId) {
    auto soldier = GetSoldierTemplate(tmplId);
    if (!soldier) return {};
    const script::Value levels = soldier.upgradelevel();
    const script::Table own = levels.AsTable();
    return own ? own : Config("soldier/upgradelevel").Sub(levels.Int());
}

std::string SoldierManager::GetSoldierLevelTag(int64_t tmplId, int64_t level) {
    auto row = GetSoldierUpLvTmpl(tmplId, level);
    if (row.lvTag().empty()) return std::to_string(level);
    if (row.lvSubTag() > 0) return GetDesc("{1}(+{2})", row.lvTag(), row.lvSubTag());
    return row.lvTag();
}

double SoldierManager::GetSoldierExLevel(int64_t tmplId, int64_t level, int64_t heroTmplId, int heroStar,
                                         int64_t heroId) {
    const config::hero hero = Heroes().GetHeroTemplate(heroTmplId);
    if (!hero) return 0;
    double flat = 0, ranks = 0;
    auto add = [&](int64_t skillId, double argument) {
        const config::skill skill = Skills().GetSkillTmpl(skillId);
        if (skill.type() != battle::SKILL_TYPE::SOLDIER_LEVEL) return;
        if (skill.param().Int() == 0) flat += argument;
        if (skill.param().Int() == 1) ranks += argument;
    };
    VisitHeroBonuses(hero, heroStar, heroId, {add, [&](const AttrEntry& entry) {
                                                  if (entry.type == AttrEntry::Skill)
                                                      add(entry.param, entry.value);
                                              }});
    double extra = 0;
    for (int i = 1; i <= ranks; ++i)
        if (auto row = GetSoldierUpLvTmpl(tmplId, level + static_cast<int64_t>(extra)))
            extra += row.lvSubTagAmt();
    return extra + flat;
}

config::skill SoldierManager::GetMatchingTalent(const script::Value& hero, const script::Table& soldier,
                                                int64_t level, int64_t star) {
    if (hero.IsNil()) return {};
    std::vector<int64_t> skills;
    for (const config::talentplace& place : Heroes().GetHeroTemplate(hero["tmplId"].Int()).talent().Rows())
        if (int64_t skill = place.skill()) skills.push_back(skill);
    for (const auto& rolled : AllRecords<record::herotalent>({.heroId = hero["dataId"].Int()}))
        skills.push_back(rolled->tmplId());
    for (int64_t id : skills) {
        const config::skill skill = Skills().GetSkillTmpl(id);
        const script::Function matches = skill.soldierMatch();
        if (!matches) continue;
        script::Value result = matches.TryCall(soldier, level, star);
        if (result.type() == script::Type::Boolean ? result.IsTrue() : result.Number() > 0) return skill;
    }
    return {};
}

double SoldierManager::GetSoldierLvLimit(int64_t level) {
    auto found = carry_.find(level);
    return found == carry_.end() ? 0 : found->second;
}

PtrTo<record::soldier> SoldierManager::GetSoldierDataByTmplId(int64_t tmplId) {
    return OneRecord<record::soldier>({.tmplId = tmplId});
}

bool SoldierManager::SoldierIsOnTeam(int64_t tmplId) {
    return OneRecord<record::teamsoldier>({.tmplId = tmplId}) != nullptr;
}

bool SoldierManager::CanRaiseLevel(const script::Value& soldier) {
    const auto barrack = GetBarrackTmpl();
    const int64_t level = soldier["level"].Int();
    if (!barrack || barrack.soldierLv() <= level) return false;
    const auto row = GetSoldierUpLvTmpl(soldier["tmplId"].Int(), level);
    return row && CostMgr::CanPay(ReadCosts(row));
}

bool SoldierManager::DoesNextLevelCost(const PtrTo<record::soldier>& type, int64_t currency) {
    const auto row = GetSoldierUpLvTmpl(type->tmplId(), type->level());
    return row && std::ranges::any_of(ReadCosts(row), [currency](const Cost& cost) {
               return cost.type == DROP_TYPE::Currency && cost.param == currency;
           });
}

bool SoldierManager::CanSoldierUpgrade(const script::Value& soldier) {
    return CanRaiseLevel(soldier) || CanRaiseStar(soldier);
}

bool SoldierManager::CanRaiseStar(const script::Value& soldier) {
    auto barrack = GetBarrackTmpl();
    int64_t tmplId = soldier["tmplId"].Int(), star = soldier["star"].Int();
    if (!barrack || barrack.soldierStar() <= star) return false;
    script::Table stars = GetSoldierTemplate(tmplId).upgradeStar();
    script::Table prices = stars ? stars.Sub(star) : nullptr;
    return prices && CostMgr::CanPay(ReadCosts(prices));
}

bool SoldierManager::CanSoldierUpgradeUniteSkill(const script::Value& soldier) {
    script::Table united = GetSoldierTemplate(soldier["tmplId"].Int()).uniteSkills();
    for (int pos = 1; united && united.Sub(pos); ++pos) {
        auto raised =
            OneRecord<record::soldierUniteSkill>({.soldierId = soldier["dataId"].Int(), .pos = pos});
        const config::soldierskill next(united.Sub(pos).Sub((raised ? raised->level() : 0) + 1));
        if (next && checkUniteSkillCondition(next).isMet) return true;
    }
    return false;
}

bool SoldierManager::CanSoldierUnlock(int64_t tmplId) {
    auto soldier = GetSoldierTemplate(tmplId);
    return soldier && soldier.amount() > 0 && !GetSoldierDataByTmplId(tmplId) &&
           CostMgr::CheckCost(DROP_TYPE::Item, soldier.itemid(), soldier.amount()).ok;
}

config::barracks SoldierManager::GetBarrackTmpl(int64_t level) {
    if (!City().BuildingOfFunc(CityMgr::BuildingFunc_Soldier)) return {};
    return Config<config::barracks>().Sub(level < 0 ? City().LevelOfFunc(CityMgr::BuildingFunc_Soldier)
                                                    : level);
}

int64_t SoldierManager::GetSoldierBuildLimit(int64_t level) {
    const auto rows = Config<config::barracks>();
    if (City().BuildingOfFunc(CityMgr::BuildingFunc_Soldier)) {
        if (level < 0) level = City().LevelOfFunc(CityMgr::BuildingFunc_Soldier);
        if (level == 0) return 0;
        if (auto row = rows.Sub(level)) return row.buildAmount();
    }
    const std::vector<config::barracks> all = rows.Rows();
    return all.empty() ? 0 : all.back().buildAmount();
}

int64_t SoldierManager::BarracksLevelNeededFor(int64_t (config::barracks::*column)(int64_t) const,
                                               int64_t value) {
    for (const script::Entry& entry : Config<config::barracks>().Entries())
        if ((config::barracks(entry.value.AsTable()).*column)(0) >= value) return entry.key.Int();
    return -1;
}

int64_t SoldierManager::GetSoldierBuildQueue() {
    auto player = OneRecord<record::player>();
    return player ? player->trainer() : 0;
}

bool SoldierManager::HaveSoldierTrain() {
    int64_t running = 0;
    for (const auto& training : AllRecords<record::trainsoldier>())
        running += IsInFuture(training->endTime());
    return running < GetSoldierBuildQueue();
}

int64_t SoldierManager::GetFastTrainCostGold(double seconds) {
    return static_cast<int64_t>(std::ceil(seconds / 60)) * LogicGlobalDef.Int("InstantSoldierTrainPrice");
}

// Returns how many soldiers of this type the recruiting office has prepared. The office prepares a batch of
// each type at fixed intervals, counted from its refresh time. The batches add up until the player takes
// them.
int64_t SoldierManager::GetSoldierPreBuildAmount(int64_t tmplId) {
    auto soldier = GetSoldierDataByTmplId(tmplId);
    if (!soldier) return 0;
    int64_t ready = soldier->preBuildAmt();
    const config::building office = City().BuildingOfFunc(CityMgr::BuildingFunc_Recruit);
    auto record = office ? OneRecord<record::homebuilding>({.tmplId = office.id()}) : nullptr;
    const config::recruitingoffice row = record ? City().GetRecruitTmpl(record->level()) : nullptr;
    if (row.buildTime() <= 0) return ready;
    int64_t refreshed = record->refreshTime(), period = row.buildTime();
    int64_t lastBatch = refreshed + PeriodsSince(refreshed, period) * period;
    int64_t since = soldier->preBuildTime() ? soldier->preBuildTime() : refreshed;
    int64_t batches = std::max<int64_t>(0, lastBatch - since) / period;
    return std::min(row.totalAmt(), ready + batches * row.buildAmt());
}
