#include "packages/mvc/viewclass.h"

#include <algorithm>

namespace {
std::map<std::string, const ViewClass*>& Registry() {
    static auto* registry = new std::map<std::string, const ViewClass*>;
    return *registry;
}
}  // namespace

ViewClass::ViewClass(const char* name, const ViewTraits& traits, MakeView make)
    : name(name),
      layout(traits.layout),
      music(traits.music),
      autoLayout(traits.autoLayout),
      popup(traits.popup),
      closesOutside(traits.closesOutside),
      parentFirst(traits.popup || traits.parentFirst),
      loadDirect(traits.loadDirect),
      pool(traits.pool),
      resources(traits.resources),
      require(traits.require.begin(), traits.require.end()),
      requireMore(traits.requireMore),
      make(make) {
    if (!Registry().emplace(name, this).second)
        throw std::logic_error(std::string("two views are named ") + name);
}

const ViewClass* ViewClass::Find(const std::string& name) {
    std::string dotted = name;  // scripts may write "alliance/uiinfonode" or "bag.UIHintHeroArtifact"
    std::ranges::replace(dotted, '/', '.');
    auto found = Registry().find(dotted);
    if (found == Registry().end()) {
        std::ranges::transform(dotted, dotted.begin(), [](unsigned char c) { return std::tolower(c); });
        found = Registry().find(dotted);
    }
    return found == Registry().end() ? nullptr : found->second;
}

std::vector<std::string> ViewClass::Names() {
    std::vector<std::string> names;
    for (const auto& [name, view] : Registry()) names.push_back(name);
    return names;
}
