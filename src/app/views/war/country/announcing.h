#pragma once

bool MayAnnounce();  // depends on the player's post; tells the player if it isn't allowed
