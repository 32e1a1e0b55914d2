#include "rules/world/bootcamp.h"

#include "config/lands.h"
#include "record/world.h"
#include "rules/clock/servertime.h"
#include "rules/world/buildingmanager.h"

namespace {
const ManagerClass<BootCampManager> bootCampManager{"worldmap.bootcamp"};
}

config::camp BootCampManager::CampTmplOf(int64_t building) {
    const config::landplace tmpl = Buildings().GetBuildingTmpl(building);
    return tmpl ? GetBootCampTmpl(tmpl.param()) : nullptr;
}

bool BootCampManager::IsDue(const record::bootcamp& record, const config::camp& tmpl) {
    return tmpl && !IsInFuture(record.freshTime() + (tmpl.Has("time") ? tmpl.time() : secondsPerDay));
}

int64_t BootCampManager::GetMaxAmount(int64_t building) {
    const auto record = OneRecord<record::bootcamp>({.buildId = building});
    if (!record) return 0;
    const config::camp tmpl = CampTmplOf(building);
    return IsDue(*record, tmpl) ? tmpl.amount() : record->amount();
}

int64_t BootCampManager::CampToRestock() {
    for (const auto& record : AllRecords<record::bootcamp>())
        if (const int64_t building = record->buildId(); IsDue(*record, CampTmplOf(building))) return building;
    return 0;
}
