{ viewName = "city.uicity", at = "btHomeWork_1", direction = "LEFT" }
