-- Sources of items: the text in an item's hint, and where the hint's button leads.
-- Given: the meaning of ids below 200, and their checks. The game server has copies of these (docs/data.md).
local lands = require "worldmap.lands"
local noCountry = [[function()
    local info = AppStatic:getManager("playerdata.playerdatamgr"):GetPlayerDataOne("dsplayerinfo")
    if not info or info.countryId == 0 then return "你需要先加入一个国家" end
end]]
local closedAcademy = [[function()
    if not AppStatic:getManager("guide.guidemgr"):IsFuncOpen(7) then return "学院未开启" end
end]]
local country = {{type = 1, param = {"war.country.uicountry", 4}}}
local function explore(land) return {desc = T("探索" .. land.name[1], "Explore " .. land.name[2])} end

return function(write)
    T("你需要先加入一个国家", "Join a country first")
    T("学院未开启", "The Academy is not open yet")
    local rows = {
        {desc = T("在学院购买", "Buy it at the Academy"), ["goto"] = {{type = 1, param = {"barrack.barrackscene"}}}, check = code(closedAcademy)},
        {desc = T("在国家中兑换，或击败野外的黑暗怪物", "Buy it in the country's shop or beat dark monsters on the lands"), ["goto"] = country, check = code(noCountry)},
        {desc = T("在国家商店购买", "Buy it in the country's shop"), ["goto"] = country, check = code(noCountry)},
        {desc = T("分解橙色装备", "Melt down orange equipment")},
        {desc = T("在铁匠铺兑换", "Exchange it at the smithy")},
    }
    for land = 1, 7 do rows[10 + land] = explore(lands[land]) end
    for number, text in ipairs {
        {"遣散英雄\n限时活动", "Dismiss heroes\nLimited events"}, {"登录奖励\n怪物攻城\n活动礼包", "Daily login\nMonsters at the gates\nEvent packs"},
        {"探索世界地图\n每日充值", "Explore the world map\nDaily top-up"}, {"开疆扩土\n充值活动", "New frontiers\nTop-up events"},
        {"登录奖励\n兑换码\n充值活动", "Daily login\nGift codes\nTop-up events"}, {"在铁匠铺打造\n探索世界地图", "Forge it at the smithy\nExplore the world map"},
    } do rows[99 + number] = {desc = T(text[1], text[2])} end

    -- Sources that aren't given.
    for number, text in ipairs {
        {"在铁匠铺打造", "Forge it at the smithy"}, {"在铁匠铺铭刻", "Engraving at the smithy"}, {"在铁匠铺合成", "Combine it at the smithy"},
        {"在铁匠铺铭刻或合成", "Engrave or combine it at the smithy"}, {"在背包中分解蓝色、紫色或橙色装备", "Melt down blue, purple or orange equipment in the bag"},
        {"完成任务\n探索世界地图", "Tasks\nExplore the world map"}, {"限时活动", "Limited events"},
    } do rows[200 + number] = {desc = T(text[1], text[2])} end
    rows[208] = explore(lands[8])
    write("itemsource/source", rows)
end
