{ viewName = "city.uicity", at = "btOutCity" }
