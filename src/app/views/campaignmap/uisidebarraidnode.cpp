// A row in the list of castles that can be raided: "campaignmap.uisidebarraidnode".
#include "app/views/campaignmap/uisidebarraidnode.h"

#include "app/controls/binding.h"
#include "app/controls/portraitutil.h"
#include "app/views/campaignmap/raidnames.h"
#include "record/city.h"

namespace {
const ViewClass sideBarRaidNodeView{"campaignmap.uisidebarraidnode",
                                    {.layout = "ui/campaign_battle/map_sidebar_battle_node.csb"},
                                    Make<UISideBarRaidNode>};
}

void UISideBarRaidNode::onCreate(CallArgs) {
    getResourceNode()->SetAnchor({0, 0});
    plain = lbName->TextColor();
    high = ndPlayerInfo->Position().y;
    SetIcon(*ndAttack, "campaign/attack");
    SetIcon(*ndRaid, "campaign/raid");
}

void UISideBarRaidNode::onUpdate(const record::raidtarget& target) {
    const int64_t raids = target.targetPlayerRaidTimes();
    getResourceNode()->SetSize({getResourceNode()->GetSize().width, RowHeight(target)});
    lbName->SetSignalColor(RaidNameColor(target, plain));
    SetLocalString(*lbName, target.targetPlayerName(), target.targetPlayerLevel());
    SetLocalString(*lbTimes, raids, target.targetPlayerWinTimes());
    ndRecord->SetVisible(raids > 0);
    ndPlayerInfo->SetPosition(ndPlayerInfo->Position().x, raids > 0 ? high : ndRecord->Position().y);
}
