-- Heroes and soldiers: one jointed body, dressed by the looks that also make their portraits. All face right.
local Rig = require("rig")
local draw = require("draw")
local looks = require("looks")
local path, circle = looks.path, looks.circle

local directions = {"Left", "Right", "Up", "Down", "LeftUp", "RightUp", "LeftDown", "RightDown"}

local weapons = {
    sword = function() return path("M6 40 L6 8 L9 2 L12 8 L12 40 Z", "#d5dde9", 2) .. path("M1 40 L17 40 L17 45 L1 45 Z", "#f2bb4a", 2) .. path("M7 45 L11 45 L11 56 L7 56 Z", "#6b4b32", 2) end,
    bow = function() return path("M4 2 C20 14 20 44 4 56", "none", 5) .. path("M4 2 L4 56", "none", 1) end,
    wings = function() return path("M7 58 L7 12 L11 12 L11 58 Z", "#6b4b32", 2) .. path("M3 14 L9 1 L15 14 Z", "#d5dde9", 2) end,
    magic = function() return path("M7 58 L7 14 L11 14 L11 58 Z", "#6b4b32", 2) .. circle(9, 9, 7, "#a678dd", 2) end,
    crown = function() return path("M4 42 L4 6 L9 1 L14 6 L14 42 Z", "#f7ecd3", 2) .. path("M0 42 L18 42 L18 47 L0 47 Z", "#f2bb4a", 2) .. path("M7 47 L11 47 L11 58 L7 58 Z", "#9b3327", 2) end,
}

-- Parts and bones from the hips up; `rider` leaves out the legs.
local function body(rig, look, rider)
    local race, wear, tone, flies = unpack(look, 1, 4)
    local _, skin, cloth = unpack(looks.races[race])
    cloth = tone or cloth
    rig:part("head", 56, 56, function() return draw.at(-2, 0, 0.62, looks.head(race, wear, tone)) end)
    rig:part("chest", 38, 36, function() return path("M8 3 L30 3 L35 33 L3 33 Z", cloth, 2.5) .. path("M5 22 L33 22 L34 28 L4 28 Z", "#6b4b32", 1.5) end)
    rig:part("arm", 14, 28, function() return path("M3 3 L11 3 L12 19 L2 19 Z", cloth, 2) .. circle(7, 22, 4.5, skin, 2) end)
    rig:part("leg", 16, 26, function() return path("M4 2 L12 2 L12 16 L15 23 L3 23 Z", "#3e4b64", 2) end)
    rig:part("weapon", 20, 60, weapons[wear])
    rig:part("shield", 26, 32, function() return path("M3 3 L23 3 L23 18 L13 29 L3 18 Z", cloth, 2.5) .. circle(13, 13, 4, "#f2bb4a", 1.5) end)
    if flies then rig:part("wing", 44, 46, function() return path("M40 34 C30 4 14 2 3 4 C8 12 8 16 14 20 C12 26 18 30 22 32 C24 38 34 42 40 34 Z", "#e9edf0", 2) end) end
    rig:bone("chest", "hips", 0, 0)
    rig:bone("head", "chest", 1, 30)
    rig:bone("arm", "chest", 10, 28)
    rig:bone("hand", "arm", 0, -20)
    rig:bone("backarm", "chest", -9, 28)
    if flies then
        rig:bone("wing", "chest", -6, 22)
        rig:bone("farwing", "chest", 2, 24)
        rig:slot("farwing", "wing", {anchor = {0.95, 0.25}, color = "#9aa8c0"})
        rig:slot("wing", "wing", {anchor = {0.95, 0.25}})
    end
    rig:slot("backarm", "arm", {anchor = {0.5, 0.9}, color = "#9aa8c0"})
    if not rider then
        rig:slot("farleg", "leg", {anchor = {0.5, 0.92}, color = "#9aa8c0"})
        rig:slot("leg", "leg", {anchor = {0.5, 0.92}})
    end
    rig:slot("chest", "chest", {anchor = {0.5, 0.06}})
    rig:slot("head", "head", {anchor = {0.5, 0.16}})
    if wear == "sword" and not rider then rig:slot("backarm", "shield", {name = "shield", at = {4, -16}}) end
    local bow = wear == "bow"
    rig:slot("hand", "weapon", {name = "weapon", anchor = {bow and 0.8 or 0.45, bow and 0.5 or 0.12}, turn = bow and 90 or 60})
    rig:slot("arm", "arm", {anchor = {0.5, 0.9}})
