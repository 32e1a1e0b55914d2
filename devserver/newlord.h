// What a lord has when he comes into the realm.
#pragma once
#include "devserver/lord.h"
#include "script/value.h"

namespace dev {

// The first day. Accounts whose names begin with "lord" go on from there to the level that they name, for looking around.
void BeginLife(Lord& lord);

void AddRows(Lord& lord, const script::Table& tags);  // {tag = {row, ...}, ...}

}  // namespace dev
