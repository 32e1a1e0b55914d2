return {
    -- The forecast for a fight
    ["轻松"] = "Easy", ["占优"] = "In your favour", ["势均力敌"] = "Even", ["艰难"] = "Hard", ["极难"] = "Very hard",
    ["敌人比你的部队强，确定要战斗吗？"] = "The enemy is stronger than your troops. Fight anyway?",
    ["敌人远比你的部队强，确定要战斗吗？"] = "The enemy is far stronger than your troops. Fight anyway?",
    -- The battle
    ["开始战斗"] = "Fight", ["播放"] = "Play", ["第{1}回合"] = "Round {1}", ["伤害提升"] = "Damage", ["战斗暂停"] = "Paused",
    ["重新开始"] = "Start again", ["继续战斗"] = "Go on", ["连击"] = "Streak", ["反击"] = "Riposte", ["未命中"] = "Missed", ["暴击"] = "Critical",
    ["玩家到8级可开启4倍加速"] = "4x speed opens at lord level 8",
    -- The result of a battle
    ["胜利"] = "Victory", ["失败"] = "Defeat", ["时间耗尽"] = "Time ran out", ["重试"] = "Try again", ["重新回放"] = "Watch again", ["毫发无损"] = "No losses",
    ["生还的士兵"] = "Soldiers who return", ["保护 {1}"] = "Protected {1}", ["经验+{1}"] = "XP +{1}", ["继续"] = "Continue", ["平"] = "=",
    -- Comparing forces
    ["战力对比"] = "Compare forces", ["兵种等级"] = "Level", ["兵种星级"] = "Stars", ["士兵数量"] = "Number", ["英雄天赋"] = "Talents",
    ["英雄属性"] = "Attributes", ["英雄技能"] = "Skills", ["封地技能"] = "Fiefs", ["鼓舞技能"] = "Inspiration", ["城市保卫"] = "City defence",
    ["我要变强"] = "Grow stronger", ["战力 {1}"] = "Power {1}", ["推荐"] = "Best",
    ["提升兵种等级"] = "Level up soldiers", ["提升兵种星级"] = "Star up soldiers", ["招募新英雄"] = "Recruit heroes",
    ["寻找技能出众的英雄"] = "Find skilled heroes", ["培养英雄"] = "Train heroes", ["打造装备"] = "Make equipment", ["训练更多士兵"] = "Train more soldiers",
    ["你离开时，{1}的部队在{2}获胜！"] = "While you were away, {1}'s troops won at {2}!", ["你离开时，{1}的部队在{2}战败"] = "While you were away, {1}'s troops were beaten at {2}",
    ["战斗失利"] = "Defeat", ["敌我实力相近，再强一点就能取胜！"] = "You are a match for them. A little stronger, and you will win!",
    ["敌人的实力远超过你，先壮大自己吧。"] = "The enemy far outmatches you. Grow stronger first.", ["查看对比"] = "Compare forces",
    -- Before a fight
    ["战斗准备"] = "Before the fight", ["我的部队"] = "My troops", ["敌人"] = "Enemy", ["没有空闲的部队"] = "No team is free", ["预测"] = "Forecast",
    ["换部队"] = "Change", ["补兵"] = "Fill up", ["出战"] = "To battle", ["选择部队"] = "Choose a team",
    ["没有选择参战的队伍！"] = "Choose a team first!", ["这里没有敌人"] = "There is no enemy here", ["该部队没有士兵，请补兵后方可战斗"] = "This team has no soldiers. Fill it up first.",
    ["该队伍正忙！"] = "This team is busy!", ["没有空闲的队伍"] = "No other team is free",
    -- Several teams
    ["多队作战"] = "Team battle", ["上阵顺序"] = "Your teams in order", ["敌方部队"] = "Enemy teams", ["战场分身"] = "Busy teams may fight too",
    ["深渊战斗"] = "Abyss battle", ["需要胜利{1}场"] = "Wins needed: {1}", ["总战力 {1}"] = "Total power {1}", ["没有士兵"] = "No soldiers", ["正忙"] = "Busy",
    ["有部队没有士兵"] = "A team has no soldiers", ["有部队正忙"] = "A team is busy", ["至少需要两支部队"] = "Two teams at least",
    ["需要{1}支部队"] = "Teams needed: {1}", ["点击选择部队"] = "Tap to choose a team", ["无守军"] = "Nobody defends",
    ["双方部队依次出战，胜者回到队尾等候下一场。\n守方部队全部战败，才算最终胜利。"] =
        "Teams fight one pair after the other; whoever wins goes to the back of his side's queue.\nThe attacker wins when no defending team is left.",
    ["多人战每支部队轮流发生一次战斗。\n攻方总胜场达到胜利条件，算作最终胜利。\n注：若守方无部队，该场不会发生战斗"] =
        "Every team fights once, one pair after the other.\nThe attacker wins with as many wins as are needed.\nWhere no team defends, no fight takes place.",
    -- Sweeps (victories over beaten monsters without a fight)
    ["扫荡"] = "Sweep", ["今日次数"] = "Left today", ["每次获得"] = "Each win brings", ["第{1}次"] = "Win {1}", ["扫荡1次"] = "Sweep once",
    ["扫荡3次"] = "Sweep 3 times", ["不用再战斗一次，消耗行动力直接获得胜利奖励。"] = "Take the rewards of a win for action points, without another fight.",
    ["战斗中"] = "Fighting", ["跳过战斗"] = "Skip the battle",
    ["{1}lv.{2}"] = "{1} Lv.{2}",
}
