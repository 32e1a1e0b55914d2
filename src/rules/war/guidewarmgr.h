// The war tutorial: a scripted first war. Its cities take the place of some cities in the player's own
// country.
#pragma once
#include <map>
#include <string>

#include "config/names/warmap.h"
#include "rules/managers.h"
#include "rules/records/recordsource.h"
#include "rules/tables/config.h"

namespace TutorialState {  // values of a player's `warGuide`
enum : int64_t { Running, IntroductionDue, IntroductionSeen, Over };
}

class GuideWarMgr final : public ManagerBase {
  public:
    bool isGuide = false;  // the tutorial is running
    void AssignTutorialCities(int64_t country);
    // Checks that the cities and tasks in the tutorial's constants exist, since a server may have replaced
    // the tables. Returns what is missing, or "".
    std::string DescribeMissingData(int64_t country) const;

    // Convert between a real city and the tutorial city in its place. They return 0 for a city that isn't
    // part of the tutorial, and the city itself if there is no tutorial.
    int64_t getGuideCity(int64_t city) const;
    int64_t getOriginalCity(int64_t city) const;
    // The real city for a tutorial city; other cities are returned unchanged.
    int64_t RealCityOf(int64_t city) const;
    bool isGuideCity(int64_t city) const { return originals_.contains(city); }
    int64_t getBigGuideCityId() const;

    // True if the tasks for attacking this tutorial city have begun. Enemy cities can only be attacked one
    // after another.
    bool IsOpen(int64_t lesson) const;
    bool IsCityLocked(int64_t city) const;  // true if an earlier tutorial city must be conquered first
    int64_t NextEnemyCity() const;
    int64_t NextDueCity() const;  // like NextEnemyCity(), but 0 if other tasks come first

    bool checkCityOwnCountry(int64_t city) const;
    enum BigCityState : int {
        TutorialOver,
        SmallCitiesLeft,
        BigCityLeft,
        BigCityAttacked,
        AllTaken,
        OnlyBigCityTaken
    };
    BigCityState checkBigCityState() const;

    config::tutorialtexts getGuideArmyTmpl() const;

    const script::Methods* ScriptMethods() const override;

  private:
    std::map<int64_t, int64_t> guideCities_, originals_;  // tutorial city by real city, and the reverse
};

// The client shows tutorial cities instead of real ones. To a server, they are ordinary cities: it has a
// tutorial that never runs.
inline GuideWarMgr& WarTutorial() { return TheRecordSource().Tutorial(); }
