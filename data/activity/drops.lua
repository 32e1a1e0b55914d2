-- Builds rewards in the form that tables use.
local drops = {Gold = 1, Coin = 2, Food = 3, Stone = 4, Iron = 5, Crystal = 6, SkillExp = 7, ActionPt = 8, Token = 9, Soldierium = 10,
               Honor = 11, Achieve = 12}

function drops.of(kind, param, amount, random) return {type = kind, param = param, amount = amount, randamount = random, const = true} end
function drops.currency(currency, amount) return drops.of(1, currency, amount) end
function drops.hero(id) return drops.of(2, id, 0) end
function drops.item(id, amount) return drops.of(4, id, amount) end
-- Adds `randamount` = 0 to each reward. Some tables require this field.
function drops.sure(list)
    for _, drop in ipairs(list) do drop.randamount = 0 end
    return list
end

return drops
