-- Buildings in large cities: public ones, and private ones on fiefs.
local produced = {{2, 300}, {3, 260}, {13, 20}}  -- currency and hourly yield at level 1, by the fief's position
local levels = 10
local monuments = {{"人类丰碑", "Human Monument"}, {"亡灵丰碑", "Undead Monument"}, {"精灵丰碑", "Elf Monument"}, {"兽人丰碑", "Orc Monument"}}
local rare = 5
local silverFor = require "worksilver"

return function(land, write)
    for _, map in ipairs(land.maps) do
        for _, city in ipairs(land.citiesOf(map)) do
            if city.kind == "big" or city.kind == "capital" then
                local base, race = city.id * 100, city.id % 4 + 1
                write("war/citybuild/" .. city.id, {
                    {tmplid = base + 1, name = T("封地市集", "Fief market"), desc = T("每小时产出金币", "Yields coin every hour"), buildtype = 3, paramtype = 1, ispublic = 0},
                    {tmplid = base + 2, name = T("封地农场", "Fief farm"), desc = T("每小时产出粮食", "Yields food every hour"), buildtype = 3, paramtype = 2, ispublic = 0},
                    {tmplid = base + 3, name = T("封地银矿", "Fief silver mine"), desc = T("每小时产出银币", "Yields silver every hour"), buildtype = 3, paramtype = 3, ispublic = 0},
                    {tmplid = base + 4, name = T(unpack(monuments[race])), desc = T("提升该种族部队的实力", "Strengthens troops of its race"), buildtype = 4, paramtype = race, ispublic = 0},
                    {tmplid = base + 51, name = T("兵营", "Barracks"), desc = T("增加守城部队", "More troops defend the city"), buildtype = 1, paramtype = 1, ispublic = 1},
                    {tmplid = base + 52, name = T("城墙", "Wall"), desc = T("提高城防耐久", "A stronger wall"), buildtype = 2, paramtype = 1, ispublic = 1},
                    {tmplid = base + 53, name = T("领主府", "Lords' house"), desc = T("增加领主席位", "Places for more fiefs"), buildtype = 5, paramtype = 1, ispublic = 1},
                })
            end
        end
    end
    local function rows(kind, param, fill)
        local list = {}
        for level = 1, levels do
            list[level] = fill(level)
            list[level].exp, list[level].costVal, list[level].icon = 100 * level ^ 2, silverFor(level), "#campaign/build" .. kind .. ".png"
        end
        write("war/warbuild/" .. kind .. "_" .. param, list)
    end
    rows(1, 1, function(level) return {armyAmt = 2 * level} end)
    rows(2, 1, function(level) return {durablePercent = 5 * level} end)
    for place, yield in ipairs(produced) do rows(3, place, function(level) return {cyType = yield[1], buildAmt = yield[2] * level, buildTime = 3600} end) end
    for race in ipairs(monuments) do  -- percent of damage, health and magic; rare soldiers get half
        rows(4, race, function(level) return {show = {[race] = {level, level, level}, [rare] = {level / 2, level / 2, level / 2}}, desc = {strength = level}} end)
    end
    rows(5, 1, function(level) return {amount = 2 + level} end)
    for _, currency in ipairs {2, 3, 4, 5, 6, 13} do
        local percents = {}
        for worldLevel = 1, 80 do percents[worldLevel] = {addPercent = 5 * (worldLevel - 1)} end
        write("war/warbuildore/" .. currency, percents)
    end
end
