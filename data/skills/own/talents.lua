-- Talents that aren't in ../given/.
local g = require "skills.given.talents"
local rules = require "skills.rules"

local function troops(number) return say("{1}或稀有", "{1} or rare", g.races[number]) end
g.talent(32201, {"恐怖骑士", "Dread Knight"}, 34201, troops(2), g.race(2), g.same, {{g.hp, 2}, {g.dmg, 1}})
g.talent(32301, {"森林游侠", "Forest Ranger"}, 34301, troops(3), g.race(3), g.same, {{g.hp, 2}, {g.dmg, 1}})
g.talent(35611, {"光耀剑士", "Radiant Blade"}, 35611, troops(1), g.race(1), g.oneMore, {{g.dmg, 6}}, "stronger")
g.talent(35612, {"幽冥剑士", "Nether Blade"}, 35612, troops(2), g.race(2), g.oneMore, {{g.dmg, 6}}, "stronger")
g.talent(35623, {"守林骑士", "Forest Guardian"}, 35623, troops(3), g.race(3), g.oneMore, {{g.hp, 12}}, "stronger")
g.talent(35624, {"战歌骑士", "Warsong Knight"}, 35624, troops(4), g.race(4), g.oneMore, {{g.hp, 12}}, "stronger")

for _, row in ipairs {
    {35601, {"战争大师", "War Master"}, {"攻击", "attack"}, {"部队伤害", "damage of troops"}, 10},
    {35602, {"防御大师", "Defence Master"}, {"防御", "defence"}, {"部队生命", "life of troops"}, 20},
    {35603, {"魔法大师", "Magic Master"}, {"魔力", "magic"}, {"英雄魔力", "the hero's magic"}, 20},
} do
    skill(row[1], row[2], say("英雄{1}高于敌方英雄时，{2}+{3}%", "While the hero's {1} is above the enemy hero's: {2} +{3}%", row[3], row[4], shown(row[5])),
          {school = 1, quality = 5, icon = row[1], bufflist = effectsOf(row[1])})
end

-- The second part of the school talents: a rolled talent also gives the skill with the next id, which raises the levels of the
-- hero's skills of that school.
local names = {{"进攻系", "attack"}, {"防御系", "defence"}, {"指挥系", "command"}, {"天命系", "destiny"}, {"魔抗系", "magic resistance"},
    {"光明系", "light"},
               {"黑暗系", "dark"}, {"元素系", "elemental"}, {"精神系", "spirit"}}
for number, school in ipairs {16, 32, 128, 256, 64, 1, 2, 4, 8} do
    local of = 30001 + number * 10
    local talent = rules.skills[of]
    skill(of + 1, {talent.name, rules.english[talent.name]}, say("{1}技能等级+{2}", "Levels of {1} skills +{2}", names[number], shown(value(1, "2*lv"))),
          {type = 2, school = school, quality = 3, icon = of, param = code "function(level) return 2*level end"})
end
