// What a new lord starts with.
#pragma once
#include "devserver/lord.h"
#include "script/value.h"

namespace dev {

// Sets up a new lord. Accounts whose name begins with "lord" are demo accounts, which start at the
// level given in the name.
void SetUpNewLord(Lord& lord);

void AddRows(Lord& lord, const script::Table& tags);  // `tags` is {tag = {row, ...}, ...}

}  // namespace dev
