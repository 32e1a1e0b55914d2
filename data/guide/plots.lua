-- Stories outside the lands (landstories.lua has the others). Important words are green.
local story = require "story"
local function green(text) return "<font color='#008b00'>" .. text .. "</font>" end
local guide, lord = 312, 100

-- Deletes the temporary record of the server that started the story.
local function useUp(kind)
    return code([[function()
        local record = AppStatic:getManager("playerdata.playerdatamgr"):GetPlayerDataOne("lsTempData", {type = ]] .. kind .. [[})
        if record then AppStatic:getManager("guide.guidemgr"):UseLsTempData(record.dataId) end
    end]])
end

-- On the war map: moves to the castle of a raid's target, and shows a hand on the button in its report.
local showRaidTarget = code [[function()
    local map = AppStatic.component.viewUtil.FindSceneView("campaignmap.mapscene")
    local target = map and AppStatic:getManager("playerdata.playerdatamgr"):GetPlayerDataOne("raidtarget")
    if not target then return end
    map.mapView:MoveCameraToCity(target.targetPlayerSite, true, true, function()
        AppStatic:getManager("guide.guidemgr"):AddClientGuide({["raid.uiinvestigate"] = {at = {"attack"}, direction = "LEFT", gate = "open"}})
    end)
end]]

-- After a fight: shows a hand on the button that repeats it.
local showTryAgain = code [[function()
    AppStatic:getManager("guide.guidemgr"):AddClientGuide({["combat.combatscene"] = {at = "btnSwitch", direction = "UP", gate = "open", hideMask = true}})
end]]

