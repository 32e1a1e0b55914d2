#include "battle/buff/corrections.h"

#include <algorithm>

#include "battle/buff/owner.h"

namespace battle {
namespace {

auto FindPlace(auto& entries, int tmplid) {
    return std::lower_bound(entries.begin(), entries.end(), tmplid,
                            [](const CorrectionPtr& entry, int id) { return entry->tmplid < id; });
}

}  // namespace

CorrectionPtr CorrectionList::Find(int tmplid) const {
    auto place = FindPlace(entries_, tmplid);
    return place != entries_.end() && (*place)->tmplid == tmplid ? *place : nullptr;
}

void CorrectionList::Put(const CorrectionPtr& entry) {
    auto place = FindPlace(entries_, entry->tmplid);
    if (place != entries_.end() && (*place)->tmplid == entry->tmplid)
        *place = entry;
    else
        entries_.insert(place, entry);
}

void CorrectionList::Remove(int tmplid) {
    auto place = FindPlace(entries_, tmplid);
    if (place != entries_.end() && (*place)->tmplid == tmplid) entries_.erase(place);
}

void CorrectionList::Merge(const CorrectionList& other) {
    size_t mine = 0;
    for (const CorrectionPtr& entry : other.entries_) {
        while (mine < entries_.size() && entries_[mine]->tmplid < entry->tmplid) ++mine;
        if (mine == entries_.size() || entries_[mine]->tmplid != entry->tmplid)
            entries_.insert(entries_.begin() + static_cast<std::ptrdiff_t>(mine), entry);
        else if (entries_[mine] != entry)
            entries_[mine] = entry;
    }
}

namespace {

constexpr int firstCustom = 1000;  // first key of custom texts; keys below it are SP_CONDITION numbers
std::vector<std::string>& CustomKeys() {
    static std::vector<std::string> names;
    return names;
}

}  // namespace

CorrectionKey KeyOf(std::string_view custom) {
    std::vector<std::string>& names = CustomKeys();
    auto found = std::find(names.begin(), names.end(), custom);
    if (found == names.end()) found = names.emplace(names.end(), custom);
    return firstCustom + static_cast<int>(found - names.begin());
}

std::string CustomKeyName(CorrectionKey key) {
    return key < firstCustom ? "" : CustomKeys()[static_cast<size_t>(key - firstCustom)];
}

CorrectionList* Corrections::Find(CorrectionKey key, ROLE role) {
    for (Table& table : tables_)
        if (table.key == key) {
            std::optional<CorrectionList>& list = table.byRole[static_cast<size_t>(role)];
            return list ? &*list : nullptr;
        }
    return nullptr;
}

CorrectionList& Corrections::FindOrAdd(CorrectionKey key, ROLE role) {
    auto table =
        std::find_if(tables_.begin(), tables_.end(), [&](const Table& held) { return held.key == key; });
    if (table == tables_.end()) table = tables_.insert(table, Table{key, {}});
    std::optional<CorrectionList>& list = table->byRole[static_cast<size_t>(role)];
    if (!list) list.emplace();
    return *list;
}

const CorrectionList& MergeStrikeCorrections(BuffOwner& attacker, BuffOwner* target, CorrectionKey key) {
    static const CorrectionList none;
    CorrectionList* own = attacker.m_tSPCondition.corrections.Find(key, ROLE::ATK);
    const CorrectionList* other = target ? target->m_tSPCondition.corrections.Find(key, ROLE::DEF) : nullptr;
    if (!own) return other ? *other : none;
    if (other) own->Merge(*other);
    return *own;
}

bool StrikeType::Includes(const Correction& entry) const {
    if (kind != DamageFilter::ANY && (entry.type & 1) != static_cast<int>(kind)) return false;
    if (((entry.type >> 1) & subtypes) != subtypes) return false;
    return !filters || !entry.filter || entry.filter();
}

double SumCorrections(BuffOwner& attacker, BuffOwner& target, CorrectionKey key, const StrikeType& strike) {
    double sum = 0;
    for (const CorrectionPtr& entry : MergeStrikeCorrections(attacker, &target, key))
        if (strike.Includes(*entry)) {
            sum += entry->value;
            if (strike.logged && attacker.IsInEditor())
                attacker.Log("buffhandle", "edtCbt:addcorrection tmplId=%d val=%f", entry->tmplid,
                             entry->value);
        }
    return sum;
}

double MultiplyCorrections(BuffOwner& attacker, BuffOwner& target, CorrectionKey key,
                           const StrikeType& strike) {
    double product = 1;
    for (const CorrectionPtr& entry : MergeStrikeCorrections(attacker, &target, key))
        if (strike.Includes(*entry)) {
            product *= (COMBAT_CALC_UNIT + entry->value) / COMBAT_CALC_UNIT;
            if (strike.logged && attacker.IsInEditor())
                attacker.Log("buffhandle", "edtCbt:multiplycorrection tmplId=%d val=%f", entry->tmplid,
                             entry->value);
        }
    return product;
}

}  // namespace battle
