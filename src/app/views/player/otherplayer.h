#pragma once
#include <cstdint>

// Asks the server about another player and shows his card, "player.uiotherplayerprofile", over the running
// scene.
void OpenOtherPlayer(int64_t playerId);
