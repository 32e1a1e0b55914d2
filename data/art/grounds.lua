-- The grounds of boards by number: names of lands in nature.lua.
return {"meadow", "desert", "snow", "waste", "night", "evening", "moor"}
