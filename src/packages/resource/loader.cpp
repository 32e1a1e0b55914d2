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

int ResLoader::RefCount(const std::string& url) const {
    auto found = refCount_.find(url);
    return found == refCount_.end() ? 0 : found->second;
}

void ResLoader::dump() {
    for (const auto& [url, count] : refCount_) printInfo("res %s refcount=%.1f", url, count);
    for (const auto& [type, analyzer] : analyzers_) analyzer->dump();
}
