#include "base/files.h"
#include "base/format.h"
#include "base/log.h"
#include "base/scheduler.h"
#include "engine/background.h"
#include "engine/skeletondata.h"

namespace engine {
namespace {

// Null for files that are missing or broken, so that each is looked at once.
std::map<std::string, SkeletonDataPtr>& Store() {
    static auto* store = new std::map<std::string, SkeletonDataPtr>;  // nodes that go at the very end still ask it
    return *store;
}

struct Result {
    SkeletonDataPtr data;
    std::string error;
};

Result ReadFile(const std::string& path, const std::string& file) {
    try {
        auto text = path.empty() ? std::nullopt : base::Files::ReadPath(path);
        if (!text) return {};
        return {std::make_shared<SkeletonData>(SkeletonData::Read(*text, file)), {}};
    } catch (const std::exception& error) {
        return {nullptr, error.what()};
    }
}

SkeletonDataPtr Keep(const std::string& file, const Result& result) {
    if (!result.data) printFlaw("%s", result.error.empty() ? "can't find skeleton " + file : result.error);
    return Store()[file] = result.data;
}

}  // namespace

SkeletonDataPtr LoadSkeletonData(const std::string& name) {
    const std::string file = base::TheFiles().OwnOf(name);
    if (auto found = Store().find(file); found != Store().end()) return found->second;
    return Keep(file, ReadFile(base::TheFiles().FullPath(file), file));
}

void LoadSkeletonDataAsync(const std::string& name, std::function<void()> done) {
    const std::string file = base::TheFiles().OwnOf(name);
    if (Store().contains(file)) return base::Post(std::move(done));
    auto result = std::make_shared<Result>();
    InBackground([result, file, path = base::TheFiles().FullPath(file)] { *result = ReadFile(path, file); },
                 [result, file, done = std::move(done)] {
                     if (!Store().contains(file)) Keep(file, *result);
                     done();
                 });
}

void PurgeSkeletonData() {
    std::erase_if(Store(), [](const auto& entry) { return entry.second.use_count() == 1; });
}

std::string DescribeSkeletonData() {
    std::string text = base::Format("%d skeletons", Store().size());
    for (const auto& [file, data] : Store())
        text += data ? base::Format("\n%s: %d bones, %d animations", file, data->bones.size(), data->animations.size()) : "\n" + file + ": none";
    return text;
}

}  // namespace engine
