#include "rules/hero/heroraising.h"

#include "config/equipment.h"
#include "config/heroes.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/tavernmgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/findrow.h"
#include "rules/tables/logicglobaldef.h"

bool IsHeroBusy(int64_t heroId) {
    return OneRecord<record::team>({.heroId = heroId}) || OneRecord<record::herotrain>({.heroId = heroId});
}

bool HasRoomForHeroes(int64_t more) {
    return std::ssize(AllRecords<record::hero>()) + more <= HeroManager::MAX_HERO;
}

PtrTo<record::hero> FindSpareHero() {
    constexpr size_t teams = 5;
    constexpr int64_t legend = 5;
    const PtrsTo<record::hero> heroes = Heroes().GetHeroList();  // best hero first
    const config::recruitlevel tavern =
        Tavern().GetTavernLvTmpl(City().LevelOfFunc(CityMgr::BuildingFunc_Hall));
    const int64_t levelOfRecruits = tavern ? tavern.heroLevel() : 1;
    const auto isRaised = [levelOfRecruits](const auto& hero) {
        const int64_t id = hero->dataId();
        return hero->level() > levelOfRecruits || hero->star() > 0 || hero->exSkillLv() > 1 ||
               OneRecord<record::heroskill>({.heroId = id}) || OneRecord<record::equip>({.heroId = id});
    };
    // True if the player has another copy of the hero. Then neither is spare, since one can be used to
    // raise the other's star.
    const auto hasTwin = [&heroes](const auto& hero) {
        return std::ranges::count(heroes, hero->tmplId(), [](const auto& other) { return other->tmplId(); }) >
               1;
    };
    for (size_t i = teams; i < heroes.size(); ++i) {
        const config::hero tmpl = Heroes().GetHeroTemplate(heroes[i]->tmplId());
        if (tmpl && tmpl.quality() < legend && !IsHeroBusy(heroes[i]->dataId()) && !isRaised(heroes[i]) &&
            !hasTwin(heroes[i]))
            return heroes[i];
    }
    return nullptr;
}

int64_t ExpOfItem(int64_t itemId) {
    const auto row = FindRow(Heroes().ExperienceItemRows(), &config::experienceitem::itemid, itemId);
    const config::item item = row ? Items().GetItemTemplate(itemId) : nullptr;
    return item ? row.addexp(item.param()) : 0;
}

bool HasExperienceItems() {
    return std::ranges::any_of(Heroes().ExperienceItemRows().Rows(), [](const config::experienceitem& row) {
        const auto item = OneRecord<record::item>({.tmplId = row.itemid()});
        return item && item->stack() > 0;
    });
}

// True if the hero's level is below the lord's. False for heroes that only a newer server knows, since
// their experience table is missing here.
static bool IsBelowLordsLevel(const PtrTo<record::hero>& hero) {
    return hero && hero->level() < PlayerRecord()->level() && Heroes().GetHeroTemplate(hero->tmplId());
}

bool CanLearnFromItems(const PtrTo<record::hero>& hero) {
    return IsBelowLordsLevel(hero) && HasExperienceItems();
}

bool CanAnyHeroLearn() {
    return (HasExperienceItems() || Heroes().HaveHeroCanTrain()) &&
           std::ranges::any_of(AllRecords<record::hero>(), IsBelowLordsLevel);
}

int64_t ExpToLordsLevel(const PtrTo<record::hero>& hero) {
    const int64_t quality = Heroes().GetHeroTemplate(hero->tmplId()).quality(),
                  lord = PlayerRecord()->level();
    int64_t exp = -hero->exp();
    for (int64_t level = hero->level(); level < lord; ++level) {
        const script::Value whole = Heroes().GetLevelMaxExp(quality, level);
        if (whole.IsNil()) break;
        exp += whole.Int();
    }
    return std::max<int64_t>(0, exp);
}

bool IsCappedByLordsLevel(const PtrTo<record::hero>& hero) {
    const int64_t quality = Heroes().GetHeroTemplate(hero->tmplId()).quality(), level = hero->level();
    const script::Value whole = Heroes().GetLevelMaxExp(quality, level);
    return level >= PlayerRecord()->level() && !whole.IsNil() && hero->exp() + 1 >= whole.Int();
}

int64_t ExpOfTraining(int64_t seconds, int64_t level) {
    const config::herotraining row = Heroes().GetTrainTmpl(level);
    const int64_t time = row.time();
    return time > 0 ? row.exp() * seconds / time : 0;
}

int64_t TrainingExpSoFar(const record::herotrain& training) {
    const int64_t whole = std::max<int64_t>(1, LogicGlobalDef.Int("HeroTrainTime")),
                  left = std::min(SecondsUntil(training.endTime()), whole);
    return training.exp() * (whole - left) / whole;
}
