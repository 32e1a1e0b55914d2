-- Pseudo-random numbers that are the same in every build. Usage: local random, reseed = require "chance"(7)
return function(seed)
    return function(low, high)
        seed = seed * 16807 % 2147483647
        return low + (high - low) * seed / 2147483647
    end, function(value) seed = value end
end
