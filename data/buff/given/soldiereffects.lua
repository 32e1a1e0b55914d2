-- Effects of the skills of soldier types.
local hit = {}                     -- without a lifetime: the effect lasts only during the current hit
local round = {own = 1, life = -1}

-- Each soldier type deals more damage to one kind of enemies, and to one race or grade. A row has the types of one race: {the enemies' race or grade,
-- then for each type the enemies' kind: 1 on foot, 2 ranged, 3 flying}.
local prey = {
    [21] = {{race = 2}, 3, 1, 2, 3, 1, 3, 2, 3}, [22] = {{race = 3}, 1, 2, 3, 1, 3, 2, 2, 3},
    [23] = {{race = 4}, 2, 3, 1, 2, 1, 3, 1, 2}, [24] = {{race = 1}, 1, 2, 3, 3, 2, 1, 3, 2},
    [25] = {{grade = 1}, 2, 1, 2, 3, 3, 1},
}
for series, kinds in pairs(prey) do
    for soldier = 1, #kinds - 1 do
        local id = series * 10000 + soldier * 100 + 22
        against(id, {type = kinds[soldier + 1]}, 2000, hit)
        against(id + 1, kinds[1], 2000, hit)
        if series == 25 then against(id + 2, {grade = 2}, 2000, hit) end
    end
end

local function each(ids, name, value, life)
    for _, id in ipairs(ids) do attr(id, name, "absolute", value, {own = 1, life = life, stack = 1}) end
end
each({210232, 210432, 210532, 210632, 210832}, "attack", grow(3, 3), -1)
each({210132, 210332, 210732}, "defence", grow(3, 3), -1)
each({240132, 240332, 240432, 240632, 240732}, "attack", grow(-4, -4), -1)
each({240232, 240532, 240832}, "defence", grow(-4, -4), -1)
each({220132, 220332, 220432, 220532, 220832}, "attack", 35, 1000)
each({220232, 220632, 220732}, "defence", 35, 1000)

-- Wounds: each application deals a share of the damage of the original hit.
for _, id in ipairs {220113, 220153, 220313, 220413, 220453, 220463, 220713, 220753, 220865} do
    overtime(id, 12, 8, (id == 220463 and 0.25 or 0.2) .. "*saved.damage", {own = 1, life = 1000, group = 204, trig = {301, 3}})
end
for _, id in ipairs {200314, 240114, 240154, 240813, 240853, 250413, 250453} do
    overtime(id, 12, 8, "0.2*saved.damage", {own = 1, life = 1000, group = 210, trig = {302, 3}})
end
arming(220863, {type = 1, sourceType = 1, saveParams = {damage = "function (owner, source) return owner.damageTaken or 0 end"}})

changeDamage(200214, "add", 2, 30, 1000, round)
counter(202, 5000, "100*level", 10000, {own = 1, life = -1, trig = {109, 3}})

overtime(210162, 13, 100, "-(0.04*count*owner.attributes.hp)", {own = 1, trig = 107})
attr(210562, "healamplify", "absolute", 3000, round)
effect(210613, 9, hit, {optype = "add", role = 1, dmgtype = 30, value = "function (level, range) return 1000*range end"})
effect(210653, 9, hit, {optype = "add", role = 1, dmgtype = 30, value = "function (level, range) return 2000*range end"})
changeDamage(210663, "add", 1, 30, 1000, {life = -1, stack = 1, loop = {312, 3}})
changeDamage(210754, "add", 1, 31, "if level<=10 then return 1000*level end return 2000", {life = 20000, stack = 1})
changeDamage(210755, "healadd", 1, 31, "if level<=10 then return 1000*level end return 2000", {life = 20000, stack = 1, loop = 214})
effect(210762, 36, {own = 1, trig = 107}, {type = 1, value = "function (level, count, initcount) return 0.5*initcount end"})
summon(210862, 1101, 1, "math.floor(0.5*owner.initCount)", "owner.info.star", "owner.info.level", {})

changeDamage(220162, "dotadd", 1, 8, 10000, {life = -1})
changeDamage(220462, "dotadd", 1, 8, 3000, {life = -1})
attr(220264, "magic", "percent", -1000, {life = -1, stack = 1})
attr(220267, "magic", "percent", 1000, {life = -1, stack = 1})
changeDamage(220362, "add", 2, 31, "if level<=1 then return 1000 end return 2000", {group = 202, life = 20000, stack = 1})
attr(220762, "dodge", "absolute", 800, {own = 1, life = -1, trig = {109, 3}})

-- A unit summons ghouls for a quarter of the damage that it has dealt. {level, damage per ghoul}: a row is for units below its level. Units above all
-- rows need a damage of 15450 per ghoul.
local perGhoul = {{4, 560}, {7, 866}, {11, 1024}, {15, 1213}, {19, 1474}, {24, 1755}, {29, 2184}, {34, 2756}, {40, 3580},
    {46, 4685}, {52, 6224}, {58, 8347}, {64, 11329}}
local steps = {}
for _, step in ipairs(perGhoul) do table.insert(steps, ("if l<%d then q=%d else"):format(unpack(step))) end
summon(220664, 1206, 1, "local l,q=owner.info.level " .. table.concat(steps) .. " q=15450 end return math.max(1,math.floor(0.25*owner.damageDealt/q))",
       0, "owner.info.level", {})

for _, id in ipairs {230262, 230862} do
    changeDamage(id, "multiply", 2, 30, -5000, hit)
    changeDamage(id + 1, "multiply", 2, 31, -5000, hit)
end
local struck = {own = 1, stack = 1}
attr(230362, "attack", "absolute", "0.2*attacker.attributes.attack", struck)
param(230452, "BASE_SKILL_CRITICALPROB", 4000, {life = 2000})
for id = 230562, 230563 do summon(id, 1003, 1, "math.floor(0.6*owner.initCount)", 0, "owner.info.level", {}) end
attr(230663, "drain", "absolute", 5000, {own = 1, trig = {109, 3}})

attr(240162, "drain", "absolute", 2000, {own = 1, trig = {109, 3}})
attr(240262, "dodge", "absolute", 4000, {own = 1, life = 10000, trig = {109, 3}})
attr(240362, "attack", "absolute", "local a,d=attacker.attributes.attack,defencer.attributes.defence if a<d then return 30+0.5*(d-a) end return 30", struck)
attr(240462, "attack", "absolute", "0.2*attacker.attributes.attack", struck)
changeDamage(240564, "add", 1, 30, 1500, {life = -1})

attr(250365, "attack", "absolute", 0, {own = 1, life = 10000, trig = 321})
overtime(250570, 13, 100, "0.2*count*owner.attributes.hp", {own = 1})
attr(250662, "attack", "absolute", "0.1*attacker.attributes.attack", struck)
