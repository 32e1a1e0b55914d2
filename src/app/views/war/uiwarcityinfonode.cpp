#include "app/views/war/uiwarcityinfonode.h"

#include "app/controls/binding.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/views/war/cityworks.h"
#include "rules/tables/localization.h"

void UIWarCityInfoNode::onCreate(CallArgs) { SetIcon(*ndDevote, "other/devote"); }

void UIWarCityInfoNode::onUpdate(int64_t cityLevel, const Record& resident) {
    const script::Table work = WorkOfCityLevel(cityLevel, resident.Int("cityWork"));
    lbWork->SetVisible(static_cast<bool>(work));
    lbIncome->SetVisible(static_cast<bool>(work));
    if (work) {
        lbWork->SetText(GetDesc(work.Text("name")));
        SetLocalString(*lbIncome, work.Int("income"));
    }
    const RecordPtr member = OneRecord("guildmember", {{"memPlayerId", resident.Int("memPlayerId")}});
    const TextTail level(*lbName, *lbLevel);
    lbName->SetText(member ? member->Text("name") : "");
    lbLevel->SetVisible(member != nullptr);
    if (member) SetLocalString(*lbLevel, member->Int("level"));
    level.Place();
    SetLocalString(*lbDevote, member ? member->Int("weekDevote") : 0);
}

namespace {
const ViewClass warCityInfoNodeView{"war.uiwarcityinfonode",
                                    {.layout = "ui/campaign_battle/map_citymanage_node.csb"},
                                    Make<UIWarCityInfoNode>};
}
