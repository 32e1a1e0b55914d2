-- Siege engines, the city wall and the resource carriage. Engines shoot to the right.
local Rig = require("rig")
local draw, rampart = require("draw"), require("rampart")
local path, circle, box = draw.path, draw.circle, draw.box

local function wheel() return circle(16, 16, 14, {"bark", "bark"}, "ink", 3) .. path("M16 4 L16 28 M4 16 L28 16", nil, "ink", 3) .. circle(16, 16, 4, "sand", "ink", 2) end

local function crossbow(folder)
    local rig = Rig.new(folder)
    rig:part("frame", 80, 34, function() return path("M4 24 L70 8 L76 16 L10 32 Z", "bark", "ink", 3) end)
    rig:part("bow", 26, 72, function() return path("M6 4 C26 20 26 52 6 68", nil, "ink", 9) .. path("M6 4 C26 20 26 52 6 68", nil, "iron", 4) .. path("M6 4 L6 68", nil, "cream", 1.5) end)
    rig:part("arrow", 70, 14, function() return path("M4 7 L54 7", nil, "ink", 5) .. path("M4 7 L54 7", nil, "sand", 2) .. path("M52 1 L68 7 L52 13 Z", "cloud", "ink", 2) end)
    rig:part("wheel", 32, 32, wheel)
    rig:bone("root", nil, 0, 0) rig:bone("frame", "root", 0, 34) rig:bone("bow", "frame", 24, 8) rig:bone("arrow", "frame", 8, 8) rig:bone("wheel", "root", -12, 16) rig:bone("wheel2", "root", 20, 16)
    rig:slot("frame", "frame") rig:slot("arrow", "arrow", {turn = -13}) rig:slot("bow", "bow", {turn = -13}) rig:slot("wheel", "wheel") rig:slot("wheel2", "wheel")
    rig:animate("idle", 2, {bow = {scale = {{0, 1, 1}, {1, 1.05, 0.98}, {2, 1, 1}}}})
    rig:animate("attack", 0.8, {bow = {scale = {{0, 1, 1}, {0.25, 1.5, 0.85, "hold"}, {0.3, 0.8, 1.05}, {0.45, 1, 1}}}, frame = {at = {{0, 0, 0}, {0.3, 0, 0}, {0.34, -8, 0}, {0.7, 0, 0}}},
        arrow = {at = {{0, 0, 0}, {0.25, -12, -3, "line"}, {0.4, 160, 36, "hold"}, {0.5, 0, 0}}}}, {arrow = {alpha = {{0, 1}, {0.34, 1}, {0.42, 0}, {0.6, 0}, {0.8, 1}}}}, {{0.28, "sound", "bow"}})
    local roll = {turn = {{0, 0, "line"}, {0.8, 360}}}
    rig:animate("walk", 0.8, {frame = {at = {{0, 0, 0}, {0.2, 0, 2}, {0.4, 0, 0}, {0.6, 0, 2}, {0.8, 0, 0}}}, wheel = roll, wheel2 = roll})
    rig:write()
end

local function thrower(folder, usual)  -- `usual`: the default missile
    local rig = Rig.new(folder)
    rig:part("frame", 90, 56, function() return path("M6 50 L40 6 L50 6 L84 50 Z", nil, "ink", 11) .. path("M6 50 L40 6 L50 6 L84 50 Z", nil, "bark", 6) end)
    rig:part("beam", 16, 96, function() return box(4, 4, 8, 88, 3, "bark", "ink", 3) end)
    rig:part("wheel", 32, 32, wheel)
    rig:part("stone", 28, 28, function() return circle(14, 14, 11, {"cloud", "iron"}, "ink", 3) end)
    rig:part("fire", 36, 44, function() return path("M18 2 C28 14 34 22 32 32 C30 40 24 42 18 42 C12 42 4 38 4 30 C4 20 12 20 12 12 C15 14 18 10 18 2 Z", {"gold", "rose"}, "wine", 2) end)
    rig:bone("root", nil, 0, 0) rig:bone("beam", "root", 0, 62, -60) rig:bone("load", "beam", 0, 56) rig:bone("wheel", "root", -30, 16) rig:bone("wheel2", "root", 30, 16)
    rig:slot("beam", "beam", {anchor = {0.5, 0.35}}) rig:slot("load", nil) rig:slot("root", "frame", {at = {0, 40}}) rig:slot("wheel", "wheel") rig:slot("wheel2", "wheel")
    local still, roll = {scale = {{0, 1, 1}, {0.6, 1.06, 1.06}, {1.2, 1, 1}}}, {turn = {{0, 0, "line"}, {0.8, 360}}}
    local throw = {beam = {turn = {{0, 0}, {0.2, -12}, {0.42, 95}, {0.5, 88}, {1, 0}}}, load = {at = {{0, 0, 0}, {0.36, 0, 0, "line"}, {0.6, -40, 170}}}}
    for _, kind in ipairs({{"_stone", "stone"}, {"_fire", "fire"}, {"", usual}}) do
        local name, load = kind[1], kind[2]
        local held = {load = {picture = {{0, load}}}}
        rig:animate("idle" .. name, 1.2, {load = still}, held)
        rig:animate("walk" .. name, 0.8, {wheel = roll, wheel2 = roll}, held)
        rig:animate("attack" .. name, 1, throw, {load = {picture = {{0, load}, {0.6, ""}}, alpha = {{0, 1}, {0.45, 1}, {0.6, 0}}}}, {{0.36, "sound", "throw"}})
    end
    rig:write()
