#include "app/models/login/savedlogin.h"

#include "base/files.h"

namespace {
std::string File() { return base::TheFiles().WritablePath() + "savedLogin.xml"; }
}  // namespace

base::KeyValues ReadSavedLogin() { return base::ReadKeyValues(File()); }

std::string GetLoginParam(const std::string& key) { return ReadSavedLogin()[key].text; }

void SetLoginParams(const LoginParams& params) {
    base::KeyValues saved = ReadSavedLogin();
    for (const auto& [key, value] : params) {
        if (value)
            saved[key] = *value;
        else
            saved.erase(key);
    }
    base::WriteKeyValues(File(), saved);
}
