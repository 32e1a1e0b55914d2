#include "app/views/team/teampower.h"

#include "app/controls/binding.h"
#include "app/controls/rowplaces.h"
#include "rules/tables/localization.h"

void TeamPower::Show(double power) {
    SetLocalString(*lbTeamFightPower_, power, power > 0 ? "" : "(" + GetDesc("尚未配置士兵") + ")", "");
    SetLocalString(*lbTeamPlayerName_, "");
    RowNodes row;
    for (const engine::NodePtr& child : lbTeamFightPower_->Parent()->Children()) {
        const bool isOther = child->StoredName().starts_with('#') && child.get() != &*lbTeamFightPower_ &&
                             child.get() != &*lbTeamPlayerName_;
        if (isOther) return;  // the label shares its parent with other parts of the layout, so it isn't moved
        row.push_back(child.get());
    }
    if (row.size() > 1) CenterWithParent(row);
}
