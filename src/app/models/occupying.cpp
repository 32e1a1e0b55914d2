#include "app/models/occupying.h"

#include "app/controls/askserver.h"
#include "app/controls/messagedelegate.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/screens.h"
#include "app/models/steplists.h"
#include "native/tags/lands.h"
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
     {"OccupyBuilding", script::Method<[](int64_t id, const std::function<void()>& done) -> script::Value {
          const Occupying answer = OccupyBuilding(id, done);
          return answer == Occupying::Full ? script::Value() : script::Value(answer == Occupying::Asked);
      }>},
     {"m_tHasOpenRes", script::Field<[] {
          script::Table shown = script::Table::New();
          for (const int64_t id : shownFields) shown.Set(id, 1);
          return shown;
      }>}}};
const ManagerPart<BootCampManager> refreshesCamps{nullptr,
                                                  {{"RefreshSoldier", script::Method<&RefreshSoldier>}}};
const ManagerPart<MineManager> emptiesMines{nullptr, {{"OreCollect", script::Method<&OreCollect>}}};

}  // namespace

void DiscoverBuilding(int64_t id, std::function<void()> done) {
    AskServer(MSG_TAG::Building_Discover, {id}, std::move(done));
}

Occupying OccupyBuilding(int64_t id, std::function<void()> done) {
    if (Buildings().IsBuildingOccupied(id)) return Occupying::No;
    const script::Table tmpl = Buildings().GetBuildingTmpl(id);
    const std::string type = tmpl.Text("buildingtype");
    if (type == "respoint" && Buildings().GetResLvOccypyNum().first <= Buildings().GetOccupiedResNum()) {
        const bool wasHeld = OneRecord("respoint", {{"buildId", id}}) != nullptr;
        PopUp(wasHeld ? "worldmap.ui.uimapresource" : "worldmap.ui.uiresselectmineral", {id});
        if (wasHeld) TellPlayer("你的矿场已满，请先放弃已占领的矿场", false);
        return Occupying::Full;
    }
    if (Steps().TriggerCondition(tmpl["occupyCondition"])) return Occupying::No;
    if (type == "transfer") {
        AskServer(MSG_TAG::Building_Occupy, {id}, [done = std::move(done)] {
            TellPlayer("已成功激活该传送阵", true);
            if (done) done();
        });
        return Occupying::Asked;
    }
    Combats().DoStartCombat(MSG_TAG::Building_Occupy, {id}, [done = std::move(done)](bool) {
        if (done) done();
    });
    return Occupying::Asked;
}

void OreCollect(int64_t building) {
    const auto grown = Mines().Grow(building);
    if (!grown || grown->amount <= 0) return;
    Record& record = *grown->record;
    record.Set("freshTime", record.Int("freshTime") + grown->refills * grown->row.Int("recoverTime"));
    record.Set("amount", 0);
    MsgDelegate.SendSimpleMsg(MSG_TAG::Building_OreCollect, grown->row.Int("id"), grown->amount);
}

void RefreshSoldier() {
    if (const int64_t building = BootCamps().DueCamp())
        MsgDelegate.SendSimpleMsg(MSG_TAG::Building_BootCampBuy, building, 0);
}
