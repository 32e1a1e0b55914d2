#pragma once
#include <cstdint>

// Requests another player's data from the server and shows them in
// "player.uiotherplayerprofile" over the running scene.
void OpenOtherPlayer(int64_t playerId);
