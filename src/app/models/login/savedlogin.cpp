#include "app/models/login/savedlogin.h"

#include "base/files.h"

namespace {

std::string SavedLoginPath() { return base::TheFiles().WritablePath() + "savedLogin.xml"; }

LoginParams& ParamsSetThisRun() {
    static auto* own = new LoginParams;
    return *own;
}

void Apply(const LoginParams& params, base::KeyValues& saved) {
    for (const auto& [key, value] : params) {
        if (value)
            saved[key] = *value;
        else
            saved.erase(key);
    }
}

}  // namespace

base::KeyValues ReadSavedLogin() {
    base::KeyValues saved = base::ReadKeyValues(SavedLoginPath());
    Apply(ParamsSetThisRun(), saved);
    return saved;
}

std::string GetLoginParam(const std::string& key) { return ReadSavedLogin()[key].text; }

void SetLoginParams(const LoginParams& params) {
    base::KeyValues saved = base::ReadKeyValues(SavedLoginPath());
    Apply(params, saved);
    base::WriteKeyValues(SavedLoginPath(), saved);
    for (const auto& [key, value] : params) ParamsSetThisRun()[key] = value;
}
