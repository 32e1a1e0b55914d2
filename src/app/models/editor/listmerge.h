// Two versions of a list that were one: this one and, in its file or among the game's tables, somebody else's.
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
    bool hasChanged = false;  // the list
    std::string gone;  // the files of those that left it, each behind a blank
    std::vector<double> both;  // changed here and there: they stay as they are here
    std::map<double, double> moved;  // records of this list, from their former numbers
};

// Takes what was changed there and not here since both had the same.
Merged MergeRecords(TemplateList& list, const std::map<double, OtherRecord>& others,
                    const CommonRecords& former);

// The same while the editor is open: what both have added since gets another number here.
Merged MergeOthers(TemplateList& list, const std::map<double, OtherRecord>& others,
                   const CommonRecords& former);
// Shows what has come into the list in place of a save.
void TellMerged(const TemplateList& list, const std::string& who, const Merged& merged);
