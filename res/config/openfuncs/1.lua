{ viewName = "worldmap.mapscene", at = "btnEnterCity", direction = "LEFT" }