end

-- How a weapon strikes: the arm's turns, and the moment of the blow.
local strikes = {
    sword = {{0, 0}, {0.18, -150}, {0.3, -30, "hold"}, {0.4, -30}, {0.6, 0}}, crown = {{0, 0}, {0.18, -160}, {0.3, -20, "hold"}, {0.4, -20}, {0.6, 0}},
    wings = {{0, 0}, {0.2, -60}, {0.3, -95, "hold"}, {0.4, -95}, {0.6, 0}}, magic = {{0, 0}, {0.25, -130, "hold"}, {0.42, -130}, {0.6, 0}},
    bow = {{0, 0}, {0.12, -90, "hold"}, {0.42, -90}, {0.6, 0}},
}

local function standing(folder, look, scale)
    local rig = Rig.new(folder)
    local wear, flies = look[2], look[4]
    local lift = flies and 46 or 24
    rig:bone("root", nil, 0, 0)
    rig.bones[1].scale = {scale, scale}
    rig:bone("hips", "root", 0, lift)
    rig:bone("leg", "hips", 6, 2)
    rig:bone("farleg", "hips", -6, 2)
    body(rig, look)
    rig:bone("anchor_hpbar", "root", 0, lift + 78)
    rig:bone("anchor_effect_1", "root", 0, lift + 22)
    rig:bone("anchor_effect_2", "root", 0, 0)
    rig:bone("anchor_effect_3", "root", 0, lift + 60)

    local function flap(seconds)
        return flies and {{0, 0}, {seconds / 4, -35}, {seconds / 2, 0}, {seconds * 3 / 4, -35}, {seconds, 0}} or nil
    end
    rig:animate("idle", 1.6, {
        hips = {at = flies and {{0, 0, 0}, {0.8, 0, 7}, {1.6, 0, 0}} or nil}, chest = {scale = {{0, 1, 1}, {0.8, 1, 1.03}, {1.6, 1, 1}}},
        arm = {turn = {{0, 0}, {0.8, -5}, {1.6, 0}}}, backarm = {turn = {{0, 0}, {0.8, 5}, {1.6, 0}}}, wing = flies and {turn = flap(1.6)} or nil, farwing = flies and {turn = flap(1.6)} or nil,
    })
    rig:animate("walk", 0.7, {
        hips = {at = {{0, 0, 0}, {0.175, 0, 3}, {0.35, 0, 0}, {0.525, 0, 3}, {0.7, 0, 0}}}, chest = {turn = {{0, 5}, {0.7, 5}}},
        leg = {turn = {{0, -30}, {0.35, 30}, {0.7, -30}}}, farleg = {turn = {{0, 30}, {0.35, -30}, {0.7, 30}}},
        arm = {turn = {{0, 18}, {0.35, -18}, {0.7, 18}}}, backarm = {turn = {{0, -18}, {0.35, 18}, {0.7, -18}}}, wing = flies and {turn = flap(0.7)} or nil, farwing = flies and {turn = flap(0.7)} or nil,
    })
    local near = wear ~= "bow" and wear ~= "magic"
    rig:animate("attack", 0.6, {
        hips = {at = {{0, 0, 0}, {0.18, near and -4 or 0, 0}, {0.3, near and 12 or -2, 0, "hold"}, {0.4, near and 12 or -2, 0}, {0.6, 0, 0}}},
        chest = {turn = {{0, 0}, {0.18, -8}, {0.3, near and 14 or -4, "hold"}, {0.4, near and 14 or -4}, {0.6, 0}}}, arm = {turn = strikes[wear]},
        backarm = {turn = {{0, 0}, {0.25, wear == "bow" and -75 or 20}, {0.6, 0}}}, leg = {turn = {{0, 0}, {0.3, near and -25 or 0}, {0.6, 0}}}, farleg = {turn = {{0, 0}, {0.3, near and 25 or 0}, {0.6, 0}}},
    }, nil, {{0.26, "sound", near and "sword" or "bow"}})
    local fade, slots = {{0, 1}, {0.6, 1}, {0.9, 0}}, {}
    for _, slot in ipairs(rig.slots) do slots[slot.name or slot.bone] = {alpha = fade} end
    rig:animate("dead", 0.9, {
        root = {turn = {{0, 0}, {0.45, -85}, {0.9, -85}}}, hips = {at = {{0, 0, 0}, {0.45, 0, 8 - lift}}}, arm = {turn = {{0, 0}, {0.4, -120}}}, head = {turn = {{0, 0}, {0.4, -20}}},
    }, slots, {{0.05, "sound", "dead"}})
    rig:write()
