-- The silver for the next level of a building in a large city. Guides make the player keep it for their own fief.
return function(level) return 50 * level ^ 2 end
