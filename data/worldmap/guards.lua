-- The guards of places in the lands, and the rewards for defeating them: rows of worldmap/monster with their teams.
local enemies, writer = require("enemies"), require("writer")
local floor = math.floor
local coin, food, iron, crystal, gold = 2, 3, 5, 6, 1
local guards = {}

local experience
require("playerlevels")(function(_, table) experience = table[1] end)

local function currency(kind, amount) return {type = 1, param = kind, amount = floor(amount)} end
guards.currency = currency
function guards.bounty(level) return 150 + 250 * level end  -- the coin for a usual victory
-- the player level for which a guard is suitable
local function playerLevelFor(level) return level <= 20 and level or floor(20 + (level - 20) * 2 / 3 + 0.5) end

-- By kind of place: a factor for the number of guards, and the numbers of their teams. Gates slow down players who advance faster than others.
-- Every third gate is a stronghold, which causes high losses even for players who take their time. Fields and lairs are for players for whom
-- the usual guards are too weak and those of the next gate too strong.
local garrisons = {usual = {times = 1, 1, 2, 3}, field = {times = 1.45, 2001, 2002, 2003}, gate = {times = 2, 4, 5, 6}, stronghold = {times = 2.2, 7, 8, 0}}

-- The teams of a land. Places share them, so each is written once. The ruler's team is number 9.
local leaders = {}  -- the leading hero of each team
local function writeTeam(land, level, number, variant, times)
    local id = 100000 * land + 10 * level + number
    if not leaders[id] then
        local made = number == 9 and enemies.ruler(land, level, enemies.strike(land)) or enemies.guards(land, level, variant, times)
        made.name, leaders[id] = T("黑暗军团", "The Dark Legion"), made.hero.tmplId
        writer.table("combatteam/" .. id, made)
    end
    return id
end

-- A new player's enemies in the first land: number of the board (data/combatmap), hero, {type, soldiers, start slot} of each stack. With the default
-- formation the player loses about twice as many soldiers as necessary. From the fourth outpost on, a careless formation loses the fight or half
-- of the player's soldiers. All enemies have level 1: fight power hardly depends on levels, and the forecast must also be right for players with
-- new soldiers only. The second fight is repeated, and Lia explains why (res/config/lstempguidetrigger/8.lua). Players who start with it, with half
-- of their soldiers, win as well. bench_formations simulates these fights and prints the losses.
local firsts = {
    [11001] = {1, 223, {1201, 60, 1}},
    [11002] = {2, 221, {1206, 44, 15}, {1206, 26, 14}},
    [12021] = {3, 241, {1401, 80, 15}, {1401, 32, 14}},
    [12061] = {4, 243, {1406, 50, 2}, {1406, 38, 14}, {1406, 38, 15}},
    [11003] = {5, 321, {1203, 34, 7}, {1203, 34, 15}},
    [12022] = {6, 342, {1404, 113, 15}, {1401, 221, 14}},
    [11004] = {7, 343, {1204, 234, 3}, {1201, 74, 6}},
    [11005] = {8, 241, {1201, 423, 9}, {1207, 72, 12}, {1207, 72, 2}},
    [12023] = {9, 241, {1403, 395, 15}, {1401, 340, 3}, spell = 62502},  -- this spell heals the soldiers
    [11006] = {10, 221, {1206, 528, 13}, {1203, 356, 2}},
    [12062] = {11, 243, {1405, 283, 2}, {1406, 581, 11}},
}
local function writeFirstTeam(id, level)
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

-- Writes the guards of a place and returns the hero of the first team. board: number of the board among the land's three. more: drops, number of
-- teams, `isRuler`, `garrison`.
function guards.writeGuards(land, id, level, board, more)
    more = more or {}
    local teams, playerLevel = more.teams or (level < 12 and 1 or level < 30 and 2 or 3), playerLevelFor(level)
    local row = {level = level, fieldId = 10 * land + board, heroExp = 15 + 5 * playerLevel + floor(0.75 * playerLevel * playerLevel),
        playerExp = 8 + floor(experience[math.min(#experience, playerLevel)] / 100), dropList = more.drops}
    local garrison = garrisons[more.garrison or "usual"]
    for i = 1, 3 do
        local variant = (id + i) % 3 + 1  -- neighbouring places have different guards
        row["team" .. i] = i <= teams and writeTeam(land, level, more.isRuler and i == 1 and 9 or garrison[variant], variant, garrison.times) or 0
    end
    if firsts[id] then row.team1, row.fieldId = writeFirstTeam(id, level) end
    writer.table("worldmap/monster/" .. id, row)
    return leaders[row.team1]
end

-- The rewards of the first three fights show what victories are for. The third one pays for the hall's first upgrade, in case the player has spent
-- everything.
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
    guards.writeGuards(land, land * 10000 + 1000 + outpost.number, outpost.level, outpost.opens and 3 or 1 + outpost.number % 2,
        {drops = drops, isRuler = isRuler, garrison = not isRuler and outpost.opens and (outpost.opens.rank % 3 == 0 and "stronghold" or "gate") or nil})
end
return guards
