return {
    -- The abyss
    ["{1}赛季开启"] = "Opens in season {1}", ["全通奖励"] = "Full clear", ["进度 {1}/{2}"] = "Layers {1}/{2}",
    ["已过赛季，奖励减半"] = "Past its season: half", ["第{1}层"] = "Layer {1}", ["已通过"] = "Cleared", ["速通"] = "Fast",
    ["在{1}赛季全通该深渊，可得100%全通奖励；超过该赛季段通关，只可获得50%全通奖励。"] =
        "Clear this abyss in a {1} season for the whole reward. Later it gives half.",
    ["在{1}赛季通关该层，才可获得速通奖励"] = "The fast reward is for those who clear this layer in a {1} season",

    -- The arena
    ["竞技场"] = "Arena", ["竞技场排行"] = "Arena ranking", ["竞技场规则"] = "Arena rules", ["排名奖励"] = "Rank rewards",
    ["段位奖励"] = "League rewards", ["结算"] = "Closes in", ["赛季结束"] = "Season's end",
    ["首次晋升"] = "For entering", ["积分 {1}"] = "Score {1}", ["积分 {1}   胜场 {2}"] = "Score {1}   Wins {2}", ["积分 {1}  胜场 {2}"] = "Score {1}  Wins {2}",
    ["胜场 {1}"] = "Wins {1}", ["积分榜前三名"] = "Top three", ["开始挑战"] = "Enter", ["开始挑战后匹配对手"] = "Enter to find a rival",
    ["本周增益"] = "This week", ["挑战增益"] = "Buff", ["点击图标，为本场挑战购买增益"] = "Tap a buff to buy it for this fight", ["水晶 {1}"] = "Crystal {1}",
    ["挑战奖励"] = "Fight rewards", ["第{1}场奖励"] = "For fight {1}", ["第{1}场"] = "Fight {1}", ["胜利积分"] = "Win", ["失败积分"] = "Loss",
    ["失败无惩罚"] = "No penalty", ["挑战"] = "Fight", ["再次挑战"] = "Fight again", ["结束挑战"] = "End the run",
    ["的镜像"] = "'s Mirror", ["羸弱的领主"] = "Feeble Lord", ["战力"] = "Power",
    ["魔晶不足，无法再战"] = "Not enough crystal to fight again", ["魔晶不足，无法战斗"] = "Not enough crystal to fight",
    ["挑战结算"] = "End of the run", ["你放弃了挑战"] = "You gave up", ["挑战失败"] = "Defeated", ["五场全胜"] = "Five out of five",
    ["本次挑战胜利{1}场"] = "Fights won: {1}", ["战斗结果"] = "Result", ["你在第{1}场战斗中失利，可以再次挑战。"] = "You lost fight {1}. You may try again.",
    ["第{1}场战斗奖励"] = "Fight {1} brought", ["返回"] = "Back", ["段位晋升"] = "Promotion", ["晋升奖励"] = "For your promotion",
    ["需玩家达到25级，完成任务【竞技争雄】后开启"] = "Opens at level 25, after the task \"Rivals\"",
    ["<font color='#f2bb4a'>挑战</font>\n每次挑战消耗1点挑战次数，最多连续进行5场战斗，对手是其他领主部队的镜像。\n战斗开始前可以用水晶购买增益，增益只在本场战斗中生效。\n\n<font color='#f2bb4a'>战斗</font>\n双方部队依次交战，每支部队只出战一次，胜场过半的一方获胜。\n所有部队都以满编兵力出战，战斗结束后不损失士兵。\n\n<font color='#f2bb4a'>失败</font>\n失利后可以再次挑战同一个对手，每天前两次免费，之后需要消耗钻石。也可以结束挑战，领取已经获得的奖励。\n\n<font color='#f2bb4a'>段位</font>\n胜利获得积分，积分决定段位。首次晋升段位时获得晋升奖励，每周一零点按段位和排名发放奖励。"] =
        "<font color='#f2bb4a'>A run</font>\nEach run costs one challenge and has up to five fights against mirrors of other lords' teams.\nBefore a fight you may buy buffs for crystal. They last for that fight.\n\n<font color='#f2bb4a'>Fights</font>\nTeams meet in order and each fights once. Whoever wins more than half of the pairs wins the fight.\nAll teams fight at full strength, and no soldiers are lost.\n\n<font color='#f2bb4a'>Defeat</font>\nYou may fight the same rival again: twice a day for free, then for diamonds. Or end the run and keep the rewards you have won.\n\n<font color='#f2bb4a'>Leagues</font>\nWins give score, and your score decides your league. Entering a league for the first time is rewarded. Leagues and ranks are paid every Monday at midnight.",

    -- Raids on other players' castles
    ["派遣部队"] = "Send teams", ["更换部队"] = "Change team", ["停止作战"] = "Take out", ["出征"] = "Set out", ["行军时间"] = "March", ["每种资源可运载"] = "Can carry per resource",
    ["运载量不足以带走全部资源"] = "Your teams can't carry everything away", ["没有选择任何队伍"] = "No team is chosen",
    ["侦查报告"] = "Spy report", ["侦查"] = "Spy", ["可再次侦查"] = "Spy again in", ["还没有这座城堡的情报"] = "Nothing is known about this castle yet",
    ["城墙 {1}级"] = "Wall Lv.{1}", ["箭塔 {1}级"] = "Turret Lv.{1}", ["可掠夺资源"] = "Loot", ["我的城堡"] = "My castle", ["没有部队防守"] = "Undefended",
    ["保护中"] = "Protected", ["未受保护"] = "Not protected", ["防守部队"] = "Defenders", ["目标正在保护期间，无法出征！"] = "This castle is protected now!",
    ["当前已开启保护，如果发动进攻将会关闭保护，确认要发动进攻吗？"] = "Your castle is protected. An attack ends the protection. Attack all the same?",
    ["设置防守部队"] = "Defenders", ["编号是部队在防线中的位置，前三个位置由箭塔守军防守"] = "The number is a team's place; the turret's guards hold the first three",
    ["城墙保护"] = "Protection", ["城堡未受保护，可能遭到掠夺"] = "The castle is open to raids", ["保护时间"] = "Lasts", ["今日剩余次数"] = "Left today",
    ["次数刷新"] = "Resets in", ["主动进攻会解除保护"] = "An attack of yours ends it", ["开启保护"] = "Protect",
    ["{1}的部队正在向你的城堡进军！"] = "{1} marches on your castle!", ["{1}攻破了你的城堡，抢走了资源"] = "{1} has broken into your castle and taken resources",
    ["你的城堡击退了{1}的进攻"] = "Your castle has beaten off {1}", ["掠夺{1}胜利，队伍满载而归"] = "Your raid on {1} has won. The teams bring loot home",
    ["掠夺{1}失败，队伍已经返回"] = "Your raid on {1} was beaten off. The teams are home", ["{1}的城堡受到保护，队伍空手而归"] = "{1}'s castle is protected. The teams are home without a fight",
    ["竞技场排名奖励"] = "Arena: your place",
    ["您本周在竞技场排在第{rank}名，这是您的奖励。"] = "You rank {rank} in the arena this week. This is your reward.",
    ["竞技场段位奖励"] = "Arena: your league",
    ["这是您本周竞技场段位的奖励。"] = "This is your reward for your arena league this week.",
    ["竞技场晋级奖励"] = "Arena: promotion",
}
