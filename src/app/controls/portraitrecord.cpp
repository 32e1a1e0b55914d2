#include "app/controls/portraitrecord.h"

#include "packages/resource/resource.h"

void LoadRecord::Release() {
    for (const std::string& name : std::exchange(names, {})) RES.unloadRes(name);
}

LoadRecordPtr LoadRecords::Begin(engine::Node& node, std::vector<std::string> names,
                                 std::function<void()> clean) {
    auto record = std::make_shared<LoadRecord>();
    record->names = std::move(names);
    records_.push_back(record);
    if (!std::exchange(hooked_, true))
        node.OnCleanup([this, clean = std::move(clean)] {
            hooked_ = false;
            for (const LoadRecordPtr& held : std::exchange(records_, {})) {
                held->isDestroyed = true;
                if (held->isLoaded) held->Release();  // the others are released when their load completes
            }
            clean();
        });
    return record;
}

bool LoadRecords::KeepArtIfWanted(const std::weak_ptr<engine::Node>& node, LoadRecord& record,
                                  const std::function<bool()>& isWanted) {
    record.isLoaded = true;
    if (!node.expired() && !record.isDestroyed && isWanted()) return true;
    record.Release();
    return false;
}
