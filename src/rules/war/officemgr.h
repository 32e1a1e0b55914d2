// Official posts of the country: their holders, the applicants, and the price of an assembly. During an
// assembly, the country's armies can reach one city at once.
#pragma once
#include <map>

#include "config/country.h"
#include "record/names/country.h"
#include "rules/economy/cost.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class OfficeMgr final : public ManagerBase {
  public:
    // All other posts are those of officials.
    static constexpr int64_t King = 1;
    static constexpr size_t leastTeams = 2;  // minimum number of teams for fighting for the throne

    struct Appointee {
        PtrTo<record::warCountryServantApply> apply;
        // The application, and the applicant's current post if there is one.
        PtrTo<record::warCountryServant> servant;
        operator script::Value() const;
    };

    std::map<int64_t, PtrTo<record::warCountryServant>> getOfficerMap();  // by post
    PtrTo<record::warCountryServant> getSelfOffice();
    bool IsKing();
    config::office getOfficeTmpl(int64_t post) { return Config<config::office>().Sub(post); }
    config::office getPlayerOfficeTmpl(int64_t playerId);
    bool SelfInApplyList();
    // The post's current holder first, then holders of other posts, then all others.
    std::vector<Appointee> getAppointList(int64_t post);
    config::assemblyprice getAssembleCost();  // row for the country's next assembly
    Cost AssemblyCost();              // free if the value is 0
    bool isAssembleCity(int64_t city);
    std::vector<script::Table> getKingArmy();

    const script::Methods* ScriptMethods() const override;
};

inline OfficeMgr& Offices() { return GetManager<OfficeMgr>(); }
