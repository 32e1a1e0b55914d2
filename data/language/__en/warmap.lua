return {
    ["{1}后怪物攻城"] = "Monsters in {1}", ["怪物攻城中"] = "Monsters attack", ["保护中：{1}"] = "Protected: {1}",
    ["占领该城后，资源将全部进入国库"] = "Take the city and all this goes to the treasury",
    ["城市交战中，无法领取"] = "The city is being fought over", ["需派遣部队到此城，才可领取"] = "Send troops to this city first",
    ["交战中无法领取宝箱"] = "No chests during a fight",
    ["请先派遣部队到此城，才可开启宝箱"] = "Send troops to this city to open the chest", ["请先占领此城，才可开启宝箱"] = "Take this city to open the chest",

    ["请先完成【国王任务】"] = "Finish the king's tasks first", ["现在可以进攻{1}"] = "You can attack {1} now", ["完成“{1}”之后，就能进攻下一座城市"] = "You can attack the next city after this task: {1}", ["请先占领1级小城"] = "Take a small city of level 1 first", ["请先占领1级大城"] = "Take a large city of level 1 first",
    ["{1}赛季  剩余{2}"] = "{1} season   {2} left", ["第{1}赛季已结束  {2}后开启新赛季"] = "Season {1} is over   the next one begins in {2}",
    ["怪物正在围攻我国城市，请速去支援！"] = "Monsters besiege our cities: help!", ["遗迹已经开启，派遣部队前往争夺！"] = "The ruins are open: send your troops!",
    ["夜间作战，部队疲劳加倍"] = "Fights at night tire troops twice as much",
    ["大本营"] = "Home base", ["城主空缺"] = "No castellan", ["{1} 夺得 {2}"] = "{1} takes {2}", ["前往 {1}"] = "To {1}",
    ["需通过【北境之地】才可开启"] = "Opens after the Northern Lands", ["休战时间：{1}"] = "Truce: {1}", ["已进入休战期，无法作战"] = "There is a truce now",
    ["现在没有可以掠夺的城堡"] = "There is no castle to raid now", ["{1}后休战"] = "Truce in {1}", ["{1}后刷新"] = "New targets in {1}", ["{1}后开战"] = "Truce ends in {1}",
    ["复活中"] = "Reviving", ["疲劳中"] = "Tired",
    ["掠夺"] = "Raid", ["我方部队"] = "Our teams", ["掠夺 {1}"] = "Raids {1}", ["胜利 {1}"] = "Won {1}", ["玩家信息"] = "Player", ["掠夺{1}次 胜{2}次"] = "Raids: {1}, won: {2}",
    ["地图"] = "Map", ["赛季"] = "Season", ["今日刺杀次数"] = "Assassinations left today",
    ["封地收益"] = "From your fiefs", ["封地建筑"] = "Fief building", ["爵位已满足下一级要求"] = "Your title allows the next level", ["爵位不足，无法继续升级"] = "Your title allows no higher level", ["已达最高等级"] = "Highest level",
    ["该城不属于我国"] = "This city isn't ours", ["成为领主后才可建造"] = "Open a fief here to build", ["升至上限"] = "Max upgrade", ["成为领主"] = "Open a fief",
    ["该设施等级已满，无法继续升级"] = "This is the highest level", ["开辟封地的条件"] = "Requirements", ["与王城连通"] = "A road from the capital",
    ["未达成"] = "Not met", ["封地每小时都有产出"] = "Fiefs pay out every hour", ["{1}后可再次开辟"] = "Again in {1}", ["封地数量已达爵位上限"] = "Your title allows no more fiefs",
    ["放弃封地"] = "Give it up", ["开辟封地"] = "Open a fief", ["可以通过国战战斗获得贡献"] = "War battles bring devotion", ["清理黑暗守军或占领城市保持连通性"] = "Clear the dark garrisons or take cities on the way",
    ["成功获得该城封地"] = "You have a fief here now", ["放弃封地后，该城的封地建筑将消失，你可获得{1}银币的补偿，是否放弃?"] = "Its buildings will be lost; you get {1} silver back. Give it up?",
    ["本城贡献 {1}"] = "Devotion here {1}", ["下一级"] = "Next level", ["冷却中 {1}"] = "Cooldown {1}", ["清除"] = "End now", ["捐献"] = "Donate", ["建造冷却中"] = "The cooldown isn't over yet",
    ["建设度+{1}"] = "Construction +{1}", ["本城贡献+{1}"] = "City devotion +{1}", ["国家贡献+{1}"] = "Country devotion +{1}", ["您确定要花费{1}{2}来清除冷却吗？"] = "End the cooldown now for {1} {2}?",
    warbuildingInfo = [[function(row, line)
        if line > 1 then return end
        local texts = {
            "Defenders +{amt}<font color='#23EC39'> (then +{nextamt})</font>", "City wall +{durablePercent}%<font color='#23EC39'> (then +{nextdurablePercent}%)</font>",
            "{yield} {cyName} per hour<font color='#23EC39'> (then {nextyield})</font>", "Troops of its race +{strength}%<font color='#23EC39'> (then +{nextstrength}%)</font>", "Places for fiefs {amt}<font color='#23EC39'> (then {nextamt})</font>"}
        return texts[row.buildtype]
    end]],
    warbuildingMaxInfo = [[function(row, line)
        if line > 1 then return end
        return ({"Defenders +{amt}", "City wall +{durablePercent}%", "{yield} {cyName} per hour", "Troops of its race +{strength}%", "Places for fiefs {amt}"})[row.buildtype]
    end]],
}
