-- Soldier levels. Each rank has several steps, later ranks have more. {rank, step, hp}: hp of a common soldier.
local length = {3, 3, 4, 4, 4, 5, 5, 5, 6, 6, 6, 6, 6, 6, 6}
local hp = {560, 866, 1024, 1213, 1474, 1755, 2184, 2756, 3580, 4685, 6224, 8347, 11329, 15450, 21000, 28500}

local ranks = {}
for rank, steps in ipairs(length) do
    for step = 0, steps - 1 do
        table.insert(ranks, {rank = rank, step = step, hp = hp[rank] + (hp[rank + 1] - hp[rank]) * step / steps})
    end
end

function ranks.first(rank)  -- the rank's first level
    for level, row in ipairs(ranks) do
        if row.rank == rank then return level end
    end
end

-- The cost of training one soldier, in coin and food.
local worth = {1, 1.15, 1.75}  -- by grade: how many common soldiers one soldier can beat
function ranks.training(grade, level) return math.floor(worth[grade] * (2 + level) + 0.5), math.floor(worth[grade] * (3 + level) + 0.5) end

-- The number of badges that unlock a type. Common types need none.
function ranks.badges(grade) return 10 * grade end
return ranks
