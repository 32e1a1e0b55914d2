-- Other rules for heroes and soldiers: a star needs many copies of a hero, a level costs nothing.
local stars = [[for _, row in ipairs(t) do if row.quality == 3 and row.star == 0 then row.amount, row.playerlevel, row.crystalCost = 8, nil, nil end end]]
-- Row 0 holds the price of the first level of a hero's own skill. Heroes come with that level, so the price is never refunded.
local own = [[for quality = 1, 6 do table.insert(t, {quality = quality, level = 0, cost = {{type = 1, param = 2, value = 1000000}}}) end]]
return {
    tables = {
        ["hero/herostarupgrade"] = stars,
        ["hero/exskillupgrade"] = own,
        ["soldier/upgradelevel"] = "for _, rows in pairs(t) do rows[1] = {lvTag = 1} end",
    },
}
