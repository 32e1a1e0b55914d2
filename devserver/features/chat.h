#pragma once
#include "devserver/server.h"

namespace dev {

void CheckSpoken(const std::string& text);  // refuses what is empty or too long
std::string OfficeIcon(Lord& lord);         // of his post in the country; "" without one

// Tells all players, or those in the room: `text` is markup. It runs over their screens once, also for who comes within those seconds.
void Proclaim(Realm& realm, const std::string& text, Room room = {Room::All, 0}, int64_t seconds = 3600);

}  // namespace dev
