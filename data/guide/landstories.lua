-- Stories that players see in the lands: before the fight for an outpost, and at a hermit.
local story = require "story"
local scout, lord = 312, 100
local drillmaster, teacher = 414, 314  -- speakers for hermits with several pupils

-- Stories that are shown once, before the fight for an outpost; by land and number of the outpost.
local arrivals = {
    [1] = {
        [5] = {{scout, "left", {"大人，前面就是山口，群山之间只有这里能过去。", "My lord, this is the pass. There is no other way through the mountains."}, {"黑暗军团当然也知道。", "The Dark Legion knows that too."}}},
        [6] = {{scout, "left", {"山口那边是最后一道关卡，军团把精兵都留在了那里。", "Beyond the pass stands the last stronghold. The Legion keeps its best troops there."}, {"传送门就在它的后面。", "Behind it lies the gate to the next land."}}},
    },
    [2] = {
        [2] = {{213, "left", {"大人！他们把今年的麦子全都抢走了，连种子也没留下。", "My lord! They took all of this year's wheat and left us no seed."}}, {lord, "right", {"那就去把它拿回来。", "Then let us take it back."}}},
        [3] = {{213, "left", {"看那边的烟，他们烧了我叔叔的磨坊！", "Look at that smoke: they have set fire to my uncle's mill!"}}},
        [5] = {{scout, "left", {"麦田里有东西在动……是狼，军团放出来的狼。", "Something is moving in the wheat ... Wolves! The Legion has let them loose."}, {"请让弓箭手走在后面。", "Keep your archers behind."}}},
        [7] = {{213, "left", {"他们的头领叫疾蹄，骑得比风还快。", "Their leader is called Quickhoof. He rides faster than the wind."}}, {lord, "right", {"再快的马也要停下来吃草。", "Even the fastest horse must stop to graze."}}},
        [9] = {{213, "left", {"小时候我们在树篱里有一条秘密小路，会发光的石头就是记号。", "As children we had a secret way through the hedges. Stones that glitter mark it."}}},
        [14] = {{243, "left", {"你们走得太慢了！我在最后一座据点等得连马都睡着了。", "You are slow! I wait at the last outpost, and my horse has fallen asleep."}}, {lord, "right", {"那就趁它没醒，我们把事情了结。", "Then let us settle this before it wakes."}}},
    },
    [3] = {  -- by number of the outpost, sorted by the outposts' levels
        [17] = {{232, "left", {"嘘……雾里有人在说话，可是那里没有人。", "Hush ... somebody speaks in the mist, but nobody is there."}}},
        [13] = {{232, "left", {"这片黑水没有底，从来没有人渡过去。请走大路。", "This black water has no bottom, and nobody ever crossed it. Stay on the road."}}},
        [15] = {{232, "left", {"您听见了吗？每到夜里她就唱歌，唱的是战死者的名字。", "Do you hear it? Each night she sings, and her song is the names of the fallen."}}},
        [16] = {{223, "left", {"那棵老橡树记得每一个从这里走过的人。", "The old oak remembers all who passed here."}, {"它也会记得你，我会为你唱一首歌。", "It will remember you, and I shall sing you a song."}}, {lord, "right", {"今晚不必唱了。", "There will be no song tonight."}}},
    },
    [4] = {[19] = {{241, "left", {"红叶落下的地方，就是我的地盘！", "Where the red leaves fall, the land is mine!"}, {"谁先冲过那座桥，谁就是山谷的主人。", "Whoever storms that bridge first is master of the valley."}}, {lord, "right", {"我已经过了桥。", "I have crossed it already."}}}},
    [5] = {[26] = {{323, "left", {"哟嗬！又来了一艘不会游泳的小船。", "Yo ho! Another little boat that can't swim."}, {"灯塔归我，沉船归我，你的钱包也归我。", "The lighthouse is mine, the wrecks are mine, and so is your purse."}}, {lord, "right", {"先来拿拿看。", "Come and get it."}}}},
    [6] = {[30] = {{322, "left", {"踩进沼泽的人，都成了我的朋友，永远的朋友。", "All who step into the marsh become my friends. For ever."}, {"你看起来也很孤单呢。", "You look lonely too."}}, {lord, "right", {"我带来的朋友已经够多了。", "I brought friends enough."}}}},
    [7] = {[28] = {{342, "left", {"这条山谷，我一个人守了七年。", "Alone I held this pass for seven years."}, {"没有人让我走，也没有人能让我走。", "Nobody told me to leave, and nobody can make me."}}, {lord, "right", {"那么今天就换岗吧。", "Then today your watch is over."}}}},
    [8] = {[30] = {{343, "left", {"我看不见你的脸，却看得见你的恐惧。", "Your face I can't see, but I see your fear."}, {"沙子会把你们都埋掉，就像埋掉那位巨人。", "The sand will bury you all as it buried the giant."}}, {lord, "right", {"巨人的手还露在外面，他还没有认输。", "His hand still reaches out. He hasn't given in."}}}},
    [9] = {[35] = {{341, "left", {"嗓门太小！在我的峡谷里，说话要让石头发抖！", "Speak up! In my canyon words must make the rocks tremble!"}}, {lord, "right", {"我的士兵会替我说。", "My soldiers will speak for me."}}}},
    [10] = {[35] = {{331, "left", {"豹子在看着你，藤蔓在听着你。", "The jaguars watch you, the vines listen."}, {"雨林从不邀请客人，只邀请食物。", "The jungle invites no guests, only food."}}, {lord, "right", {"我们不好消化。", "We are hard to digest."}}}},
    [11] = {[44] = {{431, "left", {"年轻人，壶里有茶，火边有位子。", "There is tea in the pot, young one, and room by the fire."}, {"不过喝完之后，我的狼还得吃晚饭。", "But when you have drunk, my wolves still need their supper."}}, {lord, "right", {"谢谢您的茶，老人家。", "Thank you for the tea, old man."}}}},
    [12] = {[37] = {{422, "left", {"三百年……你的声音吵醒了我。", "Three hundred years ... your voice has woken me."}, {"冰会让你也安静下来。", "The ice will make you silent, too."}}, {lord, "right", {"春天来了，骑士。", "Spring has come, knight."}}}},
    [13] = {[37] = {{441, "left", {"哈哈！数一数：闪电，一、二……轰！", "Ha! Count with me: lightning, one, two ... boom!"}, {"下一道就劈在你头上！", "The next one strikes your head!"}}, {lord, "right", {"打雷的人，总是站得最高的那个。", "Lightning strikes whoever stands highest."}}}},
    [14] = {[48] = {{413, "left", {"我守过四座城，四座都烧光了。", "I held four cities. All four burned down."}, {"这里没有东西可烧了，所以我留了下来。", "Here nothing is left to burn, so I stayed."}}, {lord, "right", {"放下剑吧，雷诺，围城已经结束了。", "Lay down your sword, Renault. The siege is over."}}}},
    [15] = {[48] = {{442, "left", {"别踩！那是我母亲的血。", "Watch your step! That is my mother's blood."}, {"火山一生气，谁也哄不好。", "When the volcano is angry, nobody can calm her."}}, {lord, "right", {"我们会走得很快。", "We shall walk fast."}}}},
    [16] = {[52] = {{423, "left", {"多美的一张脸，我要把它收进水晶里。", "What a pretty face. I shall keep it in a crystal."}, {"你看，那边还有一个空位。", "Look, there is a free place over there."}}, {lord, "right", {"留给你自己吧。", "Keep it for yourself."}}}},
    [17] = {[54] = {{432, "left", {"等这片花瓣落到水面，我就放箭。", "When this petal touches the water, I let my arrow fly."}}, {lord, "right", {"那我就在它落下之前赶到。", "Then I must be with you before it does."}}}},
    [18] = {[49] = {{532, "left", {"我的根在你脚下，我的孢子在你肺里。", "My roots are under your feet, my spores in your lungs."}, {"再等一百年，你也会开花。", "Wait a hundred years, and you will bloom as well."}}, {lord, "right", {"我没有那么多时间。", "I haven't got the time."}}}},
    [19] = {[51] = {{522, "left", {"跪下。你脚下的每一块石头，都盖着一位国王。", "Kneel. Each stone under your feet covers a king."}, {"而他们都曾向我下跪。", "And each of them knelt to me."}}, {lord, "right", {"那么今天，请您站起来迎战。", "Then today you had better stand up and fight."}}}},
    [20] = {[54] = {{515, "left", {"钟声还在水下响着，每天早晨我都去敲。", "The bells still ring under the water. I sound them every morning."}, {"孩子，不要走近，我答应过要守着他们。", "Come no closer, child. I promised to watch over them."}}, {lord, "right", {"他们可以安息了，圣者。", "They may rest now, Saint Alwin."}}}},
    [21] = {[49] = {{531, "left", {"你好！你是走上来的吗？真笨，云可以坐呀。", "Hello! Did you walk up here? How silly, one can ride on the clouds."}, {"赢了我，我就教你。", "Beat me, and I shall teach you."}}, {lord, "right", {"一言为定。", "It's a promise."}}}},
    [22] = {[53] = {{541, "left", {"它有三百步长，我用了三天三夜。", "It was three hundred paces long, and it took me three days and nights."}, {"你嘛，半个早晨就够了。", "For you half a morning will do."}}, {lord, "right", {"那头巨兽没有带军队来。", "The leviathan didn't bring an army."}}}},
    [23] = {[53] = {{516, "left", {"只有月亮照得到的东西，才值得狩猎。", "Only what the moon shines upon is worth the hunt."}, {"请跑吧，我会数到一百。", "Please run. I shall count to a hundred."}}, {lord, "right", {"公主，猎物今晚不跑。", "Tonight the game won't run, princess."}}}},
    [24] = {[53] = {{621, "left", {"没有人教过你吗？走进王庭之前要先脱下头盔。", "Did nobody teach you? One takes off one's helmet before one enters a court."}, {"连同里面的东西。", "And what is inside."}}, {lord, "right", {"陛下，我不是来跳舞的。", "I haven't come to dance, Your Majesty."}}}},
    [25] = {[53] = {{631, "left", {"这一天我在星图上见过，也见过它的结局。", "I have seen this day in the stars, and how it ends."}, {"奇怪……结局那一页，刚刚变成了空白。", "Strange ... that page has just turned blank."}}, {lord, "right", {"那就由我们来写。", "Then we shall write it."}}}},
    [26] = {[53] = {{612, "left", {"我也曾从晨曦平原出发，也曾以为坐上这里就能结束一切。", "I too set out from the Dawn Plains, and thought that on this throne all would end."}, {"王座不会结束任何事，它只会等下一个人。", "The throne ends nothing. It waits for the next one."}},
        {lord, "right", {"我不是来坐它的，亚瑟兰。我是来带你回家的。", "I haven't come to sit on it, Artheran. I have come to take you home."}}}},
}

