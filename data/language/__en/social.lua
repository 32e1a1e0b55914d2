-- Chat, rankings and letters between players.
return {
    ["聊天"] = "Chat", ["区域"] = "Region", ["公告"] = "News",
    ["同战区"] = "Same war", ["异战区"] = "Other war", ["今天"] = "Today", ["昨天"] = "Yesterday",
    ["{1}的号令"] = "Order of {1}", ["全军进攻："] = "Attack: ", ["全军防守："] = "Defend: ", ["说点什么吧"] = "Say something",
    ["加入联盟后可以和盟友聊天"] = "Join an alliance to talk with its members", ["加入联盟"] = "Join an alliance",
    ["进入白石城堡后开启聊天功能"] = "The chat opens once you have entered Whitestone Castle",
    ["领主等级达到5级，才可在世界频道发言"] = "Lords of level 5 and above may write to the world",
    ["排行榜"] = "Rankings", ["战力"] = "Power", ["国家：{1}"] = "Country: {1}", ["等级：{1}"] = "Level {1}", ["战力：{1}"] = "Power {1}",
    ["我的排名：{1}"] = "My rank: {1}", ["我的排名:未上榜"] = "I am not ranked yet", ["领主等级：{1}"] = "Lord level {1}", ["历史最高战力：{1}"] = "Highest power: {1}",
    ["联盟里还没有其他成员"] = "Nobody else is in the alliance yet", ["{1}级"] = "Level {1}",
    ["没有加入联盟"] = "In no alliance", ["不能给自己发送邮件"] = "You can't write to yourself",
}
