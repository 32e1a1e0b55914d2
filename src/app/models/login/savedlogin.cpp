#include "app/models/login/savedlogin.h"

#include "base/files.h"

namespace {

std::string File() { return base::TheFiles().WritablePath() + "savedLogin.xml"; }

LoginParams& Own() {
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
    base::KeyValues saved = base::ReadKeyValues(File());
    Apply(Own(), saved);
    return saved;
}

std::string GetLoginParam(const std::string& key) { return ReadSavedLogin()[key].text; }

void SetLoginParams(const LoginParams& params) {
    base::KeyValues saved = base::ReadKeyValues(File());
    Apply(params, saved);
    base::WriteKeyValues(File(), saved);
    for (const auto& [key, value] : params) Own()[key] = value;
}
