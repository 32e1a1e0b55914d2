// Lists of soldier types and their red dots.
#include <algorithm>

#include "config/city.h"
#include "record/army.h"
#include "rules/army/soldiermanager.h"
#include "rules/city/citymgr.h"
#include "rules/records/records.h"

std::vector<int64_t> SoldierManager::RaceList(int race) {
    std::vector<int64_t> ids;
    if (script::Table list = Config("soldier/barracklv").Sub(race))
        for (double id : list.Numbers()) ids.push_back(static_cast<int64_t>(id));
    return ids;
}

std::vector<SoldierManager::Entry> SoldierManager::GetRaceSoldiers(int race) {
    std::vector<Entry> entries;
    std::map<int64_t, size_t> owned;
    for (const auto& soldier : AllRecords<record::soldier>()) {
        int64_t tmplId = soldier->tmplId();
        auto tmpl = GetSoldierTemplate(tmplId);
        if (!tmpl || (race != AllRaces && tmpl.race() != race)) continue;
        owned[tmplId] = entries.size();
        entries.push_back(
            {soldier, tmpl, tmplId, soldier->dataId(), soldier->level(), soldier->star(), 0, race});
    }
    const config::building building = City().BuildingOfFunc(CityMgr::BuildingFunc_Soldier);
    int64_t barracks = building ? City().GetBuildingLevel(building.id()) : -1, place = 0;
    for (int64_t tmplId : RaceList(race)) {
        ++place;
        if (auto found = owned.find(tmplId); found != owned.end()) {
            entries[found->second].keyId = place;
            continue;
        }
        auto tmpl = GetSoldierTemplate(tmplId);
        // A type that the player can unlock with badges is listed whatever the level of the barracks is.
        if (tmpl && (tmpl.barracklv() == 0 || tmpl.barracklv() <= barracks || CanSoldierUnlock(tmplId)))
            entries.push_back({nullptr, tmpl, tmplId, tmplId, tmpl.initLv(1), 0, place, race});
    }
    std::stable_sort(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) {
        return std::make_pair(!a.owned(), a.keyId) < std::make_pair(!b.owned(), b.keyId);
    });
    return entries;
}

PtrsTo<record::soldier> SoldierManager::GetAllSoldiers() {
    auto soldiers = AllRecords<record::soldier>();
    std::sort(soldiers.begin(), soldiers.end(), [](const auto& a, const auto& b) {
        return std::make_pair(a->tmplId(), -a->dataId()) < std::make_pair(b->tmplId(), -b->dataId());
    });
    return soldiers;
}

int SoldierManager::GetRaceHaveNewSoldiers(int race) {
    return raceDots_[race]([&] {
        for (const auto& soldier : AllRecords<record::soldier>()) {
            int64_t tmplId = soldier->tmplId();
            if (race != -1 && GetSoldierTemplate(tmplId).race() != race) continue;
            if (SoldierIsOnTeam(tmplId) &&
                (CanSoldierUpgrade(soldier) || CanSoldierUpgradeUniteSkill(soldier)))
                return 1;
        }
        return 0;
    });
}

bool SoldierManager::HaveSoldierUnlockRare(int race) {
    return unlockDots_[race]([&] {
        for (int r = race ? race : 1; r <= (race ? race : SpRace); ++r)
            for (int64_t tmplId : RaceList(r))
                if (CanSoldierUnlock(tmplId)) return true;
        return false;
    });
}

bool SoldierManager::HaveSoldierCanUpgrade() {
    return upgradeDot_([&] {
        for (const auto& soldier : AllRecords<record::soldier>())
            if (SoldierIsOnTeam(soldier->tmplId()) && CanSoldierUpgrade(soldier)) return true;
        return false;
    });
}

bool SoldierManager::HaveSoldierCanUpgradeUniteSkill() {
    return uniteDot_([&] {
        for (const auto& soldier : AllRecords<record::soldier>())
            if (SoldierIsOnTeam(soldier->tmplId()) && CanSoldierUpgradeUniteSkill(soldier)) return true;
        return false;
    });
}
