#include "base/log.h"
#include "packages/resource/resource.h"

void ResLoader::setAnalyzer(const std::string& type, std::shared_ptr<ResAnalyzer> analyzer) {
    analyzers_.emplace(type, std::move(analyzer));
}

void ResLoader::loadItem(const ResItem& item, bool count) {
    auto analyzer = analyzers_.find(item.type);
    if (analyzer == analyzers_.end())
        throw std::runtime_error(
            base::Format("the resource %s is of the unknown type %s", item.name, item.type));
    analyzer->second->loadItem(item);
    if (count) ++refCount_[item.url];
}

bool ResLoader::loadItemAsync(const ResItem& item, ResLoaded loaded, bool count) {
    auto analyzer = analyzers_.find(item.type);
    if (analyzer == analyzers_.end()) return false;
    if (count) ++refCount_[item.url];
    analyzer->second->loadItemAsync(item, [name = item.name, count, loaded = std::move(loaded)] {
        printInfo("loadItemAsync item %s load complete isCache:%s", name, count);
        if (loaded) loaded(name);
    });
    return true;
}

void ResLoader::unloadRes(const ResItem& item) {
    auto count = refCount_.find(item.url);
    if (count == refCount_.end()) return;
    if (--count->second > 0) return;
    refCount_.erase(count);
    if (auto analyzer = analyzers_.find(item.type); analyzer != analyzers_.end())
        analyzer->second->unloadRes(item);
}

void ResLoader::loadGroup(const ResGroup& items, const std::string& name, Progress progress, ResLoaded loaded,
                          bool count) {
    const ResGroup group = items;  // a copy, since a callback may replace the group
    if (group.empty()) {
        if (loaded) loaded(name);
        return;
    }
    auto completed = std::make_shared<int>(0);
    int total = static_cast<int>(group.size());
    auto complete = [=](const std::string&) {
        if (progress) progress(*completed, total);
        if (++*completed == total && loaded) loaded(name);
    };
    for (const ResItem& item : group)
        // An item that nothing can load must not block the others.
        if (!loadItemAsync(item, complete, count)) complete(item.name);
}

void ResLoader::loadGroupSync(const ResGroup& group, bool count) {
    for (const ResItem& item : ResGroup(group)) loadItem(item, count);
}

void ResLoader::unloadGroup(const ResGroup& group) {
    for (const ResItem& item : ResGroup(group)) unloadRes(item);
}

int ResLoader::RefCount(const std::string& url) const {
    auto found = refCount_.find(url);
    return found == refCount_.end() ? 0 : found->second;
}

void ResLoader::dump() {
    for (const auto& [url, count] : refCount_) printInfo("res %s refcount=%.1f", url, count);
    for (const auto& [type, analyzer] : analyzers_) analyzer->dump();
}
