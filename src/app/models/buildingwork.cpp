#include "app/models/buildingwork.h"

#include "app/controls/askserver.h"
#include "app/controls/recordwait.h"
#include "message/city.h"
#include "rules/city/citythings.h"

namespace {

void SendBuildRequest(int64_t building, bool finishes, int64_t slot, Kept<void()> done) {
    const int64_t levelAndPlace = (slot & 0xff) << 16 | ((City().GetBuildingLevel(building) + 1) & 0xffff);
    const auto work = [building] {
        const BuildingState state = BuildingStateOf(building);
        return std::pair(state.level, state.upgradeTime);
    };
    AskServer(
        request::Home_BuildingUpgrade{
            .tmplId = building, .finishNow = finishes, .levelAndPlace = levelAndPlace},
        [work, former = work(), done = std::move(done)] {
            // Waits for the building's new record. Until it arrives, the builder counts as busy, and a
            // player who has just paid to free the builder would be asked to pay again.
            AwaitRecords([work, former] { return work() != former; }, done, WaitMode::PlayerWaits);
        });
}

}  // namespace

void StartBuilding(int64_t building, int64_t slot, Kept<void()> done) {
    SendBuildRequest(building, false, slot, std::move(done));
}
void FinishBuilding(int64_t building, int64_t slot, Kept<void()> done) {
    if (!BuildingStateOf(building).upgradeTime)  // the work has ended while the player was asked
        return done ? done() : void();
    SendBuildRequest(building, true, slot, std::move(done));
}
