#include "app/views/war/uiwarcityinfonode.h"

#include "app/controls/binding.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/views/war/cityworks.h"
#include "config/alliance.h"
#include "record/alliance.h"
#include "rules/tables/localization.h"

void UIWarCityInfoNode::onCreate(CallArgs) { SetIcon(*ndDevote, "other/devote"); }

void UIWarCityInfoNode::onUpdate(int64_t cityLevel, const record::dsplayercity& resident) {
    const config::citypost work = WorkOfCityLevel(cityLevel, resident.cityWork());
    lbWork->SetVisible(static_cast<bool>(work));
    lbIncome->SetVisible(static_cast<bool>(work));
    if (work) {
        lbWork->SetText(GetDesc(work.name()));
        SetLocalString(*lbIncome, work.income());
    }
    const auto member = OneRecord<record::guildmember>({.memPlayerId = resident.memPlayerId()});
    const TextTail level(*lbName, *lbLevel);
    lbName->SetText(member ? member->name() : "");
    lbLevel->SetVisible(member != nullptr);
    if (member) SetLocalString(*lbLevel, member->level());
    level.Place();
    SetLocalString(*lbDevote, member ? member->weekDevote() : 0);
}

namespace {
const ViewClass warCityInfoNodeView{"war.uiwarcityinfonode",
                                    {.layout = "ui/campaign_battle/map_citymanage_node.csb"},
                                    Make<UIWarCityInfoNode>};
}
