-- Heroes and soldiers who rise by other rules: much for a star, nothing for a level.
local stars = [[for _, row in ipairs(t) do if row.quality == 3 and row.star == 0 then row.amount, row.playerlevel, row.crystalCost = 8, nil, nil end end]]
local own = [[for quality = 1, 6 do table.insert(t, {quality = quality, level = 0, cost = {{type = 1, param = 2, value = 1000000}}}) end]]  -- he came with it
return {
    tables = {
        ["hero/herostarupgrade"] = stars,
        ["hero/exskillupgrade"] = own,
        ["soldier/upgradelevel"] = "for _, rows in pairs(t) do rows[1] = {lvTag = 1} end",
    },
}