-- What each land's hermit says when they join the player, or send their pupils or a book: {speaker, text}. The first hermit's story is in plots.lua.
local hermits = {
    [2] = {213, {"我们全村的人都想上战场。带上我们吧，我会管好他们的！", "Our whole village wants to fight. Take us with you: I'll look after them!"}},
    [3] = {232, {"风告诉我您会来。它还说，我该跟您走。", "The wind told me that you would come. It also says that I should go with you."}},
    [4] = {231, {"我才不是小孩！我爬得上这里每一棵红枫。带我走吧！", "I'm no child! I can climb every maple here. Take me along!"}},
    [5] = {212, {"我的船沉了，眼睛也只剩一只，不过骂起新兵来照样响亮。", "My ship is gone and so is one eye, but I can still shout at recruits."}},
    [6] = {242, {"骨头说，往北走的人会赢。您正好往北走，那我也去。", "The bones say that whoever goes north will win. You go north, so I come along."}},
    [7] = {411, {"这本书我读了四十年，该换一个人读了。", "For forty years I have read this book. It is somebody else's turn."}},
    [8] = {411, {"沙漠会吞掉一切，唯独吞不掉写下来的字。请收好。", "The desert swallows everything but the written word. Keep it well."}},
    [9] = {drillmaster, {"峡谷的回声教会了我的弟子们列队。他们是您的了。", "The canyon's echo taught my pupils to march in step. They are yours."}},
    [10] = {teacher, {"雨下了九十天，弟子们闲得发慌。请给他们找点事做。", "For ninety days it has rained, and my pupils are bored. Give them something to do."}},
    [11] = {drillmaster, {"木柴劈完了，他们的手臂也练出来了。", "All the wood is split, and their arms have grown strong."}},
    [12] = {teacher, {"能在这里过冬的人，什么都不怕。带他们走吧。", "Whoever has wintered here fears nothing. Take them with you."}},
    [13] = {drillmaster, {"他们听着雷声睡觉，战鼓不会吓到他们。", "They sleep through the thunder: drums won't frighten them."}},
    [14] = {teacher, {"灰烬下面总有火种。这些人就是。", "Under ashes there are always embers. Here they are."}},
    [15] = {drillmaster, {"我请他们喝茶，他们却想去打仗。年轻人啊。", "I offered them tea, and they want to go to war. Young people!"}},
    [16] = {teacher, {"在黑暗里住久了，他们想看看太阳。", "They have lived in the dark for long and want to see the sun."}},
    [17] = {drillmaster, {"花开花落十七次，他们的剑法也学成了。", "Seventeen times the cherries have bloomed, and they have learned to use a sword."}},
    [18] = {teacher, {"别吃红色的那种。除了这一点，他们什么都懂。", "Don't eat the red ones. Apart from that they know all they need."}},
    [19] = {drillmaster, {"他们守着坟墓长大，最懂得珍惜活着的人。", "They grew up among graves and know what the living are worth."}},
    [20] = {teacher, {"他们的祖先就住在水下的那些街上。让他们为故乡而战。", "Their forefathers lived in those streets under the water. Let them fight for their home."}},
    [21] = {drillmaster, {"从这里往下看，所有的战争都很小。可是他们还是想去。", "From up here all wars look small. They want to go all the same."}},
    [22] = {teacher, {"骨头不会说话，所以我教他们听。", "Bones don't speak, so I taught them to listen."}},
    [23] = {drillmaster, {"他们不需要火把，闭着眼睛也能找到敌人。", "They need no torches: they find the enemy with their eyes closed."}},
    [24] = {teacher, {"在女王的花园里剪了十年树篱，他们早就想剪点别的了。", "For ten years they clipped the queen's hedges. They would like to clip something else."}},
    [25] = {drillmaster, {"每落下一颗星，我就收一名弟子。您看，天上已经空了不少。", "For each star that fell I took a pupil. As you see, the sky has become quite empty."}},
    [26] = {teacher, {"走到这里的人很少，敢继续走的更少。他们敢。", "Few come as far as this, and fewer dare to go on. These do."}},
}

