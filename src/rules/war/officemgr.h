// The country's official posts: who holds them, who wants one, and what an assembly costs.
#pragma once
#include <map>

#include "rules/economy/cost.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class OfficeMgr final : public ManagerBase {
  public:
    static constexpr int64_t King = 1;  // the other posts are the officials'
    static constexpr size_t leastTeams = 2;  // with which a lord may fight for the throne

    struct Appointee {
        RecordPtr apply, servant;  // the application, and the post that he holds already
        operator script::Value() const {
            return script::Table::New({{"apply", apply}, {"servant", servant}});
        }
    };

    std::map<int64_t, RecordPtr> getOfficerMap();  // by post
    RecordPtr getSelfOffice();
    bool IsKing();
    script::Table getOfficeTmpl(int64_t post) { return Config("war/warservant").Sub(post); }
    script::Table getPlayerOfficeTmpl(int64_t playerId);
    bool SelfInApplyList();
    std::vector<Appointee> getAppointList(int64_t post);  // his holders first, then others', then the rest
    script::Table getAssembleCost();  // the row for the country's next one
    Cost AssembleCost();              // a value of 0 is free
    bool isAssembleCity(int64_t city);
    std::vector<script::Table> getKingArmy();

    const script::Methods* ScriptMethods() const override;
};

inline OfficeMgr& Offices() { return GetManager<OfficeMgr>(); }
