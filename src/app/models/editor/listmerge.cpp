#include "app/models/editor/listmerge.h"

#include <set>

#include "app/controls/feedback.h"
#include "app/controls/markup.h"
#include "base/format.h"
#include "base/markup.h"
#include "battle/fight.h"
#include "rules/tables/serialize.h"

using script::Table;

uint64_t TextChecksum(const std::string& text) { return battle::HashLines({text}); }
uint64_t TextChecksum(const Table& record) { return record ? TextChecksum(Serialize.serialize(record)) : 0; }

MergeResult MergeRecords(TemplateList& list, const std::map<double, IncomingRecord>& others,
                         const CommonRecords& former) {
    MergeResult merged{.common = former};
    std::set<double> ids;
    for (const auto& [id, common] : former) ids.insert(id);
    for (const auto& [id, other] : others) ids.insert(id);
    for (const double id : ids) {
        const auto other = others.find(id);
        const auto common = former.find(id);
        const bool isThere = other != others.end(), wasCommon = common != former.end();
        if (wasCommon ? isThere && other->second.sum == common->second.there : !isThere) continue;

        const Table own = list.Find(id), their = isThere ? other->second.read() : Table();
        const uint64_t ownSum = list.ChecksumOf(own), theirSum = list.ChecksumOf(their);
        const bool isChanged = wasCommon ? ownSum != common->second.here : static_cast<bool>(own);
        if (isChanged && own && ownSum != theirSum) {
            if (isThere) merged.both.push_back(id);
            merged.common[id] = {wasCommon ? common->second.here : 0, isThere ? other->second.sum : 0};
            continue;
        }
        // Takes the other version's record. This also restores a record that was deleted here, but changed
        // there.
        if (ownSum != theirSum) {
            their ? list.Put(id, their) : list.Remove(id);
            if (!their) merged.gone += " " + TemplateKind::TableFile(id);
            merged.hasChanged = true;
        }
        if (their)
            merged.common[id] = {theirSum, other->second.sum};
        else
            merged.common.erase(id);
    }
    return merged;
}

MergeResult MergeWhileOpen(TemplateList& list, const std::map<double, IncomingRecord>& others,
                           const CommonRecords& former) {
    std::map<double, double> moved;
    for (const auto& [id, other] : others) list.m_nSeqID = std::max(list.m_nSeqID, id + 1);
    for (const auto& [id, other] : others) {
        const Table own = former.contains(id) ? Table() : list.Find(id);
        if (!own || list.ChecksumOf(own) == list.ChecksumOf(other.read())) continue;
        while (!list.ChangeID(id, moved[id] = list.m_nSeqID)) ++list.m_nSeqID;
        if (list.m_nSelID == id) list.m_nSelID = moved[id];
    }
    MergeResult merged = MergeRecords(list, others, former);
    merged.moved = std::move(moved);
    return merged;
}

void ReportMerge(const TemplateList& list, const std::string& who, const MergeResult& merged) {
    std::string told;
    for (const auto& [former, id] : merged.moved)
        told +=
            base::Format("\nYour %s has the number %s now. What names it still says %s.", former, id, former);
    for (const double id : merged.both) told += base::Format("\nBoth have changed %s: yours stays.", id);
    if (!merged.gone.empty()) told += "\nGone there, and so here:" + CheckLongString(merged.gone, 200);
    for (const int tag : {list.kind.listChanged, list.kind.selectionChanged, list.kind.dataChanged})
        NotifyEditor(tag);
    AlertImportant(base::EscapeMarkup(
        "Nothing was saved: " + who +
        ". What has changed there is in this list now. Look at it and save again." + told));
}