local stories = {
    -- A new player's first steps
    [10001] = {
        {guide, "left", {"大人，您终于来了！" .. green("黑暗军团") .. "切断了我们与外界的联系。", "My lord, you are here at last! The " .. green("Dark Legion") .. " has cut off our city."},
            {"东边的" .. green("据点") .. "守军最少，先把它夺下来。", "Only a few guard the " .. green("outpost") .. " to the east. Let us take it first."}},
        {lord, "right", {"跟我来，出发！", "Follow me!"}},
    },
    [10002] = {
        {guide, "left", {"这座城又回到您手中了！", "The city is yours again!"}, {"先扩建" .. green("主城大厅") .. "，其他建筑才能随之升级。", "Upgrade the " .. green("Great Hall") .. " first: no other building can pass its level."}},
    },
    [10003] = {{guide, "left", {"把士兵拖到合适的位置：" .. green("弓箭手") .. "站在" .. green("步兵") .. "身后。", "Drag your soldiers to their places: " .. green("archers") .. " behind " .. green("footmen") .. "."}}},
    [10004] = {{guide, "left", {green("三个国家") .. "争夺着这片土地，而我们的王城正遭到围攻！", green("Three countries") .. " fight for this land, and our capital is under attack!"}}},
    -- After the fight for the second outpost, if its guards have attacked the archers: the player repeats the fight with another formation.
    [10005] = {{guide, "left", {"他们直扑我们的" .. green("弓箭手") .. "！", "They went straight for our " .. green("archers") .. "!"},
        {"点击" .. green("重试") .. "：这一仗不算数，我们换个阵形再打。", "Tap " .. green("Try again") .. ": this fight won't count, and we will face them in another formation."}},
        action = {showTryAgain}},
    [10007] = {{guide, "left", {"把" .. green("弓箭手") .. "拖到" .. green("步兵") .. "身上，两队就会换位，由步兵迎敌。",
        "Drag the " .. green("archers") .. " onto the " .. green("footmen") .. ". The two change places, and the footmen meet the enemy."}}},
    [10008] = {{guide, "left", {"刚才倒下了${before}人，这次只有${now}人！", "Last time we lost ${before}. This time only ${now}!"},
        {"开战前先看看敌人会从哪里来，再" .. green("摆好阵形") .. "。", "Before each fight, look where the enemy will come from, and " .. green("place your soldiers") .. " well."}}},
    [10006] = {{guide, "left",
        {"我们损失惨重！点击" .. green("重试") .. "，换个阵形，这一仗可以重新打过。", "Our losses are heavy! Tap " .. green("Try again") .. " to fight this battle anew in a better formation."}},
        action = {showTryAgain}},
    [10011] = {{guide, "left", {"城里又有了生气。请在任务中领取" .. green("章节奖励") .. "。", "The city is coming back to life. Claim the " .. green("chapter's reward") .. " in your tasks."}}},
    [10012] = {{guide, "left", {"邻近的领主都在谈论您。" .. green("章节奖励") .. "已经备好。", "All lords nearby speak of you. The " .. green("chapter's reward") .. " is ready."}}},

    -- The country war
    [40002] = {
        {guide, "left", {"每个国家都会随机得到两座" .. green("圣佑之城") .. "。", "Every country is given two " .. green("blessed cities") .. ", chosen by lot."},
            {"它们在地图上以" .. green("五角星") .. "标出。", "A " .. green("five-pointed star") .. " marks them on the map."},
            {"占领其他国家的圣佑之城，活动结束时就能得到更丰厚的奖励。", "Capture those of other countries, and your reward at the end will be greater."}},
        {lord, "right", {"明白了，我们这就去攻城！", "Understood. Let us go and take some cities!"}},
        action = {useUp(3)},
    },
    [40012] = {
        {guide, "left", {"地图上新出现的" .. green("城堡") .. "属于其他领主。", "The " .. green("castles") .. " that have appeared on the map belong to other lords."},
            {"掠夺它们，可以获得资源。", "Raid them to win resources."}},
        action = {showRaidTarget, useUp(4)},
    },
    -- The war's tutorial: the defence of the capital, the first attack, and the attack on the large city
    [8020] = {
        {guide, "left", {"大人，" .. green("黑暗军团") .. "兵临城下！守军人数太少，撑不了多久。", "My lord, the " .. green("Dark Legion") .. " stands before the walls! The guards are few and can't hold for long."},
            {"最初的几座城，" .. green("其他领主") .. "还帮不上忙。之后，全国的领主都会与您并肩作战。", green("Other lords") .. " can't help you with the first cities. After that, all lords of our country will fight at your side."}},
        {lord, "right", {"传令各部，" .. green("出兵防守") .. "！", "Call all teams: " .. green("we defend the capital") .. "!"}},
    },
    [8021] = {{guide, "left", {"我们的部队已经与敌军交锋。", "Our troops have met the enemy."},
        {"点击这座城市，进入" .. green("城战") .. "，就能看到他们的战斗。", "Tap the city in flames and enter its " .. green("battle") .. " to see them fight."}}},
    [8022] = {
        {guide, "left", {"这座" .. green("大城") .. "的守军众多，城墙坚固。", "Many troops and strong walls guard this " .. green("large city") .. "."},
            {"国王已经派出" .. green("援军") .. "，与您并肩作战！", "The king has sent " .. green("reinforcements") .. " to fight at your side!"}},
        {lord, "right", {"全军前进！", "Forward, all of you!"}},
    },
    -- Characters and places on the world map
    [8031] = {{414, "right", {"领主大人，我在这片森林里住了三十年，从没见过谁敢对抗黑暗军团。", "My lord, for thirty years I have lived in these woods, and never saw anyone stand up to the Dark Legion."},
        {"我的" .. green("弟子们") .. "愿意追随您。", "My " .. green("pupils") .. " wish to follow you."}}},
    [8032] = {{guide, "left", {"符文亮了起来，远处传来" .. green("石门") .. "移动的声音。", "The runes begin to glow. Far away a " .. green("stone gate") .. " moves."}}},

    [6036] = {{guide, "left", {"敌军的士兵已经达到" .. green("1(+2)级") .. "了。", "The enemy's soldiers have reached " .. green("level 1(+2)") .. "."},
        {"可以反复挑战的黑暗部队会留下金币和军魂。在" .. green("士兵") .. "中，用金币和粮食就能提升等级。", "Dark troops that return again and again leave coin and soldierium. In " .. green("Soldiers") .. ", coin and food raise a type's level."},
        {"至少有一种士兵达到1(+2)级后，再回来吧。", "Come back when at least one type of your soldiers is at level 1(+2)."}}},
    [1234567] = {{guide, "left", {"大人，{1}", "My lord, {1}"}}},
    [8002] = {{guide, "left", {"这是一场" .. green("三局两胜") .. "的战斗，请为每支部队安排好出战顺序。", "Whoever wins " .. green("two of three") .. " fights wins this battle. Choose well which team goes first."}}},
    [8012] = {{guide, "left", {"您的" .. green("活跃度") .. "已经很高了：活跃度越高，每天能打开的活跃宝箱就越多。", "You have been very " .. green("active") .. ". The more you do, the more chests you may open each day."}}},
    [8013] = {{guide, "left", {"这是敌国的" .. green("大城") .. "，要先攻破城防才能占领。", "This is a " .. green("large city") .. " of the enemy: its defences must fall before it can be taken."}}},
    [8014] = {{guide, "left", {"欢迎来到" .. green("竞技场") .. "！击败对手，提升排名，就能获得荣誉。", "Welcome to the " .. green("arena") .. "! Beat your rivals, rise in rank and earn honour."}}},

    -- Reasons why the player can't continue
    [7001] = {{guide, "left", {"您的部队里一个士兵也没有！请在下方" .. green("补充兵力") .. "，或者训练新兵。", "Not one soldier is left in your teams! " .. green("Fill them up") .. " or train recruits, with the buttons below."}}},
    [5025] = {{guide, "left", {"前方的敌人非常强大，请先提升部队的" .. green("战斗力") .. "。", "The enemy ahead is very strong. First raise the " .. green("power") .. " of your teams."}}},
    [6017] = {{guide, "left", {"您的士兵可以" .. green("升级") .. "了，变强之后再出发吧。", "Your soldiers can be " .. green("upgraded") .. ". Set out when they are stronger."}}},
    [6043] = {{guide, "left", {"请先完成" .. green("国王的任务") .. "，占领第一座小城。", "First fulfil the " .. green("king's task") .. ": take the first small city."}}},
    [6044] = {{guide, "left", {"请先完成" .. green("国王的任务") .. "，占领第二座小城。", "First fulfil the " .. green("king's task") .. ": take the second small city."}}},
}

return function(write)
    for id, pages in pairs(stories) do story(write, id, pages, pages.action) end
end
