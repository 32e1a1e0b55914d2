-- Effects: a few motions in many colours. A row is {motion, colour, size, sound}. Each file can have several animations.
local Rig = require("rig")
local draw = require("draw")
local palette = require("palette")
local path, circle, box = draw.path, draw.circle, draw.box

-- All parts are white, so that the colour of a slot tints them.
local shapes = {
    glow = {72, 72, function() return circle(36, 36, 35, {"white/0.75", "white/0.6", "white/0.35", "white/0.1", "white/0", way = "round"}) end},
    ring = {96, 96, function() return circle(48, 48, 42, nil, "white", 5) .. circle(48, 48, 34, nil, "white/0.4", 2) end},
    spark = {24, 24, function() return path("M12 1 L14.5 9.5 L23 12 L14.5 14.5 L12 23 L9.5 14.5 L1 12 L9.5 9.5 Z", "white") end},
    cross = {24, 24, function() return path("M9 2 L15 2 L15 9 L22 9 L22 15 L15 15 L15 22 L9 22 L9 15 L2 15 L2 9 L9 9 Z", "white") end},
    chevron = {28, 24, function() return path("M3 20 L14 6 L25 20", nil, "white", 5) end},
    pointer = {64, 72, function() return path("M20 4 L44 4 L44 34 L60 34 L32 68 L4 34 L20 34 Z", "white", "ink", 5) end},
    flame = {30, 44, function() return path("M15 2 C22 14 28 20 27 30 C26 38 20 42 15 42 C10 42 4 38 3 30 C3 22 9 20 10 12 C13 14 15 10 15 2 Z", "white") .. path("M15 22 C19 28 21 32 19 36 C17 40 13 40 11 36 C10 32 14 28 15 22 Z", "white/0.7") end},
    bolt = {36, 110, function() return path("M22 3 L6 56 L17 54 L10 106 L32 42 L20 45 L30 3 Z", "white", "ink/0.7", 3) end},
    shard = {18, 40, function() return path("M9 2 L16 13 L11 38 L3 15 Z", "white", "ink", 2) .. path("M9 2 L3 15 L11 38 Z", "mist") end},
    blade = {110, 60, function() return path("M4 6 C50 -4 96 16 106 54 C84 32 44 20 4 6 Z", "white") end},
    shade = {8, 64, function() return box(0, 0, 8, 64, 0, {"white/0.9", "white/0"}) end},
    edge = {96, 12, function() return box(2, 4, 92, 4, 2, "white") end},
}
local function ensurePart(rig, name)
    for _, part in ipairs(rig.parts) do if part.name == name then return end end
    local shape = shapes[name]
    rig:part(name, shape[1], shape[2], shape[3])
end

local motions = {}
-- Adds one part of an animation, with its own bone and slot. The part is hidden in all other animations. alpha: keys of its opacity.
local function add(rig, motion, picture, color, x, y, alpha, bones, turn)
    ensurePart(rig, picture)
    rig.count = (rig.count or 0) + 1
    local name = "p" .. rig.count
    rig:bone(name, "root", x, y, turn)
    rig:slot(name, nil, {color = palette[color]})  -- without a picture by default, so that it is hidden in the other animations of the file
    motion.bones[name] = bones
    motion.slots[name] = {picture = {{0, picture}}, alpha = alpha}
end

function motions.burst(rig, m, color, size)
    add(rig, m, "glow", color, 0, 0, {{0, 1}, {0.5, 0}}, {scale = {{0, 0.3, 0.3}, {0.5, size * 2, size * 2}}})
    add(rig, m, "ring", color, 0, 0, {{0, 1}, {0.5, 0}}, {scale = {{0, 0.1, 0.1}, {0.5, size, size}}})
    for i = 0, 7 do
        local angle, far = i * math.pi / 4 + 0.3, 60 * size
        add(rig, m, "spark", "cream", 0, 0, {{0, 1}, {0.3, 1}, {0.6, 0}}, {at = {{0, 0, 0}, {0.6, far * math.cos(angle), far * math.sin(angle)}}, turn = {{0, 0}, {0.6, 90}}})
    end
    return 0.6
