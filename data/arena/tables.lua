-- Brackets by the player's level; costs, scores and rewards of fights; the score groups with their rewards.
-- Given: everything except for the rewards of some fights, which are calculated from the first fight's.
-- The game server has copies of these (docs/data.md).
local gold, coin, wood, crystal, soldierium, honor = 1, 2, 3, 6, 10, 11
local function drop(currency, amount)
    return {type = 1, param = currency, amount = math.floor(amount), randamount = 0, const = true}
end

local brackets = {  -- {lowest player level, coin and wood for a first fight, honour for each group of ranks}; `bands` has the groups' first ranks
    {1, 8040, {40000, 25000, 10000, 2500}}, {35, 10344, {48000, 30000, 12000, 3000}},
    {45, 13752, {57600, 36000, 14400, 3600}}, {55, 16560, {69120, 43200, 17280, 4320}},
    {65, 19584, {82940, 51840, 20730, 5180}}, {75, 23952, {99520, 62200, 24870, 6215}},
    {85, 23952, {119420, 74640, 29840, 7455}}, {95, 23952, {143300, 89560, 35800, 8945}},
}
local bands = {1, 2, 4, 9}
local groups = {  -- {Chinese name, English name, lowest score, weekly reward in the first bracket: gold, crystal}
    {"青铜", "Bronze", 1000, 20, 5000}, {"白银", "Silver", 1200, 40, 5500}, {"黄金", "Gold", 1550, 70, 6000},
    {"铂金", "Platinum", 2000, 100, 7000}, {"钻石", "Diamond", 2700, 150, 8000}, {"星耀", "Starlight", 3750, 200, 10000},
    {"大师", "Master", 5000, 300, 12000}, {"王者", "King", 6700, 400, 15000}, {"无敌", "Invincible", 20000},
}
local risingCoin = {18600, 44200, 73800, 106900, 153700}  -- coin for reaching a higher group, by bracket; later brackets have no rewards for groups
local fights = {  -- {score for a victory in addition to the group's, points lost in a defeat, factor for the reward of a first fight}
    {0, 0, 1}, {0, -5, 0.1}, {5, -5, 0.2}, {10, -10, 0.3}, {20, -10, 0.4},
}
local buffs = {93101, 93102, 93103, 93104}
local restarts = {{1, 0}, {3, 5}, {5, 10}, {8, 20}, {12, 30}, {15, 50}}  -- {first attempt with this price, gold}

return function(write)
    for id, bracket in ipairs(brackets) do
        local lowest, reward, honours = unpack(bracket)
        local first = math.max(25, lowest)
        write("arena/arena/" .. id, {
            id = id, name = T(("%d-%d级"):format(first, first + 9), ("Lv.%d-%d"):format(first, first + 9)), playerLv = lowest,
            combatFieldId = 1001, combatMaxTime = 90, combatTeamAmt = id == 1 and 3 or 4})

        local scores, ranks = {}, {}
        for group in ipairs(groups) do
            for fight, row in ipairs(fights) do
                local amount = reward * (5 + group) * (row[3] * 10) / 60
                table.insert(scores, {
                    arenaId = id, grpId = group, fightCount = fight, winScore = 5 + 5 * group + row[1], loseScore = row[2],
                    winDropId = 6300001 + (id - 1) * 1000 + group * 100 + fight - 1, winDropList = {drop(coin, amount), drop(wood, amount)}})
            end
        end
        write("arena/arenafightscore/" .. id, scores)
        for band, rank in ipairs(bands) do
            ranks[band] = {arenaId = id, rank = rank, mailId = 91, dropId = 6420000 + id * 100 + band, dropList = {drop(honor, honours[band])}}
        end
        write("arena/arenarankreward/" .. id, ranks)
    end
    for id, base in ipairs(risingCoin) do
        local rows = {}
        for group, row in ipairs(groups) do
            if row[4] then
                local step = math.floor(row[5] / 200) * 10
                rows[group] = {
                    arenaId = id, grpId = group, enterMailId = 89, endMailId = 90,
                    enterDropId = 6400000 + id * 100 + group, enterDropList = {drop(coin, base * (9 + group) / 10), drop(soldierium, 10 * group)},
                    endDropId = 6410000 + id * 100 + group, endDropList = {drop(gold, row[4] * (9 + id) / 10), drop(crystal, row[5] + step * (id - 1))}}
            end
        end
        write("arena/arenascoregroupreward/" .. id, rows)
    end

    local list = {}
    for id, row in ipairs(groups) do list[id] = {id = id, name = T(row[1], row[2]), icon = row[4] and id or 0, score = row[3]} end
    write("arena/arenascoregroup", list)
    list = {}
    for id, skill in ipairs(buffs) do list[id] = {id = id, skillId = skill, skillLv = 1, costvalue = 500} end
    write("arena/arenafightbuffs", list)
    list = {}
    -- The skill that all teams have changes each week. Skills for single races, and two more, aren't used: their descriptions are too long for the
    -- label.
    for _, skill in ipairs(require "enemies".bonusSkills) do
        if (skill < 93201 or skill > 93204) and skill ~= 93104 and skill ~= 94046 then table.insert(list, {skillId = skill, skillLv = 2}) end
    end
    write("arena/arenaweekbuffs", list)
    list = {}
    for i, row in ipairs(restarts) do list[i] = {restartCount = row[1], costType = 1, costParam = gold, costValue = row[2]} end
    write("arena/arenafightrestart", list)
    write("arena/arenaconfig", {{systemshow = 1}})
end
