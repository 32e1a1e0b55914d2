-- Sets of treasures: two tiers of twelve patterns.
local races = {{"人类", "human"}, {"亡灵", "undead"}, {"精灵", "elf"}, {"兽人", "orc"}, {"精英", "elite"}}
local schools = {{"光明魔法基础伤害和治疗量", "Base damage and healing of light magic"}, {"黑暗魔法基础伤害", "Base damage of dark magic"},
                 {"元素魔法基础伤害", "Base damage of elemental magic"}, {"精神魔法基础伤害", "Base damage of spirit magic"}}
local every = {"魔法基础伤害", "Base damage of magic"}

-- {troops with the bonuses, second bonus, offsets of the arming effects' ids}. The first bonus is hit points. If there is no second one here, the
-- bonuses are damage and hit points.
local patterns = {{nil, nil, {0}}, {nil, every, {0, 3}}}
for race = 1, 4 do
    patterns[2 + race] = {races[race], nil, {0, 4}}
    patterns[6 + race] = {races[race], schools[race], {0, 3}}
end
patterns[11], patterns[12] = {races[5], nil, {0, 4}}, {races[5], every, {0, 3, 6}}

local bases = {
    {{10, 160}, {180, 10}, {8, 220}, {10, 200}, {12, 180}, {15, 160}, {160, 15}, {160, 15}, {160, 15}, {160, 15},
    {15, 200}, {220, 15}},
    {{18, 360}, {360, 18}, {16, 440}, {18, 400}, {20, 360}, {22, 320}, {320, 22}, {320, 22}, {320, 22}, {320, 22},
    {22, 440}, {440, 22}},
}
for tier, rows in ipairs(bases) do
    for number, base in ipairs(rows) do
        local who, magic, steps = unpack(patterns[number], 1, 3)
        local troops = who and say("{1}和稀有兵种", "{1} and rare troops", who) or {"所有兵种", "all troops"}
        local first, second = shown(value(1, base[1] .. "+(lv-1)")), shown(value(2, base[2] .. "+(lv-1)"))
        local id, bufflist = 92200 + tier * 100 + number, {}
        for place, step in ipairs(steps) do bufflist[place] = id * 10 + step end
        skill(id, {"宝物套装", "Treasure Set"},
              magic and say("{1}生命+{2}\n{3}+{4}", "Life of {1} +{2}\n{3} +{4}", troops, first, magic, second)
                  or say("{1}伤害+{2}\n{1}生命+{3}", "Damage of {1} +{2}\nLife of {1} +{3}", troops, first, second),
              {quality = 4, groupid = 0, book = 0, talentSkillId = 0, bufflist = bufflist})
    end
end
