-- The war's events: dates and rewards.
local holy, lostCity, fight, jewel = 1, 4, 8, 16  -- bits of `waractivity.activityType`
local evening, warLevels = 20 * 3600, 13

return function(land, write)
    for campaign = 1, warLevels do
        local rows = {}
        local days = campaign == 1 and {{holy, 1, 4, 6}, {jewel, 0, 2, 3, 5}} or {{holy, 1, 4, 6}, {fight, 2, 5}, {jewel, 0, 3}}
        if campaign >= 3 then table.insert(days, {lostCity, 3}) end
        for _, event in ipairs(days) do  -- starting with Sunday (0)
            for i = 2, #event do rows[#rows + 1] = {type = event[1], weekStartTime = event[i] * 86400 + evening} end
        end
        write("war/warcampaignactivitytime/" .. campaign, rows)
    end

    local lost, fights = {}, {}
    local names = {[1] = {"第1名", "1st"}, [2] = {"第2至5名", "2nd to 5th"}, [6] = {"第6至20名", "6th to 20th"}, [0] = {"其他参与者", "Everyone else"}}
    local lastOf = {[1] = 1, [2] = 5, [6] = 20, [0] = 1000}
    for level = 1, 80 do
        for i, rank in ipairs {1, 2, 6, 0} do
            for isWin = 0, 1 do
                lost[#lost + 1] = {oreLevel = level, rank = rank, toRank = lastOf[rank], isWin = isWin, desc = T(names[rank][1], names[rank][2]),
                    dropList = {{type = 1, param = 13, amount = (100 + 10 * level) * (5 - i) * (1 + isWin)}, {type = 1, param = 5, amount = 500 * (5 - i)}}}
            end
        end
    end
    write("war/warlostcityreward", lost)
    for _, map in ipairs(land.maps) do
        local byLevel = {}
        for level = 1, warLevels do
            byLevel[level] = {}
            for i, last in ipairs {1, 5, 20, 1001} do byLevel[level][i] = {toRank = last, dropList = {{type = 1, param = 5, amount = 3000 * (5 - i) * level}, {type = 4, param = 1001, amount = 5 - i}}} end
        end
        fights[map.id] = {succDrop = byLevel}
    end
    write("war/warcountryfight", fights)

    write("war/warcityjewelitem/1", {isbox = 1, takeLimit = 10, icon = "coinbox", name = T("福袋", "Lucky Bag"), 
        dropList = {{type = 1, param = 2, amount = 5000}, {type = 1, param = 3, amount = 5000}, {type = 1004, param = 0, amount = 1}, {type = 1, param = 1, amount = 20}}})
    write("war/warcityjewelitem/2", {isbox = 0, takeLimit = -1, icon = "crystalbox", name = T("国家宝石", "Country jewel"), dropList = {{type = 1, param = 1, amount = 20}}})

    local config = {}
    for _, map in ipairs(land.maps) do
        config[map.id] = {}
        for level = 1, warLevels do config[map.id][level] = {[T("胜利方", "Winners")] = level * 10 + 1, [T("失败方", "Losers")] = level * 10 + 2} end
    end
    write("war/warholyconfig", config)
    for level = 1, warLevels do
        for side = 1, 2 do
            local rows, from = {}, 1
            for i, last in ipairs {1, 3, 10, 50} do
                rows[i] = {fromrank = from, torank = last, dropList = {{type = 1, param = 11, amount = 200 * level * (5 - i) * (3 - side)}, {type = 1, param = 13, amount = 300 * level * (5 - i)}}}
                from = last + 1
            end
            write("war/warholyrank/" .. level * 10 + side, rows)
        end
    end
end