end

local function wall()
    -- The gate and its towers. The origin is the middle of the gate's foot.
    local left, top, width, height = 70, 392, 196, 354
    local x, y = rampart.at(rampart.gateway)
    local foot = {anchor = {(x - left) / width, 1 - (y - top) / height}}
    local function stones(broken) return function() return draw.at(-left, -top, 1, rampart.gate(broken)) end end
    local shake = {at = {{0, 0, 0}, {0.05, -5, 1}, {0.12, 5, -1}, {0.2, -3, 0}, {0.3, 0, 0}}}
    local hard = {at = {{0, 0, 0}, {0.05, -10, 3}, {0.12, 10, -3}, {0.2, -7, 2}, {0.3, 5, 0}, {0.45, 0, 0}}}
    for name, broken in pairs({warwall = false, warbadblast = true}) do
        local rig = Rig.new("skeleton/ui/" .. name)
        rig:part("whole", width, height, stones(false))
        rig:part("broken", width, height, stones(true))
        rig:bone("root", nil, 0, 0)
        rig:slot("root", broken and "broken" or "whole", foot)
        local picture = {root = {picture = {{0, broken and "broken" or "whole"}}}}
        rig:animate("wall_idle", 1, nil, {root = {picture = {{0, "whole"}}}})
        rig:animate("wallpo_idle", 1, nil, {root = {picture = {{0, "broken"}}}})
        for _, state in ipairs({{"wall", "whole"}, {"wallpo", "broken"}}) do
            for number, strength in ipairs({shake, hard}) do rig:animate(state[1] .. "_damage0" .. number, 0.15 + 0.15 * number, {root = strength}, {root = {picture = {{0, state[2]}}}}) end
        end
        rig:animate("effect1", 0.3, {root = shake}, picture) rig:animate("effect2", 0.45, {root = hard}, picture) rig:animate("effect3", 1, nil, picture)
        rig:write()
    end
    local rig = Rig.new("skeleton/ui/warwallflag")
    rig:part("pole", 8, 90, function() return box(2, 2, 4, 86, 2, "bark", "ink", 2) end)
    rig:part("flag", 56, 36, function() return path("M3 3 L53 8 L42 18 L53 28 L3 33 Z", {"rose", "wine"}, "ink", 3) end)
    rig:bone("root", nil, -17, 206) rig:bone("flag", "root", 2, 70)  -- on the wall's tower
    rig:slot("root", "pole", {anchor = {0.5, 0}}) rig:slot("flag", "flag", {anchor = {0, 0.5}})
    local wave = {flag = {scale = {{0, 1, 1}, {0.4, 0.85, 1.04}, {0.8, 1, 1}}, turn = {{0, 0}, {0.4, 5}, {0.8, 0}}}}
    for _, name in ipairs({"effect", "effect3"}) do rig:animate(name, 0.8, wave) end
    rig:write()
end

local function carriage()
    local rig = Rig.new("skeleton/ui/carriage")
    rig:part("cart", 90, 50, function() return path("M4 16 L86 16 L78 44 L12 44 Z", {"bark", "bark"}, "ink", 4) .. path("M14 16 C20 0 68 0 76 16 Z", "sand", "ink", 3) end)
    rig:part("wheel", 32, 32, wheel)
    rig:bone("root", nil, 0, 0) rig:bone("cart", "root", 0, 40) rig:bone("wheel", "root", -26, 16) rig:bone("wheel2", "root", 26, 16)
    rig:slot("cart", "cart") rig:slot("wheel", "wheel") rig:slot("wheel2", "wheel")
    local roll = {turn = {{0, 0, "line"}, {0.8, 360}}}
    rig:animate("Stand", 1, nil, nil)
    rig:animate("Move", 0.8, {cart = {at = {{0, 0, 0}, {0.2, 0, 2}, {0.4, 0, 0}, {0.6, 0, 2}, {0.8, 0, 0}}}, wheel = roll, wheel2 = roll})
    rig:write()
end

return function()
    crossbow("skeleton/weapon/0")
    crossbow("skeleton/weapon/32")
    thrower("skeleton/weapon/33", "stone")
    thrower("skeleton/war/stonethrow", "fire")
    wall()
    carriage()
end
