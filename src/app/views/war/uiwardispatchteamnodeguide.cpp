#include "app/views/war/uiwardispatchteamnodeguide.h"

#include "config/warmap.h"
#include "record/army.h"
#include "record/country.h"
#include "record/warmap.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/marches.h"
#include "rules/war/warrecords.h"

namespace {

std::string Whereabouts(const record::team& team) {
    const auto army = WarArmyOf(team);
    const auto country = War().Country();
    const March march = army ? MarchOf(*army) : March();
    const int64_t city = march.cityId ? march.cityId
                         : army       ? army->cityId()
                         : country    ? country->homeCity()
                                      : 0;
    return GetDesc(march.cityId ? "正在前往{1}" : "驻扎于{1}", GetDesc(War().GetWarMapTmpl(city).name()));
}

const ViewClass warDispatchTeamNodeGuideView{"war.uiwardispatchteamnodeguide",
                                             {.layout = "ui/campaign_battle/campaign_expedition_node.csb"},
                                             Make<UIWarDispatchTeamNodeGuide>};

}  // namespace

void UIWarDispatchTeamNodeGuide::onCreate(CallArgs args) {
    TeamRow::onCreate(args);
    OnTap([this] {
        onTouch();
        if (teamInfo) onUpdate(*teamInfo, cityId);
    });
}

void UIWarDispatchTeamNodeGuide::onUpdate(DispatchTeam& team, int64_t city) {
    teamInfo = &team;
    cityId = city;
    ShowTeam(team.data);
    team.isGray = false;
    if (!team.sel) team.sel = true;
    ShowChosen(*team.sel);
    lbLocate->SetVisible(*team.sel);
    lbTimeBg->SetVisible(*team.sel);
    if (!*team.sel) return;
    lbLocate->SetText(Whereabouts(*team.data));
    ShowMarchTime(0);
}

void UIWarDispatchTeamNodeGuide::onTouch() {
    if (teamInfo) teamInfo->sel = !teamInfo->sel.value_or(false);
}
