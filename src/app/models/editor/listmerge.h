// Merges two versions of a list that had the same content before: this one, and someone else's in the list's
// file or among the game's tables.
#pragma once
#include <cstdint>

#include "app/models/editor/templatelist.h"

uint64_t TextChecksum(const std::string& text);
uint64_t TextChecksum(const script::Table& record);

struct IncomingRecord {
    uint64_t sum = 0;
    std::function<script::Table()> read;
};

struct MergeResult {
    CommonRecords common;
    bool hasChanged = false;  // the list was changed
    std::string gone;  // files of the records that were removed from the list, each after a space
    std::vector<double> both;  // ids that were changed on both sides; the list keeps its own records
    std::map<double, double> moved;  // new ids of this list's records, by their previous ids
};

// Takes changes from the other version into this list. `former` describes the records from the time when both
// versions had the same content. Records that have changed in this list since then are kept.
MergeResult MergeRecords(TemplateList& list, const std::map<double, IncomingRecord>& others,
                         const CommonRecords& former);

// Merges like MergeRecords, but while the editor is open. If both sides have added a record with the same id
// since, this list's record gets another id.
MergeResult MergeWhileOpen(TemplateList& list, const std::map<double, IncomingRecord>& others,
                           const CommonRecords& former);
// Tells the designer that nothing was saved, and what was merged into the list instead.
void ReportMerge(const TemplateList& list, const std::string& who, const MergeResult& merged);
