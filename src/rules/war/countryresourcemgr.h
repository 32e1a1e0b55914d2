// The national treasury: its contents, the cities that fill it, and how many awards from it a member can get.
//
// A resource city first produces, then its yield is collected. After that it no longer counts.
#pragma once
#include <map>

#include "config/names/country.h"
#include "record/names/country.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class CountryresourceMgr final : public ManagerBase {
  public:
    struct Resource {
        script::Table tmpl;
        RecordPtr data;  // the stock; null if there is none
        operator script::Value() const { return script::Table::New({{"tmpl", tmpl}, {"data", data}}); }
    };
    struct Periods {
        int64_t built, over;  // end of production, end of collection
    };

    bool isOpening();  // true if the current season has a treasury
    std::vector<Resource> getResourceList();
    config::treasurykind getResourceTmpl(int64_t currency);
    config::treasuryaward getResourceTakeTmpl(int64_t currency);  // contents of one award
    PtrsTo<record::countryreslog> getResourceLogList();  // oldest first
    PtrsTo<record::resourcecity> getResourceCityList();  // of the player's country, oldest first
    static PtrTo<record::resourcecity> ResourceOfCity(int64_t city);  // the latest record
    static Periods PeriodsOf(const record::resourcecity& resourceCity);
    bool isCityHaveResource(int64_t city);
    bool isCityHaveResourceHarvest(int64_t city);
    int64_t getTaken(int64_t playerId);
    int64_t getMaxTaken(int64_t playerId, int64_t warTitle);

    const script::Methods* ScriptMethods() const override;

  private:
    // 0 if the season has no treasury.
    int64_t AwardGroup();
};

inline CountryresourceMgr& Treasury() { return GetManager<CountryresourceMgr>(); }
