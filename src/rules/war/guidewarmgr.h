// The war's lessons: a scripted first war on cities that stand for some of the player's own country.
#pragma once
#include <map>
#include <string>

#include "rules/managers.h"
#include "rules/tables/config.h"

class GuideWarMgr final : public ManagerBase {
  public:
    // A device shows the lessons' cities in place of real ones. To a server they are cities like others.
    bool isGuide = false;  // the lessons run
    bool IsShown() const;
    void MapCities(int64_t country);
    // The lessons' constants name cities and tasks of tables that another server may have replaced: what is missing, "" when
    // all is there.
    std::string Misfit(int64_t country) const;

    // Between a real city and the lesson's city on it; the city itself while there are no lessons, 0 for one
    // outside them.
    int64_t getGuideCity(int64_t city) const;
    int64_t getOriginalCity(int64_t city) const;
    int64_t Original(int64_t city) const;  // the real city of any city
    bool isGuideCity(int64_t city) const { return originals_.contains(city); }
    int64_t getBigGuideCityId() const;

    // Enemy cities open one after another, with their tasks.
    bool IsOpen(int64_t lesson) const;
    bool IsOutOfOrder(int64_t city) const;  // first comes another one
    int64_t NextEnemyCity() const;
    int64_t NextCity() const;  // the same; 0: first come other tasks

    bool checkCityOwnCountry(int64_t city) const;
    // 0 over; 1 small cities are left to take, 2 the big one is, 3 it is under attack, 4 all taken, 5 only
    // the big one is.
    int checkBigCityState() const;

    // The stories `plot` and `plot2`, and the overlays' steps `guide1` and `guide2`.
    script::Table getGuideArmyTmpl() const { return Config("war/warguide_army"); }

    const script::Methods* ScriptMethods() const override;

  private:
    std::map<int64_t, int64_t> guideCities_, originals_;  // real -> lesson's, and back
};

inline GuideWarMgr& WarLessons() { return GetManager<GuideWarMgr>(); }
