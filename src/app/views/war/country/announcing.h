#pragma once

bool CheckAnnounceRight();  // whether the player's post allows announcements; if not, tells the player
