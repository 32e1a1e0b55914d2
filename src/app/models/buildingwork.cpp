#include "app/models/buildingwork.h"

#include "app/controls/askserver.h"
#include "app/controls/recordwait.h"
#include "native/tags/lands.h"
#include "rules/city/citythings.h"

namespace {

void Send(int64_t building, bool finishes, int64_t slot, std::function<void()> done) {
    int64_t argument = (slot & 0xff) << 16 | ((City().GetBuildingLevel(building) + 1) & 0xffff);
    const auto work = [building] {
        const BuildingState state = StateOf(building);
        return std::pair(state.level, state.upgradeTime);
    };
    AskServer(MSG_TAG::Home_BuildingUpgrade, {building, finishes ? 1 : 0, argument},
              [work, former = work(), done = std::move(done)] {
                  // Waits for the records: a player who pays to free a builder would otherwise be asked to
                  // pay again for the next building.
                  AwaitRecords([work, former] { return work() != former; }, done, Meanwhile::PlayerWaits);
              });
}

}  // namespace

void StartBuilding(int64_t building, int64_t slot, std::function<void()> done) {
    Send(building, false, slot, std::move(done));
}
void FinishBuilding(int64_t building, int64_t slot, std::function<void()> done) {
    if (!StateOf(building).upgradeTime)  // the work has ended while the player was asked
        return done ? done() : void();
    Send(building, true, slot, std::move(done));
}
