#include "rules/hero/heromanager.h"

#include <algorithm>

#include "base/log.h"
#include "config/heroes.h"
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
    for (const script::Entry& entry : Config("hero/skillposopen").Entries()) {
        config::skillplace row = entry.value.AsTable();
        slots_[{row.quality(), row.pos()}] = row;
        slotsByStar_[{row.quality(), row.star()}] = row;
    }
    for (const script::Entry& entry : Config("hero/herostarupgrade").Entries()) {
        config::herostar row = entry.value.AsTable();
        stars_[{row.quality(), row.star()}] = row;
        int64_t& top = maxStar_[row.quality()];
        top = std::max(top, row.star());
    }
    auto byLevel = [](const char* name, Rows& rows) {
        for (const script::Entry& entry : Config(name).Entries()) {
            script::Table row = entry.value.AsTable();
            rows[{row.Int("quality"), row.Int("level")}] = row;
        }
    };
    byLevel("hero/skillupgrade", skillLevels_);
    byLevel("hero/exskillupgrade", exSkillLevels_);
}

config::hero HeroManager::GetHeroTemplate(int64_t tmplId) {
    script::Table row = Config("heros", tmplId);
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
    script::Table rows = Config("heroexp/exp").Sub(quality);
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
        config::hero row = GetHeroTemplate(hero->tmplId());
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
    for (const script::Entry& entry : Config("hero/herosoullist").Entries()) {
        int64_t tmplId = entry.key.Int();
        entries.push_back({HasSoulsFor(tmplId), entry.value.AsTable().Number("sort"), tmplId});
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

bool HeroManager::HaveHeroNew() { return OneRecord<record::hero>({.new_ = 1}) != nullptr; }

double HeroManager::GetPlayerAttr(const std::string& name) {
    double sum = 0;
    for (const auto& school : AllRecords<record::attrschool>())
        if (script::Table row = GetSchoolAttrTmpl(school->tmplId())) sum += row.Number(name);
    return sum;
}

bool HeroManager::HasVisitAttrSchool(int64_t id) {
    return GetSchoolAttrTmpl(id) && OneRecord<record::attrschool>({.tmplId = id});
}
