-- Lords that the server plays: who they are, the alliances that they have founded, and what they say.
-- Their names are never translated, since letters are addressed to them. Most names can be read by all players.
-- A lord is online from hour `wakes` to hour `sleeps` of the day. `rank` is the rank in the alliance: 0 is the leader, 3 the vice leader.
{
    alliances = {
        { name = "Morningstar", tinyName = "STR", level = 3, exp = 7200, joinStyle = 1, joinMinLv = 5, flag = 1, fColor = 4, fEmblem = 1,
            outDesc = "守护边境，互相扶持。欢迎每天上线的领主。", inDesc = "互相协助建筑，一起出征！" },
        { name = "Ironhammer", tinyName = "HMR", level = 2, exp = 2000, flag = 3, fColor = 2, fEmblem = 4, outDesc = "多练兵，少说话。" },
        { name = "Greenwood", tinyName = "ELM", level = 1, exp = 300, flag = 6, fColor = 3, fEmblem = 8, outDesc = "新手都可以来。" },
        { name = "Nightraven", tinyName = "RVN", level = 2, exp = 100, joinStyle = 2, flag = 4, fColor = 7, fEmblem = 6, outDesc = "只收熟人。" },
        { name = "Hightower", tinyName = "TWR", level = 2, exp = 800, joinMinLv = 15, flag = 7, fColor = 6, fEmblem = 10, outDesc = "十五级以上的领主，请来高塔。" },
        { name = "Far Traders", tinyName = "FAR", level = 2, exp = 500, joinStyle = 1, flag = 2, fColor = 5, fEmblem = 11, outDesc = "先做买卖，再谈打仗。" },
    },
    lords = {
        { name = "Edwin", level = 24, country = 1, alliance = 1, rank = 0, weekDevote = 1200, devote = 9100, wakes = 7, sleeps = 23 },
        { name = "Matilda", level = 19, country = 1, alliance = 1, rank = 2, weekDevote = 980, devote = 4000, wakes = 0, sleeps = 24 },
        { name = "Oakheart", level = 21, country = 1, alliance = 1, rank = 2, weekDevote = 640, devote = 5100, wakes = 5, sleeps = 21 },
        { name = "Asher", level = 15, country = 2, alliance = 2, rank = 1, weekDevote = 1010, devote = 700, wakes = 12, sleeps = 24 },
        { name = "白鹿", level = 14, country = 1, alliance = 1, rank = 1, weekDevote = 300, devote = 260, wakes = 0, sleeps = 24 },
        { name = "Greyson", level = 11, country = 3, alliance = 3, rank = 1, weekDevote = 120, devote = 90, wakes = 8, sleeps = 22 },
        { name = "Boreas", level = 9, country = 1, alliance = 4, rank = 1, weekDevote = 60, wakes = 0, sleeps = 24 },
        { name = "小麦田", level = 8, country = 2, alliance = 5, rank = 1, devote = 30, wakes = 9, sleeps = 20 },
        { name = "Brock", level = 22, country = 2, alliance = 2, rank = 0, weekDevote = 800, devote = 6000, wakes = 0, sleeps = 24 },
        { name = "Smithson", level = 17, country = 2, alliance = 2, rank = 2, weekDevote = 410, devote = 900, wakes = 10, sleeps = 24 },
        { name = "Northwolf", level = 18, country = 2, alliance = 2, rank = 1, weekDevote = 350, devote = 1200, wakes = 0, sleeps = 12 },
        { name = "Linden", level = 10, country = 3, alliance = 3, rank = 0, weekDevote = 200, wakes = 0, sleeps = 24 },
        { name = "Brook", level = 7, country = 3, alliance = 3, rank = 1, weekDevote = 40, wakes = 6, sleeps = 22 },
        { name = "Pippin", level = 5, country = 3, alliance = 3, rank = 1, wakes = 8, sleeps = 20 },
        { name = "新月", level = 16, country = 1, alliance = 4, rank = 0, weekDevote = 500, devote = 800, wakes = 0, sleeps = 24 },
        { name = "Wulfric", level = 12, country = 1, alliance = 4, rank = 1, weekDevote = 130, wakes = 12, sleeps = 24 },
        { name = "Serah", level = 25, country = 2, alliance = 5, rank = 0, weekDevote = 900, devote = 7000, wakes = 0, sleeps = 24 },
        { name = "铁血丹心", level = 23, country = 2, alliance = 5, rank = 2, weekDevote = 720, devote = 5200, wakes = 7, sleeps = 23 },
        { name = "Mira", level = 18, country = 3, alliance = 6, rank = 0, weekDevote = 610, devote = 2100, wakes = 0, sleeps = 24 },
        { name = "Rowan", level = 14, country = 3, alliance = 6, rank = 2, weekDevote = 320, devote = 400, wakes = 6, sleeps = 22 },
        { name = "Osric", level = 11, country = 3, alliance = 6, rank = 1, weekDevote = 90, wakes = 14, sleeps = 24 },
        { name = "Dunstan", level = 13, country = 1, wakes = 0, sleeps = 24 },
        { name = "Bellamy", level = 9, country = 1, wakes = 8, sleeps = 24 },
        { name = "Hans", level = 7, country = 2, wakes = 0, sleeps = 24 },
        { name = "月下独酌", level = 20, country = 2, wakes = 0, sleeps = 24 },
        { name = "Miller", level = 8, country = 3, wakes = 5, sleeps = 21 },
        { name = "Wayland", level = 10, country = 1, wakes = 0, sleeps = 24 },
        { name = "Oldguard", level = 9, country = 2, wakes = 6, sleeps = 23 },
        { name = "Bram", level = 10, country = 3, wakes = 0, sleeps = 24 },
        { name = "Isolde", level = 12, country = 3, wakes = 0, sleeps = 24 },
    },
    -- The words with which a greeting in a chat begins, in lower case.
    greetings = { "hello", "hi", "hey", "good morning", "good evening", "你好", "您好", "大家好", "早上好", "晚上好", "안녕", "สวัสดี" },
    -- What the lords say, by occasion. Each client shows it in its own language (data/language/*/talk.lua).
    -- Chats: `world`, `region` (all who fight in their war), `country`, `alliance`. Guestbooks of alliances: `guestbook`.
    -- News: `taken` (their country has taken a city), `welcome` (a new member of their alliance), `thanks` (to an ally who has helped),
    -- `arrival` (a new player), `rise` (a player's new level), `title` (a player's new title), `king` (a player has become king).
    -- Replies in a chat: `greeting`, `question`, `reply` (to anything else). Replies to a letter: `advice` (to a question), `answer`.
    -- `reign` is the announcement of a king that the server plays.
    lines = {
        world = {
            "有人一起攻城吗？[1]", "城墙终于修到五级了！", "酒馆里的英雄先招哪一个比较好？", "谁知道石料哪里产得多？", "今天在酒馆手气不错[14]", "新来的领主，加油！", "弓兵配重甲兵，守城很稳。",
            "下线前先把兵练上，回来就有一支部队。", "昨晚被掠夺了，看来该修城墙了[3]", "进攻之前先侦查，别问我是怎么知道的。", "粮食总是不够，先升农田准没错。", "有盟友帮忙，建筑快多了。", "试炼之塔今天又卡住了，还差一点点。",
            "铁匠铺今天出了一把好剑！", "英雄升级和士兵升级，你们先顾哪一个？", "兽人打起来真疼。", "给我一杯酒，再给我一座城！", "只差一颗魂石就能升星了……",
            "学院今天有新徽记，去看看吧。", "据点旁边的宝箱别忘了开。", "路过隐士小屋，记得敲敲门。", "巨魔洞窟的野兽又回来了。", "睡前把集市的金币收了，醒来又是满的。", "我的英雄终于两星了！[2]", "先练兵还是先盖房？我选练兵。",
            "两支小部队，不如一支大部队。", "传送阵真省时间。", "樱落群岛有人去过吗？", "我在麦浪丘陵迷路了……", "箭塔升一级，晚上睡得更香。", "教堂别忘了升，能救回不少人。", "铁不够用，还得再占一个矿坑。", "谁家的城墙最高？",
            "战记留给主力英雄，别平均分。", "今天签到拿到了好东西[14]", "飞行兵直接越过盾墙，太好用了。", "射手先放箭，盾兵再跟上，谁都知道，谁都忘。", "亡灵兵便宜又好用。", "精灵一轮齐射，对面就没人了。", "今天的任务做完了，收工！", "有人知道怎么多攒点水晶吗？",
            "下雨天最适合修城墙。", "铭刻又出符文了，总算凑齐！", "打输了别急，看看战报再来。", "部队补满再出门，这是规矩。", "带什么兵，先看英雄的天赋。", "第一次打下大城，手都在抖。", "好久没这么热闹了。", "我家酒馆的麦酒，全国第一。",
            "多去迷雾边上走走，总有惊喜。", "宝箱里开出了召唤券！[2]", "部队累了就歇一歇，药剂省着用。", "贤者之塔教的东西，一辈子受用。", "统帅部升到五级，划算吗？", "刚清完一窝狼，又来一窝。", "谁来帮我的农田浇浇水？",
            "一步一步来，城堡也不是一天建成的。", "刚换了新装备，找谁试试手？", "粮食吃紧，今天少练一批兵。", "赢了一场，亏了一半兵，算赢吗？", "大厅又升级了，一下子多了好多事。",
        },
        country = {
            "边境那座城还缺人手。", "谁能帮忙加速一下建筑？", "我们离目标不远了。", "守城的兄弟辛苦了[1]", "我的部队出发了，谁一起来？", "别单独进攻大城，等大家到齐。", "占住资源城池，国库就会充实。", "今天谁去找宝石？",
            "这几天他们攻得真凶。", "封地记得升级，白银不会自己来。",
            "下一座打哪里？跟着标记走。", "城防快破了，再来一队！", "今天的爵位奖励领了吗？", "怪物快来攻城了，大家准备好。", "谁的部队在附近？过来接应一下。", "路障打通了，可以走近路。", "部队累了就撤回来，别硬撑。", "多捐一点，城市就早一点升级。",
            "圣佑之城值得我们拼一把。", "他们绕到后面去了，小心！", "封地开在后方，安稳一些。", "今天打得真好，大家辛苦了[7]", "留一队守家，别全出去。", "我们的国力又涨了！", "国家商店来了新货，别错过。", "集结的时候到我这里来。",
        },
        taken = {
            "{city}是我们的了！[2]", "我们拿下了{city}，干得漂亮！", "{city}上空飘起了我们的旗帜！", "大家守好{city}，别让他们夺回去。",
        },
        alliance = {
            "大家好！", "谁有多余的石料？", "记得互相协助建筑。", "被掠夺了就说一声，我们一起打回去。", "这周的贡献榜真热闹[2]", "抢到红包的记得请客！", "缺钱的话可以借，记得还就行。", "再努力一下，联盟就升级了！",
            "我的建筑在等帮忙，谢谢大家！", "帮一次忙只要一秒钟。", "有人一起去掠夺吗？", "我有一队闲着，谁家要人守？", "还是我们的旗帜最好看！", "新来的多问问，老兵都在。", "这周的宝箱别忘了领。", "谁今天升级了？说出来让大家高兴高兴。",
            "今天有点忙，晚点再来帮忙。", "人多力量大，再请几位朋友来吧。", "有你们在，真好[1]", "我先走了，城墙就交给你们。",
        },
        welcome = {
            "欢迎新人！", "欢迎，有事在这里说[1]", "又多了一位兄弟，欢迎！",
        },
        region = {
            "{country}万岁！", "下次围攻，我们城墙上见。", "你们守得真好，佩服。", "谁先到大城，谁就赢了一半。", "别得意，{country}还会回来的！",
            "今天谁输了谁请喝酒！", "{country}的骑士从不后退。", "打得漂亮，各位对手[7]",
            "这个赛季轮到{country}了。", "有本事来{country}的城下试试！", "打归打，别伤了和气。", "昨天那场攻城，看得我都忘了吃饭。", "{country}今天不想打仗，只想喝酒。", "小心背后，{country}从不走正门。",
            "你们的城墙真漂亮，可惜快换主人了。", "别忘了，黑暗军团才是真正的敌人。", "今天谁守圣佑之城？我去拜访一下。", "你们的箭雨真吓人。", "输了不丢人，不敢来才丢人。", "等我补满兵，再来一局！",
        },
        guestbook = {
            "路过问好，祝贵盟兴旺！", "你们的旗帜真漂亮。", "昨天那一仗打得好！", "以后多多关照[1]", "有空来我们这里坐坐。",
        },
        king = {
            "{name}国王万岁！", "我们有新国王了，恭喜{name}！", "愿听{name}的号令[1]",
        },
        title = {
            "{name}当上了{title}，恭喜！", "向新晋{title}{name}致敬！", "又多了一位{title}，{name}，实至名归[7]",
        },
        reign = {
            "互相协助建筑，跟着标记的城市出征。", "先守住边境，再攻大城。", "欢迎新来的领主，有事在议会里说。", "捐助城市，国家强盛，人人有份。",
        },
        thanks = {
            "谢谢{name}帮忙！", "{name}真是好盟友，多谢[1]", "有{name}在，大家都放心。", "多亏了{name}！",
        },
        reply = {
            "说得对。", "哈哈，我也是[2]", "同意！", "祝你好运！", "说得好[7]", "欢迎常来聊天！",
        },
        greeting = {
            "你好！", "你好，今天一切顺利吗？", "欢迎欢迎[1]", "来得正好！",
        },
        question = {
            "好问题，我也想知道。", "跟着任务走，慢慢就明白了。", "去大使馆找个联盟吧，盟友什么都知道。", "也许可以，试试看吧！", "这个嘛，看情况[13]",
        },
        answer = {
            "收到，谢谢你的来信！", "好的，有空一起打仗。", "很高兴收到你的信，有需要就找我。",
        },
        advice = {
            "这得看战局。跟着国王标记的城市走，准没错。", "我也说不准，在联盟里问问大家吧。", "先把部队补满，再做决定。", "让我想一想。在那之前，先做任务。",
        },
        arrival = {
            "欢迎{name}来到王国！", "{name}，欢迎！多看看任务，少走弯路。", "{name}来了，大家打个招呼！[1]",
        },
        rise = {
            "恭喜{name}升到{level}级！", "{name}已经{level}级了，真快！", "又一位{level}级的领主，{name}，干得好[7]",
        },
    },
}
