-- Items: what the bag holds. `source` names a row of itemsource.lua.
--
-- kind: 1 plain, 2 skill book, 3 box to open, 4 drawing, 5 rune. Bag pages: 1 boxes, 2 materials, 3 books, 4 drawings
-- and runes.
local function currency(kind, amount) return {type = 1, param = kind, amount = amount, randamount = 0, const = true} end
local function item(id, amount) return {type = 4, param = id, amount = amount, randamount = 0, const = true} end

-- id, icon, quality, param, source, name, description
local plain = {
    {100, "redpacket", 4, 0, 3, "国家红包", "Country Red Packet", "发给国家成员的红包。", "A gift for all members of the country."},
    {101, "tonic", 3, 20, 3, "醒神药剂", "Tonic", "使用后减少部队疲劳。", "Takes tiredness off a team."},
    {151, "essence", 3, 0, 100, "英灵结晶", "Spirit Crystal", "升级英雄专属技能的材料。", "Raises exclusive skills."},
    {152, "essence", 4, 0, 100, "高级英灵结晶", "Fine Spirit Crystal", "升级史诗英雄专属技能的材料。", "Raises exclusive skills of epic heroes."},
    {153, "essence", 5, 0, 100, "传说英灵结晶", "Legendary Spirit Crystal", "升级传说英雄专属技能的材料。", "Raises exclusive skills of legendary heroes."},
    {174, "ticket", 4, 0, 101, "高级召唤券", "Summoning Ticket", "在酒馆进行一次高级招募。", "One premium recruitment in the tavern."},
    {193, "token", 4, 0, 101, "英雄信物", "Hero's Token", "限时英雄活动的奖励。", "A reward of limited hero events."},
    {194, "token", 5, 0, 101, "传说信物", "Legend's Token", "限时英雄活动的奖励。", "A reward of limited hero events."},
    {195, "expbook", 2, 500, 102, "初级战记", "Plain War Chronicle", "使英雄获得500点经验。", "Gives a hero 500 experience."},
    {196, "expbook", 3, 2500, 102, "中级战记", "Fine War Chronicle", "使英雄获得2500点经验。", "Gives a hero 2500 experience."},
    {197, "expbook", 4, 12000, 102, "高级战记", "Great War Chronicle", "使英雄获得12000点经验。", "Gives a hero 12000 experience."},
    {1001, "starstone", 2, 0, 103, "兵种星石", "Star Stone", "提升普通兵种的星级。", "Raises the stars of common soldiers."},
    {1002, "starstone", 4, 0, 103, "精锐星石", "Elite Star Stone", "提升精锐兵种的星级。", "Raises the stars of elite soldiers."},
    {1003, "starstone", 5, 0, 103, "稀有星石", "Rare Star Stone", "提升稀有兵种的星级。", "Raises the stars of rare soldiers."},
    {2101, "treasuremap", 3, 0, 11, "藏宝图", "Treasure Map", "标记着宝藏位置的地图。", "Marks the place of a treasure."},
    {2102, "rubbing", 4, 0, 5, "神器拓片", "Relic Rubbing", "合成神器与符文的材料。", "Material for artifacts and runes."},
}

-- Boxes: subtype 1 may be opened many at once, 2 lets the player choose, 3 always holds the same.
-- id, subtype, icon, quality, contents, name
local boxes = {
    {142, 1, "supply", 2, {currency(2, 2000), currency(3, 2000)}, "补给箱", "Supply Box"},
    {166, 3, "expbox", 3, {item(196, 3)}, "战记箱", "Chronicle Box"},
    {167, 2, "choicebox", 4, {item(197, 2), item(1002, 5), item(152, 1)}, "自选宝箱", "Box of Choice"},
    {177, 3, "coinbox", 3, {currency(2, 50000)}, "金币箱", "Coin Box"},
    {178, 3, "foodbox", 3, {currency(3, 50000)}, "粮食箱", "Food Box"},
    {179, 3, "stonebox", 3, {currency(4, 50000)}, "石料箱", "Stone Box"},
    {180, 3, "ironbox", 3, {currency(5, 30000)}, "铁锭箱", "Iron Box"},
    {181, 3, "crystalbox", 4, {currency(6, 10000)}, "水晶箱", "Crystal Box"},
    {182, 3, "ticket", 3, {currency(2, 5000)}, "礼品卡碎片·壹", "Gift Card Piece 1"},
    {183, 3, "ticket", 3, {currency(3, 5000)}, "礼品卡碎片·贰", "Gift Card Piece 2"},
    {184, 3, "ticket", 3, {currency(4, 5000)}, "礼品卡碎片·叁", "Gift Card Piece 3"},
    {185, 3, "ticket", 3, {currency(5, 5000)}, "礼品卡碎片·肆", "Gift Card Piece 4"},
    {190, 2, "armsbox", 3, {item(1030001, 1), item(2030001, 1), item(3030001, 1), item(4030001, 1)}, "精良军械箱", "Fine Arms Box"},
    {191, 2, "armsbox", 4, {item(1040001, 1), item(2040001, 1), item(3040001, 1), item(4040001, 1)}, "史诗军械箱", "Epic Arms Box"},
    {192, 2, "armsbox", 5, {item(1050001, 1), item(2050001, 1), item(3050001, 1), item(4050001, 1)}, "传说军械箱", "Legendary Arms Box"},
}

