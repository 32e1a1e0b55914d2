#pragma once
#include "devserver/server.h"

namespace dev {

void CheckSpoken(const std::string& text);  // throws if the text is empty or too long
std::string OfficeIcon(Lord& lord);  // the icon of the lord's post in the country; "" without one

// Shows a message once on the screens of all players, or of those in the room. `text` is markup. Players who
// log in within `seconds` see it too.
void Proclaim(Realm& realm, const std::string& text, Room room = {Room::All, 0}, int64_t seconds = 3600);

}  // namespace dev
