-- The armies of enemies: heroes, their skills and their soldiers. The generators of the lands, the war, the abyss and the
-- turrets write their teams with these functions. A team has only the skills listed here.
local list, ranks = require "herolist", require "soldierranks"
local floor, ceil, min, max = math.floor, math.ceil, math.min, math.max
local enemies = {}

local heroes = {}
for _, hero in ipairs(list.rows) do heroes[hero.id] = hero end

-- Heroes who lead the guards of a land, by quality and race. One more changes the leaders of existing teams, too.
local captainsOf = {
    [2] = {{211, 212, 213}, {221, 222, 223}, {231, 232}, {241, 242, 243}},
    [3] = {{312, 313, 314, 315}, {321, 322, 323}, {311, 331, 332}, {341, 342, 343}},
    [4] = {{412, 413, 414, 451}, {422, 423}, {411, 431, 432}, {421, 441, 442}},
}

-- Soldier types of each land, its ruler, and the type that its mercenary camp sells.
enemies.lands = {
    {{1201, 1202, 1206, 1203}, 222, 1102}, {{1401, 1402, 1406, 1403, 1404}, 243, 1401}, {{1201, 1202, 1301, 1203, 1302}, 223, 1302},
    {{1402, 1401, 1101, 1403, 1102}, 241, 1202}, {{1102, 1106, 1101, 1103, 1202}, 323, 1106}, {{1204, 1206, 1202, 1203, 1201}, 322, 1204},
    {{1401, 1402, 1405, 1403, 1105}, 342, 1105}, {{1406, 1402, 1401, 1407, 1403}, 343, 1406}, {{1404, 1405, 1402, 1403, 1401}, 341, 1405},
    {{1301, 1306, 1302, 1305, 1303}, 331, 1306}, {{1304, 1302, 1301, 1305, 1303}, 431, 1304}, {{1201, 1207, 1205, 1203, 1206}, 422, 1207},
    {{1408, 1403, 1407, 1404, 1402}, 441, 1407}, {{1104, 1102, 1103, 1105, 1205}, 413, 1205}, {{1404, 1407, 1405, 1408, 1107}, 442, 1107},
    {{1204, 1207, 1205, 1208, 1307}, 423, 1307}, {{1304, 1307, 1303, 1301, 1408}, 432, 1408}, {{1308, 1305, 1306, 1304, 1307}, 532, 1308},
    {{1208, 1205, 1206, 1207, 1204}, 522, 1208}, {{1105, 1107, 1108, 1104, 1106}, 515, 1108}, {{1308, 1307, 1303, 1304, 1506}, 531, 1506},
    {{1502, 1404, 1407, 1406, 1408}, 541, 1502}, {{1505, 1104, 1107, 1108, 1106}, 516, 1505}, {{1504, 1208, 1205, 1207, 1204}, 621, 1504},
    {{1503, 1506, 1307, 1308, 1306}, 631, 1503}, {{1501, 1505, 1504, 1502, 1503}, 612, 1501},
}

-- Graded skills by tier. The commanders of a land learn two spells and three of these skills. Each land takes the next ones of its tier.
local graded = {}
for tier = 3, 5 do
    graded[tier] = {}
    for school = 1, 5 do
        for number = 1, school == 5 and 3 or 4 do table.insert(graded[tier], 50000 + tier * 1000 + school * 100 + number) end
    end
