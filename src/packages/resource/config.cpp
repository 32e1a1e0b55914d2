#include <nlohmann/json.hpp>

#include "base/files.h"
#include "base/log.h"
#include "base/text.h"
#include "packages/resource/resource.h"

namespace {

bool ContainsItem(const ResGroup& group, const std::string& name) {
    return std::any_of(group.begin(), group.end(), [&](const ResItem& item) { return item.name == name; });
}

}  // namespace

ResItem ResItem::From(const script::Value& value) {
    const script::Table item = value.AsTable();
    return {item.Text("name"),     item.Text("type"),  item.Text("url"),
            item.Text("textures"), item.Text("atlas"), item.Text("param")};
}

ResItem::operator script::Value() const {
    script::Table item = script::Table::New({{"name", name}, {"type", type}, {"url", url}});
    for (const auto& [key, text] : {std::pair{"textures", &textures}, {"atlas", &atlas}, {"param", &param}})
        if (!text->empty()) item.Set(key, *text);
    return item;
}

ResItem ResConfig::createCustomItem(const std::string& name, const std::string& type, const std::string& url,
                                    const std::string& textures, const std::string& atlas) {
    return items_[name] = makeCustomItem(name, type, url, textures, atlas);
}

ResItem ResConfig::makeCustomItem(const std::string& name, const std::string& type, const std::string& url,
                                  const std::string& textures, const std::string& atlas) const {
    return {name, type, url, textures, atlas, ""};
}

void ResConfig::loadConfig(const std::string& path) {
    auto text = base::TheFiles().Read(path);
    if (!text) throw std::runtime_error("there is no resource configuration " + path);
    parseConfig(*text, path);
}

void ResConfig::parseConfig(const std::string& json, const std::string& path) try {
    auto config = nlohmann::json::parse(json);
    for (const auto& entry : config.value("resources", nlohmann::json::array())) {
        auto text = [&](const char* key) { return entry.value(key, std::string()); };
        items_.try_emplace(text("name"), ResItem{text("name"), text("type"), text("url"), text("textures"),
                                                 text("atlas"), ""});
    }
    for (const auto& entry : config.value("groups", nlohmann::json::array())) {
        ResGroup group;
        for (const std::string& key : base::Split(entry.value("keys", std::string())))
            if (const ResItem* item = getResItemInfo(key); item && !ContainsItem(group, key))
                group.push_back(*item);
        groups_[entry.value("name", std::string())] = std::move(group);
    }
} catch (const nlohmann::json::exception& error) {
    throw std::runtime_error(path + ": " + error.what());
}

const ResItem* ResConfig::getResItemInfo(const std::string& name) const {
    auto found = items_.find(name);
    return found == items_.end() ? nullptr : &found->second;
}

const ResGroup* ResConfig::getGroupByName(const std::string& name) const {
    auto found = groups_.find(name);
    return found == groups_.end() ? nullptr : &found->second;
}

bool ResConfig::createGroup(const std::string& name, const std::vector<std::string>& keys, bool replace) {
    if (keys.empty() || (!replace && groups_.contains(name))) return false;
    ResGroup group;
    for (const std::string& key : keys) {
        if (const ResGroup* other = getGroupByName(key)) {
            for (const ResItem& item : *other)
                if (!ContainsItem(group, item.name)) group.push_back(item);
        } else if (const ResItem* item = getResItemInfo(key)) {
            if (!ContainsItem(group, key)) group.push_back(*item);
        } else {
            printError("add item failed! %s of group %s", key, name);
        }
    }
    groups_[name] = std::move(group);
    return true;
}
