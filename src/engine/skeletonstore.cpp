#include "base/files.h"
#include "base/format.h"
#include "base/log.h"
#include "base/scheduler.h"
#include "engine/background.h"
#include "engine/skeletondata.h"

namespace engine {
namespace {

// All skeleton data that was read, by file. Null for files that are missing or broken, so
// that each is read only once.
std::map<std::string, SkeletonDataPtr>& Store() {
    // Never destroyed: nodes that are destroyed at the very end still use it.
    static auto* store = new std::map<std::string, SkeletonDataPtr>;
    return *store;
}

struct Result {
    SkeletonDataPtr data;
    std::string error;
};

// Reads a skeleton. When its file is broken, the same file from the next folder is used: the game's own
// drawing instead of a delivered skeleton.
Result ReadFirstUsable(const std::string& file) {
    const std::string path = base::TheFiles().FullPath(file);
    try {
        return {std::make_shared<SkeletonData>(SkeletonData::ReadPath(path, file)), {}};
    } catch (const std::exception& error) {
        base::TheFiles().MarkBroken(path);
        const std::string next = base::TheFiles().FullPath(file);
        return {next.empty() || next == path ? nullptr : ReadFirstUsable(file).data, error.what()};
    }
}

SkeletonDataPtr CacheData(const std::string& file, const Result& result) {
    if (!result.error.empty()) printFlaw("%s", result.error);
    if (result.data && !result.data->unread.empty())
        printInfo("%s is shown without unsupported features: %s", file, result.data->unread);
    return Store()[file] = result.data;
}

}  // namespace

SkeletonDataPtr LoadSkeletonData(const std::string& name) {
    const std::string file = base::TheFiles().ExistingVariantOf(name);
    if (auto found = Store().find(file); found != Store().end()) return found->second;
    return CacheData(file, ReadFirstUsable(file));
}

void LoadSkeletonDataAsync(const std::string& name, Kept<void()> done) {
    const std::string file = base::TheFiles().ExistingVariantOf(name);
    if (Store().contains(file)) return base::PostToMainThread(std::move(done));
    auto result = std::make_shared<Result>();
    RunInBackground([result, file] { *result = ReadFirstUsable(file); },
                    [result, file, done = std::move(done)] {
                        if (!Store().contains(file)) CacheData(file, *result);
                        done();
                    });
}

void PurgeSkeletonData() {
    std::erase_if(Store(), [](const auto& entry) { return entry.second.use_count() == 1; });
}

std::string DescribeSkeletonData() {
    std::string text = base::Format("%d skeletons", Store().size());
    for (const auto& [file, data] : Store())
        text += data ? base::Format("\n%s: %d bones, %d animations", file, data->bones.size(),
                                    data->animations.size())
                     : "\n" + file + ": none";
    return text;
}

}  // namespace engine
