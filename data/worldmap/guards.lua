-- Who guards the places of a land, and what a victory gives: rows of worldmap/monster and their teams.
local enemies, writer = require("enemies"), require("writer")
local floor = math.floor
local coin, food, iron, crystal, gold = 2, 3, 5, 6, 1
local guards = {}

local experience
require("playerlevels")(function(_, table) experience = table[1] end)

local function currency(kind, amount) return {type = 1, param = kind, amount = floor(amount)} end
guards.currency = currency
function guards.bounty(level) return 150 + 250 * level end  -- the coin of one common victory
local function lordOf(level) return level <= 20 and level or floor(20 + (level - 20) * 2 / 3 + 0.5) end  -- the lord's level that fits a guard

-- A land's teams, each written once: all places share them. The ruler's own is number 9.
local written = {}
local function team(land, level, number)
    local id = 100000 * land + 10 * level + number
    if not written[id] then
        written[id] = true
        local made = number == 9 and enemies.ruler(land, level, enemies.strike(land)) or enemies.guards(land, level, number)
        made.name = T("黑暗军团", "The Dark Legion")
        writer.table("combatteam/" .. id, made)
    end
    return id
end

-- Whom a new lord meets in the first land, each with something that he hasn't seen yet: the ground, who leads, {type, soldiers} of each stack.
-- He has about 175 soldiers for the first three, 210 for the next two (those that he trains come later), 260 for the others.
local firsts = {
    [11001] = {12, 223, {1201, 60}},
    [11002] = {14, 221, {1202, 55}},                           -- they shoot
    [11003] = {13, 223, {1203, 65}},                           -- they fly over his front
    [12021] = {11, 241, {1401, 50}, {1402, 40}},
    [11004] = {15, 221, {1206, 40}, {1202, 40}},
    [11005] = {16, 223, {1201, 50}, {1202, 40}, {1203, 40}},
    [12061] = {12, 243, {1406, 60}},                           -- wolves
}
local function firstTeam(id, level)
    local row, stacks = firsts[id], {}
    for place = 3, #row do table.insert(stacks, {tmplId = row[place][1], level = level, star = 0, count = row[place][2], initpos = place - 2}) end
    writer.table("combatteam/" .. 100000 + id, {name = T("黑暗军团", "The Dark Legion"), hero = enemies.hero(row[2], level), soldiers = stacks, weapons = {}})
    return 100000 + id, row[1]
end

function guards.captain(land, level) return enemies.guards(land, level, 1).hero.tmplId end  -- who leads the first team

-- board: 1 to 3 of the land's; more: drops, number of teams, `isRuler`.
function guards.post(land, id, level, board, more)
    more = more or {}
    local teams, lord = more.teams or (level < 12 and 1 or level < 30 and 2 or 3), lordOf(level)
    local row = {level = level, fieldId = 10 * land + board, heroExp = 15 + 5 * lord + floor(0.75 * lord * lord), playerExp = 8 + floor(experience[math.min(#experience, lord)] / 100), dropList = more.drops}
    for i = 1, 3 do row["team" .. i] = i <= teams and team(land, level, more.isRuler and i == 1 and 9 or (id + i) % 3 + 1) or 0 end  -- neighbours differ
    if firsts[id] then row.team1, row.fieldId = firstTeam(id, level) end
    writer.table("worldmap/monster/" .. id, row)
end

-- The first three of all show what victories are for.
local lessons = {
    [1051001] = {currency(food, 500)},
    [1051002] = {currency(coin, 500), {type = 3, param = 1101, amount = 60}},
    [1051003] = {currency(coin, 1000), {type = 3, param = 1101, amount = 60}},
}
function guards.outpost(land, outpost, isRuler)
    local b = guards.bounty(outpost.level)
    local drops = lessons[land * 1000000 + 51000 + outpost.number]
        or isRuler and {currency(coin, 5 * b), currency(food, 2.5 * b), currency(crystal, b / 2), currency(gold, 50)}
        or outpost.opens and {currency(coin, 2 * b), currency(food, b), currency(iron, b / 4)} or {currency(coin, b), currency(food, b / 2)}
    guards.post(land, land * 10000 + 1000 + outpost.number, outpost.level, outpost.opens and 3 or 1 + outpost.number % 2, {drops = drops, isRuler = isRuler})
end
return guards
