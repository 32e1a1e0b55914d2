-- Descriptions of buildings' levels: lines of {label, English label, value}. The client replaces the names in braces by the current level's values,
-- and names with the prefix "next" by the next level's. `also` is a different name for the next value. `unit` is
-- written after the current value if no next value follows.
local functions = {
    [1] = {{"新建筑", "New buildings", only = "{buildings}"}, {"可招募英雄等级", "Level of new heroes", "{herolv}", also = "{nextHerolv}"}, {"可占领的矿场", "Fields you can hold", "{lvnum}"}},
    [2] = {{"英雄防御", "Hero defence", "{defence}"}},
    [3] = {{"兑换物品等级", "Quality of goods", "{buildLv}"}},
    [4] = {{"英雄攻击", "Hero attack", "{attack}"}, {"英雄防御", "Hero defence", only = "{defence} → {nextdefence}"}},
    [5] = {{"英雄技能等级上限", "Highest hero skill level", "{skilllv}"}, {"魔力", "Magic", "{magic}"}},
    [6] = {{"每批训练数量", "Soldiers per training", "{buildlimit}"}, {"士兵等级上限", "Highest soldier level", "{soldierLv}"}},
    [7] = {{"部队数量", "Teams", "{maxteam}"}, {"每队兵种数", "Soldier types in a team", "{soldierTmpl}"}, {"特殊种族数", "Rare soldier types in a team", "{spRace}"}, {"英雄训练每小时经验", "Hero training, XP per hour", "{exphour}"}},
    [9] = {{"英雄带兵数", "Soldiers per hero", "{soldiers}"}},
    [10] = {{"救回士兵（千分之）", "Saved per 1000 fallen", "{protect}"}},
    [19] = {{"可得到的帮助次数", "Help you can get", "{assistTimes}"}, {"借款上限%", "Largest loan in % of a day's yield", "{borrowMax}"}},
    [20] = {{"保护金币", "Coin kept safe", "{coin}"}, {"保护粮食", "Food kept safe", "{wood}"}, {"保护石料", "Stone kept safe", "{stone}"}, {"保护铁锭", "Iron kept safe", "{iron}"}, {"保护水晶", "Crystal kept safe", "{crystal}"}},
    [21] = {{"守城加成", "Bonus", "{buffdesc}"}, {"护城时间", "Protection", "{protecttime}", unit = {"秒", "s"}}},
    [22] = {{"魔力", "Magic", "{magic}"}},
    [23] = {{"每次募兵", "Soldiers each time", "{buildAmt}"}, {"募兵上限", "Most soldiers waiting", "{totalAmt}"}},
    [25] = {{"守军等级", "Level of its team", "{buildLv}"}},
}
local storage = {{"金币上限", "Coin", "{coin}"}, {"粮食上限", "Food", "{wood}"}, {"石料上限", "Stone", "{stone}"}, {"铁锭上限", "Iron", "{iron}"}, {"水晶上限", "Crystal", "{crystal}"}}
local yield = {{"每小时产量", "Yield per hour", "{yield}"}, {"储量", "Holds", "{storage}"}}
local increase = {{"{name}产量+%", "More {name}, %", "{increase}"}}
-- Schools: {attribute, name}. The client leaves out attributes that the next level doesn't improve.
local schools = {[11] = {"hp", "defence"}, [12] = {"dmgMin", "dmgMax", "attack"}, [13] = {"hp", "attack", "defence"}}
local attributes = {hp = {"生命", "Life"}, defence = {"防御", "Defence"}, attack = {"攻击", "Attack"}, dmgMin = {"最小伤害", "Lowest damage"}, dmgMax = {"最大伤害", "Highest damage"}}
local smithy = {{"开放锻造时段{1}", "Opens forging hours {1}"}, {"第{1}种装备锻造耗时-{2}%", "Gear of kind {1}, forging time: -{2}%"}}

local green = "<font color='#6cbf74'>%s</font>"
local function line(row, language, form)
    local label, value = row[language] .. (language == 1 and "：" or ": "), row[3]
    if row.only then return form == "next" and label .. green:format(row.only) or "" end
    if form ~= "next" then return label .. value .. (row.unit and row.unit[language] or "") end
    return label .. value .. " → " .. green:format(row.also or value:gsub("{", "{next"))
end
local function lines(rows, language, form)
    local out = {}
    for i, row in ipairs(rows) do out[i] = ("%q"):format(line(row, language, form)) end
    return "{" .. table.concat(out, ",") .. "}"
end

-- The smithy's texts before it is built (`zero`) and at its highest level (`most`). Hours and times are shown for a next level only.
local smithyAlone = {zero = {"可以锻造装备", "Equipment can be forged"}, most = {"所有锻造时段都已开放", "All forging hours are open"}}

local function formula(language, form)
    local byFunction = {}
    for func, rows in pairs(functions) do byFunction[#byFunction + 1] = ("[%d]=%s"):format(func, lines(rows, language, form)) end
    for func, names in pairs(schools) do
        local out = {}
        for i, name in ipairs(names) do
            out[i] = ("{%q,%q,%q}"):format(name, language == 1 and "{soldiertype}{attrname}：+{attrvalue}" or "{soldiertype}, {attrname}: +{attrvalue}", " → " .. green:format("+{nextattrvalue}"))
        end
        byFunction[#byFunction + 1] = ("[%d]={%s}"):format(func, table.concat(out, ","))
    end
    byFunction[#byFunction + 1] = form == "next" and ("[24]={%q,%q}"):format(smithy[1][language], smithy[2][language])
        or ("[24]={%q}"):format(smithyAlone[form][language])
    table.sort(byFunction)
    return ("function(type, func, i) local t = type == 1 and %s or func >= 14 and func <= 17 and %s or type >= 2 and %s or ({%s})[func] return t and t[i] or \"\" end")
        :format(lines(storage, language, form), lines(increase, language, form), lines(yield, language, form), table.concat(byFunction, ","))
end

local function language(index)
    local texts = {
        buildingInfo = formula(index, "next"), buildingMaxInfo = formula(index, "most"), buildingZeroInfo = formula(index, "zero"),
        buildingUpgradeTitle = ({"升级效果", "At the next level"})[index], buildingZeroTitle = ({"建成效果", "Once built"})[index],
        buildingMaxTitle = ({"当前效果", "What it does"})[index],
    }
    for key, names in pairs(attributes) do texts[key] = names[index] end
    local keys, out = {}, {}
    for key in pairs(texts) do keys[#keys + 1] = key end
    table.sort(keys)
    for i, key in ipairs(keys) do out[i] = ("[%q]=%q,\n"):format(key, texts[key]) end
    return "return {\n" .. table.concat(out) .. "}\n"
end

return {["language/source/buildings"] = language(1), ["language/__en/buildings"] = language(2)}
