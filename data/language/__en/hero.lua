return {
    hero_uplevel_1 = "Attack {1} + {2}", hero_uplevel_2 = "Defence {1} + {2}", hero_uplevel_3 = "Magic {1} + {2}", hero_uplevel_4 = "Leadership {1} + {2}",
    attack = "Attack", defence = "Defence", magic = "Magic", soldiers = "Leadership",

    -- The list, dismissal
    ["英雄"] = "Heroes", ["魂石"] = "Souls", ["英雄谱"] = "Hero book", ["分解"] = "Take apart", ["分解英雄"] = "Dismiss", ["完成"] = "Done",
    ["该英雄已组建部队，无法分解"] = "This hero leads a team", ["该英雄在训练中，无法分解"] = "This hero is in training",
    ["校场升到{1}级后可解锁"] = "Opens with the drill ground at level {1}", ["没有可训练的英雄"] = "No hero can be trained",
    ["英雄正忙"] = "The hero is busy",

    -- One hero
    ["{1}级"] = "Lv.{1}", ["{1}星"] = "{1}-star ", ["{1}星开启"] = "Opens at {1}★", ["无专属技能"] = "No exclusive skill", ["可学习"] = "Learn", ["升星"] = "Star up",
    ["重置天赋"] = "New talents", ["英雄达到{1}星后可开启"] = "Opens when the hero has {1}★", ["该英雄已满级"] = "This hero has reached the top level",
    ["没有可学习的技能书，可在【国家商店】中兑换"] = "You have no skill book. The country's shop offers them",
    ["暂无该部位宝物，可以通过【宝物】按钮打造获得"] = "Nothing spare for this slot. Take one off another hero or forge one at the smithy",
    ["装  备"] = "Equip", ["卸  下"] = "Unequip", ["使用成功"] = "Used", ["按住可以连续使用"] = "Hold to use more",
    ["英雄等级不能超过领主等级"] = "A hero's level can't pass the lord's",
    ["该天赋会从以下天赋中随机选择"] = "One of these talents, at random",

    -- Equipment
    ["套装：{1}"] = "Set: {1}", ["{1}件"] = "{1} pcs", ["附加属性"] = "Extra attributes", ["重铸"] = "Reforge", ["更换"] = "Change",
    ["{1} <font color='#9aa8c0'>（最高{2}）</font>"] = "{1} <font color='#9aa8c0'>(max {2})</font>",
    ["<font color='#FFFF00'>（幸运）</font>"] = "<font color='#FFFF00'> (lucky)</font>",

    -- New levels and stars
    ["英雄升级"] = "Hero level up", ["领主升级"] = "Lord level up", ["带兵上限提升至 {1}"] = "Leads up to {1} soldiers", ["点击任意位置继续"] = "Tap anywhere to continue",
    ["主城大厅可以升级到"] = "The great hall can now reach", ["英雄的等级上限提升"] = "Heroes can now reach one level higher",
    ["英雄升星"] = "Star up", ["升星成功"] = "Star up!", ["英雄卡 {1}/{2}"] = "Hero cards {1}/{2}", ["需要英雄达到{1}级"] = "The hero must reach level {1}",
    ["开启新的技能栏"] = "A new skill slot", ["{1}星：开启新的技能栏"] = "{1}★: one more skill", ["天赋等级 {1} → {2}"] = "Talents {1} → {2}",
    ["天赋等级提升 {1} → {2}"] = "Talents grow {1} → {2}", ["请先在界面下方点选足够的英雄卡"] = "Choose enough hero cards below first",
    ["升星需要另一张该英雄的卡：可在酒馆招募，或用其魂石合成"] = "A star takes another card of this hero: from the tavern, or combined from souls",
    ["该英雄在队伍中"] = "This hero is in a team", ["该英雄在训练中"] = "This hero is in training", ["英雄卡不足"] = "Not enough hero cards",
    ["不能使用这张英雄卡"] = "This hero card can't be used", ["已达到最高星级"] = "This hero has all stars",

    -- Skills
    ["必须选一个技能"] = "You must choose a skill", ["请选择一个技能"] = "Choose a skill", ["点击空白处学习选中的技能"] = "Tap outside to learn this skill",
    ["学习"] = "Learn", ["学习技能"] = "Learn a skill", ["技能升级"] = "Upgrade skill", ["当前等级: Lv{1}"] = "Now: Lv.{1}", ["下一等级: Lv{1}"] = "Next: Lv.{1}", ["遗忘"] = "Forget", ["遗忘技能"] = "Forget a skill",
    ["遗忘技能后将返还"] = "You get back", ["搭配天赋：{1}"] = "Goes with the talent {1}", ["特殊"] = "Special",
    ["已达到最高等级"] = "The highest level", ["需要提升英雄学堂"] = "Upgrade the hero school first", ["英雄等级不足"] = "The hero's level is too low",
    ["英雄品质大于该技能书品质方可学习"] = "The hero's quality is too low for this book", ["英雄已经学习过该技能了"] = "The hero knows this skill",
    ["不能学习该技能"] = "This skill can't be learned", ["技能栏已有技能"] = "This slot has a skill already", ["技能栏未开启"] = "This slot isn't open yet",
    ["没有可遗忘的技能"] = "There is no skill to forget", ["该英雄没有专属技能"] = "This hero has no exclusive skill",

    -- Training
    ["英雄训练"] = "Training", ["开始训练"] = "Train", ["结束训练"] = "End training", ["训练完成"] = "Training done", ["领取经验"] = "Claim", ["训练加速"] = "Speed up",
    ["带兵：{1}"] = "Leadership: {1}", ["最长训练时间：{1}"] = "Trains up to {1}", ["每小时经验：{1}"] = "Experience per hour: {1}", ["已获得经验：{1}"] = "Experience so far: {1}",
    ["获得经验：{1}"] = "Experience: {1}", ["{1}级 {2}%"] = "Lv.{1}, {2}%", ["立即获得{1}点经验"] = "{1} experience at once", ["今日还有{1}次免费"] = "Free today: {1}",
    ["英雄经验+{1}"] = "Hero Experience +{1}", ["该英雄已经在训练中"] = "This hero is in training already", ["训练位已满"] = "All training places are taken",
    ["不能加速"] = "This can't be sped up",

    -- New talents
    ["当前天赋"] = "Now", ["新的天赋"] = "New", ["重置"] = "Reset", ["再次重置"] = "Roll again", ["保留原天赋"] = "Keep the old", ["保存"] = "Take the new",
    ["该天赋不能重置"] = "This talent is fixed",
}
