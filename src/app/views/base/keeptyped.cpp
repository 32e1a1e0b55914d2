#include "app/views/base/keeptyped.h"

#include "app/models/login/loginmanager.h"
#include "rules/records/records.h"

void KeepTextOnReconnect(engine::EditBox& box, const std::string& place) {
    static std::map<std::string, std::string> cutOff;
    const std::string key = std::to_string(PlayerId()) + " " + place;
    box.OnCleanup([&box, key, given = box.GetText()] {
        const bool isCutOff = GetManager<LoginManager>().loginSta != Sta_LoginComplete;
        if (isCutOff && box.GetText() != given) cutOff[key] = box.GetText();
    });
    if (const auto typed = cutOff.extract(key)) box.SetText(typed.mapped());
}

void RemoveSentText(engine::EditBox& box, const std::string& sent) {
    if (const std::string& text = box.GetText(); text.starts_with(sent))
        box.SetText(text.substr(sent.size()));
}
