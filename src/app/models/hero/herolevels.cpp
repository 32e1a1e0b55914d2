// Notices new levels of the lord and of heroes, and opens their celebrations one after the other.
#include "app/models/hero/heromanager.h"
#include "app/models/support/records.h"
#include "app/models/support/screens.h"

void HeroManager::WatchLevels() {
    bool lordRose = false;
    if (RecordPtr lord = OneRecord("player")) {
        int64_t level = lord->Int("level");
        lordRose = watch_.lord && level > watch_.lord;
        if (lordRose) TriggerPlayerUpgrade();  // shows the level that the lord comes from
        watch_.lord = level;
    }

    bool heroRose = false;
    for (const RecordPtr& hero : AllRecords("hero")) {
        auto [seen, isNew] = watch_.heroes.try_emplace(hero->dataId(), hero->Int("level"));
        if (watch_.heroesSeen && !isNew && hero->Int("level") > seen->second) {
            watch_.risen.push_back(hero->dataId());
            heroRose = true;
        }
        seen->second = hero->Int("level");
    }
    watch_.heroesSeen = true;
    if (heroRose && !lordRose && !IsShown("combat.combatscene")) TriggerHeroUpgrade();
}

void HeroManager::TriggerPlayerUpgrade() {
    if (!watch_.lord) return;
    if (!Screens().createView) return;
    watch_.lordViewOpen = true;
    auto closed = script::Function::Native([this](script::Args) {
        watch_.lordViewOpen = false;
        TriggerHeroUpgrade();
        return script::Value();
    });
    Screens().createView("hero.uiownerlevelupgrade", {watch_.lord, nullptr, closed});
}

void HeroManager::TriggerHeroUpgrade() {
    if (watch_.lordViewOpen || watch_.risen.empty()) return;
    std::vector<script::Value> heroes(watch_.risen.begin(), watch_.risen.end());
    watch_.risen.clear();
    if (Screens().createView) Screens().createView("hero.uiheroupgradelevel", {script::Table::List(heroes)});
}
