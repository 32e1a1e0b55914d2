-- The silver that a building of a large city takes to its next level: guides keep it for a fief's own.
return function(level) return 50 * level ^ 2 end
