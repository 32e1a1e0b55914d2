return {
    ["技能学院"] = "Skill Academy", ["选择一名英雄，看看能得到什么技能"] = "Choose a hero to see the skill you would gain. The research takes the hero for good", ["研发中"] = "Research", ["研发新技能"] = "New research", ["拆解研发"] = "Dismiss hero", ["技能研发"] = "Research",
    ["研发进度 {1} {2}"] = "Progress {1} {2}", ["放弃研发"] = "Give up", ["研发"] = "Dismiss heroes", ["放弃"] = "Give up", ["不要"] = "Continue",
    ["是否要放弃本次研发"] = "Give up this research?", ["该英雄没有可以拆解的新技能"] = "This hero knows nothing new",
    ["研发进度已经满了，不用再添加了"] = "The research needs no more heroes",
}
