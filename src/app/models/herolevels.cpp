#include "app/models/herolevels.h"

#include "app/controls/screenturn.h"
#include "app/models/screens.h"
#include "record/army.h"
#include "record/player.h"
#include "rules/hero/heromanager.h"
#include "rules/records/changes.h"
#include "rules/records/perplayer.h"
#include "rules/records/records.h"

namespace {

// The last known levels of the lord and the heroes. A higher level is celebrated.
struct LevelWatch {
    int64_t lord = 0;  // 0: not known yet
    std::map<int64_t, int64_t> heroes;
    std::vector<script::Value> risen;  // ids of the heroes that wait for their celebration
};
PerPlayer<LevelWatch> levelWatch;
bool lordViewOpen = false;

void CheckLevelUps() {
    const auto lord = OneRecord<record::player>();
    const auto heroes = AllRecords<record::hero>();
    if (lord && !levelWatch->lord) levelWatch->lord = lord->level();
    for (const auto& hero : heroes) levelWatch->heroes.try_emplace(hero->dataId(), hero->level());
    if (!IsScreenFree(ScreenPriority::Announcement))  // the login is still running, or a land's name is shown
        return ShowWhenScreenIsFree(ScreenPriority::Announcement, CheckLevelUps);
    const bool lordRose = lord && lord->level() > levelWatch->lord;
    if (lordRose) TriggerPlayerUpgrade();  // uses the previous level, which is replaced below
    if (lord) levelWatch->lord = lord->level();

    bool heroRose = false;
    for (const auto& hero : heroes) {
        const int64_t level = hero->level(),
                      former = std::exchange(levelWatch->heroes[hero->dataId()], level);
        if (level <= former) continue;
        levelWatch->risen.emplace_back(hero->dataId());
        heroRose = true;
    }
    if (heroRose && !lordRose) ShowWhenScreenIsFree(ScreenPriority::Celebration, TriggerHeroUpgrade);
}

const ManagerPart<HeroManager> heroManagerPart{
    [] {
        ListenPlayerDataChange({"hero", "player", "playerReset"}, [] { CheckLevelUps(); });
        CheckLevelUps();
    },
    {{"TriggerHeroUpgrade", script::Method<&TriggerHeroUpgrade>},
     {"TriggerPlayerUpgrade", script::Method<&TriggerPlayerUpgrade>}}};

}  // namespace

void TriggerPlayerUpgrade() {
    Heroes();  // starts watching the levels
    if (!levelWatch->lord) return;
    if (!Screens().createView) return;
    lordViewOpen = true;
    auto closed = script::Function::Native([](script::Args) {
        lordViewOpen = false;
        // Celebrates the heroes' new levels at once, even after a battle's result. If the connection was
        // lost, the celebration waits, since the player may be at the login.
        IsScreenFree(ScreenPriority::Announcement)
            ? TriggerHeroUpgrade()
            : ShowWhenScreenIsFree(ScreenPriority::Celebration, TriggerHeroUpgrade);
        return script::Value();
    });
    Screens().createView("hero.uiownerlevelupgrade", {levelWatch->lord, nullptr, closed});
}

void TriggerHeroUpgrade() {
    Heroes();
    if (lordViewOpen || levelWatch->risen.empty()) return;
    const std::vector<script::Value> heroes = std::exchange(levelWatch->risen, {});
    if (Screens().createView) Screens().createView("hero.uiheroupgradelevel", {script::Table::List(heroes)});
}
