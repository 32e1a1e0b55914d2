#include "packages/resource/resource.h"

ResourceManager& ResourceManager::Instance() {
    static auto* manager = [] {
        auto* made = new ResourceManager;
        made->loader.SetDefaultAnalyzers();
        return made;
    }();
    return *manager;
}

ResConfig& ResConfig::Instance() { return RES.config; }
ResLoader& ResLoader::Instance() { return RES.loader; }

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

void ResourceManager::unloadRes(const std::string& name) {
    if (const ResGroup* group = config.getGroupByName(name)) {
        loader.unloadGroup(*group);
    } else if (const ResItem* item = config.getResItemInfo(name)) {
        loader.unloadRes(ResItem(*item));
    } else {
        loader.unloadRes({name, RES_TYPE::IMAGE, name, "", "", ""});
    }
}

void ResourceManager::unloadResAll() {
    // The loops run over copies, since unloading may change the registry.
    for (const auto& [name, group] : std::map(config.Groups())) loader.unloadGroup(group);
    for (const auto& [name, item] : std::map(config.Items())) loader.unloadRes(item);
}
