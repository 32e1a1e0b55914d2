-- The ground of each battle board, in the order of their numbers. nature.lua defines the colours of these names.
return {"meadow", "desert", "snow", "waste", "night", "evening", "moor"}