end

local function riding(folder, look)
    local rig = Rig.new(folder)
    local coat = ({"#8a5a34", "#4d4f5a", "#c9b38a", "#6b4b32", "#e8e2d0"})[look[1]]
    rig:part("horse", 78, 40, function() return path("M6 12 C20 6 50 8 64 6 C74 8 76 20 72 30 C60 36 20 36 8 32 C2 26 2 16 6 12 Z", coat, 2.5) .. path("M26 8 L50 7 L50 24 L28 25 Z", "#9b3327", 2) end)
    rig:part("neck", 42, 46, function() return path("M4 42 C4 26 10 10 20 6 L24 1 L27 7 C34 10 40 18 39 22 L28 22 C26 30 22 38 20 44 Z", coat, 2.5) .. path("M4 38 C2 22 8 8 18 6", "none", 5) .. circle(27, 13, 1.5, "#161a24", 0) end)
    rig:part("hoof", 12, 30, function() return path("M3 2 L9 2 L8 24 L10 28 L3 28 Z", coat, 2) end)
    rig:part("tail", 20, 30, function() return path("M18 3 C6 2 2 14 4 28 C10 24 14 14 18 10 Z", "#3a2a1e", 2) end)
    rig:bone("root", nil, 0, 0)
    rig:bone("horse", "root", 0, 26)
    rig:bone("neck", "horse", 28, 8)
    rig:bone("tail", "horse", -32, 8)
    for i, x in ipairs({-24, -18, 18, 25}) do rig:bone("hoof" .. i, "horse", x, -2) end
    rig:bone("hips", "horse", -2, 14)
    rig:bone("anchor_hpbar", "root", 0, 110)
    rig:slot("tail", "tail", {anchor = {0.9, 0.9}})
    for _, i in ipairs({2, 4, 1, 3}) do rig:slot("hoof" .. i, "hoof", {anchor = {0.5, 0.92}, color = i % 2 == 0 and "#9aa8c0" or nil}) end
    rig:slot("horse", "horse")
    rig:slot("neck", "neck", {anchor = {0.3, 0.15}})
    body(rig, look, true)
    for _, direction in ipairs(directions) do
        local side = direction:find("Left") and -1 or 1
        local facing = {{0, side, 1}}
        local hoofs = {}
        for i = 1, 4 do
            local first = (i == 1 or i == 4) and 32 or -32
            hoofs[i] = {turn = {{0, first}, {0.25, -first}, {0.5, first}}}
        end
        rig:animate("Move" .. direction, 0.5, {
            root = {scale = facing}, horse = {at = {{0, 0, 0}, {0.12, 0, 4}, {0.25, 0, 0}, {0.38, 0, 4}, {0.5, 0, 0}}, turn = {{0, -2}, {0.25, 2}, {0.5, -2}}},
            neck = {turn = {{0, 4}, {0.25, -4}, {0.5, 4}}}, tail = {turn = {{0, 10}, {0.25, 25}, {0.5, 10}}}, hoof1 = hoofs[1], hoof2 = hoofs[2], hoof3 = hoofs[3], hoof4 = hoofs[4],
        }, nil, {{0.1, "sound", "horse"}})
        rig:animate("Stand" .. direction, 2, {
            root = {scale = facing}, neck = {turn = {{0, 0}, {0.8, 8}, {2, 0}}}, tail = {turn = {{0, 0}, {0.5, 14}, {1, 0}, {1.4, 10}, {2, 0}}}, chest = {scale = {{0, 1, 1}, {1, 1, 1.03}, {2, 1, 1}}},
        })
    end
    rig:write()
