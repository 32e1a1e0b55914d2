#include "app/controls/localconfig.h"

#include "base/files.h"

SettingsFile& LocalConfigFile() {
    static auto* file = new SettingsFile("savedConfig.xml");
    return *file;
}

SettingsFile& ClientConfigFile() {
    static auto* file = new SettingsFile("clientcfg.xml");
    return *file;
}

void SettingsFile::Load() {
    const std::string& folder = base::TheFiles().WritablePath();
    if (!std::exchange(loaded_, true) && !folder.empty()) values_ = base::ReadKeyValues(folder + name_);
}

script::Value SettingsFile::GetConfig(const std::string& key) {
    Load();
    auto found = values_.find(key);
    if (found == values_.end()) return {};
    script::Value text(found->second.text);
    return found->second.isNumber ? script::Value(text.Number()) : text;
}

void SettingsFile::SetConfig(const std::string& key, const script::Value& value) {
    Load();
    const base::KeyValues former = values_;
    if (value.IsNil())
        values_.erase(key);
    else
        values_[key] = {value.Text(), value.type() == script::Type::Number};
    if (values_ == former) return;
    const std::string& folder = base::TheFiles().WritablePath();  // if empty, settings aren't saved
    if (!folder.empty()) base::WriteKeyValues(folder + name_, values_);
}