end
-- Parts that rise around the centre, or sink if the size is negative.
local function risingParts(picture)
    return function(rig, m, color, size)
        local way = size < 0 and -1 or 1
        size = math.abs(size)
        add(rig, m, "glow", color, 0, 0, {{0, 0}, {0.3, 0.7}, {0.9, 0}}, {scale = {{0, size, size}}})
        for i = 0, 4 do
            local start = i * 0.09
            add(rig, m, picture, color, (i * 2 % 5 - 2) * 15 * size, 0, {{start, 0}, {start + 0.1, 1}, {start + 0.35, 1}, {start + 0.5, 0}},
                {at = {{start, 0, -26 * way * size, "line"}, {start + 0.5, 0, 40 * way * size}}, scale = way < 0 and {{0, 1, -1}} or nil})
        end
        return 0.9
    end
end
motions.heal, motions.raise, motions.burn = risingParts("cross"), risingParts("chevron"), risingParts("flame")
function motions.frost(rig, m, color, size)
    for i = -2, 2 do
        add(rig, m, "shard", color, i * 15 * size, -30 * size, {{0, 1}, {0.6, 1}, {0.8, 0}}, {scale = {{math.abs(i) * 0.06, 1, 0.01}, {math.abs(i) * 0.06 + 0.15, size, size * (1.7 - math.abs(i) * 0.3)}}}, i * 14 + 180)
    end
    add(rig, m, "glow", color, 0, -10, {{0, 0.8}, {0.8, 0}}, {scale = {{0, size, size}}})
    return 0.8
end
function motions.strike(rig, m, color, size)
    add(rig, m, "bolt", color, 0, 44 * size, {{0, 1, "hold"}, {0.08, 0.2, "hold"}, {0.14, 1}, {0.35, 0}}, {scale = {{0, size, size}}})
    add(rig, m, "glow", color, 0, -10, {{0, 1}, {0.5, 0}}, {scale = {{0, 0.5, 0.5}, {0.2, size * 1.8, size * 1.2}}})
    return 0.5
end
function motions.slash(rig, m, color, size)
    add(rig, m, "blade", color, 0, 0, {{0, 0}, {0.08, 1}, {0.2, 1}, {0.35, 0}}, {scale = {{0, 0.3 * size, size}, {0.18, size, size}}, turn = {{0, -50}, {0.25, 30}}})
    add(rig, m, "spark", "cream", 20, 0, {{0.1, 0}, {0.15, 1}, {0.35, 0}}, {scale = {{0.1, 0.5, 0.5}, {0.35, 2, 2}}})
    return 0.36
end
function motions.shield(rig, m, color, size)
    add(rig, m, "ring", color, 0, 0, {{0, 0}, {0.15, 1}, {0.6, 0.8}, {0.9, 0}}, {scale = {{0, 1.4 * size, 1.4 * size}, {0.2, size, size}}})
    add(rig, m, "glow", color, 0, 0, {{0, 0}, {0.2, 0.8}, {0.9, 0}}, {scale = {{0, 1.2 * size, 1.2 * size}}})
    return 0.9
end
function motions.appear(rig, m, color, size)
    add(rig, m, "ring", color, 0, -30 * size, {{0, 0}, {0.2, 1}, {0.7, 0}}, {scale = {{0, 0.2, 0.06}, {0.7, size, 0.35 * size}}})
    for i = -1, 1 do add(rig, m, "glow", color, i * 12 * size, 10 * size, {{0, 0}, {0.25, 0.8}, {0.7, 0}}, {scale = {{0, 0.2, 0.3}, {0.3, 0.5 * size, 2 * size}, {0.7, 0.1, 2.4 * size}}}) end
    return 0.7
