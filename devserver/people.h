// Lords whom the server plays itself, so that nobody is alone in the realm: devserver/people.lua tells who they are. They send the
// same requests as a client, and have what it sends.
#pragma once
#include "devserver/realm.h"

namespace dev {

// Brings them into the realm with the alliances that they have founded; those who are there already stay as they are. Measurements
// want more of them than the table names.
void Settle(Realm& realm, int count = 0);

}  // namespace dev
