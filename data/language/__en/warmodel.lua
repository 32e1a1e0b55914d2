return {
    ["黑暗军团"] = "The Dark Legion", ["战况"] = "Battle", ["终止"] = "Stop",

    ["攻击{1}成功"] = "The attack on {1} succeeded", ["攻击{1}失败"] = "The attack on {1} failed", ["有敌人向你发起进攻，请做好防守准备"] = "An enemy is attacking you. Prepare your defence!",
    ["非活动时间无法进入"] = "Open during its event only", ["免战中，无法进入"] = "Under protection: no one may enter",
    ["需要开启赛季第二阶段才可进攻"] = "Can be attacked from the season's second stage on", ["需要消灭该国家其他大城市才可进攻"] = "All other large cities of that country must fall first",
    ["城市交战中，不能转移"] = "There is a battle: you can't move now", ["该城市没有我方部队，不能转移"] = "None of your troops stands there", ["该城市与所在城市不连通"] = "No road leads there",
    ["{1}的部队已复活，可以再次出征"] = "{1}'s troops are back and may march again", ["英雄{1}的部队已经到达{2}，等候指令"] = "{1}'s troops have reached {2} and await orders",
    ["英雄{1}的部队在{2}的战斗中全军覆没，已经自动返回王城了"] = "{1}'s troops fell in the battle of {2} and have returned to the capital",
    ["英雄{1}的部队在{2}的战斗中战胜了对手，已经进入空闲状态"] = "{1}'s troops have won the battle of {2} and are free again",
    ["领主9级以内，自动恢复一半兵力，并可免费复活"] = "Up to level 9 half of the fallen return, and reviving is free", ["你的等级太低，受到系统保护，自动恢复一半兵力"] = "You are protected: half of the fallen return",
    ["您的部队所在城市{1}正在发生战斗，是否及时加入城战，协助防守？"] = "There is a battle in {1}, where your troops stand. Shall they join the defence?",
    ["您的国家宝藏长时间没有捡取，是否重新刷新这个国家宝藏的位置"] = "Your treasure chest has been lying there for a long time. Move it to another city?", ["查看"] = "Look",
    ["没有士兵，我可走不远！"] = "Without soldiers I won't get far!", ["请给我派些士兵吧。"] = "Please send me some soldiers.", ["兵强马壮，随时可以出征！"] = "We are strong and ready to march!",
    ["全速前进，别掉队！"] = "Full speed ahead, keep up!", ["等我回来，再战一场！"] = "I'll be back for another fight!", ["跑了这么远，让我歇口气。"] = "We have come far. Let me catch my breath.",
    ["国战{1}继续"] = "War resumes at {1}",
}
