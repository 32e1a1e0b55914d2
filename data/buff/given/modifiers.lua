-- Modifiers of a team's strength: in long rounds, in the war (where some teams are stronger or weaker), and for races with a monument.

trigger(110001, UPDATE, {110002, 110005}, {delay = 60000, update = 10000})
trigger(110003, IMMEDIATE, nil, {inverval = 10000})
trigger(110006, IMMEDIATE, nil, {inverval = 10000})
local escalation = "if level<=1 then return 10000 elseif level<=2 then return 30000 end return 70000"
changeDamage(110004, "multiply", 1, 30, escalation, {life = -1, stack = 1, loop = 214})
changeDamage(110007, "multiply", 1, 31, escalation, {life = -1, stack = 1, loop = 214})

-- The first trigger of each modifier arms the second one on the fighting units.
trigger(100011, IMMEDIATE, {100012, 100013})
trigger(100014, IMMEDIATE, {100015, 100016, 100017})
trigger(100021, IMMEDIATE, {100022, 100023})
trigger(100024, IMMEDIATE, {100025, 100026, 100027})
trigger(100031, COMBAT_START, {100032, 100033})
trigger(100034, IMMEDIATE, {100035, 100036})
for first = 100041, 100071, 10 do
    trigger(first, IMMEDIATE, {first + 1, first + 2})
    trigger(first + 3, IMMEDIATE)
    changeDamage(first + 1, "multiply", 1, 31, -3000, {life = -1, loop = 214})
    changeDamage(first + 4, "multiply", 1, 30, -3000, {life = -1, loop = 214})
end
changeDamage(100022, "multiply", 1, 31, -5000, {life = -1, loop = 214})
changeDamage(100025, "multiply", 1, 30, -5000, {life = -1, loop = 214})
changeDamage(100026, "multiply", 2, 30, 5000, {life = -1, loop = 214})
changeDamage(100027, "multiply", 2, 31, 5000, {life = -1, loop = 214})
changeDamage(100032, "add", 1, 31, "2000*level", {life = -1, stack = 1})
changeDamage(100035, "add", 1, 30, "2000*level", {life = -1, stack = 1})
attr(100036, "hp", "percent", "2000*level", {own = 1, life = -1, stack = 1})

-- Monuments of the four races.
for race = 1100, 1400, 100 do
    trigger(race + 21, IMMEDIATE, {race, race + 3, race + 7, race + 11})
    trigger(race + 1, IMMEDIATE)
    trigger(race + 4, IMMEDIATE, {race + 5, race + 6})
    trigger(race + 8, IMMEDIATE, {race + 9, race + 10})
    trigger(race + 12, IMMEDIATE)
    changeDamage(race + 2, "add", 1, 31, "100*level", {life = -1, stack = 1})
    changeDamage(race + 5, "add", 1, 30, "100*level", {life = -1, stack = 1})
    attr(race + 6, "hp", "percent", "100*level", {own = 1, life = -1, stack = 1})
    changeDamage(race + 9, "add", 1, 30, "50*level", {life = -1, stack = 1})
    attr(race + 10, "hp", "percent", "50*level", {own = 1, life = -1, stack = 1})
    changeDamage(race + 13, "add", 1, 31, "50*level", {life = -1, stack = 1})
end
