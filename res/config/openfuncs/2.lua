{ viewName = "city.uicity", at = "btOutCity", direction = "LEFT" }
