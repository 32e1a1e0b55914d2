-- Bonuses that a hero's skills give in the first frame of a round. Ids that begin with 923 and 924 belong to sets of treasures.
local add = {life = -1, stack = 1}
local marked = {life = -1, stack = 1, loop = 214}
local soldiers = {own = 1, life = -1}

triggers(COMBAT_START, {920011, 920021, 920031, 922011, 922021})
trigger(920041, COMBAT_START, {920042, 920043})
changeDamage(920012, "add", 1, 30, grow(100, 100), marked)
attr(920022, "hp", "percent", grow(100, 100), add)
changeDamage(920032, "add", 1, 31, grow(100, 100), marked)
changeDamage(920042, "multiply", 2, 30, grow(-100, -100), marked)
changeDamage(920043, "multiply", 2, 31, grow(-100, -100), marked)

local function hp(id, points) attr(id, "hp", "absolute", points, soldiers) end
local function damage(id, points) changeBaseDamage(id, "absolute", points, soldiers) end
local function number(id, dmgtype, points)
    changeDamage(id, "MagicNumber_Abs", 1, dmgtype, points, {life = -1, stack = 2, loop = 214})
end
damage(922012, 6)
number(922022, 31, 6)

for tier, rows in ipairs {
    -- {damage or magic number, hit points} for the tier's twelve sets of treasures
    {{10, 160}, {10, 180}, {8, 220}, {10, 200}, {12, 180}, {15, 160}, {15, 160}, {15, 160}, {15, 160}, {15, 160},
    {15, 200}, {15, 220}},
    {{18, 360}, {18, 360}, {16, 440}, {18, 400}, {20, 360}, {22, 320}, {22, 320}, {22, 320}, {22, 320}, {22, 320},
    {22, 440}, {22, 440}},
} do
    local schools = {[2] = 31, [7] = 3, [8] = 5, [9] = 9, [10] = 17, [12] = 31}
    for pattern, value in ipairs(rows) do
        local id = 922000 + tier * 1000 + pattern * 10
        local function both(from)
            trigger(id + from, COMBAT_START, {id + from + 1, id + from + 2})
            damage(id + from + 1, value[1])
            hp(id + from + 2, value[2])
        end
        local last = 4
        if not schools[pattern] then
            both(1)
            if pattern > 1 then both(5) end
        else
            trigger(id + 1, COMBAT_START)
            hp(id + 2, value[2])
            if pattern == 12 then
                trigger(id + 4, COMBAT_START)
                hp(id + 5, value[2])
                last = 7
            end
            trigger(id + last, COMBAT_START)
            number(id + last + 1, schools[pattern], value[1])
        end
    end
end
