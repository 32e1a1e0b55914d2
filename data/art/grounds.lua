-- The grounds of boards by their numbers: lands of nature.lua.
return {"meadow", "desert", "snow", "waste", "night", "evening", "moor"}