end

-- A portrait that breathes and blinks, as large as the still one.
local function portrait(folder, look)
    local rig = Rig.new(folder)
    local race, wear, tone, flies = unpack(look, 1, 4)
    local ground, skin, cloth = unpack(looks.races[race])
    rig:part("ground", 100, 100, function()
        return ('<path d="M0 0 L100 0 L100 100 L0 100 Z" fill="%s"/>'):format(ground) .. '<circle cx="50" cy="40" r="44" fill="#ffffff" fill-opacity="0.12"/>' .. (flies and path(looks.wings, "#e9edf0", 2) or "")
    end)
    rig:part("shoulders", 96, 40, function() return path("M8 38 C12 12 30 4 48 4 C66 4 84 12 88 38 Z", tone or cloth) end)
    rig:part("head", 96, 96, function() return looks.head(race, wear, tone) end)
    rig:part("lids", 32, 10, function() return circle(7, 5, 4, skin, 0) .. circle(25, 5, 4, skin, 0) .. path("M3 6 L11 6 M21 6 L29 6", "none", 1.5) end)
    rig:bone("root", nil, 0, 0)
    rig:bone("chest", "root", 0, -52)
    rig:bone("head", "chest", 0, 26)
    rig:slot("root", "ground", {name = "ground"})
    rig:slot("chest", "shoulders", {anchor = {0.5, 0}})
    rig:slot("head", "head", {anchor = {0.5, 0.25}})
    rig:slot("head", "lids", {name = "lids", at = {0, 25}})
    local blink = {lids = {alpha = {{0, 0, "hold"}, {2.2, 1, "hold"}, {2.32, 0, "hold"}, {3, 0}}}}
    rig:animate("idle", 3, {chest = {scale = {{0, 1, 1}, {1.5, 1.01, 1.05}, {3, 1, 1}}}, head = {turn = {{0, 0}, {1, 1.5}, {2, -1}, {3, 0}}}}, blink)
    rig:animate("idle01", 3, {chest = {scale = {{0, 1, 1}, {1.5, 1.01, 1.05}, {3, 1, 1}}}, head = {turn = {{0, 2}, {1.5, -3}, {3, 2}}}}, blink)
    -- In stories the bust stands free.
    rig:animate("idle02", 3, {chest = {scale = {{0, 1, 1}, {1.5, 1.01, 1.05}, {3, 1, 1}}}, head = {turn = {{0, 0}, {1, 1.5}, {2, -1}, {3, 0}}}},
        {lids = blink.lids, ground = {alpha = {{0, 0}, {3, 0}}}})
    rig:write()
end

return function()
    local default = {1, "sword", "#5c6b87"}
    for id, look in pairs(looks.soldiers) do standing("skeleton/soldier/" .. id, look, 1) end
    for id, look in pairs(looks.heroes) do
        standing("skeleton/hero/" .. id, look, 1.25)
        riding("skeleton/war/" .. id, look)
        portrait("skeleton/herohead/" .. id, look)
        portrait("skeleton/herohead/b" .. id, look)
    end
    portrait("skeleton/herohead/b100", {1, "crown", "#2c6a96"})  -- the lord himself, in stories
    portrait("skeleton/herohead/b511", {1, "bow", "#c17f23"})  -- the tavern's host
    standing("skeleton/hero/0", default, 1.25)
    riding("skeleton/war/0", default)
    riding("worldmap/player", {1, "crown", "#2c6a96"})
end
