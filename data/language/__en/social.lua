-- Chat, rankings and letters between players.
return {
    ["区域"] = "Region",
    ["同战区"] = "Same war", ["异战区"] = "Other war", ["今天"] = "Today", ["昨天"] = "Yesterday",
    ["{1}的号令"] = "Order of {1}", ["全军进攻："] = "Attack: ", ["全军防守："] = "Defend: ", ["说点什么吧"] = "Say something",
    ["加入联盟后可以和盟友聊天"] = "Join an alliance to talk with its members",
    ["进入白石城堡后开启聊天功能"] = "The chat opens once your lord has a name",
    ["领主等级达到5级，才可在世界频道发言，加入国家后即可在区域频道发言"] = "You may write to the world from level 5 on, and to your region once you have a country",
    ["排行榜"] = "Rankings", ["等级：{1}"] = "Level {1}", ["战力：{1}"] = "Power {1}",
    ["我的排名:未上榜"] = "I am not ranked yet", ["领主等级：{1}"] = "Lord level {1}", ["历史最高战力：{1}"] = "Highest power: {1}",
    ["联盟里还没有其他成员"] = "Nobody else is in the alliance yet",
    ["没有加入联盟"] = "Not in an alliance", ["不能给自己发送邮件"] = "You can't write to yourself",

    ["{1}：{2}"] = "{1}: {2}",
    ["边境告急，硝烟四起！英雄们啊，集结兵力，誓死守卫{1}吧！"] = "The border is in danger! Heroes, gather your troops and hold {1}!",
    ["不侵略就死亡！大家一起奋战，拿下{1}扩张领土吧！"] = "Conquer or perish! Fight together and take {1}!",
    ["响应国王号令，派遣部队夺下该城！"] = "Follow the king's call: send troops and take this city!",
    ["响应国王号令，派遣部队守下该城！"] = "Follow the king's call: send troops and hold this city!",

    -- Joining a season
    ["选择国家"] = "Choose your country", ["您将为它作战到赛季结束。想和朋友并肩作战，就选择同一个国家"] = "You will fight for it until the season ends. To fight beside your friends, choose the same one.", ["随机分配"] = "Any country", ["确认选择"] = "Choose",
    ["该国家已被消灭，请选择其他国家"] = "This country has fallen. Choose another one", ["该国家人数已满，请选择其他国家"] = "This country is full. Choose another one",
    ["新赛季"] = "New season", ["新的赛季开始了，您将为<font color='#f2bb4a'>{1}</font>而战！"] = "A new season begins. You will fight for <font color='#f2bb4a'>{1}</font>!",
    ["等待赛季"] = "Waiting for a season", ["正在为您寻找国家，请稍候"] = "Looking for a country for you",
    ["联盟参战"] = "The alliance goes to war", ["您的联盟将为{1}而战"] = "Your alliance will fight for {1}", ["接受"] = "Accept",
    ["您的第一个赛季结束了"] = "Your first season is over", ["获得赛季积分：{1}"] = "Season points won: {1}", ["您离开了本赛季"] = "You have left this season",
    ["赛季胜利"] = "Season won!", ["坚守成功"] = "We stand!", ["赛季奖励已经寄到信箱"] = "The rewards have come by mail", ["重整旗鼓，下个赛季再战！"] = "Gather your strength for the next season!",
    ["我国问鼎天下，赢得了本赛季！"] = "Our country has won the season!", ["我国坚守疆土，撑过了本赛季！"] = "Our country has held its land to the end!",
    ["我国在本赛季中落败了"] = "Our country has lost the season", ["我国在本赛季中灭亡了"] = "Our country has fallen this season",

    -- The next war level
    ["赛季：{1}"] = "Season: {1}", ["赛季积分：{1}/{2}"] = "Points: {1}/{2}", ["当前积分：{1}"] = "Points now: {1}", ["达到{1}积分可获得"] = "At {1} points you get",
    ["还差{1}名领主晋级，下一级别的赛季才会开启"] = "Promotions until the next war level opens: {1}",
    ["晋级奖励"] = "Promotion reward", ["赛季积分达到{1}后晋级可获得"] = "For a promotion with {1} season points",
    ["下赛季不满{1}人,需等晋级人数达到{2}人后,才会自动晋级"] = "The next war level has fewer than {1} players: you move up once {2} are promoted",

    -- Events of the season
    ["活动规则"] = "Rules", ["查看排名"] = "Ranking", ["查看地图"] = "Map", ["我的积分：{1}"] = "My points: {1}", ["我的贡献：{1}"] = "My devotion: {1}", ["无排名"] = "none", ["未进入排名"] = "none",
    ["距离下次活动：{1}"] = "Next event in {1}", ["剩余时间：{1}"] = "Time left: {1}", ["目标：占领{1}座城市"] = "Cities to hold: {1}", ["已占领：{1}座"] = "Held: {1}",
    ["已达成目标，奖励100%"] = "Goal reached: full rewards", ["未达成目标，奖励{1}"] = "Goal missed: {1} of the rewards",
    ["活动期间，国家占领的城市达到目标，即可按个人积分排名领取全部奖励，否则只能领取{1}"] = "If your country holds enough cities at the end, your rank brings its full reward, else {1} of it",
    ["活动期间，战争地图上会出现圣佑之城。在那里作战获得积分，结束后{1}和{2}按排名各有奖励"] = "Blessed cities appear on the map. Fight there for points. Each side is rewarded by rank: {1}, {2}",
    ["天降福袋！"] = "A lucky bag!", ["可能获得："] = "You may find:",
    ["活动期间，战争地图的城市里会出现宝石和福袋。把部队派往这些城市，就有机会把它们带回来。"] = "Jewels and lucky bags appear in cities of the war map. Send your troops there to bring them home.",
    ["本地图每有<font color='#f2bb4a'>{1}</font>颗宝石被领走，就会再降下一个福袋。"] = "Whenever <font color='#f2bb4a'>{1}</font> jewels of this map have been taken, another lucky bag falls.",
    ["福袋的数量有限，先到先得；被领完或时间结束后便会消失。"] = "There are few lucky bags: they go when all are taken or their time is up.",
}
