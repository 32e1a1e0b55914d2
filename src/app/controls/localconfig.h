// The player's settings on this device: language and sound in "savedConfig.xml", choices of the client such
// as the battle speed in "clientcfg.xml". Every change is written at once.
#pragma once
#include <string>

#include "base/keyvalue.h"
#include "script/value.h"

class SettingsFile {
  public:
    explicit SettingsFile(std::string name) : name_(std::move(name)) {}

    script::Value GetConfig(const std::string& key);  // nil when absent
    void SetConfig(const std::string& key, const script::Value& value);  // nil removes the key
    void Forget() { loaded_ = false; }  // reads the file again at the next use

  private:
    void Load();
    std::string name_;
    base::KeyValues values_;
    bool loaded_ = false;
};

SettingsFile& LocalConfigFile();
SettingsFile& ClientConfigFile();
inline SettingsFile& LocalConfig = LocalConfigFile();
inline SettingsFile& ClientConfig = ClientConfigFile();
