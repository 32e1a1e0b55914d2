-- Equipment of heroes. An id is T GG S NNN: type, grade, stars, number. Number 1 is plain, numbers from 2 belong to sets.
--
-- An attribute is {type, param, value}: type 1 attack, 2 defence, 3 magic, 4 soldiers, 10 a skill; param 1 percent, 2
-- growth in thousandths a level, 0 flat, or the skill.
local types = {
    {"weapon", "长剑", "Sword", 1, 12}, {"helmet", "头盔", "Helmet", 2, 10}, {"armour", "铠甲", "Armour", 4, 40},
    {"boots", "战靴", "Boots", 3, 9},
}
local grades = {{"新兵", "Recruit's"}, {"老兵", "Veteran's"}, {"骑士", "Knight's"}, {"将军", "General's"}, {"王者", "King's"}}

-- Sets by grade and number: name, the skill that four pieces give.
local sets = {
    {2, 2, "林间", "Woodland", 92301}, {3, 2, "铁壁", "Iron Wall", 92302}, {4, 2, "雄狮", "Lion", 92303},
    {4, 3, "暗影", "Shadow", 92304}, {5, 2, "圣光", "Holy Light", 92407}, {5, 3, "深渊", "Abyss", 92408},
}
local function id(kind, grade, star, number) return kind * 1000000 + grade * 10000 + star * 1000 + number end

local order = 0
local function piece(write, kind, grade, star, number, set)
    local icon, name, english, attr, value = unpack(types[kind])
    local title = set and {set[3], set[4]} or grades[grade]
    local tmplId = id(kind, grade, star, number)
    value = math.floor(value * grade * (1 + 0.25 * star))
    order = order + 1
    write("equips/" .. tmplId, {
        id = tmplId, name = T(title[1] .. name, title[2] .. " " .. english), icon = icon .. grade, quality = math.max(2, grade),
        type = kind, grade = grade, star = star, maxstar = 3, sortid = 1000 * (6 - grade) + order,
        baseAttr = {{type = attr, param = 0, value = value}, grade >= 4 and {type = attr, param = 2, value = 100 * grade} or nil},
        symp = set and grade * 100 + number or 0, exAttr = math.min(4, grade), chartKey = id(kind, grade, 0, 1),
        dissolve = grade >= 3 and 1 or 0, dissolveIron = 200 * grade * (star + 1),
        dissolveDropList = grade >= 3 and {{type = 4, param = 2102, amount = grade - 2, randamount = 0, const = true}} or nil,
        sourceid = grade >= 4 and 5 or 105,
    })
end

local function extras(write)
    -- Attributes that a piece may roll; each id also says how high it may roll and which value is lucky.
    local rolls = {{1, 0, 30}, {2, 0, 30}, {3, 0, 30}, {4, 0, 120}, {1, 1, 5}, {2, 1, 5}, {3, 1, 5}, {4, 1, 5}}
    for number, roll in ipairs(rolls) do
        write("equipexattr/" .. number, {attrType = roll[1], attrParam = roll[2], attrValueMax = roll[3], attrValueSpe = math.ceil(roll[3] * 0.9)})
    end
    local prices, descriptions, suits = {}, {}, {}
    for grade = 1, #grades do
        prices[grade] = {grade = grade, cost = {{type = 1, param = 5, value = 500 * grade}},
                         lockCost = {{type = 1, param = 1, value = 5 * grade}}}
        for kind = 1, 4 do
            for _, star in ipairs {0, 3} do
                table.insert(descriptions, {
                    equipGrade = grade, equipStar = star, equipQuality = math.max(2, grade), equipType = kind, star = star,
                    name = T("基础属性", "Basic attributes"), normalDesc = T("攻击、防御、魔法或带兵", "Attack, defence, magic or soldiers"),
                    luckyDesc = T("属性达到极限", "An attribute at its limit")})
            end
        end
    end
    for _, set in ipairs(sets) do
        for kind = 1, 4 do
            table.insert(suits, {equipGrade = set[1], equipType = kind, tmplId = id(kind, set[1], 3, set[2]), rare = set[2] > 2 and 1 or 0})
        end
        write("equiprandcost/" .. set[1], {costtype1 = 1, costparam1 = 5, costvalue1 = 5000 * set[1], costtype2 = 4, costparam2 = 2102, costvalue2 = set[1]})
    end
    write("equip/randexattr", prices)
    write("equip/randexattrdesc", descriptions)
    write("equip/randsuitdesc", suits)
end

return function(write)
    for grade = 1, #grades do
        for kind = 1, 4 do piece(write, kind, grade, 0, 1) end
    end
    for _, set in ipairs(sets) do
        local grade, number, name, english, skill = unpack(set)
        for kind = 1, 4 do piece(write, kind, grade, 3, number, set) end
        write("equipsymp/" .. grade * 100 + number, {
            id = grade * 100 + number, name = T(name .. "套装", english .. " Set"),
            attr = {[2] = {{type = 4, param = 0, value = 30 * grade}}, [4] = {{type = 10, param = skill, value = grade}}}})
    end
    extras(write)
    require("artifacts").equipment(write)
end
