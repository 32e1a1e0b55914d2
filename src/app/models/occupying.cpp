#include "app/models/occupying.h"

#include "app/controls/askserver.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/screens.h"
#include "app/models/steplists.h"
#include "config/lands.h"
#include "message/lands.h"
#include "record/world.h"
#include "rules/records/records.h"
#include "rules/world/bootcamp.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/mine.h"

namespace {

const ManagerPart<BuildingManager> takesBuildings{
    nullptr,
    {{"DiscoverBuilding", script::Method<&DiscoverBuilding>},
     // Returns true if the server was asked, nil if the player has as many fields as
     // allowed, and otherwise false.
     {"OccupyBuilding", script::Method<[](int64_t id, const Kept<void()>& done) -> script::Value {
          const OccupyResult answer = OccupyBuilding(id, done);
          return answer == OccupyResult::Full ? script::Value()
                                              : script::Value(answer == OccupyResult::Requested);
      }>},
     {"m_tHasOpenRes", script::Field<[] {
          script::Table shown = script::Table::New();
          for (const int64_t id : *shownFields) shown.Set(id, 1);
          return shown;
      }>}}};
const ManagerPart<BootCampManager> refreshesCamps{nullptr,
                                                  {{"RefreshSoldier", script::Method<&RefreshSoldier>}}};
const ManagerPart<MineManager> emptiesMines{nullptr, {{"OreCollect", script::Method<&OreCollect>}}};

}  // namespace

void DiscoverBuilding(int64_t id, Kept<void()> done) {
    AskServer(request::Building_Discover{.buildId = id}, std::move(done));
}

OccupyResult OccupyBuilding(int64_t id, Kept<void()> done) {
    if (Buildings().IsBuildingOccupied(id)) return OccupyResult::No;
    const config::landplace tmpl = Buildings().GetBuildingTmpl(id);
    const std::string type = tmpl.buildingtype();
    if (type == "respoint" && Buildings().GetResLvOccypyNum().first <= Buildings().GetOccupiedResNum()) {
        const bool wasHeld = OneRecord<record::respoint>({.buildId = id}) != nullptr;
        PopUp(wasHeld ? "worldmap.ui.uimapresource" : "worldmap.ui.uiresselectmineral", {id});
        if (wasHeld) TellPlayer("你的矿场已满，请先放弃已占领的矿场", false);
        return OccupyResult::Full;
    }
    if (Steps().TriggerCondition(tmpl.occupyCondition())) return OccupyResult::No;
    if (type == "transfer") {
        AskServer(request::Building_Occupy{.buildId = id}, [done = std::move(done)] {
            TellPlayer("已成功激活该传送阵", true);
            if (done) done();
        });
        return OccupyResult::Requested;
    }
    Combats().DoStartCombat(id, request::Building_Occupy{.buildId = id}, [done = std::move(done)](bool) {
        if (done) done();
    });
    return OccupyResult::Requested;
}

void OreCollect(int64_t building) {
    const auto state = Mines().CurrentState(building);
    if (!state || state->amount <= 0) return;
    auto& record = *state->record;
    record.Set({.amount = 0, .freshTime = record.freshTime() + state->refills * state->row.recoverTime()});
    TellServer(request::Building_OreCollect{.tmplId = state->row.id(), .amount = state->amount});
}

void RefreshSoldier() {
    if (const int64_t building = BootCamps().CampToRestock())
        TellServer(request::Building_BootCampBuy{.buildId = building, .amount = 0});
}
