return {
    ["兵营升级后，会有新的兵种来投"] = "Upgraded barracks attract new types of soldiers",
    -- The list of soldier types, and the screen of a single type
    ["兵种"] = "Soldiers", ["全部"] = "All", ["人类"] = "Human", ["亡灵"] = "Undead", ["精灵"] = "Elf", ["兽人"] = "Orc", ["传说"] = "Legend",
    ["后备 {1}"] = "Reserve {1}", ["旧兵 {1}"] = "+{1} old", ["解锁"] = "Unlock", ["新训练的士兵为此等级；已有的士兵请在“部队”中点击后晋升"] = "Recruits have this level from now on. Tap old soldiers in Teams to promote them.", ["新"] = "New", ["生命"] = "Life", ["伤害"] = "Damage", ["特色"] = "Special",
    ["点击查看"] = "Tap to read", ["类型"] = "Type", ["速度"] = "Speed", ["种族"] = "Race", ["士兵特色"] = "What they are good at",
    ["技能"] = "Skills", ["搭配效果"] = "Synergy", ["可重置为{1}级或{2}星"] = "Can go back to level {1} or {2}★",
    ["重置等级"] = "Reset level", ["重置星级"] = "Reset stars", ["该兵种无需重置星级"] = "These soldiers have no stars to reset",
    ["该兵种无需重置等级"] = "These soldiers have no level to reset", ["功能暂未开启"] = "Not open yet",
    ["兵种升到{1}星后可开启"] = "Opens at {1}★", ["(激活条件：{1})"] = "(Needs: {1})",
    ["激活"] = "Activate", ["可激活"] = "Can be activated", ["可升级"] = "Can be upgraded", ["{1}星{2}可激活"] = "Needs {2}, {1}★",
    ["{1}星{2}后,"] = "With a {1}-star {2}: ", ["激活效果成功"] = "Effect activated", ["升级效果成功"] = "Effect upgraded",

    -- Training
    ["训练士兵"] = "Train soldiers", ["选择要训练的数量，训练完成后士兵进入后备。"] = "Choose how many. Trained soldiers join the reserve.",
    ["需要兵营达到{1}级"] = "Needs barracks of level {1}", ["兵营训练队列已满"] = "All training places are taken",
    ["训练队列已满，购买月卡可以额外获得训练队列，你是否需要购买月卡？"] = "All training places are taken. The monthly card brings one more. Buy it?",
    ["是否要花费{1}{2}立即消除冷却"] = "Finish the next training now for {1} {2}?", ["训练开始"] = "Training has begun",

    -- Levels, stars, reset
    ["兵营等级不足"] = "Your barracks' level is too low", ["升级成功"] = "Upgraded", ["获得新兵种"] = "New soldiers",
    ["重置兵种"] = "Reset soldiers", ["重置成功"] = "Reset done",
    ["重置后为{1}级{2}星，并返还以下资源："] = "They go back to level {1} and {2}★. You get back:",
    ["{1}星激活"] = "From {1}★", hp = "Life", damage = "Damage", speed = "Speed", ["射程"] = "Range", ["等级"] = "Level", ["星级"] = "Stars",
}
