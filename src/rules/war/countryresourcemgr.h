// The national treasury: what lies in it, which cities fill it, and how many awards a member may get of it.
//
// A resource city produces for a while, then its yield is collected; after that it no longer counts.
#pragma once
#include <map>

#include "rules/records/records.h"
#include "rules/tables/config.h"

class CountryresourceMgr final : public ManagerBase {
  public:
    struct Resource {
        script::Table tmpl;
        RecordPtr data;  // the stock; null while there is none
        operator script::Value() const { return script::Table::New({{"tmpl", tmpl}, {"data", data}}); }
    };
    struct Periods {
        int64_t built, over;  // when production and when collection ends
    };

    bool isOpening();  // in this season
    std::vector<Resource> getResourceList();
    script::Table getResourceTmpl(int64_t currency);
    script::Table getResourceTakeTmpl(int64_t currency);  // one award
    RecordList getResourceLogList();                      // oldest first
    RecordList getResourceCityList();                     // of the player's country, oldest first
    static RecordPtr OfCity(int64_t city);  // what it brings now, or brought last
    static Periods PeriodsOf(const Record& resourceCity);
    bool isCityHaveResource(int64_t city);
    bool isCityHaveResourceHarvest(int64_t city);
    int64_t getTaken(int64_t playerId);
    int64_t getMaxTaken(int64_t playerId, int64_t warTitle);

    const script::Methods* ScriptMethods() const override;

  private:
    int64_t AwardGroup();  // 0: the season has no treasury
};

inline CountryresourceMgr& Treasury() { return GetManager<CountryresourceMgr>(); }
