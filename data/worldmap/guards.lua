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

-- How many guards stand at a place beside the usual ones, and the numbers of their teams. Gates hold up a lord who is ahead of the others;
-- every third one is a stronghold, which costs also him dearly who takes his time. Fields and lairs are for whom the usual ones are too weak and the next gate
-- is too strong.
local crowds = {usual = {times = 1, 1, 2, 3}, field = {times = 1.45, 2001, 2002, 2003}, gate = {times = 2, 4, 5, 6}, stronghold = {times = 2.2, 7, 8, 0}}

-- A land's teams, each written once: all places share them. The ruler's own is number 9.
local leaders = {}  -- by team
local function team(land, level, number, variant, times)
    local id = 100000 * land + 10 * level + number
    if not leaders[id] then
        local made = number == 9 and enemies.ruler(land, level, enemies.strike(land)) or enemies.guards(land, level, variant, times)
        made.name, leaders[id] = T("黑暗军团", "The Dark Legion"), made.hero.tmplId
        writer.table("combatteam/" .. id, made)
    end
    return id
end

-- Whom a new lord meets in the first land: a board of his own (data/combatmap), a leader, {type, soldiers, start slot} of each stack. Who leaves
-- his team as it comes to stand loses about twice as many as he needs to; from the fourth outpost on a careless formation loses the fight, or half of them. All
-- have soldiers of the first level: fight power hardly counts levels, and the forecast must hold for somebody who has only new ones, too. The second is fought twice, and Lia speaks of it
-- (res/config/lstempguidetrigger/8.lua); whoever goes there first, with half of his ranks, wins as well. bench_formations knows what he has by then, and prints what each costs him.
local firsts = {
    [11001] = {1, 223, {1201, 60, 1}},
    [11002] = {2, 221, {1206, 44, 15}, {1206, 26, 14}},
    [12021] = {3, 241, {1401, 80, 15}, {1401, 32, 14}},
    [12061] = {4, 243, {1406, 50, 2}, {1406, 38, 14}, {1406, 38, 15}},
    [11003] = {5, 321, {1203, 34, 7}, {1203, 34, 15}},
    [12022] = {6, 342, {1404, 113, 15}, {1401, 221, 14}},
    [11004] = {7, 343, {1204, 234, 3}, {1201, 74, 6}},
    [11005] = {8, 241, {1201, 423, 9}, {1207, 72, 12}, {1207, 72, 2}},
    [12023] = {9, 241, {1403, 395, 15}, {1401, 340, 3}, spell = 62502},  -- he heals them
    [11006] = {10, 221, {1206, 528, 13}, {1203, 356, 2}},
    [12062] = {11, 243, {1405, 283, 2}, {1406, 581, 11}},
}
local function firstTeam(id, level)
    local row, stacks = firsts[id], {}
    for place = 3, #row do
        local type, count, slot = unpack(row[place])
        stacks[place - 2] = {tmplId = type, level = 1, star = 0, count = count, initpos = slot}
    end
    local hero = enemies.hero(row[2], level, row.spell and {{1, row.spell}})
    leaders[100000 + id] = hero.tmplId
    writer.table("combatteam/" .. 100000 + id, {name = T("黑暗军团", "The Dark Legion"), hero = hero, soldiers = stacks, weapons = {}})
    return 100000 + id, 300 + row[1]
end

-- Gives the hero who leads the first team. board: 1 to 3 of the land's; more: drops, number of teams, `isRuler`, its `crowd`.
function guards.post(land, id, level, board, more)
    more = more or {}
    local teams, lord = more.teams or (level < 12 and 1 or level < 30 and 2 or 3), lordOf(level)
    local row = {level = level, fieldId = 10 * land + board, heroExp = 15 + 5 * lord + floor(0.75 * lord * lord), playerExp = 8 + floor(experience[math.min(#experience, lord)] / 100), dropList = more.drops}
    local crowd = crowds[more.crowd or "usual"]
    for i = 1, 3 do
        local variant = (id + i) % 3 + 1  -- neighbours differ
        row["team" .. i] = i <= teams and team(land, level, more.isRuler and i == 1 and 9 or crowd[variant], variant, crowd.times) or 0
    end
    if firsts[id] then row.team1, row.fieldId = firstTeam(id, level) end
    writer.table("worldmap/monster/" .. id, row)
    return leaders[row.team1]
end

-- The first three of all show what victories are for; the third brings what the hall's first rise costs, for whoever has spent his purse.
local lessons = {
    [1051001] = {currency(food, 500)},
    [1051002] = {currency(coin, 500), {type = 3, param = 1101, amount = 60}},
    [1051003] = {currency(coin, 1000), currency(food, 1000), {type = 3, param = 1102, amount = 60}},
}
function guards.outpost(land, outpost, isRuler)
    local b = guards.bounty(outpost.level)
    local drops = lessons[land * 1000000 + 51000 + outpost.number]
        or isRuler and {currency(coin, 5 * b), currency(food, 2.5 * b), currency(crystal, b / 2), currency(gold, 50)}
        or outpost.opens and {currency(coin, 2 * b), currency(food, b), currency(iron, b / 4)} or {currency(coin, b), currency(food, b / 2)}
    guards.post(land, land * 10000 + 1000 + outpost.number, outpost.level, outpost.opens and 3 or 1 + outpost.number % 2,
        {drops = drops, isRuler = isRuler, crowd = not isRuler and outpost.opens and (outpost.opens.rank % 3 == 0 and "stronghold" or "gate") or nil})
end
return guards
