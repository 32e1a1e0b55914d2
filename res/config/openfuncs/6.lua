{ viewName = "city.uicity", at = "func_2", direction = "UP" }
