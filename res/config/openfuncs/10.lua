{ viewName = "city.uicity", at = "btHomeWork_2" }
