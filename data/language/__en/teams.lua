return {
    -- Buttons at the lower edge of the maps
    ["士兵"] = "Soldiers", ["宝物"] = "Treasures", ["背包"] = "Bag",

    ["部队"] = "Teams", ["第一队"] = "Team 1", ["第二队"] = "Team 2", ["第三队"] = "Team 3", ["第四队"] = "Team 4", ["城防"] = "Wall",
    ["需要校场{1}级才可解锁该部队"] = "This team needs a drill ground of level {1}", ["校场{1}级"] = "Drill ground {1}", ["战力 {1}{2}{3}"] = "Power {1} {2}{3}",
    ["尚未配置士兵"] = "no soldiers", ["拖动士兵来调整部队"] = "Drag soldiers to arrange the team", ["疲劳 {1}/{2}"] = "Tired {1}/{2}",
    ["免费复活"] = "Revive: free",

    -- Actions of teams
    ["切换英雄"] = "Change hero", ["添加英雄"] = "Add a hero", ["自动补兵"] = "Fill up", ["快速补兵"] = "Fill up", ["消除疲劳"] = "End tiredness",
    ["加速采集"] = "Gather faster", ["取消采集"] = "Stop gathering", ["停止防守"] = "Leave the wall",
     ["城墙{1}级：{2}"] = "Wall, level {1}: {2}",

    -- Status of teams
    ["队伍正在忙碌中"] = "The team is busy", ["行军中剩余{1}"] = "Marching, {1} left", ["国战中"] = "At war", ["部队防守中"] = "On the wall",
    ["部队驻扎中"] = "Stationed", ["{1}后复活"] = "Alive again in {1}", ["{1}小时"] = "{1} h", ["{1}分{2}秒"] = "{1} min {2} s", ["{1}分钟"] = "{1} min", ["{1}秒"] = "{1} s",
    ["是否要花费{1}{2}，立即复活部队？"] = "Revive the team now for {1} {2}?", ["使用后减少{1}点疲劳"] = "Tiredness -{1}",
    ["疲劳值已经清空"] = "They are rested already", ["{1}秒后减少1点疲劳"] = "One point less in {1} s",
    ["疲劳会降低部队在国战中的战力，随时间恢复。"] = "Tired teams are weaker in war. They recover with time.",

    -- Refusals
    ["尚未添加英雄"] = "This team has no hero yet", ["兵种数量不足"] = "Not enough soldiers",
    ["队伍中有同类型不同等级的兵"] = "First take out the team's own ones: their level differs",
    ["队伍已经满了"] = "They stand in this team already", ["您可上阵的稀有兵种种类已满，请提升校场等级"] = "No more rare soldiers: upgrade the drill ground",
    ["您可上阵的兵种种类已满，请提升校场等级"] = "No more types of soldiers: upgrade the drill ground", ["无法再带更多的这个兵种了"] = "The hero can't lead more of them",
    ["士兵已满"] = "The team is full",

    -- Choosing a hero
    ["点击空白处关闭"] = "Tap outside to close", ["请选择一名英雄来带领部队"] = "Choose a hero to lead the team", ["更换英雄"] = "Change hero", ["解散部队"] = "Disband team", ["解 散"] = "Disband",
    ["每级+{1}"] = "+{1} per level", ["英雄已经组成了队伍"] = "This hero leads a team already", ["同一个模板的英雄只能有一个队伍"] = "Only one team may have this hero",
    ["当前英雄疲劳中，暂时无法更换"] = "The team is too tired to change its hero", ["当前英雄疲劳中，暂时无法更解散"] = "The team is too tired to be disbanded", ["唯一的部队不能解散"] = "Your only team can't be disbanded",
    ["英雄带稀有兵数量减少，是否确认更换？"] = "This hero leads fewer rare types. Change anyway?", ["英雄带兵上限减少，是否确认更换？"] = "This hero leads fewer soldiers. Change anyway?",
    ["确定要删除这只队伍吗？"] = "Disband this team?",

    -- Veterans
    ["当前没有老兵"] = "No old soldiers to promote", ["一群老兵由于实力远远低于同类，闷闷不乐聚集于此"] = "Old soldiers, trained before their kind grew stronger",
    ["所在：{1}"] = "With: {1}", ["家园"] = "the reserve", ["晋升"] = "Promote",
    ["{1}个{2}成功升级到了Lv{3}(+{4})"] = "{1} × {2}: now Lv.{3}(+{4})", ["{1}个{2}成功升级到了Lv{3}"] = "{1} × {2}: now Lv.{3}",
}
