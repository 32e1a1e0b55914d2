-- Experience needed at each level of the player. A hall with all buildings that it allows gives about three levels.
return function(write)
    local levels = {}
    for level = 1, 59 do levels[level] = math.floor(6 * 1.17 ^ (level + 2)) * 10 end
    write("playerexp/exp", {levels})
end
