return {
    ["还没有居民"] = "Nobody resides here yet",
    -- Reasons why a team can't go to a city, and warnings before it is sent
    ["休赛期"] = "Between seasons", ["队伍忙碌中"] = "Busy", ["城堡驻防中"] = "Guards the castle", ["掠夺其他玩家中"] = "Raiding", ["队伍复活中"] = "Reviving",
    ["队伍没有士兵"] = "No soldiers", ["队伍战斗中"] = "Fighting here", ["队伍城市战斗中"] = "Fighting elsewhere", ["队伍已在本城"] = "Already here",
    ["所在城市交战中"] = "Its city is under attack", ["部队正在赶往本城"] = "On its way here", ["无法抵达该城"] = "No way there",
    ["派遣1"] = "The fight has moved inside this city, and its guards are of a far higher level than you. Send your teams?",
    ["派遣2"] = "This city has a wall: attacking it costs many soldiers. Send your teams?",
    ["派遣3"] = "A fierce battle is raging in this city. You may lose all your troops. Send your teams?",
    ["派遣4"] = "This city has a strong wall. Attacking it may cost you dearly. Send your teams?",

    -- Sending teams
    ["一键补兵"] = "Fill all", ["瞬移"] = "Teleport", ["瞬 移"] = "Teleport", ["(拥有{1})"] = "(of {1})",
    ["休战期禁止出征"] = "Large cities have a truce at night", ["请顺序占领引导城"] = "Take the cities one after the other", ["疲劳 {1}"] = "Tired {1}", ["疲劳过度"] = "Exhausted",
    ["确认花费{1}钻石传送到这个据点吗"] = "Teleport there for {1} diamonds?", ["部分部队正在城战中，无法补兵"] = "Some teams are fighting and can't be filled up",
    ["驻扎于{1}"] = "In {1}", ["所选部队疲劳度超上限，不能行动"] = "This team is too tired", ["已不在城门战，不能进行刺杀"] = "The battle at the gate is over",
    ["守军等级 {1}"] = "Guards level {1}", ["打通道路可获得"] = "For opening the road",
    ["需要有部队在相邻城市才能发起攻击"] = "A team must stand in one of the cities beside it", ["{1}正在被其他部队进攻，无法再派出部队"] = "Another team attacks {1} already",

    -- A city
    ["城市详情"] = "City", ["城战"] = "Battle", ["调兵"] = "Send", ["集结"] = "Assemble", ["号令"] = "Order", ["危险"] = "Danger", ["注意"] = "Beware", ["围攻"] = "Siege",
    ["{1}后完全恢复"] = "Restored in {1}", ["守军 {1}"] = "Guards {1}", ["玩家部队 {1}"] = "Players' teams {1}",
    ["城市正被围攻，尽快派部队支援"] = "The city is under siege: send help", ["需要是国家官员才可使用此功能"] = "Only officials can do this",
    ["封地"] = "Fiefs", ["封地数量不限"] = "Any number of fiefs", ["所属国家"] = "Country", ["圣佑之城奖励"] = "Blessed reward", ["{1} 战力{2}"] = "{1}, power {2}",

    -- The castellan's seat
    ["城主"] = "Castellan", ["城主争夺"] = "Castellan's seat", ["争夺"] = "Fight", ["争夺城主"] = "Challenge", ["任期"] = "Term", ["任期 {1}"] = "Term {1}", ["收益"] = "Income",
    ["虚位以待"] = "Vacant", ["守城将领"] = "No castellan yet", ["争夺成功后将成为该城城主，任期内获得收益"] = "Win, and the city's income is yours for the term",
    ["双方激战中，请等待战斗结果"] = "They are fighting. Please wait for the result", ["战斗已经结束，是否观看战斗？"] = "The battle is over. Watch it?",
    ["您已成功获得城主"] = "You are castellan now", ["跳过"] = "Skip", ["观看"] = "Watch", ["知道了"] = "Got it", ["确 定"] = "OK",
    ["不能挑战自己"] = "The seat is yours", ["城市正在交战"] = "There is fighting in the city", ["有人正在争夺中"] = "Somebody is fighting for it right now", ["保护期内无法争夺"] = "The seat is still protected",
    ["领主才能争夺城主"] = "You need a fief in this city first", ["在该城开辟封地后才能争夺城主"] = "You need a fief in this city first",
    ["确定放弃先前占领的{1}城的城主吗"] = "If you win here, you lose your seat in {1}. Give it up?", ["确定放弃"] = "Give up", ["再想想"] = "Not yet",

    ["拖动部队调整出战顺序"] = "Drag teams to change their order",

    -- Shadows
    ["城池幻影"] = "Shadows", ["我的幻影 {1}/{2}"] = "My shadows {1}/{2}", ["幻影 {1}/{2}"] = "Shadows {1}/{2}", ["点击幻影可以删除"] = "Tap a shadow to delete it", ["施放幻影"] = "Cast",
    ["你还没有幻影，把部队驻扎在本城就可以施放"] = "No shadows yet. Teams in this city can leave one", ["部队不在本城"] = "Not in this city", ["删除成功"] = "Deleted",
    ["灭国阶段无法施放幻影"] = "Shadows can't be cast at this stage", ["部队需在本城才可施放幻影"] = "The team must be in this city", ["该城不属于你的国家"] = "The city isn't your country's",
    ["你可以施放的幻影数量已满"] = "You have as many shadows as you can", ["1支部队在最多释放{1}个幻影！"] = "Shadows of one team, at most: {1}", ["1支部队在1个封地只能释放1个幻影"] = "One shadow of a team for each city",
    ["你在该城无法再施放更多幻影了"] = "No more shadows in this city", ["本城正在战斗中，无法施放幻影"] = "There is war in this city", ["获得{1}国家贡献"] = "Devotion +{1}",

    -- Moving to a city, and the small map
    ["转移"] = "Move", ["转移到此"] = "Move here", ["当前居住"] = "You live here", ["目标城市"] = "You move here", ["冷却 {1}"] = "Wait {1}", ["把居住地转移到目标城市"] = "Move your residence there", ["转移冷却中"] = "You have only just moved",
    ["国战地图"] = "War map", ["怪物攻城"] = "Monsters", ["怪物首领"] = "Their leader",

    -- Cities that alliances fight for
    ["宣战"] = "Declare war", ["宣战成功"] = "War is declared", ["进入城市"] = "Enter", ["进入战场"] = "To battle", ["每小时产出"] = "Each hour", ["居民 {1}"] = "Residents {1}", ["黑"] = "Dark",
    ["占领{1}座{2}级以上城市"] = "Cities to hold, level {2} or more: {1}", ["今日剩余宣战次数 {1}"] = "Declarations left today: {1}", ["空闲国力 {1}+{2}，需要 {3}"] = "Free force {1}+{2}, needed {3}",
    ["国力不足，需要放弃一些城市"] = "Not enough force: give up some cities", ["放弃城市：{1}"] = "Given up: {1}", ["{1},{2}等"] = "{1}, {2} and more", ["放弃城市"] = "Give up cities", ["确认放弃"] = "Give up",
    ["已选国力 {1}，需要 {2}"] = "Force chosen {1}, needed {2}", ["已放弃{1}"] = "{1} is given up", ["联盟城市"] = "Alliance city", ["迁移"] = "Move in", ["迁移成功"] = "You live here now", ["放弃成功"] = "You have moved out",
    ["收益 {1}"] = "Income {1}", ["我的收益 {1}"] = "My income {1}", CityWorkHint = "What the city's posts earn each day:", CityWork = "\n{1}: {2}",
    ["封地数量已满"] = "You have as many fiefs as you can", ["该城封地已满"] = "This city has no room for another fief",
    ["有部队正在刺杀"] = "Another team is assassinating now", ["今日刺杀次数已用完"] = "No assassinations left today", ["当前没有战斗"] = "There is no battle now",
    ["您没有夺得城主之位"] = "You have not won the seat",
    ["我国正在围攻此城，派更多部队助攻"] = "Your country besieges this city: send more troops",
    ["城市正被其他势力围攻"] = "Others besiege this city",
}
