-- Experience from each of the lord's levels to the next. A hall and all it allows bring about three levels.
return function(write)
    local levels = {}
    for level = 1, 59 do levels[level] = math.floor(6 * 1.17 ^ (level + 2)) * 10 end
    write("playerexp/exp", {levels})
end
