// The soldiers of a team in small: a picture for each place, and how many they are.
#pragma once
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "rules/records/records.h"

struct TroopIcon : Scope {
    Member<engine::Node> ndIcon{*this, "ndIcon"};
    Member<engine::Text> lbAmt{*this, "lbAmt"};
};
void ShowTroops(const Members<TroopIcon>& places, const Record& team);
