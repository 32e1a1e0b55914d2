#include "rules/economy/bigwheel.h"

#include "config/activities.h"
#include "record/activity.h"
#include "rules/clock/servertime.h"
#include "rules/tables/bits.h"
#include "rules/tables/config.h"
#include "rules/tables/configlists.h"

namespace {
const ConfigLists chestLists{"activity/bigwheel/bigwheeldownreward"};
}

BigWheel::BigWheel(PtrTo<record::bigwheel> state) : record(std::move(state)) {
    if (const config::wheel run = Config<config::wheel>().Sub(record->activityId())) {
        daily = run.wheelTimes();
        price = run.wheelCost();
    }
    bool today = IsToday(record->refreshTime());
    free = today ? record->todaytimes() : 1;
    left = today ? record->times() : daily;
}

std::optional<BigWheel> BigWheel::Current() {
    auto record = OneRecord<record::bigwheel>();
    bool runs = record && !IsInFuture(record->beginTime()) && IsInFuture(record->endTime() + 1);
    return runs ? std::optional<BigWheel>(record) : std::nullopt;
}

ConfigTable<config::wheelfield> BigWheel::Slots() const {
    return ConfigList<config::wheelfield>(record->wheelgroupId());
}

ConfigTable<config::wheelchest> BigWheel::Chests() const {
    return ConfigList<config::wheelchest>(record->wheelgroupId());
}

bool BigWheel::IsReached(const config::wheelchest& chest) const {
    return record->sumWheelTimes() >= chest.times();
}
bool BigWheel::IsTaken(const config::wheelchest& chest) const {
    return HasBit(record->bitreward(), chest.id());
}

std::vector<DropList> BigWheel::UnclaimedRewards() const {
    std::vector<DropList> rewards;
    for (const config::wheelchest& chest : Chests().Rows())
        if (IsReached(chest) && !IsTaken(chest)) rewards.push_back(ReadDrops(chest.dropList()));
    return rewards;
}
