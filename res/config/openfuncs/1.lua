{ viewName = "worldmap.mapscene", at = "btnEnterCity", direction = "LEFT", leadsTo = "city.uicity" }
