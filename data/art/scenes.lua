-- Backgrounds of whole screens: sky, rows of hills, a field. They are 1400 × 640, so that they also fill wide phones.
local draw = require("draw")
local box, circle, path = draw.box, draw.circle, draw.path

local random, reseed = require("chance")(1)

-- A line of hills from left to right, filled down to the lower edge.
local function hills(y, swing, step, fill)
    local d = ("M-20 660 L-20 %.0f"):format(y)
    local x, last = -20, y
    while x < 1420 do
        local nextY = y + random(-swing, swing)
        d = d .. (" C%.0f %.0f %.0f %.0f %.0f %.0f"):format(x + step / 2, last, x + step / 2, nextY, x + step, nextY)
        x, last = x + step, nextY
    end
    return path(d .. (" L%.0f 660 Z"):format(x), fill)
end

local function tree(x, y, size, dark, light)
    return box(x - size * 0.06, y - size * 0.3, size * 0.12, size * 0.3, 1, "bark")
        .. path(("M%.0f %.0f l%.0f %.0f l%.0f 0 Z"):format(x, y - size, size * 0.34, size * 0.75, -size * 0.68), {light, dark})
end

local function castle(x, y, size, fill)
    local function tower(dx, w, h)
        local left, top = x + dx * size, y - h * size
        local out = box(left, top, w * size, h * size, 0, fill)
        for i = 0, 2 do out = out .. box(left + (i * 0.4 - 0.05) * w * size, top - 0.07 * size, 0.25 * w * size, 0.08 * size, 0, fill) end
        return out .. box(left + w * size * 0.4, top + 0.12 * size, w * size * 0.2, 0.12 * size, 2, "gold/0.8")
    end
    local flag = path(("M%.0f %.0f l%.0f %.0f l%.0f %.0f"):format(x, y - size * 1.3, size * 0.2, size * 0.07, -size * 0.2, size * 0.07), "rose")
    return tower(-0.5, 0.2, 0.7) .. tower(-0.34, 0.68, 0.45) .. tower(0.3, 0.2, 0.7) .. tower(-0.12, 0.24, 1)
        .. path(("M%.0f %.0f l0 %.0f"):format(x, y - size, -size * 0.3), nil, fill, 3) .. flag
end

-- name = {sky, sun, hills from far to near, field, tree colours, castle}
local lands = {
    plain = {{"sky", "cream"}, "cream", {"mist", "leaf/0.6", "leaf"}, {"leaf", "pine"}, {"pine", "leaf"}},
    evening = {{"plum", "gold"}, "gold", {"grape", "plum/0.7", "night"}, {"slate", "ink"}, {"ink", "night"}, "night"},
    night = {{"ink", "sea"}, "cloud", {"night", "slate", "steel"}, {"steel", "night"}, {"ink", "slate"}, "ink"},
}

local function land(name, horizon)
    return function()
        reseed(#name * 7919 + horizon)
        local sky, sun, ridges, field, trees, keep = unpack(lands[name], 1, 6)
        local out = box(0, 0, 1400, 640, 0, sky) .. circle(1010, horizon - 170, 46, sun .. "/0.9") .. circle(1010, horizon - 170, 70, sun .. "/0.25")
        for i = 0, 5 do
            local x, y = random(0, 1300), random(30, math.max(60, horizon - 150))
            out = out .. draw.at(x, y, {0.8, 0.46}, draw.cloud({"white/0.3", "white/0.1"}, "white/0.12"))
        end
        for i, ridge in ipairs(ridges) do
            out = out .. hills(horizon - 100 + i * 28, 34 - i * 7, 150 + i * 40, ridge)
            if i == 2 and keep then out = out .. castle(520, horizon - 4, math.min(170, horizon * 0.4), keep) end
        end
        out = out .. hills(horizon + 14, 5, 260, field)
        if trees then
            for i = 0, 17 do
                local x = i < 9 and random(0, 380) or random(1020, 1400)
                out = out .. tree(x, horizon + 22 + i % 9 * 5, 52 + i % 9 * 5, trees[1], trees[2])
            end
        end
        for i = 0, 40 do out = out .. path(("M%.0f %.0f l6 -9 l5 9"):format(random(0, 1400), random(horizon + 60, 630)), nil, "ink/0.14", 2) end
        return out
    end
end

local function crest()  -- stands for the game's title, since pictures contain no text
    return path("M80 6 L150 26 L146 92 C138 130 106 150 80 162 C54 150 22 130 14 92 L10 26 Z", {"sea", "night"}, "ink", 6) .. path("M80 20 L138 36 L134 90 C128 120 102 138 80 148 C58 138 32 120 26 90 L22 36 Z", nil, "gold", 4)
        .. path("M52 110 L52 62 L62 62 L62 72 L74 72 L74 52 L86 52 L86 72 L98 72 L98 62 L108 62 L108 110 Z", "cream", "ink", 4) .. path("M74 110 L74 94 C74 84 86 84 86 94 L86 110 Z", "ink") .. path("M80 52 L80 34 L100 41 L80 48", "rose", "ink", 3)
end

local scenes = {["icon/loading/bg"] = land("evening", 430), ["icon/loading/bg1"] = land("night", 430), ["icon/loading/first"] = land("plain", 430)}
-- Ground tiles of 64 × 64 in one picture, for maps: grass, meadow, earth, sand, stones, water, snow, road.
local tiles = {{"leaf", "pine"}, {"leaf", "gold"}, {"bark", "ink"}, {"sand", "amber"}, {"mist", "iron"}, {"sky", "white"}, {"cloud", "mist"}, {"sand", "bark"}}
local function ground()
    local out = ""
    for i, tile in ipairs(tiles) do
        reseed(i * 1013)
        local x, y = (i - 1) % 4 * 64, math.floor((i - 1) / 4) * 64
        out = out .. box(x, y, 64, 64, 0, tile[1])
        for _ = 1, 9 do
            local px, py = x + random(8, 50), y + random(10, 56)
            if i == 6 then out = out .. path(("M%.0f %.0f q4 -4 8 0"):format(px, py), nil, tile[2] .. "/0.5", 2)
            elseif i < 3 then out = out .. path(("M%.0f %.0f l2 -5 l3 4"):format(px, py), nil, tile[2] .. "/0.5", 2)
            else out = out .. circle(px, py, random(1, 3), tile[2] .. "/0.35") end
        end
    end
    return out
end

return {scenes = scenes, logo = crest, ground = ground}
