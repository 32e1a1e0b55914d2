-- Texts of the hero screens that the code looks up by a key.
return {
    hero_uplevel_1 = "攻击 {1} + {2}", hero_uplevel_2 = "防御 {1} + {2}", hero_uplevel_3 = "魔法 {1} + {2}", hero_uplevel_4 = "带兵 {1} + {2}",
    attack = "攻击", defence = "防御", magic = "魔法", soldiers = "带兵",
}
