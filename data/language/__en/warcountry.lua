return {
    countryresource_award_desc = "The country that holds a resource city collects its yield into the treasury, from which the king rewards members.",

    -- the panel and the player's country
    ["我的国家"] = "My country", ["国家交流"] = "Council", ["国库"] = "Treasury", ["国战商店"] = "Exchange", ["国家商店"] = "Shop", ["官职"] = "Offices", ["战队"] = "War team",
    ["爵位"] = "Titles", ["战车"] = "Chariots", ["国家排行"] = "Ranking",
    ["需要1级大使馆"] = "An embassy of level 1 is needed", ["需要爵位{1}开启"] = "Opens with the title {1}", ["需要任务开启"] = "Opens with a task",
    ["请先完成【国王的任务】，才可开启官职系统"] = "Finish the king's tasks first to open the offices",
    ["国家每占领一座城市，\n可以增加对应的势力值"] = "Each city that your country holds\nadds to its force",
    ["下一等级的条件"] = "For the next level", ["国力达到 {1}"] = "Force of {1}", ["占领一座 {1} 级大城"] = "A large city of level {1}",
    ["国家公告"] = "Announcement", ["请输入国家公告"] = "Write to your country", ["最多48个汉字"] = "At most 96 letters", ["只有国王和首相才可编辑国家公告"] = "Only the king and the prime minister may write it",
    ["退出赛季"] = "Leave season", ["{1} 后可退出"] = "Possible in {1}", ["封地每小时产量"] = "Hourly yield of your fiefs", ["还没有封地建筑产出资源"] = "No building of your fiefs yields anything yet",
    ["士兵加成"] = "Soldiers' bonus", ["封地士兵加成"] = "Your fiefs strengthen soldiers", ["确定退出"] = "Leave",
    ["退出后，你将离开本赛季的国家战争。部队会返回，封地、爵位和官职不再保留。"] = "You leave this season's war. Your teams come home; your fiefs, title and office are lost.",
    ["本赛季到{1}才结束，在那之前你无法再次进入国战。"] = "This season ends on {1}. You can't return before then.", ["现在退出仅能获得 {1} 点赛季积分。"] = "You would only receive {1} season points.", ["你已退出该赛季"] = "You have left this season",

    -- titles and chariots
    ["当前爵位"] = "Your title", ["下一爵位"] = "Next title", ["封地数量"] = "Fiefs", ["封地建筑等级上限"] = "Level of fief buildings", ["战车等级上限"] = "Level of chariots", ["城池分身数量"] = "City shadows",
    ["国库封赏次数"] = "Treasury awards", ["每日奖励"] = "Daily reward", ["提升爵位"] = "Raise title", ["国家等级 {1}"] = "Country level {1}", ["国家等级达到 {1}"] = "Country level {1}",
    ["国家贡献达到 {1}"] = "Devotion of {1}", ["提升成功"] = "You hold a new title", ["弩车"] = "Crossbow chariot", ["攻城车"] = "Siege chariot",
    ["战车等级受爵位限制"] = "Your title limits the level of chariots", ["等级 {1}/{2}"] = "Level {1}/{2}", ["已达到爵位的等级上限"] = "The highest level of your title",

    -- ranking and information
    ["我的国家贡献"] = "My devotion", ["国力"] = "Force", ["国家贡献可以通过参与国战攻城、国家互动及活跃度宝箱获得"] = "Earn devotion in sieges, by helping your country, and from activity chests",
    ["国家信息"] = "Country", ["国家排名 {1}"] = "Rank {1}", ["城池 {1}"] = "Cities {1}", ["国家等级越高，开放的爵位越多"] = "Higher country levels open more titles",
    ["爵位奖励"] = "Title rewards", ["赛季奖励"] = "Season rewards", ["爵位名额"] = "Titles available", ["国家等级"] = "Country level", ["国力构成"] = "Sources of force", ["{1} 级城池"] = "Cities of level {1}", ["占领 {1}"] = "Held {1}",
    ["第{1}赛季"] = "Season {1}", ["赛季结束时间"] = "The season ends", ["赛季奖励将在赛季结束后通过邮件发放"] = "Rewards come by mail after the season",
    ["国家等级下降"] = "Country level down", ["国家等级提升"] = "Country level up", ["国家等级降低到 {1} 级"] = "It is now level {1}", ["国家等级提升到 {1} 级"] = "It is now level {1}",
    ["新开放的爵位：{1}"] = "New titles: {1}", ["夺回城池，重振国威！"] = "Win back your cities!", ["贡献越多，爵位越高！"] = "Devotion raises your title!",

    -- offices
    ["国王"] = "King", ["剩余任期"] = "Term ends in", ["竞选国王"] = "Challenge", ["需要至少2支部队才可竞选"] = "You need at least 2 teams", ["国家官员"] = "Officials", ["申请官职"] = "Apply", ["已申请"] = "Applied", ["空缺"] = "Vacant",
    ["任命官职"] = "Appoint officials", ["任命"] = "Appoint", ["罢免"] = "Dismiss", ["玩家"] = "Player", ["还没有人申请官职"] = "Nobody has applied yet",
    ["国王权限："] = "The king may:", ["首相权限："] = "The prime minister may:", ["议员权限："] = "Councillors may:", ["修改国家公告"] = "Write the announcement", ["使用国战号令功能"] = "Give war orders", ["分配国库资源"] = "Distribute the treasury",
    ["恭喜你成为国王"] = "You are now king!", ["您已经是国王了"] = "You are the king already", ["您已经是{1}了"] = "You are {1} already", ["需要拥有国王才可申请官职"] = "Your country needs a king first",
    ["您已经申请官职成功，请等待国王任命"] = "You have applied. The king decides", ["您已经申请官职成功"] = "You have applied", ["任命成功！"] = "Appointed!", ["已成功取消任命！"] = "Dismissed!",
    ["国战号令"] = "War orders", ["标记城池"] = "Mark", ["标记该城"] = "Mark city", ["取消标记"] = "Remove mark", ["全国玩家都能看到被标记的城池，标记持续10分钟。"] = "The whole country sees the marked city for 10 minutes.",
    ["标记该城会取消其他城市的标记，是否确认？"] = "This removes the other city's mark. Go on?", ["已经取消标记"] = "The mark is removed", ["已标记该城！"] = "The city is marked!",
    ["快速集结"] = "Assembly", ["集结期间，本国部队可以瞬间到达该城。"] = "Your country's teams reach this city at once while it lasts.", ["只能集结本国城池"] = "Only for your country's cities", ["集结中 {1}"] = "Running {1}", ["成功开启快速集结！"] = "The assembly has begun!",
    ["全国鼓舞"] = "Inspiration", ["开启鼓舞"] = "Inspire", ["剩余 {1} 次"] = "{1} left", ["当前没有鼓舞"] = "None at the moment", ["全国鼓舞开启"] = "Your whole country is inspired",
    ["1. 国家官员可以开启全国鼓舞，所有本国部队在国战中获得加成。"] = "1. Officials inspire the country: all its teams fight better in the war.", ["2. 多次鼓舞的效果可以叠加，每次鼓舞独立计时。"] = "2. Several inspirations add up; each has its own time.",
    ["3. 鼓舞次数由全国共享，用完后需要等待恢复。"] = "3. The country shares their number, which recovers with time.", ["4. 鼓舞只在国战的城战中生效。"] = "4. They count in battles for cities only.",

    -- the treasury
    ["国库记录"] = "Log", ["还没有记录"] = "Nothing yet", ["资源城池"] = "Resource cities", ["现在没有属于本国的资源城池"] = "Your country holds none now", ["库存"] = "Stock", ["今日收入"] = "Today", ["每次封赏"] = "Per award", ["封赏"] = "Award",
    ["生产期"] = "Production", ["征收期"] = "Collection", ["距离{1}还有 {2}"] = "{1} in {2}", ["国库封赏"] = "Awards", ["库存 {1}"] = "Stock {1}", ["每次封赏 {1}"] = "Per award: {1}", ["没有可以封赏的成员"] = "Nobody can receive an award",
    ["次数已满"] = "No awards left", ["已封赏 {1}/{2}"] = "Awards {1}/{2}", ["只有国王才可进行封赏"] = "Only the king gives awards", ["库存不足，无法封赏"] = "The stock is too small", ["封赏成功"] = "Awarded",
    ["国库说明"] = "The treasury", ["1. 占领带有资源的城池后，城池先进入生产期，再进入征收期。"] = "1. A resource city first produces, then its yield is collected.", ["2. 征收期内，产出的资源进入占领国的国库。"] = "2. While it is collected, the yield goes to the country that holds the city.",
    ["3. 国王可以把国库中的资源封赏给本国成员。"] = "3. The king rewards members out of the treasury.", ["4. 每位成员每天可以获得的封赏次数由爵位和官职决定。"] = "4. Titles and offices decide how many awards a member may get each day.",

    -- the council and the shops
    ["国家红包"] = "Red packets", ["借贷"] = "Loans", ["一键协助"] = "Help all", ["对全国玩家说点什么"] = "Speak to your country", ["号令全国进攻 {1}"] = "calls the country to take {1}", ["号令全国守卫 {1}"] = "calls the country to defend {1}",

    ["暴击进度 {1}%"] = "Luck {1}%", ["暴击进度 +{1}%"] = "Luck +{1}%", ["价格 +{1}%"] = "Prices +{1}%", ["{1} 后恢复原价"] = "Normal prices in {1}", ["特产"] = "Special",
    ["冷却时间"] = "Cooldown", ["清除冷却"] = "End now", ["冷却中"] = "Wait", ["加速冷却成功"] = "The shop is ready again", ["库存充盈"] = "Plenty", ["出售过半"] = "Half sold", ["略显吃紧"] = "Running short", ["极其紧张"] = "Very short", ["弹尽粮绝"] = "Sold out",
    ["价格说明"] = "Prices", ["今日已购买 {1} 次"] = "Bought today: {1}", ["购买次数越多，商品价格越高。每天零点恢复原价。"] = "The more you buy, the dearer all goods become. At midnight prices fall back.", ["购买 {1} 次后"] = "After purchase {1}",
    ["所有领主都能购买"] = "For every lord", ["拥有足够封地后可以购买"] = "For lords of enough fiefs", ["可以购买"] = "On sale for you", ["封地不足"] = "Not enough fiefs", ["{2} 座 {1} 级以上封地"] = "Fiefs of level {1} or more: {2}",

    -- war teams
    ["您尚未加入战队，请选择一个战队<font color='#00ff00'>加入</font>，或自己<font color='#00ff00'>创建</font>战队！ "] = "You have no war team yet: <font color='#00ff00'>join</font> one, or <font color='#00ff00'>create</font> your own!",
    ["加入战队后，与<font color='#00ff00'>同战队</font>玩家加入同一赛季时，<font color='#00ff00'>必定进入</font>同一国家"] = "Members of <font color='#00ff00'>one team</font> who enter the same season <font color='#00ff00'>always</font> fight for the same country",
    ["1，加入战队后，与同战队玩家加入同一赛季时，必定加入同一国家"] = "1. Whoever enters a season with comrades of his war team joins their country.",
    ["2，战队玩家击杀黑暗君王时，同赛季其他队友可以通过邮件也获得高级召唤券*1"] = "2. When one of the team slays the Dark King, his comrades in the season get a Summoning Ticket by mail, too.",
    ["1，只有当战队成员加入相同赛季时，战队关系才会生效，让同战队玩家加入同一国家；除此之外，战队不会影响玩家的国家分配。"] = "1. A team counts when its members enter the same season: they join one country. It changes nothing else.",
    ["2，玩家超过3天未上线时，会自动退出战队。"] = "2. Whoever stays away for 3 days leaves the team.",
    ["创建战队"] = "Create a team", ["寻找战队"] = "Find a team", ["申请"] = "Apply", ["申请列表"] = "Applications", ["退出战队"] = "Leave team", ["开除"] = "Expel", ["战斗力 {1}"] = "Power {1}",
    ["队长 {1} {2}级"] = "Leader {1}, Lv.{2}", ["{1} {2}级"] = "{1} Lv.{2}", ["最多不超过8个汉字"] = "At most 16 letters", ["名称为空，请重新起名"] = "Give your team a name", ["名称过长，请重新起名"] = "This name is too long",
    ["确定退出该战队吗？"] = "Leave this war team?", ["退出战队成功"] = "You have left the team", ["确认把该队员开除出战队吗？"] = "Expel this member?", ["开除成功"] = "Expelled",
    ["只有队长才可进行此操作"] = "Only the leader may do this", ["暂无玩家申请"] = "Nobody has applied yet", ["暂时没有可加入的战队，请一会再来看看"] = "No team has a place now. Look again later", ["加入成功"] = "A new member has joined",
    ["国库收入{dropInfo}"] = " The treasury received {dropInfo}", ["国王封赏{name}{dropInfo}"] = " The king gave {name} {dropInfo}",
    ["国王守住了王位"] = "The king keeps the throne",
    ["王位易主"] = "The throne has a new king",
}
