#pragma once

bool MayAnnounce();  // by his post; tells the player when he may not