end
-- The motions from here on loop: their first and last frames are the same.
function motions.aura(rig, m, color, size)
    add(rig, m, "ring", color, 0, 0, {{0, 0.9}, {0.7, 0.4}, {1.4, 0.9}}, {scale = {{0, 0.55 * size, 0.2 * size}, {0.7, 0.62 * size, 0.23 * size}, {1.4, 0.55 * size, 0.2 * size}}})
    for i = 0, 2 do add(rig, m, "spark", color, (i - 1) * 18 * size, 0, {{0, 0}, {0.3 + i * 0.2, 0.9}, {1.4, 0}}, {at = {{0, 0, 0, "line"}, {1.4, 0, 34 * size}}, scale = {{0, 0.6, 0.6}}}) end
    return 1.4
end
function motions.fire(rig, m, color, size)  -- flames on roofs
    for i, place in ipairs({{-22, -6}, {20, -2}, {-2, 8}}) do
        local late, x, y = i * 0.13, place[1] * size, place[2] * size
        for _, flame in ipairs({{"ink", 1.25}, {color, 1}, {"gold", 0.55}}) do
            local wide = flame[2] * size * 0.5
            add(rig, m, "flame", flame[1], x, y, {{0, 1}, {0.9, 1}}, {scale = {{0, wide, wide}, {0.2 + late, wide * 0.86, wide * 1.16}, {0.45 + late, wide * 1.06, wide * 0.9}, {0.9, wide, wide}}})
        end
    end
    return 0.9
end
function motions.halo(rig, m, color, size)  -- a circle that points out a button
    add(rig, m, "ring", color, 0, 0, {{0, 1}, {0.8, 0, "hold"}, {1, 0}}, {scale = {{0, 0.5 * size, 0.5 * size}, {0.8, 1.1 * size, 1.1 * size}}})
    add(rig, m, "glow", color, 0, 0, {{0, 0.5}, {0.5, 1}, {1, 0.5}}, {scale = {{0, 1.1 * size, 1.1 * size}}})
    return 1
end
function motions.target(rig, m, color, size)  -- a destination: rings around a building, and an arrow above it
    for i = 0, 1 do
        local start = i * 0.6
        for _, wide in ipairs({1, 1.12}) do
            add(rig, m, "ring", color, 0, 30 * size, {{start, 0}, {start + 0.1, 1}, {start + 0.6, 0}, {1.2, 0}}, {scale = {{start, wide * size, 0.5 * wide * size}, {start + 0.6, 2.2 * wide * size, 1.1 * wide * size}}})
        end
    end
    add(rig, m, "pointer", color, 0, 185 * size, {{0, 1}, {1.2, 1}}, {at = {{0, 0, 0}, {0.3, 0, 26}, {0.6, 0, 0}, {0.9, 0, 26}, {1.2, 0, 0}}, scale = {{0, 1.5 * size, 1.5 * size}}})
    return 1.2
end
function motions.alarm(rig, m, color, size)  -- light along the edges of a screen of 1136 × 640
    local beat = {{0, 0.35}, {0.6, 1}, {1.2, 0.35}}
    for side = 0, 1 do
        local sign = 1 - 2 * side
        add(rig, m, "shade", color, 0, sign * (320 - 32 * size), beat, {scale = {{0, 142, size}}}, 180 * side)
        add(rig, m, "shade", color, sign * (568 - 32 * size), 0, beat, {scale = {{0, 80, size}}}, 90 - 180 * side)
    end
    return 1.2
