-- Hero skills that come from the lord's own lands.
{110, 120, 130, 140}
