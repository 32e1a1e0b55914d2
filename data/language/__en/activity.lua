return {
    ["登录奖励"] = "Daily login", ["首充活动"] = "First purchase", ["酒足饭饱"] = "Free meals", ["七日目标"] = "Seven days", ["成长计划"] = "Growth plan",
    ["月卡会员"] = "Monthly cards", ["礼品兑换"] = "Gift codes", ["新区返利"] = "Rebate", ["累计充值"] = "Top-up total", ["大转盘"] = "Big wheel", ["京东卡"] = "Gift card",
    ["超值钜惠"] = "Great value", ["下线公告"] = "Closing notice", ["补偿公告"] = "Compensation", ["联系客服"] = "Support", ["限时橙将"] = "Hero event",
    ["{1}月{2}日"] = "{1}/{2} ", ["活动时间"] = "Event time", ["已领取"] = "Claimed", ["已售罄"] = "Sold out", ["领取成功"] = "Received", ["已经领取奖励"] = "Already claimed",

    ["已签到：{1}次"] = "Days logged in: {1}", ["每日登录可领取一份奖励"] = "Log in every day for a reward", ["第{1}章奖励"] = "Chapter {1} reward",
    ["第{1}天"] = "Day {1}", ["今日目标剩余时间"] = "Time left for today's goals",

    ["充值"] = "Top up", ["充值成功"] = "Thank you for your purchase", ["首次充值"] = "First time", ["翻倍"] = "Double", ["每日首充"] = "First today", ["每天首次购买"] = "The day's first purchase",
    ["额外获得{1}钻石"] = "brings {1} more diamonds", ["购买获得{1}钻石"] = "Gives {1} diamonds", ["生效中"] = "Active",
    ["每天发放{1}钻石"] = "{1} diamonds a day", ["30天工发放{1}钻石"] = "{1} diamonds in 30 days",
    ["特惠推荐"] = "For you", ["每天领取钻石，建造和训练队列更多，行动更快！"] = "Diamonds every day, one more builder and training place, faster travel!",
    ["购买一次，每次达到新的等级都能领取大量钻石！"] = "Buy it once and get many diamonds at every step of your rise!",

    ["每天领取{1}钻石"] = "{1} diamonds every day", ["购买立得{1}钻石"] = "{1} diamonds at once", ["总共获得{1}钻石"] = "{1} diamonds in all", ["剩余{1}天"] = "Days left: {1}",
    ["不购买月卡"] = "Not now", ["尚未购买月卡"] = "You have no such card", ["今天已经领过奖励"] = "You have claimed today's diamonds",
    ["购买成长计划，达到等级即可领取钻石！"] = "Buy the plan and get diamonds at these levels!", ["成长计划奖励"] = "Growth plan", ["已经购买过成长计划"] = "You have the plan already",
    ["还未购买成长计划"] = "You don't have the plan yet", ["未达到领取条件"] = "You haven't got that far yet", ["已经领取过该"] = "Already claimed",
    ["首次充值即可获得"] = "With your first purchase", ["任意金额，英雄立即加入您的军队！"] = "Buy anything, and the hero joins you at once!", ["领 奖"] = "Claim", ["充 值"] = "Top up",
    ["已经领取该奖励"] = "Already claimed",

    ["限时特惠，售完即止"] = "For a limited time", ["每周特惠，周日重置"] = "Resets every Sunday", ["还可购买{1}次"] = "{1} left", ["已达限购次数"] = "You can't buy more of these",
    ["条件未完成"] = "You haven't got that far yet",
    ["输入兑换码，领取专属礼包"] = "Enter a code to get its gift", ["请输入兑换码"] = "Your code", ["请输入正确的兑换码"] = "This code isn't valid",
    ["欢迎来到新的世界！"] = "Welcome to the new world!", ["您此前的充值将返还如下，领取后立即生效。"] = "You get back what you bought before:", ["月卡{1}天"] = "Monthly card, days: {1}",
    ["成长计划x{1}"] = "Growth plan x{1}", ["钻石x{1}"] = "Diamonds x{1}", ["规则说明"] = "Rules", ["返利规则"] = "Rules",
    ["1. 此前在其他区服的充值，将在新区返还一次。"] = "1. What you bought on other servers comes back here once.",
    ["2. 月卡和成长计划按购买的数量返还，其余充值返还等量钻石。"] = "2. Cards and plans come back as such, everything else as diamonds.",
    ["3. 每个账号只能在一个角色上领取，领取后不可更换。"] = "3. Only one lord of each account can take it.",
    ["亲爱的领主：为感谢您对本区服的支持，您的充值将在新区服返还。请使用同一账号登录新区服，在活动中心的新区返利中领取。"] =
        "Dear lord, to thank you for your support, we return your purchases on the new server. Log in there with the same account and look under Rebate.",
    ["亲爱的领主：本区服即将停止运营。充值已经关闭，停止运营前您仍可正常游戏。感谢您一路以来的陪伴，我们在新的世界等待您的到来。"] =
        "Dear lord, this server will close soon. Purchases are closed, but you can play on until then. Thank you for staying with us. We look forward to seeing you in the new world.",

    ["体力补给"] = "Rations", ["行动力+{1}"] = "Action Points +{1}", ["丰盛晚宴"] = "Dinner", ["粮食+{1}"] = "Food +{1}", ["{1} 整点在线"] = "Be online on the hour,\n{1}",
    ["今日已领取{1}/{2}次"] = "Claimed today: {1}/{2}", ["国战粮草"] = "War rations", ["粮食补助+{1}"] = "Food +{1}",
    ["每天12点、18点、21点后两小时内可领取"] = "Served for two hours at 12:00, 18:00 and 21:00", ["赛季中下次发放后可领取"] = "With the season's next handout", ["本次没有可领取的补助"] = "Nothing for you to claim this time",
    ["12点，18点，21点时，您所在的国家等级比最高名次的国家等级低越多，能领到的粮食补助越多"] = "The further your country's level is below the highest one at 12:00, 18:00 and 21:00, the more food you get",
    ["未到领取时间"] = "Not yet", ["行动力已满，无法领取"] = "You have all the action points you can hold", ["等待下次领取时间段"] = "Wait for the next meal",
    ["这个时间点已经领取过"] = "Claimed already", ["粮食已满,无法领取"] = "Your storehouse is full of food", ["今日领取次数已满"] = "No more dinners today",
    ["需要整点时在线，才可领取"] = "Be online on the hour", ["需要整点时在线,才可领取"] = "Be online on the hour", ["仓库已满，无法领取"] = "Your storehouse is full",

    ["夺宝一次"] = "Spin", ["夺宝十次"] = "Spin ten", ["夺宝奇兵"] = "Treasure hunters", ["今日夺宝{1}/{2}次"] = "Spins today: {1}/{2}", ["累计夺宝{1}次"] = "Spins in all: {1}",
    ["{1}后免费"] = "Free in {1}", ["每日首次夺宝免费，累计夺宝可开启下方宝箱。"] = "The first spin of each day is free. Keep spinning to open the chests below.", ["{1}次"] = "{1}", ["开启条件不足，请继续夺宝"] = "Spin more to open this", ["打开"] = "Open",

    ["碎片随登录奖励发放，坚持签到一个月就能集齐"] = "They come with the daily login: a month of it makes the set", ["集齐碎片，兑换礼品卡"] = "A full set gives a gift card", ["收集时间：{1} — {2}"] = "Collect: {1} — {2}", ["兑换截止：{1}"] = "Exchange until {1}", ["拥有{1}个"] = "You have {1}",
    ["集齐四个碎片可以兑换奖励，是否确定使用？"] = "Four different pieces can be exchanged for a reward. Use this one up instead?",
    ["今日已购{1}/{2}次"] = "Bought today: {1}/{2}", ["第{1}次购买必得{2}倍"] = "Purchase {1} gives {2} times as much", ["是否确认花费{1}购买{2}"] = "Pay {1} for {2}?",
    ["原价"] = "Worth", ["现价"] = "Now", ["今日特惠已售罄，明天再来吧"] = "Sold out for today. Come back tomorrow!", ["刷新时间"] = "Resets in",

    ["开始：{1}"] = "From {1}", ["结束：{1}"] = "To {1}", ["活动进行中"] = "Running", ["活动已结束"] = "The event is over", ["前往酒馆"] = "To the tavern", ["{1}分获得{2}"] = "{1} points: {2}",
    ["积分不足"] = "Not yet", ["积分排行"] = "Ranking", ["我的排名：{1}"] = "Rank: {1}", ["积分：{1}"] = "Points: {1}", ["结算奖励"] = "At the end",
    ["排名越高，获得的结算奖励加成越多"] = "The higher you rank, the larger your final reward", ["结算奖励在活动结束时通过邮件发放"] = "The final reward comes by mail",

    ["需要帮助吗？"] = "Do you need help?", ["游戏内容"] = "The game", ["账户和角色"] = "My account", ["充值问题"] = "Purchases", ["投诉"] = "A complaint", ["程序错误"] = "A bug", ["其他问题"] = "Something else",
    ["- 游戏内容相关 -"] = "- The game -", ["- 账户和角色信息 -"] = "- Account and lord -", ["- 充值问题 -"] = "- Purchases -", ["- 投诉 -"] = "- Complaint -", ["- BUG相关 -"] = "- Bug -", ["- 其他问题 -"] = "- Other -",
    ["1.角色id(例：ROLE0110000001):\n2.服务器名(例：S1世界树):\n3.角色名(例：天下无双):\n4.机型（例：Android/iOS）:\n5.请输入提问内容:\n(截图或附件)"] =
        "1. Lord's ID (e.g. ROLE0110000001):\n2. Server:\n3. Lord's name:\n4. Device (Android/iOS):\n5. Your question:\n(Pictures or files)",
    ["1.角色ID(例：ROLE0110000001):\n2.服务器名(例：S1世界树)：\n3.角色名(例：天下无双):\n4.机型（例：Android/iOS）\n5.问题发生时间（例：XX日XX时）:\n6.请输入问题内容:\n(截图或附件)"] =
        "1. Lord's ID (e.g. ROLE0110000001):\n2. Server:\n3. Lord's name:\n4. Device (Android/iOS):\n5. When it happened:\n6. What happened:\n(Pictures or files)",
    ["1.角色ID(例：ROLE0110000001):\n2.服务器名(例：S1世界树)：\n3.角色名(例：天下无双):\n4.充值渠道（Google　Play/App　Store）：\n5.购买的道具名(例：月卡)：\n6.充值错误发生的时间(例：XX日XX时)：\n7.购买的金币数(例：500枚)：\n8.订单ID（例：GPA.0000-0000-0000-00000）：\n9.请输入问题内容：\n(截图或附件)"] =
        "1. Lord's ID (e.g. ROLE0110000001):\n2. Server:\n3. Lord's name:\n4. Store (Google Play/App Store):\n5. What you bought:\n6. When:\n7. How many diamonds:\n8. Order ID (e.g. GPA.0000-0000-0000-00000):\n9. What happened:\n(Pictures or files)",
    ["1.角色ID(例：ROLE0110000001):\n2.服务器名(例：S1世界树)：\n3.角色名(例：天下无双):\n4.问题发生时间:\n5.请输入问题内容:\n(截图或附件)"] =
        "1. Lord's ID (e.g. ROLE0110000001):\n2. Server:\n3. Lord's name:\n4. When it happened:\n5. What happened:\n(Pictures or files)",
    ["1.角色ID(例：ROLE0110000001):\n2.服务器名(例：S1世界树)：\n3.角色名(例：天下无双):\n4.機種（例：Android/iOS）:\n5.问题发生时间（例：XX日XX時）\n6.请输入问题内容:\n(截图或附件)"] =
        "1. Lord's ID (e.g. ROLE0110000001):\n2. Server:\n3. Lord's name:\n4. Device (Android/iOS):\n5. When it happened:\n6. What happened:\n(Pictures or files)",
    ["1.角色ID(例：ROLE0110000001):\n2.服务器名(例：S1世界树)：\n3.角色名(例：天下无双):\n4.请输入问题内容:\n(截图或附件)"] =
        "1. Lord's ID (e.g. ROLE0110000001):\n2. Server:\n3. Lord's name:\n4. What happened:\n(Pictures or files)",

    ["网页"] = "Web page", ["打开网页"] = "Open it", ["合作活动"] = "Partner offer", ["立即参加"] = "Take part",
    ["合作伙伴为领主们准备了一份礼物，前往活动页面即可参加！"] = "One of our partners has a gift for every lord. Visit their page to take part!",
}
