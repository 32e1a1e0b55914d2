// Lords that the server plays, so that players aren't alone. devserver/people.lua lists them. They send the
// same requests as a client.
#pragma once
#include "devserver/realm.h"

namespace dev {

// Adds these lords and the alliances that they have founded to the realm. Lords that already exist are left
// unchanged. A `count` above the number of lords in people.lua adds more of them, for measurements.
void AddServerLords(Realm& realm, int count = 0);

}  // namespace dev
