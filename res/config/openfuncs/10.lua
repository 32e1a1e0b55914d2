{ viewName = "city.uicity", at = "btHomeWork_3" }
