-- The units on which triggers are armed. A trigger acts only on units that have its arming effect. The effect's id is the one before the trigger's.
-- Units usually get the arming effect when a skill is set up.
local own, enemies = 1, 2
local function pick(team, units, filter)
    return function()
        local params = {type = 2, team = team, unittype = units}
        for key, value in pairs(filter or {}) do params[key] = value end
        return params
    end
end
-- Names of targets for the lists below. `self`: the unit with the arming effect; `opponent`: the other unit in the current hit.
local who = {
    self = function() return {type = 0} end, opponent = function() return {type = 1} end,
    troops = pick(own, 1), hero = pick(own, 2), army = pick(own, 3),
    foes = pick(enemies, 1), foehero = pick(enemies, 2), foearmy = pick(enemies, 3),
    human = pick(own, 1, {race = 1}), undead = pick(own, 1, {race = 2}), elf = pick(own, 1, {race = 3}),
    orc = pick(own, 1, {race = 4}), rare = pick(own, 1, {race = 5}),
    elite = pick(own, 1, {grade = 2}), top = pick(own, 1, {grade = 3}),
    marked = function() return {type = 0, sourceType = 1} end,  -- the target of a hero's magic; the hero remains the source
    onefoe = pick(enemies, 1, {targetnum = 1}), beside = pick(enemies, 1, {targetnum = 1, range = 1}),
}
races = {"human", "undead", "elf", "orc", "rare"}

function arm(name, ids, more)
    for _, id in ipairs(ids) do arming(id - 1, who[name](), more) end
end
-- Defines the effect `id`, which arms `trigger`. Needed for triggers whose arming effect doesn't have the id just before theirs.
function armBy(id, name, trigger, more)
    local params = who[name]()
    params.triggerid = trigger
    return arming(id, params, more)
end

local function span(first, last, step)
    local ids = {}
    for id = first, last, step do table.insert(ids, id) end
    return ids
end

-- Triggers for the escalation of long rounds, for war modifiers and for monuments.
arm("self", {110001, 110006, 100011, 100031, 100041, 100051, 100061, 100071})
arm("self", {100021}, {life = -1, group = 100020})  -- other skills check whether a unit has an effect of this group
arm("troops", {110003, 100014, 100024, 100034, 100044, 100054, 100064, 100074})
for number = 1, 4 do
    local first = 1000 + number * 100
    arm("self", {first + 21, first + 1, first + 12})
    arm(races[number], {first + 4})
    arm("rare", {first + 8})
end

-- Talents. Triggers for talents about magic are armed on the hero.
arm("troops", {300011, 300111, 300211, 300411})
arm("self", {300415, 300511, 300611, 300711, 300811, 300911})
for first = 320000, 340000, 10000 do
    for number = 1, 4 do
        arm("troops", {first + number * 1000 + 11})
        arm(first == 320000 and "troops" or "self", {first + number * 1000 + 21})
    end
end
arm("troops", {345011, 345021, 345031, 356011, 356021, 356031, 356411})
arm("self", {356421})
for number = 10, 40, 10 do
    arm("troops", {356101 + number, 356201 + number})
    arm("self", {356301 + number})
end

-- Graded hero skills.
for g = 530000, 550000, 10000 do
    arm("troops", {g + 1011, g + 1021, g + 1031, g + 1041, g + 2011, g + 2021, g + 2031, g + 2041, g + 3011, g + 3021, g + 3031, g + 3041,
                   g + 4011, g + 4021, g + 4031})
    arm("foes", {g + 4043})
    arm("self", {g + 4041, g + 3043, g + 5011, g + 5021, g + 5031, g + 5034, g + 5036})
end
arm("troops", {540011, 540021, 540031, 540041})

-- Hero skill sets.
for q = 620000, 650000, 10000 do
    if q > 620000 then
        arm("marked", {q + 1031, q + 2031, q + 4012, q + 4023})
        arm("marked", {q + 3012}, {life = -1})  -- armed once for each unit, no matter how often the skill is used
    end
    arm("troops", {q + 5011, q + 6011, q + 8011, q + 9011, q + 9014, q + 9021, q + 9031})
    arm("army", {q + 7011})
end
arm("opponent", {629023})
arm("troops", {649041, 659111})
arm("army", {659121})

-- Tiered sets: bonuses are for the player's own side, penalties for the enemy's.
for _, s in ipairs {710000, 730000, 750000} do
    arm("self", {s + 111, s + 251, s + 261, s + 271, s + 281, s + 361, s + 381})
    arm("troops", {s + 113, s + 121, s + 351, s + 371})
    arm("foes", {s + 253, s + 263, s + 273, s + 283, s + 363})
    arm("foehero", {s + 383})
    arm("opponent", {s + 373})
    armBy(s + 114, "troops", 900015)
    if s > 710000 then
        arm("self", {s + 131, s + 133, s + 138, s + 451, s + 471, s + 571, s + 651, s + 661, s + 671, s + 751, s + 761, s + 771})
        arm("troops", {s + 135, s + 461, s + 551, s + 561})
        arm("opponent", {s + 463, s + 553})
        arm("foes", {s + 453, s + 653, s + 663, s + 753, s + 763})
        arm("foehero", {s + 473, s + 573, s + 673, s + 773})
    end
end

-- Equipment.
arm("self", {900011, 902011, 902041, 902051, 902061, 903061, 903071, 903081, 903091, 905011, 905021, 905031, 905041})
arm("troops", {900013, 900015, 901011, 901013, 902021, 902031, 903011, 903021, 903031, 903041, 903051, 903101})
arm("foehero", {902043})
arm("foes", {902053, 902063, 903063, 903073, 903083, 903093})
for number, race in ipairs(races) do arm(race, {904001 + number * 10, 906001 + number * 10}) end

-- United skills of soldier types, in three strengths. Two of these skills also have a trigger on the hero.
for s = 911000, 913000, 1000 do
    arm("self", span(s + 11, s + 151, 10))
    arm("hero", {s + 93, s + 103})
end

-- Bonuses at the start of a round.
arm("troops", {920011, 920021, 920041, 922011})
arm("self", {920031, 922021})
for t = 923000, 924000, 1000 do
    arm("troops", {t + 11, t + 21})
    arm("troops", {t + 71, t + 81, t + 91, t + 101})  -- meant for two races, but there is only one trigger, so all troops have it
    arm("self", {t + 24, t + 74, t + 84, t + 94, t + 104, t + 127})
    for number = 1, 4 do
        arm(races[number], {t + 21 + number * 10})
        arm("rare", {t + 25 + number * 10})
    end
    arm("elite", {t + 111, t + 121})
    arm("top", {t + 115, t + 124})
end

-- Arena and further bonuses.
arm("troops", {931011, 931021, 931041})
arm("self", {931031, 940461, 940471, 940481})
for number = 1, 4 do
    local step = number * 10
    arm(races[number], {932001 + step, 940041 + step, 940081 + step, 940231 + step, 940271 + step})
    arm("rare", {932005 + step})
    arm("self", {940121 + step, 940311 + step})
end
arm("troops", {940171, 940181, 940361, 940371, 940391, 940401, 940411, 940421, 940431, 940441, 940451})
arm("foes", {940463, 940473, 940483})
