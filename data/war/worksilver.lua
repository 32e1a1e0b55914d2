-- Returns the price in silver of a building's next level in a large city. Guides that lead to a fief's building suggest donations only if the player
-- can still pay this price afterwards.
return function(level) return 50 * level ^ 2 end
