return {
    ["系统"] = "System", ["战报"] = "Battles", ["奖励"] = "Rewards", ["私信"] = "Letters",
    ["全部删除"] = "Delete all", ["写信"] = "Write", ["回放"] = "Replay", ["回复"] = "Reply", ["加入"] = "Join", ["领取"] = "Claim", ["删除"] = "Delete",
    ["{1}前"] = "{1} ago", ["刚刚"] = "Just now", ["已经领取附件"] = "Already claimed", ["无回放"] = "There is no replay",
    ["是否要删除全部邮件"] = "Delete all letters?", ["暂不"] = "Not now",

    ["收件人"] = "To", ["输入领主名字"] = "A lord's name", ["输入邮件内容"] = "Your letter", ["发送"] = "Send", ["邮件内容不能为空"] = "The letter is empty",
    ["连接中断，信件可能没有送达"] = "The connection broke: your letter may not have arrived",
    ["全体成员"] = "All members", ["精英及以上"] = "Elite and above", ["官员及以上"] = "Officers and above", ["非法字符:{1}"] = "Not allowed: {1}",
    ["玩家不存在"] = "There is no such player", ["您没有加入联盟"] = "You aren't in an alliance",

    ["损失资源："] = "Lost: ", ["获得资源："] = "Won: ", ["损失士兵："] = "Fallen: ", ["攻方损失"] = "Attackers' losses", ["守方损失"] = "Defenders' losses", ["平局"] = "Draw", ["撤退"] = "Retreat", ["没有损失"] = "No losses", ["没有消灭敌军"] = "No enemies defeated", ["交战中"] = "Fighting", ["消灭敌军："] = "Defeated: ", ["详情"] = "Details", ["对比"] = "Compare",

    -- Texts of the development server
    ["欢迎来到王国"] = "Welcome to the kingdom", ["领主大人，愿您的城池日益繁荣。这是我们的一点心意。"] = "My lord, may your city prosper. Take this small gift.",
    ["活动奖励"] = "A reward", ["您在昨日活动中表现出色，请领取奖励。"] = "You did well in yesterday's event. Take your reward.",
    ["维护公告"] = "Maintenance", ["服务器维护已经结束。"] = "The server maintenance is over.",
    ["新领主的来信"] = "A letter from a lord", ["边境之战"] = "Fights at the border", ["您的部队在边境连续作战。"] = "Your troops are fighting one battle after another at the border.", ["守军"] = "Garrison",
    ["进攻"] = "Attack", ["您的部队攻打了附近的营地。"] = "Your troops attacked a camp nearby.",
    ["防守"] = "Defence", ["您的城池受到了攻击。"] = "Your city was attacked.", ["我们结盟吧！"] = "Let us be allies!",
    ["在大使馆加入联盟后，这里会列出您的盟友"] = "Join an alliance in the embassy to see your allies here",
    ["防守胜利"] = "Defence held", ["防守失败"] = "Defence broken", ["掠夺胜利"] = "Raid won", ["掠夺失败"] = "Raid lost", ["援军"] = "Reinforcements",
}
