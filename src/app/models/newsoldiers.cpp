#include "app/models/newsoldiers.h"

#include <deque>
#include <set>

#include "app/models/screens.h"
#include "record/army.h"
#include "rules/army/soldiermanager.h"
#include "rules/records/changes.h"
#include "rules/records/initialsync.h"

namespace {

struct SoldierWatch {
    InitialSync initialSync;
    std::set<int64_t> known;
    std::deque<int64_t> newOnes;
};
PerPlayer<SoldierWatch> soldierWatch;

void WatchNewSoldiers() {
    const bool tells = soldierWatch->initialSync.CheckIfOver();
    for (const auto& soldier : AllRecords<record::soldier>())
        if (soldierWatch->known.insert(soldier->dataId()).second && tells)
            soldierWatch->newOnes.push_back(soldier->dataId());
}

const ManagerPart<SoldierManager> soldierManagerPart{
    [] {
        ListenPlayerDataChange({"soldier", "playerReset"}, [] { WatchNewSoldiers(); });
        WatchNewSoldiers();
    },
    {{"TriggerNewSoldier", script::Method<&TriggerNewSoldier>},
     {"openIdx", script::Variable<[] { return *openSoldierTab; }, [](int tab) { *openSoldierTab = tab; }>}}};

}  // namespace

script::Value TriggerNewSoldier() {
    Soldiers();  // starts watching the soldiers
    while (!soldierWatch->newOnes.empty()) {
        int64_t id = soldierWatch->newOnes.front();
        soldierWatch->newOnes.pop_front();
        const auto soldier = GetRecord<record::soldier>(id);
        // A newer server may send unknown types.
        const bool isKnown = soldier && Soldiers().GetSoldierTemplate(soldier->tmplId());
        if (isKnown && Screens().addToScene) return Screens().addToScene("soldier.uinewsoldier", {id}, 100);
    }
    return {};
}
