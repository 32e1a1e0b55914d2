return {
    ["赛季目标"] = "Target", ["赛季结算"] = "Results", ["赛季任务"] = "Tasks", ["限时英雄"] = "Heroes", ["每日贡献"] = "Devotion", ["国战宝藏"] = "Treasure",

    ["赛季积分"] = "Season points", ["还需 {1} 名玩家晋级，下一级赛季才会开启"] = "Promotions until the next war level opens: {1}", ["赛季剩余时间"] = "The season ends in", ["国家排名"] = "Country rank", ["个人贡献排名"] = "My devotion rank",
    ["占领并守住目标城池，击败其他国家"] = "Take the target city and hold it against the others", ["占领并守住目标城池，为国家赢得荣耀"] = "Take the target city and hold it for your country's glory", ["占领国家"] = "Held by", ["占领中"] = "Held for", ["免战中"] = "Protected",
    ["目标奖励"] = "Reward", ["灭国阶段：可以进攻其他国家的王城"] = "Countries fall: their capitals may be attacked", ["赛季结束时，按照贡献排名发放奖励，前 {1} 名都有奖励。"] = "At the season's end devotion is rewarded, down to place {1}.",
    ["第一名奖励"] = "For the first place", ["贡献奖励"] = "Rewards", ["赛季奖励 +{1}%"] = "Rewards +{1}%",
    ["赛季功能"] = "War levels", ["新增功能"] = "New", ["敬请期待"] = "Coming soon", ["已开放"] = "Open",

    ["每日22:00结算，剩余"] = "Closes at 22:00, in", ["今日贡献 {1}"] = "Today {1}", ["今日贡献"] = "Today", ["我的排名"] = "My place", ["未上榜"] = "Not listed", ["完整排名"] = "All places", ["贡献排名"] = "Devotion", ["本赛季的全部贡献"] = "Of the whole season",
    ["今天的贡献和奖励"] = "Of today, with rewards",

    ["本赛季还没有任务"] = "This season has no tasks yet", ["需要{1}爵位"] = "Needs the title {1}", ["首次"] = "First", ["任务奖励"] = "Task reward",

    ["派部队占领宝箱所在的城池，即可打开小宝箱"] = "Station a team in the city where the chest lies to open it", ["大宝箱"] = "The large chest", ["打开全部小宝箱后可以领取，之后每天可以许愿一次。"] = "Yours after all small chests. From then on you may make a wish every day.",
    ["每日许愿"] = "The daily wish", ["从许愿屋中挑选4个奖励，愿望即刻实现。"] = "Pick 4 rewards in the wish house: they come true at once.", ["许 愿"] = "Make a wish", ["下次许愿"] = "Next wish in", ["许愿屋"] = "The wish house", ["许愿"] = "Wish",
    ["已选择 {1}/{2}"] = "Chosen {1}/{2}", ["必须有部队占领在此城市"] = "One of your teams must stand in this city",
    ["已经领取过大宝箱奖励"] = "You have claimed the large chest already", ["必须完成所有小宝箱奖励条件"] = "Open all small chests first", ["您只能选择4个奖励"] = "You can choose only 4 rewards", ["您需要选择4个奖励"] = "Choose 4 rewards",

    ["剩余时间"] = "Ends in", ["国家贡献 {1}"] = "Devotion {1}", ["赛季积分 +{1}"] = "Season points +{1}", ["下一档需要贡献"] = "Next reward from", ["积分倍率 x{1}"] = "Points x{1}", ["奖励倍率 x{1}"] = "Rewards x{1}", ["下一档需要国力"] = "Next factor from",
    ["晋级"] = "Promotion", ["下一个晋级奖励需要 {1} 赛季积分"] = "The next promotion reward needs {1} season points", ["赛季结束后,晋级人数达到{1}人后,会自动晋级"] = "Once {1} players are promoted after the season, you move up automatically",
    ["你已选择了晋级，下赛季开始时会加入高等级赛季"] = "You are promoted and join the higher war level next season", ["您已晋级,请等待下个赛季开始"] = "You are promoted. Wait for the next season", ["需领主{1}级才可晋级"] = "Your lord must be of level {1}", ["晋级成功"] = "Promoted",
    ["                            是否确认晋级？\n晋级后可获得晋级奖励,且提升建筑及领主等级上限，面临更强大的对手"] = "Take the promotion?\nYou receive its reward and your buildings and lord may rise further, against stronger opponents",
    ["下一赛季段人数不足{1}人,暂时无法开启.晋级后，可获得当前晋级奖励，但会继续停留在本赛季知道晋级人数达到{2}人"] = "The next war level has fewer than {1} players and can't open yet. You would receive the reward and stay here until {2} players are promoted",
    ["下一赛季段人数不足{1}人,暂时无法开启.晋级后，可获得当前晋级奖励，但会继续停留在本赛季直到晋级人数达到{2}人"] = "The next war level has fewer than {1} players and can't open yet. You would receive the reward and stay here until {2} players are promoted",
    ["贡献结算"] = "By devotion", ["国力结算"] = "By force", ["以上"] = " and above", ["大城势力值:"] = "Force of large cities:", ["王城"] = "Capital", ["一级大城"] = "Level 1", ["二级大城"] = "Level 2", ["三级大城"] = "Level 3", ["四级大城"] = "Level 4",
    ["五级大城"] = "Level 5", ["六级大城"] = "Level 6", ["七级大城"] = "Level 7",
    ["黑暗王者"] = "The Dark King",
    ["您的战队队友击败了黑暗王者，这是您的奖励。"] = "A comrade of your war team has beaten the Dark King. This is your share.",
    ["还没有人获得积分"] = "Nobody has scored yet",
    ["巡逻队"] = "Patrol",
    ["攻城怪物"] = "Monster horde",
    ["下一个宝箱将在{1}后出现"] = "The next chest comes in {1}",
    ["下一个宝箱还没有出现"] = "The next chest hasn't come yet",
    ["明天"] = "Tomorrow",
}
