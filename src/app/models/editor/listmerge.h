// Merges two versions of a list that had the same content before: this one, and someone else's in the list's
// file or among the game's tables.
#pragma once
#include <cstdint>

#include "app/models/editor/templatelist.h"

uint64_t TextSum(const std::string& text);
uint64_t TextSum(const script::Table& record);

struct OtherRecord {
    uint64_t sum = 0;
    std::function<script::Table()> read;
};

struct Merged {
    CommonRecords common;
    bool hasChanged = false;  // the list was changed
    std::string gone;  // files of the records that were removed from the list, each after a space
    std::vector<double> both;  // ids that were changed on both sides; the list keeps its own records
    std::map<double, double> moved;  // new ids of this list's records, by their previous ids
};

// Takes over what was changed there, but not here, since both had the same content.
Merged MergeRecords(TemplateList& list, const std::map<double, OtherRecord>& others,
                    const CommonRecords& former);

// The same while the editor is open. If both sides have added a record with the same id since, this list's
// record gets another one.
Merged MergeOthers(TemplateList& list, const std::map<double, OtherRecord>& others,
                   const CommonRecords& former);
// Reports what was merged into the list instead of a save.
void TellMerged(const TemplateList& list, const std::string& who, const Merged& merged);
