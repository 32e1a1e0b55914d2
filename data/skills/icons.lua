-- Pictures of skills: a ground by school or race, on it a sign of what the skill does first.
local buff = require "buff.rules"
local draw = require "draw"
local path, circle, box = draw.path, draw.circle, draw.box

local signs = {
    sword = "M70 14 L82 14 L82 26 L46 62 L34 50 Z M24 46 L50 72 L44 78 L38 72 L24 84 L14 74 L24 60 L18 52 Z",
    shield = "M48 14 L78 24 C78 56 66 74 48 84 C30 74 18 56 18 24 Z",
    heart = "M48 82 C18 60 12 44 14 32 C18 14 40 14 48 32 C56 14 78 14 82 32 C84 44 78 60 48 82 Z",
    cross = "M38 14 L58 14 L58 38 L82 38 L82 58 L58 58 L58 82 L38 82 L38 58 L14 58 L14 38 L38 38 Z",
    star = "M48 10 L58 36 L86 38 L64 56 L72 84 L48 68 L24 84 L32 56 L10 38 L38 36 Z",
    wing = "M12 70 C20 36 44 18 84 16 C80 28 72 34 62 36 C70 38 72 40 74 42 C66 50 58 52 50 52 C56 54 58 56 60 60 C44 70 26 70 12 70 Z",
    burst = "M48 8 L56 30 L76 18 L68 40 L90 48 L68 56 L76 78 L56 66 L48 88 L40 66 L20 78 L28 56 L6 48 L28 40 L20 18 L40 30 Z",
    chase = "M14 20 L44 48 L14 76 L14 58 L24 48 L14 38 Z M48 20 L82 48 L48 76 L48 58 L60 48 L48 38 Z",
    back = "M40 18 L40 34 C70 34 84 50 80 80 C72 60 60 56 40 58 L40 74 L12 46 Z",
    drop = "M48 10 C66 38 76 50 76 62 C76 78 64 86 48 86 C32 86 20 78 20 62 C20 50 30 38 48 10 Z",
    claw = "M20 14 C34 34 36 56 26 84 C16 60 14 36 20 14 Z M46 10 C60 32 62 58 52 88 C42 62 40 34 46 10 Z M72 14 C86 34 88 56 78 84 C68 60 66 36 72 14 Z",
    moon = "M60 12 C30 14 16 40 26 62 C36 84 66 88 82 66 C58 70 42 46 60 12 Z",
    bolt = "M56 8 L22 52 L44 52 L36 90 L76 38 L52 38 Z",
    eye = "M8 48 C26 20 70 20 88 48 C70 76 26 76 8 48 Z M48 34 C38 34 34 42 34 48 C34 54 38 62 48 62 C58 62 62 54 62 48 C62 42 58 34 48 34 Z",
    glass = "M24 12 L72 12 L72 22 C72 36 56 42 56 48 C56 54 72 60 72 74 L72 84 L24 84 L24 74 C24 60 40 54 40 48 C40 42 24 36 24 22 Z",
    people = "M32 14 C42 14 44 36 32 36 C20 36 22 14 32 14 Z M64 14 C74 14 76 36 64 36 C52 36 54 14 64 14 Z M12 80 C12 50 20 42 32 42 C40 42 46 46 48 52 C50 46 56 42 64 42 C76 42 84 50 84 80 Z",
}
local attributes = {hp = "heart", healamplify = "heart", attack = "sword", dmgMin = "sword", defence = "shield", magic = "star", speed = "wing",
                    dodge = "wing", accuracy = "eye", drain = "drop"}
local elements = {[1] = "burst", [2] = "moon", [4] = "bolt", [8] = "eye"}
local kinds = {[0] = "claw", [3] = "eye", [4] = "chase", [5] = "burst", [6] = "back", [9] = "sword", [12] = "drop", [13] = "cross", [14] = "claw",
               [17] = "cross", [24] = "sword", [27] = "back", [30] = "people", [36] = "heart", [42] = "chase"}

local function sign(id)
    local effect = buff.effects[id]
    local p = effect.params
    if effect.type == 2 then return sign(buff.triggers[p.triggerid].effectlist[1]) end
    if effect.type == 1 then return attributes[p.addattrlist and p.addattrlist[1].attrtype or p.attrtype] end
    if effect.type == 8 then return p.role == 2 and "shield" or p.dmgtype % 2 == 1 and "star" or "sword" end
    if effect.type == 16 then return elements[p.type] end
    if effect.type == 22 then return p.name:find("COLDTIME") and "glass" or p.name:find("CRITICAL") and "burst" or "star" end
    return kinds[effect.type]
end

local schools = {
    [0] = {{"iron", "steel"}, "wing"}, [1] = {{"gold", "amber"}, "burst"}, [2] = {{"plum", "grape"}, "moon"},
    [4] = {{"leaf", "pine"}, "bolt"},
    [8] = {{"sky", "sea"}, "eye"}, [16] = {{"rose", "wine"}, "sword"}, [32] = {{"sky", "sea"}, "shield"},
    [64] = {{"plum", "grape"}, "star"},
    [128] = {{"leaf", "pine"}, "people"}, [256] = {{"gold", "amber"}, "star"},
}
local races = {{"sky", "sea"}, {"plum", "grape"}, {"leaf", "pine"}, {"rose", "wine"}, {"gold", "amber"}}

local function square(colours, name)
    return function() return box(4, 4, 88, 88, 14, colours, "ink", 4) .. draw.at(12, 12, 0.75, path(signs[name], "cream", "ink", 4)) end
end
local function round(colours, name)
    return function() return circle(48, 48, 42, colours, "ink", 5) .. draw.at(17, 17, 0.65, path(signs[name], "cream", "ink", 4)) end
end

return function(skills, write)
    local ids, drawn = {}, {}
    for id in pairs(skills) do table.insert(ids, id) end
    table.sort(ids, function(a, b)  -- talents first: monuments borrow their pictures
        local first, second = skills[a].soldierMatch ~= nil, skills[b].soldierMatch ~= nil
        if first ~= second then return first end
        return a < b
    end)
    for _, id in ipairs(ids) do
        local skill = skills[id]
        if skill.icon ~= 0 and not drawn[skill.icon] then
            drawn[skill.icon] = true
            local race = id > 20000 and id < 30000 and races[math.floor(id / 1000) % 10]
            local colours = race or schools[skill.school][1]
            local name = skill.bufflist[1] and sign(skill.bufflist[1]) or "people"
            write(skill.icon, draw.picture(96, 96, square(colours, name)))
            local talent = skill.soldierMatch or math.floor(id / 1000) == 30
            if talent then write(skill.icon .. "b", draw.picture(96, 96, round(colours, name))) end
        end
    end
    for school, look in pairs(schools) do write("school_" .. school, draw.picture(96, 96, round(look[1], look[2]))) end
end
