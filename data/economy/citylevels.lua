-- Effects of each building at levels 1 to 10. Shares are in thousandths, times in seconds.
local function levels(rule)
    local rows = {}
    for level = 1, 10 do rows[level] = rule(level) end
    return rows
end
local function currency(kind, value) return {type = 1, param = kind, value = value} end
local floor = math.floor

local function armies(write)
    write("home/headquarter", levels(function(level) return {soldiers = 20 * level} end))
    write("home/church", levels(function(level) return {protect = 300 + 30 * level} end))
    write("home/troops", levels(function(level)
        return {team = ({1, 2, 2, 3, 3, 3, 4, 4, 4, 4})[level], tSoldierTmplLimit = ({2, 3, 3, 4, 4, 5, 5, 5, 5, 5})[level],
                spRaceLimit = ({0, 0, 0, 1, 1, 1, 1, 1, 2, 2})[level], heroExp = 10000 + 1000 * level}
    end))
    write("home/barracks", levels(function(level)
        return {buildAmount = 100 * level * level, soldierLv = ({3, 6, 10, 18, 28, 39, 45, 57, 69, 75})[level],
                soldierStar = floor(level / 2), soldierBuildLv = ({3, 6, 10, 18, 28, 39, 45, 57, 69, 75})[level]}
    end))
    write("home/soldierschooltp1", levels(function(level) return {hp = 10 * level, defence = 2} end))
    write("home/soldierschooltp2", levels(function(level) return {dmgMin = level, dmgMax = level, attack = 2} end))
    write("home/soldierschooltp3", levels(function(level) return {hp = 8 * level, attack = 1, defence = 1} end))
    write("home/recruit", levels(function(level) return {buildTime = 1800, buildAmt = 4 * level, totalAmt = 60 * level} end))
    write("home/academy", levels(function(level) return {skillLv = 3 * level, magic = 5 * level} end))
    write("home/magictower", levels(function(level) return {magic = 3 * level} end))
    write("home/herotower", levels(function(level) return {attack = 3 * level, defence = 3 * level} end))
    write("home/turret", levels(function(level) return {combatTeam = 9000 + level} end))
end

local function resources(write)
    for kind = 2, 5 do
        write("home/currencyincrease" .. kind, levels(function(level) return {value = 20 * level} end))
    end
    -- Coin, food, stone, iron, crystal: hourly yield at level 1, and factor for each level. Crystal rises less, since the tavern's prices are fixed.
    local ore, yield = {}, {{600, 1.5}, {500, 1.5}, {360, 1.5}, {240, 1.5}, {120, 1.3}}
    for kind, row in ipairs(yield) do
        local first, grows = unpack(row)
        ore[120 + kind] = levels(function(level)
            local hour = floor(first * grows ^ (level - 1))
            return {buildTime = 360, buildAmt = math.max(1, floor(hour / 10)), storage = hour * 10}
        end)
    end
    write("home/ore", ore)
    write("home/storage", levels(function(level)
        local amount = floor(20000 * 1.9 ^ (level - 1) / 1000) * 1000
        return {coin = amount, wood = amount, stone = amount, iron = floor(amount / 2), crystal = floor(amount / 4)}
    end))
    write("home/vault", levels(function(level)
        local amount = 4000 * level * level
        return {protect = 50 + 15 * level, coin = amount, wood = amount, stone = amount, iron = floor(amount / 2), crystal = floor(amount / 25)}
    end))
end

local function defence(write)
    write("home/wall", levels(function(level)
        return {buffdesc = T("守城部队伤害+" .. 2 * level .. "%", "Damage of defending teams +" .. 2 * level .. "%"),
                buff = {tmplId = 1105, level = 2 * level}, protectTime = 1800 + 600 * level}
    end))
    write("home/wallprotect", {[0] = {}, {cost = {currency(1, 30)}}, {cost = {currency(1, 60)}}, {cost = {currency(1, 120)}}})
    write("home/embassy", levels(function(level)
        return {help = level + 2, assistDefenceTimes = level + 2, assistDispatchTimes = level + 2, borrowMax = 100 + 40 * level}
    end))
end

-- Prices of additional builders or training places. The third one comes with a monthly card. All have the same price, so that players with a card
-- don't pay more for the next one.
local function places(price) return {{currency(1, price)}, {currency(1, price)}, {currency(1, price), vip = true}} end

local function queues(write)
    write("home/worker", places(300))
    write("home/trainer", places(100))
    write("home/blacksmithlevel", levels(function(level) return {exTavernDailyLimitCount = floor(level / 2)} end))
    write("home/tavernpower", levels(function(level) return {defence = level} end))
end

return function(write)
    armies(write)
    resources(write)
    defence(write)
    queues(write)
end
