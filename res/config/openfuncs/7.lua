{ viewName = "city.uicity", at = "func_3" }
