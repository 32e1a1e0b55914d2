#include "app/views/login/devcommands.h"

#include "app/controls/feedback.h"
#include "app/models/login/savedlogin.h"
#include "base/files.h"

namespace {

void DeleteUpdates() {
    std::string folder = base::TheFiles().WritablePath();
    base::Files::RemovePath(folder + "qfz6update");
    base::Files::RemovePath(folder + "project.manifest");
    FloatMsg("DESTROY COMPLETE!", true);
}

void SetLoginAddress(const std::string& address) {
    std::optional<base::KeyValue> value;
    if (address != "nil") value = base::KeyValue{address, false};
    SetLoginParams({{"SERVER_PLATFORM_URL_LOGIN", value}});
    FloatMsg("loginAt set to " + address, true);
}

}  // namespace

DevCommand RunDevCommand(const std::string& text) {
    constexpr std::string_view code = "code:", loginAt = "code:loginAt=";
    std::string word = text;
    for (char& c : word) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    if (text == "lanternfrogsy" || word == "lan") return DevCommand::ServerBox;
    if (text == "clearhotfixes" || word == "cle")
        DeleteUpdates();
    else if (text.starts_with(loginAt))
        SetLoginAddress(text.substr(loginAt.size()));
    else if (!text.starts_with(code))
        return DevCommand::None;
    return DevCommand::Done;
}
