#include "app/views/raid/troopicons.h"

#include "app/controls/portraitutil.h"
#include "record/army.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/amounttext.h"

void ShowTroops(const Members<TroopIcon>& places, const Record& team) {
    for (int place = 1; place <= places.Count(); ++place) {
        const auto troop = OneRecord<record::teamsoldier>({.teamId = team.dataId(), .pos = place});
        const config::soldiertype tmpl = troop ? Soldiers().GetSoldierTemplate(troop->tmplId()) : nullptr;
        SetIcon(*places[place].ndIcon, tmpl ? "head/" + tmpl.resid() : "");
        places[place].lbAmt->SetText(troop ? SoldierAmountText(troop->amount()) : "");
    }
}