-- Badges unlock elite and rare soldier types; the badge of type 1RSS is 3RSS.
local badges = {
    {3103, 4, "狮鹫徽记", "Gryphon Badge"}, {3104, 4, "骑士徽记", "Knight Badge"}, {3203, 4, "石像鬼徽记", "Gargoyle Badge"},
    {3206, 4, "食尸鬼徽记", "Ghoul Badge"}, {3303, 4, "角鹰徽记", "Hawk Badge"}, {3305, 4, "德鲁伊徽记", "Druid Badge"},
    {3403, 4, "飞龙徽记", "Wyvern Badge"}, {3404, 4, "牛头人徽记", "Minotaur Badge"}, {3501, 5, "圣龙徽记", "Dragon Badge"},
    {3503, 5, "泰坦徽记", "Titan Badge"},
}

-- A book has the id of the skill that it teaches: 6QGSS, quality Q, school G, number SS.
local schools = {{"光明", "Light"}, {"黑暗", "Darkness"}, {"元素", "Elements"}, {"精神", "Spirit"}}
local volumes = {{"上卷", "I"}, {"中卷", "II"}, {"下卷", "III"}}

return function(write)
    local order = 0
    local function add(id, fields)
        order = order + 1
        fields.id, fields.sortid = id, order
        write("item/" .. id, fields)
    end

    for _, row in ipairs(boxes) do
        local id, subtype, icon, quality, drops, name, english = unpack(row)
        add(id, {type = 3, subtype = subtype, icon = icon, quality = quality, dropList = drops, pag = 1, param = 0, sourceid = 104,
                 name = T(name, english),
                 desc = subtype == 2 and T("打开后可以选择一件物品。", "Open it and choose one thing.") or T("打开后获得其中的物品。", "Open it and take what it holds.")})
    end
    for _, row in ipairs(plain) do
        local id, icon, quality, param, source, name, english, desc, descEnglish = unpack(row)
        add(id, {type = 1, icon = icon, quality = quality, param = param, pag = 2, sourceid = source, name = T(name, english),
                 desc = T(desc, descEnglish)})
    end
    for _, row in ipairs(badges) do
        local id, quality, name, english = unpack(row)
        add(id, {type = 1, icon = "badge" .. math.floor(id / 100) % 10, quality = quality, param = 0, pag = 2, sourceid = 1,
                 name = T(name, english), desc = T("收集足够数量可以解锁对应兵种。", "Enough of them unlock the soldier type.")})
    end
    for quality = 3, 5 do
        for school, name in ipairs(schools) do
            for number, volume in ipairs(volumes) do
                local id = 60000 + quality * 1000 + school * 100 + number
                add(id, {type = 2, icon = "book" .. school, quality = quality, param = id, pag = 3, sourceid = 2,
                         name = T(name[1] .. "之书·" .. volume[1], "Book of " .. name[2] .. " " .. volume[2]),
                         desc = T("让英雄学习技能，也用于升级技能。", "Teaches a hero its skill and raises it.")})
            end
        end
    end
    for _, id in ipairs {62502, 62602} do
        add(id, {type = 2, icon = "book1", quality = 2, param = id, pag = 3, sourceid = 2, name = T("入门之书", "Primer"),
                 desc = T("让英雄学习技能，也用于升级技能。", "Teaches a hero its skill and raises it.")})
    end
    require("artifacts").items(add)
end
