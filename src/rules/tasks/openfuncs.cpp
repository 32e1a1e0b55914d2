#include "rules/tasks/openfuncs.h"

#include "record/guide.h"
#include "rules/records/records.h"
#include "rules/records/recordsource.h"

// Each record contains 128 features as bits in four words. Their ids start at 1.
std::set<int64_t> IdsOfOpenFuncs() {
    std::set<int64_t> open;
    for (const auto& record : AllRecords<record::openfunc>())
        for (int word = 0; word < 4; ++word) {
            auto bits = static_cast<uint32_t>(record->Int("value" + std::to_string(word)));
            for (int bit = 0; bit < 32; ++bit)
                if (bits >> bit & 1) open.insert(record->index() * 128 + word * 32 + bit + 1);
        }
    return open;
}

std::function<bool(int64_t)>& FuncShownCheck() {
    static auto* shown = new std::function<bool(int64_t)>;
    return *shown;
}

bool IsFuncOpen(int64_t funcId) { return TheRecordSource().IsFuncOpen(funcId); }