end
function motions.turning(rig, m, color, size)
    add(rig, m, "ring", color, 0, 0, {{0, 0.9}, {2, 0.9}}, {scale = {{0, size, size}}})
    for i = 0, 5 do
        local keys = {}
        for k = 0, 12 do
            local angle = i * math.pi / 3 + k * math.pi / 6
            keys[#keys + 1] = {k / 6, 42 * size * math.cos(angle), 42 * size * math.sin(angle), "line"}
        end
        add(rig, m, "spark", color, 0, 0, {{0, 1}, {2, 1}}, {at = keys, scale = {{0, 0.8, 0.8}}})
    end
    return 2
end
function motions.point(rig, m, color, size)  -- arrows that jump up towards their target
    for i = 0, 1 do
        add(rig, m, "chevron", color, 0, i * 14, {{0, 1 - i * 0.4}, {0.8, 1 - i * 0.4}}, {at = {{0, 0, 0}, {0.4, 0, 10 * size}, {0.8, 0, 0}}, scale = {{0, size, size}}})
    end
    return 0.8
end
function motions.sweep(rig, m, color, size)
    add(rig, m, "edge", color, 0, 0, {{0, 0}, {0.2, 1}, {0.58, 0}}, {at = {{0, -20 * size, 0, "line"}, {0.58, 20 * size, 0}}})
    return 0.58
end

-- file = {animation = {motion, colour, size, sound}}
local files = {}
local function effect(id, motion, color, size, sound) files["skeleton/effect/" .. id] = {Effect = {motion, color, size or 1, sound}} end
effect(100, "burst", "gold", 1, "magic") effect(101, "slash", "cloud", 1, "hit") effect(102, "slash", "rose", 0.7, "hit") effect(107, "heal", "leaf", 1, "heal") effect(109, "raise", "sky")
effect(207, "raise", "plum", -1) effect(301, "burn", "leaf", 0.8, "magic") effect(302, "burn", "rose", 0.8, "fire") effect(303, "turning", "gold", 0.5) effect(304, "burst", "sky", 1, "magic") effect(321, "burst", "rose", 1, "fire")
effect(214, "aura", "mist") effect(306, "aura", "plum") effect(312, "aura", "sky") effect(313, "aura", "rose") effect(314, "aura", "gold")
effect(220300, "burst", "plum", 1.2, "magic")
-- Magic of heroes: light, darkness, elements, spirit; 646 and 647 use light again.
for school, look in pairs({[641] = {"strike", "gold", "magic"}, [642] = {"burn", "plum", "magic"}, [643] = {"frost", "sky", "thunder"}, [644] = {"burst", "plum", "magic"},
    [646] = {"strike", "gold", "thunder"}, [647] = {"strike", "cream", "thunder"}}) do
    for size, ending in ipairs({"010", "020", "030", "032"}) do effect(school .. ending, look[1], look[2], 0.9 + size * 0.15, look[3]) end
end
effect(641010, "appear", "gold") effect(641032, "heal", "leaf", 1, "heal") effect(643010, "shield", "gold", 1, "shield")
effect("combatappear", "appear", "cream") effect("buffappear", "appear", "gold") effect("warteamappear", "appear", "sky", 1.2) effect("buffblink", "halo", "cream", 0.8)

local function ui(name, animations) files["skeleton/ui/" .. name] = animations end
for name, look in pairs({
    guidehalo = {"halo", "gold", 1}, taskguide = {"halo", "gold", 0.9}, wartreasure = {"halo", "gold", 0.8}, mapbox = {"halo", "gold", 0.7}, countrytitle = {"halo", "gold", 0.9}, underattack = {"alarm", "rose", 1.5},
    citybuildbtn = {"halo", "leaf", 0.8}, lvuparrow = {"point", "leaf", 0.8}, maparrow = {"point", "gold", 1.2}, makeequip = {"burst", "gold", 1}, herodel = {"burst", "mist", 1}, combatauto = {"burst", "rose", 1.5},
    capture = {"burst", "gold", 1.4}, maintask_rect = {"sweep", "gold", 1}, loading = {"turning", "gold", 0.8}, ["maptarget/above"] = {"target", "gold", 1}, ["maptarget/below"] = {"aura", "gold", 1.6},
}) do ui(name, {animation = look}) end
for name, look in pairs({btopen = {"halo", "gold", 1}, combatstart = {"halo", "gold", 1.4}, combatautores = {"burst", "gold", 1.6}, combatbuffactive = {"turning", "gold", 0.6}, activity = {"turning", "gold", 1}, equipforge = {"burst", "gold", 1.2}}) do
    ui(name, {Effect = look})
end
local qualities = {"white", "leaf", "sky", "plum", "amber", "gold"}
local rings, drops = {}, {}
for quality, color in ipairs(qualities) do
    rings["quality" .. quality] = {"turning", color, 1.1}
    drops["quality_" .. quality] = {"burst", color, 1.2}
end
ui("herorings", rings) ui("dropopen", drops)
ui("barrackresult", {Effect01 = {"burst", "leaf", 1}, Effect02 = {"burst", "plum", 1.2}, Effect03 = {"burst", "gold", 1.5}})
ui("livenessbonus", {Effect2 = {"burst", "sky", 1.2}, Effect3 = {"burst", "plum", 1.4}, Effect5 = {"burst", "gold", 1.6}, Effect10 = {"burst", "rose", 1.8}})
ui("recruit", {start = {"appear", "sky", 2}, loop = {"aura", "sky", 2}, ["end"] = {"burst", "sky", 2}})
ui("recruit2", {start = {"appear", "gold", 2}, loop = {"turning", "gold", 1.6}, ["end"] = {"burst", "gold", 2}})
ui("holycity_blessed", {effect = {"aura", "gold", 2}}) ui("holycity_combating", {effect1 = {"halo", "rose", 0.8}, effect2 = {"fire", "rose", 2}}) ui("holyminimap_dots", {effect1 = {"halo", "gold", 0.6}})
ui("wargather", {effect = {"turning", "sky", 0.5}}) ui("warcrit", {effect = {"burst", "gold", 1.4}}) ui("warblast", {effect = {"burst", "amber", 1.2, "fire"}}) ui("warcritblast", {effect = {"burst", "rose", 1.8, "fire"}})
for name, look in pairs({hintbutton = {"halo", "gold", 0.9}, hintchallenge = {"halo", "rose", 0.9}, wallprotect = {"shield", "sky", 0.8}}) do
    files["skeleton/war/" .. name] = {animation = look}
end
files["skeleton/war/protect"] = {Effect = {"aura", "sky", 2}}
files["skeleton/war/warordersign"] = {blue = {"point", "sky", -1.2}, red = {"point", "rose", -1.2}, jijie = {"point", "gold", -1.2}}
files["worldmap/cursor"] = {TapNor = {"halo", "leaf", 0.4}, TapObj = {"halo", "gold", 0.5}, TapErr = {"halo", "rose", 0.4}}

-- The battle at a wall plays these effects at fixed positions. The offsets move them to where the first attacker and the wall are drawn.
local places = {["skeleton/ui/warcrit"] = {85, -18}, ["skeleton/ui/warcritblast"] = {-6, 20}}

return function()
    for name, animations in pairs(files) do
        local rig = Rig.new(name)
        local place = places[name] or {0, 0}
        rig:bone("root", nil, place[1], place[2], nil, name == "skeleton/ui/herorings" and {1, 0.36} or nil)  -- flat on the ground
        if name == "skeleton/ui/capture" then
            rig:bone("anchorl", "root", -60, 0)
            rig:bone("anchorr", "root", 60, 0)
        end
        local names = {}
        for animation in pairs(animations) do names[#names + 1] = animation end
        table.sort(names)
        for _, animation in ipairs(names) do
            local motion, color, size, sound = unpack(animations[animation], 1, 4)
            local made = {bones = {}, slots = {}}
            local seconds = motions[motion](rig, made, color, size)
            rig:animate(animation, seconds, made.bones, made.slots, sound and {{0, "sound", sound}} or nil)
        end
        rig:write()
    end
end
