#include "base/log.h"
#include "packages/resource/resource.h"

ResourceManager& ResourceManager::Instance() {
    static auto* manager = [] {
        auto* made = new ResourceManager;
        made->loader.SetDefaultAnalyzers();
        return made;
    }();
    return *manager;
}

const ResItem& ResourceManager::Item(const std::string& name) const {
    if (const ResItem* item = config.getResItemInfo(name)) return *item;
    throw std::runtime_error("no resource is named " + name);
}

const ResGroup& ResourceManager::Group(const std::string& name) const {
    if (const ResGroup* group = config.getGroupByName(name)) return *group;
    throw std::runtime_error("no resource group is named " + name);
}

void ResourceManager::loadResAsync(const std::string& name, ResLoaded loaded, bool count) {
    loader.loadItemAsync(Item(name), std::move(loaded), count);
}

void ResourceManager::loadCustomItem(const ResItem& item, ResLoaded loaded, bool count) {
    loader.loadItemAsync(item, std::move(loaded), count);
}

void ResourceManager::loadGroupProgress(const std::string& name, Progress progress, ResLoaded loaded,
                                        bool count) {
    ResGroup group = Group(name);  // a callback may replace it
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
        // What nothing can load must not hold up the others.
        if (!loader.loadItemAsync(item, complete, count)) complete(item.name);
}

void ResourceManager::loadGroupSync(const std::string& name, bool count) {
    for (const ResItem& item : ResGroup(Group(name))) loader.loadItem(item, count);
}

void ResourceManager::unloadRes(const std::string& name) {
    if (const ResGroup* group = config.getGroupByName(name)) {
        for (const ResItem& item : ResGroup(*group)) loader.unloadRes(item);
    } else if (const ResItem* item = config.getResItemInfo(name)) {
        loader.unloadRes(ResItem(*item));
    } else {
        loader.unloadRes({name, RES_TYPE::IMAGE, name, "", "", ""});
    }
}