end
for number = 1, 4 do table.insert(graded[4], 54000 + number) end
local function skillsOf(land)
    local tier, turn, spells, passives = min(5, 3 + floor((land - 1) / 9)), (land - 1) % 9, {}, {}
    for k = 2 * turn, 2 * turn + 1 do table.insert(spells, 60000 + tier * 1000 + (floor(k % 12 / 3) + 1) * 100 + k % 3 + 1) end
    for k = 3 * turn, 3 * turn + 2 do table.insert(passives, graded[tier][k % #graded[tier] + 1]) end
    return spells, passives
end

-- The strike skill of a land's ruler.
function enemies.strike(land) return (land <= 13 and 72001 + 10 * land) or 74001 + 10 * (land - 13) end

local function talentLevel(quality, star)
    local level = 1
    for s = 0, star do
        local opens = false
        for _, at in ipairs(list.slots[quality]) do opens = opens or at == s end
        if not opens then level = level + 1 end
    end
    return level
end

-- A hero's entry: talents, the exclusive skill from level 10, and the skills in `more`: {from hero level, skill, skill level}.
function enemies.hero(id, level, more)
    local quality, skills = floor(id / 100), {}
    local star = min(list.maxStar[quality], floor(level / 15))
    for _, talent in ipairs(heroes[id].talents) do table.insert(skills, {tmplId = talent, level = talentLevel(quality, star)}) end
    if level >= 10 and heroes[id].exclusive > 0 then table.insert(skills, {tmplId = heroes[id].exclusive, level = ceil(level / 10)}) end
    for _, row in ipairs(more or {}) do
        if level >= row[1] then table.insert(skills, {tmplId = row[2], level = row[3] or ceil(level / 10)}) end
    end
    return {tmplId = id, level = level, star = star, skills = skills}
end

-- `number` stacks of the given types, starting with the type at index `first`.
function enemies.stacks(types, number, first, level, star, count)
    local stacks = {}
    for place = 1, min(number, #types) do
        stacks[place] = {tmplId = types[(place + first - 2) % #types + 1], level = min(#ranks, level), star = star, count = count, initpos = place}
    end
    return stacks
end

-- Guards of a land: level of their hero, soldiers in a stack, and number of stacks. The first levels are for beginners, the others for players
-- who have learned all that the king's tasks teach and wear the equipment from the first days.
local function heroLevelFor(level) return level <= 20 and level or floor(20 + (level - 20) * 2 / 3 + 0.5) end
local beginners = {60, 150, 350}
local function count(level) return beginners[level] or 1102 + 3 * level - 72 * max(0, 10 - level) end
local function number(level) return max(1 + floor(level / 3), min(3, level - 1)) end

-- Guards led by a captain. `variant` (1 to 3) is the team's position in the enemy's line, `times` a factor for the number of soldiers.
function enemies.guards(land, level, variant, times)
    local types, ruler = unpack(enemies.lands[land])
    local spells, passives = skillsOf(land)
    local captains = captainsOf[min(4, 2 + floor((land - 1) / 9))][heroes[ruler].race]
    local turn = level + variant
    if captains[turn % #captains + 1] == ruler then turn = turn + 1 end  -- the ruler is reserved for the last outpost
    return {hero = enemies.hero(captains[turn % #captains + 1], heroLevelFor(level), {{5, spells[1]}, {15, passives[1]}, {35, passives[2]}, {55, passives[3]}}),
            soldiers = enemies.stacks(types, number(level), variant, level, floor(level / 20), floor(count(level) * (times or 1))), weapons = {}}
end

-- Returns the value of `soldiers` with which a hero's strike kills a fifth of an enemy stack that equals one of the hero's own. A strike deals
-- 50 * `soldiers` * the hero's attack.
local function strikingForce(hero, count)
    local quality, kind = floor(hero.tmplId / 100), list.base[heroes[hero.tmplId].kind]
    local grow = 1 + 0.1 * hero.star + 0.02 * hero.star * (quality - 1)
    local function own(field) return floor(kind[field] * (4 + quality) / 5) end
    local attack = own("attack") + floor(hero.level * 0.01 * own("strength") * grow)
    return math.max(1, floor(0.2 * ranks[min(#ranks, hero.level)].hp * count / 50 / attack))
end

-- A team led by the land's ruler. The abyss passes the `size` of a stack. In that case the hero has the same level as the soldiers.
function enemies.ruler(land, level, strike, size)
    local types, ruler = unpack(enemies.lands[land])
    local spells, passives = skillsOf(land)
    local hero = enemies.hero(ruler, size and level or heroLevelFor(level),
        {{5, spells[1]}, {12, spells[2]}, {8, passives[1]}, {16, passives[2]}, {24, passives[3]}, strike and {1, strike, 1}})
    local isLast = land == #enemies.lands  -- strong enough to stop players who come too early; the first ruler is meant for the second or third day
    size = size or floor(count(level) * (isLast and 1.1 or land == 1 and 0.7 or 1))
    if strike then hero.soldiers = strikingForce(hero, size) end
    return {hero = hero, soldiers = enemies.stacks(types, 2 + floor(level / 3), 1, level, floor(level / 20), size), weapons = {}}
end

-- Skills that strengthen the guards of a layer of the abyss, or all teams in a week of the arena, in turn.
enemies.bonusSkills = {}
for _, span in ipairs {{93101, 93104}, {93201, 93204}, {94005, 94018}, {94024, 94037}, {94039, 94048}} do
    for id = span[1], span[2] do table.insert(enemies.bonusSkills, id) end
end

return enemies