-- Deletes the record that started the story, and opens the fight.
local function fight(id)
    return {code(([[function()
        local record = AppStatic:getManager("playerdata.playerdatamgr"):GetPlayerDataOne("lsTempData", {type = 6, param = %d})
        if record then AppStatic:getManager("guide.guidemgr"):UseLsTempData(record.dataId) end
        local map = AppStatic.component.viewUtil.FindSceneView("worldmap.mapscene")
        if map then map:OpenBuildingHint(%d) end
    end]]):format(id, id))}
end

return function(write)
    local function condition(id, check, plot, turnsBack) write("condition/" .. id, {turnsBack = turnsBack, check = {check}, opt = {opt = {{type = 5, mgrName = "plot.plotmgr", funcName = "ForceOpenPlot", param = {plot}}}}}) end
    for land, stories in pairs(arrivals) do
        for number, pages in pairs(stories) do
            local id = land * 1000000 + 51000 + number
            condition(id, {type = 2, param = {name = "lsTempData", filter = {type = 6, param = id}}, value = 1}, id)
            story(write, id, pages, fight(id))
        end
    end
    -- Warnings that are shown as long as they apply: all teams are empty, or all soldiers are too weak.
    for id = 1051001, 1051003 do condition(id, {type = 2, param = {name = "teamsoldier", value = "amount"}, value = 1, opt = "<"}, 7001, true) end
    condition(1051004, {type = 2, param = {name = "soldier", filter = {level = {opt = ">=", value = 3}}}, value = 1, opt = "<"}, 6036, true)
    for land, hermit in pairs(hermits) do story(write, land * 1000000 + 91001, {{hermit[1], "right", hermit[2]}}) end
end
