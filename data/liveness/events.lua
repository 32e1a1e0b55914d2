-- The events of a war season, in the order in which their cards are shown. `acInfo` is a text or the popup with more information. With `ask`, the
-- client first requests the data from the server.
-- Given: everything. The game server has a copy (docs/data.md).
local function levels(first)
    local list = {}
    for level = first, 20 do table.insert(list, level) end
    return list
end
local function drop(type, param, amount) return {type = type, param = param, amount = amount or 0, const = true} end
local function every(first, text, english) return {{warlevel = levels(first), desc = T(text, english)}} end

return function(write)
    write("liveness/liveactivity", {
        {acType = 1, acName = T("怪物攻城", "Monsters"), acTime = every(1, "9:00到24:00的每个半点", "At half past every hour, 9:00 to 24:00"),
            warlevel = levels(1), dropList = {drop(1, 13), drop(4, 174, 1)},
            acInfo = T("每日非休战期的每个半点会出现怪物攻城，击败攻城怪物可以获得大量银币；\n偶尔会出现<font color='#008b00'>【精英攻城】</font>，击败精英攻城中的<font color='#008b00'>【黑暗王者】</font>，可以获得<font color='#008b00'>【高级召唤券】</font>",
                "Outside of truces monsters besiege cities at half past every hour; beating them brings much silver.\nNow and then comes an <font color='#008b00'>elite siege</font>: beat its <font color='#008b00'>Dark King</font> for a <font color='#008b00'>Summoning Ticket</font>.")},
        {acType = 2, acName = T("圣佑之城", "The blessed city"), acTime = every(1, "每周一、四、六的20:00-21:00", "Mondays, Thursdays, Saturdays 20:00-21:00"),
            warlevel = levels(1), acInfo = {view = "war.warholyactivity.uiwarholyactivity"}, dropList = {drop(1, 11), drop(1, 13)}},
        {acType = 4, acName = T("开疆扩土", "New frontiers"), acTime = every(2, "每周二、五的20:00-21:00", "Tuesdays and Fridays 20:00-21:00"),
            warlevel = levels(2), acInfo = {view = "war.warcampainfight.uiwarcampaignfight", ask = true}, dropList = {drop(1, 5), drop(4, 1001)}},
        {acType = 5, acName = T("天降福袋", "Lucky bags"), acTime = {
                {warlevel = {1}, desc = T("每周二、三、五、日的20:00-21:00", "Tuesdays, Wednesdays, Fridays, Sundays 20:00-21:00")},
                {warlevel = levels(2), desc = T("每周三、日的20:00-21:00", "Wednesdays and Sundays 20:00-21:00")},
            }, warlevel = levels(1), acInfo = {view = "war.warluckybag.uiwarluckybag"}, dropList = {drop(1, 2), drop(1, 3), drop(1004, 0), drop(1, 1)}},
        {acType = 3, acName = T("例行巡逻", "Patrols"), acTime = every(1, "每个整点和半点", "Every hour and half hour"), warlevel = levels(1), dropList = {drop(20, 0)},
            acInfo = T("每个整点和半点，各国大城会向周围相距1到2距离的非己方村庄派出巡逻部队，收复失地！",
                "Every half hour the countries' large cities send patrols to win back villages one or two steps away.")},
    })
end
