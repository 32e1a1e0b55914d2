-- Hero skills that come from buildings on the player's own fiefs.
{110, 120, 130, 140}
