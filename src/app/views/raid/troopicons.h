// Small pictures of a team's soldiers, one for each place, with the number of soldiers.
#pragma once
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "rules/records/records.h"

struct TroopIcon : Scope {
    Member<engine::Node> ndIcon{*this, "ndIcon"};
    Member<engine::Text> lbAmt{*this, "lbAmt"};
};
void ShowTroops(const Members<TroopIcon>& places, const Record& team);
