-- Bonuses that players buy before an arena fight (ids that begin with 931), and sets of bonuses (932, 940).
local add = {life = -1, stack = 1}
local marked = {life = -1, stack = 1, loop = 214}
local keep = {life = -1, stack = 2}
local soldiers = {own = 1, life = -1}

triggers(COMBAT_START, {931011, 931021, 931031})
trigger(931041, COMBAT_START, {931042, 931043})
changeDamage(931012, "add", 1, 30, grow(1000, 1000), marked)
attr(931022, "hp", "percent", grow(1000, 1000), add)
changeDamage(931032, "add", 1, 31, grow(2000, 2000), marked)
changeDamage(931042, "multiply", 2, 30, grow(-1000, -1000), {life = -1})
changeDamage(931043, "multiply", 2, 31, grow(-1000, -1000), {life = -1})

for _, id in ipairs {932011, 932015, 932021, 932025, 932031, 932035, 932041, 932045} do
    trigger(id, COMBAT_START, {id + 1, id + 2})
    changeDamage(id + 1, "add", 1, 30, grow(1500, 1500), marked)
    attr(id + 2, "hp", "percent", grow(1500, 1500), add)
end

for _, skills in ipairs {{94005, 94018}, {94024, 94037}, {94039, 94045}} do
    for skill = skills[1], skills[2] do trigger(skill * 10 + 1, COMBAT_START) end
end
local function each(first, last, make)
    for id = first, last, 10 do make(id, (id - first) / 10 + 1) end
end
each(940052, 940082, function(id) attr(id, "hp", "absolute", 200, soldiers) end)
attr(940182, "hp", "absolute", 300, soldiers)
each(940092, 940122, function(id) changeBaseDamage(id, "absolute", 10, soldiers) end)
changeBaseDamage(940172, "absolute", 15, soldiers)
each(940242, 940272, function(id) attr(id, "hp", "multiply", 600, soldiers) end)
attr(940372, "hp", "multiply", 800, soldiers)
each(940282, 940312, function(id) changeBaseDamage(id, "multiply", 600, soldiers) end)
changeBaseDamage(940362, "multiply", 800, soldiers)
local school = {3, 5, 9, 17}
each(940132, 940162, function(id, n) changeDamage(id, "MagicNumber_Abs", 1, school[n], 10, {life = -1, stack = 2, loop = 214}) end)
each(940322, 940352, function(id, n) changeDamage(id, "MagicNumber_Mul", 1, school[n], 600, {life = -1, stack = 2, loop = 214}) end)
attr(940392, "accuracy", "absolute", 500, {own = 1, life = -1, group = 205, loop = {306, 1}})
attr(940402, "dodge", "absolute", 500, soldiers)
counter(940412, 500, 500, 10000, {own = 1, life = -1, trig = {109, 3}})
pursuit(940422, 500, 500, 10000, soldiers)
param(940442, "SKILL_PROB", 500, keep)
param(940452, "SKILL_COLDTIME", -1000, keep)

triggers(COMBAT_START, {940461, 940471, 940481})
trigger(940463, IMMEDIATE, {940464, 940465, 940466})
triggers(IMMEDIATE, {940473, 940483})
pursuit(940464, 500, -800, 10000, soldiers)
counter(940466, 500, -800, 10000, {own = 1, life = -1, trig = {109, 3}})
param(940474, "SKILL_COLDTIME", 2000, keep)
param(940484, "SKILL_PROB", -800, keep)
