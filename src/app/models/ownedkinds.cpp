// Reads the templates of all items and equipment that the player owns. Each template has its own file. They
// are read after the login, a few in each frame, so that they are ready when the player opens the bag.
#include "base/clock.h"
#include "engine/engine.h"
#include "rules/economy/itemmanager.h"
#include "rules/records/changes.h"
#include "rules/records/records.h"

namespace {

constexpr double secondsPerFrame = 0.002;

struct {
    std::vector<int64_t> items, equips;
    engine::Scheduler::Id reading = 0;
} ownedKinds;

bool ReadNextTemplate() {
    for (auto [ids, table] : {std::pair(&ownedKinds.items, "item"), std::pair(&ownedKinds.equips, "equips")})
        if (!ids->empty()) {
            Config(table, ids->back());
            ids->pop_back();
            return true;
        }
    return false;
}

void ReadOwnedKinds() {
    const auto kinds = [](const char* tag) {
        std::set<int64_t> ids;
        for (const RecordPtr& thing : AllRecords(tag)) ids.insert(thing->Int("tmplId"));
        return std::vector(ids.begin(), ids.end());
    };
    ownedKinds.items = kinds("item");
    ownedKinds.equips = kinds("equip");
    engine::Scheduler& scheduler = engine::TheEngine().scheduler;
    scheduler.Cancel(ownedKinds.reading);
    ownedKinds.reading = scheduler.Every(0, [&scheduler](double) {
        const double start = base::TheClock().ThreadTime();
        bool isLeft = true;
        while (isLeft && base::TheClock().ThreadTime() - start < secondsPerFrame) isLeft = ReadNextTemplate();
        if (!isLeft) scheduler.Cancel(std::exchange(ownedKinds.reading, 0));
    });
}

const ManagerPart<ItemManager> ownedKindsPart{[] {
                                                  ListenPlayerDataChange({"loggedIn"},
                                                                         [] { ReadOwnedKinds(); });
                                                  ReadOwnedKinds();
                                              },
                                              {}};

}  // namespace
