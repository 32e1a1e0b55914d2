-- Tables of the academy: research by sacrificing heroes, experience for dismissed heroes, the skills of hero 411.
local research = {  -- by hero quality: progress in percent, and a second value that is unused
    [3] = {{0, 0}, {5, 30}, {10, 30}, {40, 30}, {40, 30}, {40, 30}},
    [4] = {{0, 0}, {0, 30}, {1, 30}, {15, 30}, {15, 30}, {15, 30}},
}
local rows = {}
for skillQuality = 1, 6 do
    for heroQuality = 1, 6 do
        local values = (research[skillQuality] or {})[heroQuality] or {0, 0}
        table.insert(rows, {skillQuality = skillQuality, heroQuality = heroQuality, researchVal = values[1], researchExVal = values[2]})
    end
end
academy.herotoskillresearch = rows

-- Experience for a dismissed hero with one star, by quality. Each further star doubles it, and a hero without stars gives half. Quality 6 gives none.
local exp, items = {2, 2, 50, 2000, 12000, 0}, {[3] = 151, [4] = 152, [5] = 153}
rows = {}
for star = 0, 6 do
    for quality = 1, 6 do
        local item = items[quality]
        local row = {quality = quality, star = star, skillExp = exp[quality] * 2 ^ (star - 1), dropId = item and 12000 + 100 * star + quality or 0}
        if item then row.dropList = {{type = 4, param = item, amount = 2 ^ star, randamount = 0, const = true}} end
        table.insert(rows, row)
    end
end
academy.herotoskillexp = rows

local taught = {}
for school = 1, 4 do
    for number = 1, 3 do
        local row = {heroTmplId = 411, skillTmplId = 64000 + school * 100 + number}
        table.insert(taught, row)
        academy["skilltohero/" .. row.skillTmplId] = {row}
    end
end
academy["herotoskill/411"] = taught
