#include "app/views/alliance/buildinghelp.h"

#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "config/city.h"
#include "message/social.h"
#include "rules/city/citymgr.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

std::string BuildingName(const Record& request) {
    return City().GetBuildingTmpl(request.Int("helpBuilding")).name();
}

void SendBuildingHelp(const Record& request) {
    AskServer(
        request::Country_HelpMember{.playerId = request.Int("helpPlayerId"), .helpId = request.dataId()},
        [] { ShowHelpReward(1); });
}

void ShowHelpReward(int64_t helped) {
    FloatMsg(GetDesc("国家贡献：+{1}", helped * LogicGlobalDef.Int("Country_DevoteHelp")), true);
}
