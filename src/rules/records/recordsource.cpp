#include "rules/records/recordsource.h"

#include "config/warmap.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tasks/openfuncs.h"
#include "rules/war/guidewarmgr.h"

static RecordSource*& Selected() {
    static RecordSource* selected = PlayerDataMgr::Instance().get();
    return selected;
}

RecordSource& TheRecordSource() { return *Selected(); }
ScopedRecordSource::ScopedRecordSource(RecordSource& source) : outer_(std::exchange(Selected(), &source)) {}
ScopedRecordSource::~ScopedRecordSource() { Selected() = outer_; }

GuideWarMgr& RecordSource::Tutorial() {
    static auto* none = new GuideWarMgr;
    return *none;
}
bool RecordSource::IsFuncOpen(int64_t funcId) { return IdsOfOpenFuncs().contains(funcId); }
void RecordSource::HandleMissingConstant(const base::Mismatch& missing) { throw missing; }
