#include "app/views/team/teampower.h"

#include "app/controls/binding.h"
#include "app/controls/rowplaces.h"
#include "engine/standin.h"
#include "rules/tables/localization.h"

void TeamPower::Show(double power) {
    SetLocalString(*lbTeamFightPower_, power, power > 0 ? "" : "(" + GetDesc("尚未配置士兵") + ")", "");
    SetLocalString(*lbTeamPlayerName_, "");
    if (lbTeamFightPower_->Parent()->Attached<engine::LayoutOrigin>())
        return;  // among all else, not in a row
    RowNodes row;
    for (const engine::NodePtr& child : lbTeamFightPower_->Parent()->Children()) row.push_back(child.get());
    if (row.size() > 1) CenterWithParent(row);
}
