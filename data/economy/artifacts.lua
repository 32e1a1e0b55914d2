-- Artifacts (equipment of type 5), the drawings that make them, and the runes set into them.

-- id, icon, name, grade, stars, rune slots, attributes, who may wear it
local artifacts = {
    {5040001, "horn", "远征号角", "Horn of the March", 4, 0, 1, {{type = 4, param = 1, value = 5}}, "return true"},
    {5041001, "horn", "远征号角", "Horn of the March", 4, 1, 2, {{type = 4, param = 1, value = 8}}, "return true"},
    {5050001, "crown", "王者之冠", "Crown of Kings", 5, 0, 2, {{type = 1, param = 1, value = 6}, {type = 2, param = 1, value = 6}}, "return tmpl.quality >= 4"},
    {5052001, "crown", "王者之冠", "Crown of Kings", 5, 2, 3, {{type = 1, param = 1, value = 10}, {type = 2, param = 1, value = 10}}, "return tmpl.quality >= 4"},
    {5050002, "eye", "先知之眼", "Eye of the Seer", 5, 0, 2, {{type = 3, param = 1, value = 10}}, "return tmpl.type == 3"},
}

-- item, what it makes, stars, vendor row that holds its price
local drawings = {{5101, 5040001, 0, 11}, {5102, 5041001, 1, 12}, {5103, 5050001, 0, 13}, {5104, 5052001, 2, 14}, {5105, 5050002, 0, 15}}

-- Drawings that raise plain equipment to a set piece.
local upgrades = {{5111, 1053002}, {5112, 2053002}, {5113, 3053002}, {5114, 4053002}}

-- item, name, quality, attribute
local runes = {
    {5201, "力量符文", "Rune of Strength", 3, {type = 1, param = 0, value = 15}},
    {5202, "坚韧符文", "Rune of Endurance", 3, {type = 2, param = 0, value = 15}},
    {5203, "智慧符文", "Rune of Wisdom", 4, {type = 3, param = 0, value = 20}},
    {5204, "统御符文", "Rune of Command", 4, {type = 4, param = 0, value = 60}},
}

local function items(add)
    for _, row in ipairs(drawings) do
        add(row[1], {type = 4, icon = "drawing", quality = math.floor(row[2] / 10000) % 100, param = row[1], pag = 4, sourceid = 12,
                     name = T("神器图纸", "Artifact Drawing"), desc = T("记载着神器的制作方法。", "Tells how an artifact is made.")})
    end
    for _, row in ipairs(upgrades) do
        add(row[1], {type = 4, icon = "drawing", quality = 5, param = row[1], pag = 4, sourceid = 13,
                     name = T("套装图纸", "Set Drawing"), desc = T("将传说装备改造为套装。", "Turns legendary equipment into a set piece.")})
    end
    for _, row in ipairs(runes) do
        add(row[1], {type = 5, icon = "rune", quality = row[4], param = row[1], pag = 4, sourceid = 14, name = T(row[2], row[3]),
                     desc = T("镶嵌在神器上。", "Set into an artifact.")})
    end
end

local function equipment(write)
    for order, row in ipairs(artifacts) do
        local id, icon, name, english, grade, star, slots, attributes, condition = unpack(row)
        write("equips/" .. id, {
            id = id, name = T(name, english), icon = icon, quality = grade, type = 5, grade = grade,
            star = star, maxstar = 3, sortid = order, baseAttr = attributes, symp = 0, exAttr = 0, dissolve = 0, dissolveIron = 0,
            chartKey = 5000001 + grade * 10000, symbolAmt = slots, condition = "function(hero, tmpl) " .. condition .. " end", sourceid = 12})
    end
    for _, row in ipairs(drawings) do
        write("equipchart/" .. row[1], {id = row[1], equipTmplId = row[2], star = row[3], resId = row[4], chartKey = 0,
                                        cost = {{type = 1, param = 4, value = 20000}, {type = 4, param = 2102, value = 5}}})
    end
    for _, row in ipairs(upgrades) do
        write("equipchart/" .. row[1], {id = row[1], equipTmplId = row[2], star = 3, resId = 0, chartKey = row[2] - 3001,
                                        cost = {{type = 1, param = 4, value = 30000}, {type = 4, param = 2102, value = 8}}})
    end
    for _, row in ipairs(runes) do
        write("equipsymbol/" .. row[1], {id = row[1], attr = {row[5]}, attrValueMax = row[5].value})
    end

    -- What the smithy puts together: type 1 runes, type 2 artifacts; stones first, then materials.
    local vendor = {}
    for number, row in ipairs(runes) do
        table.insert(vendor, {id = number, type = 1, blacksmithlv = number + 2, costType1 = 1, costParam1 = 4, costValue1 = 5000 * number,
                              costType2 = 4, costParam2 = 2102, costValue2 = 2, dropType1 = 4, dropParam1 = row[1], dropAmount1 = 1})
    end
    for number, row in ipairs(drawings) do
        local better = row[3] > 0
        table.insert(vendor, {id = row[4], type = 2, blacksmithlv = number + 2, costType1 = 1, costParam1 = 4, costValue1 = 20000,
                              costType2 = 4, costParam2 = row[1], costValue2 = 1,
                              costType3 = better and 4 or 0, costParam3 = better and drawings[number - 1][2] or 0, costValue3 = better and 1 or 0,
                              costType4 = 4, costParam4 = 5200 + math.min(number, 4), costValue4 = 2,
                              dropType1 = 4, dropParam1 = row[2], dropAmount1 = 1})
    end
    for _, row in ipairs(vendor) do
        for column = 2, 10 do
            for _, name in ipairs {"costType", "costParam", "costValue"} do row[name .. column] = row[name .. column] or 0 end
        end
    end
    write("vendor/vendor", vendor)
end

return {items = items, equipment = equipment}
