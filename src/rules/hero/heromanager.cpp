#include "rules/hero/heromanager.h"

#include <algorithm>

#include "base/log.h"
#include "config/heroes.h"
#include "config/lands.h"
#include "record/army.h"
#include "rules/records/records.h"
#include "rules/tables/configlists.h"
#include "rules/tables/levellist.h"

namespace {
const ManagerClass<HeroManager> heroManager{"hero.heromanager"};
const ConfigLists heroLists{"herorandskill", "hero/heroaddexp"};
const ConfigCompletion heroes{"heros", [](int64_t, script::Table& row) {
                                  if (!row.Has("resid")) row.Set("resid", row["tmplid"]);
                                  if (!row.Has("icon")) row.Set("icon", row["resid"]);
                              }};
}  // namespace

void HeroManager::init() {
    for (const config::skillplace& row : Config<config::skillplace>().Rows()) {
        slots_[{row.quality(), row.pos()}] = row;
        slotsByStar_[{row.quality(), row.star()}] = row;
    }
    for (const config::herostar& row : Config<config::herostar>().Rows()) {
        stars_[{row.quality(), row.star()}] = row;
        int64_t& top = maxStar_[row.quality()];
        top = std::max(top, row.star());
    }
    for (const config::skilllevel& row : Config<config::skilllevel>().Rows())
        skillLevels_[{row.quality(), row.level()}] = row;
    for (const config::exclusiveskilllevel& row : Config<config::exclusiveskilllevel>().Rows())
        exSkillLevels_[{row.quality(), row.level()}] = row;
}

config::hero HeroManager::GetHeroTemplate(int64_t tmplId) {
    const config::hero row = Config<config::hero>(tmplId);
    if (!row) printInfo("RGB:ff0000can't find hero tmpl %d", tmplId);
    return row;
}

int HeroManager::GetTalentLv(int64_t quality, int star) {
    auto first = slotsByStar_.lower_bound({quality, INT64_MIN});
    if (star < 0 || star > 6 || first == slotsByStar_.end() || first->first.first != quality) return 1;
    int level = 1;  // each star either opens a skill slot or raises the talent level
    for (int s = 0; s <= star; ++s) level += !slotsByStar_.contains({quality, s});
    return level;
}

script::Value HeroManager::GetLevelMaxExp(int64_t quality, int64_t level) {
    return ExpToNextLevel(Config("heroexp/exp").Sub(quality), level);
}

int HeroManager::GetLevelMax(int64_t quality) {
    const script::Table rows = Config("heroexp/exp").Sub(quality);
    return rows ? LastLevel(rows) : 0;
}

PtrsTo<record::hero> HeroManager::GetHeroList() {
    auto heroes = AllRecords<record::hero>();
    SortHeroAry(heroes);
    return heroes;
}

void HeroManager::SortHeroAry(PtrsTo<record::hero>& heroes) {
    // The values by which heroes are sorted. Heroes without a template count as the lowest quality, so
    // that every list can be sorted.
    struct SortKey {
        bool leads;
        int64_t quality, star, level, tmplId, dataId;
        auto operator<=>(const SortKey&) const = default;
    };
    std::vector<std::pair<SortKey, PtrTo<record::hero>>> places;
    for (const auto& hero : heroes) {
        const config::hero row = GetHeroTemplate(hero->tmplId());
        places.push_back(
            {{OneRecord<record::team>({.heroId = hero->dataId()}) != nullptr, row ? row.quality() : -1,
              hero->star(), hero->level(), hero->tmplId(), hero->dataId()},
             hero});
    }
    std::sort(places.begin(), places.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
    for (size_t i = 0; i < places.size(); ++i) heroes[i] = places[i].second;
}

std::vector<HeroManager::Soul> HeroManager::GetHeroSoulList() {
    struct Entry {
        bool complete;
        double sort;
        int64_t tmplId;
        auto operator<=>(const Entry&) const = default;
    };
    std::vector<Entry> entries;
    for (const script::Entry& entry : Config<config::herosoul>().Entries()) {
        int64_t tmplId = entry.key.Int();
        entries.push_back({HasSoulsFor(tmplId), config::herosoul(entry.value.AsTable()).sort(), tmplId});
    }
    std::sort(entries.rbegin(), entries.rend());
    std::vector<Soul> souls;
    for (const Entry& entry : entries) souls.push_back({entry.tmplId, entry.sort});
    return souls;
}

bool HeroManager::HasSoulsFor(int64_t tmplId) {
    const config::hero hero = GetHeroTemplate(tmplId);
    const auto held = OneRecord<record::heroSoul>({.tmplId = tmplId});
    return hero && held && hero.soulAmount() > 0 && held->stack() >= hero.soulAmount();
}

ConfigTable<config::experienceitem> HeroManager::ExperienceItemRows() {
    return Config<config::experienceitem>();
}

bool HeroManager::HaveHeroNew() { return OneRecord<record::hero>({.new_ = 1}) != nullptr; }

config::school HeroManager::GetSchoolAttrTmpl(int64_t id) { return Config<config::school>(id); }

double HeroManager::GetPlayerAttr(const std::string& name) {
    double sum = 0;
    for (const auto& school : AllRecords<record::attrschool>())
        sum += GetSchoolAttrTmpl(school->tmplId()).Number(name);
    return sum;
}

bool HeroManager::HasVisitAttrSchool(int64_t id) {
    return GetSchoolAttrTmpl(id) && OneRecord<record::attrschool>({.tmplId = id});
}
