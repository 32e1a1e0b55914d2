-- Experience needed at each level of the player. A new level of the hall, with all constructions that it allows, gives enough for about three levels.
return function(write)
    local levels = {}
    for level = 1, 59 do levels[level] = math.floor(6 * 1.17 ^ (level + 2)) * 10 end
    write("playerexp/exp", {levels})
end
