-- Hero skills that come from the lord's own lands.
{}
