-- Small pieces of the war map in the sheet "campaign": {width, height, shapes}.
local draw = require("draw")
local box, circle, path = draw.box, draw.circle, draw.path

local function cloud(seed)
    return {420, 300, function()
        local random = require("chance")(seed)
        local puffs = {}
        for i = 1, 26 do
            local turn, far = i * 2.4, math.sqrt(i / 26)
            puffs[i] = {210 + 130 * far * math.cos(turn), 150 + 78 * far * math.sin(turn), random(44, 64) * (1.15 - far * 0.35)}
        end
        table.sort(puffs, function(a, b) return a[2] < b[2] end)
        local out = ""
        for _, look in ipairs({{0, 10, 12, "iron/0.16"}, {0, 5, 5, "mist/0.5"}, {0, 0, 0, "cloud"}, {-4, -9, -10, "white/0.75"}}) do
            for _, puff in ipairs(puffs) do out = out .. circle(puff[1] + look[1], puff[2] + look[2], puff[3] + look[3], look[4]) end
        end
        return out
    end}
end

-- A fief: a fenced field, told apart by what grows or lies on it.
local function field(fill, things)
    return {88, 64, function()
        local out = path("M44 6 L84 30 L44 56 L4 30 Z", "bark/0.35") .. path("M44 4 L82 27 L44 51 L6 27 Z", fill, "ink", 2.5)
        for i = 1, 3 do out = out .. path(("M%g %g L%g %g"):format(6 + i * 9.5, 27 - i * 5.7, 44 + i * 9.5, 51 - i * 5.7), nil, "ink/0.2", 2) end
        for i = 0, 4 do out = out .. box(4 + i * 9.5, 20 + i * 6, 3.5, 10, 1, "sand", "ink", 1.5) .. box(43 + i * 9.5, 44 - i * 6, 3.5, 10, 1, "sand", "ink", 1.5) end
        return out .. things
    end}
end
local function ear(x, y) return path(("M%g %g l0 -12"):format(x, y), nil, "ink", 4) .. path(("M%g %g l0 -12"):format(x, y), nil, "gold", 2) .. circle(x, y - 13, 3, "gold", "ink", 1.5) end
local function log(x, y) return box(x, y, 20, 7, 3, {"amber", "bark"}, "ink", 2) .. circle(x + 3, y + 3.5, 3, "sand", "ink", 1.5) end
local function lump(x, y, top, bottom) return path(("M%g %g l5 -10 l9 -3 l8 7 l2 7 Z"):format(x, y), {top, bottom}, "ink", 2) end

local function round(top, bottom, mark) return {48, 48, function() return circle(24, 24, 21, {top, bottom}, "ink", 3) .. mark() end} end
local function swords() return path("M13 13 L34 34 M35 13 L14 34", nil, "ink", 8) .. path("M13 13 L34 34 M35 13 L14 34", nil, "cream", 4) .. path("M27 35 L35 27 M13 27 L21 35", nil, "gold", 4) end
local icons = {
    ["nation/opt_scout"] = {96, 96, function()  -- a spyglass
        return '<g transform="rotate(-32 48 48)">' .. box(6, 38, 30, 22, 4, {"amber", "bark"}, "ink", 4) .. box(34, 34, 28, 30, 4, {"gold", "amber"}, "ink", 4) .. box(60, 30, 28, 38, 5, {"amber", "bark"}, "ink", 4) .. circle(86, 49, 8, "sky", "ink", 3) .. "</g>"
    end},
    ["campaign/linedot"] = {18, 10, function() return path("M3 5 L13 5", nil, "white", 6) end},
    ["campaign/flagpole"] = {10, 76, function() return path("M5 4 L5 74", nil, "ink", 6) .. path("M5 5 L5 73", nil, "sand", 2.5) .. circle(5, 5, 4, "gold", "ink", 1.5) end},
    ["campaign/flagcloth"] = {56, 38, function() return path("M3 3 C16 -1 30 8 52 4 L44 19 L53 34 C32 38 18 28 3 34 Z", "white", "ink", 3) .. path("M7 8 C18 5 30 12 46 9", nil, "ink/0.12", 4) end},
    ["campaign/attack"] = round("rose", "wine", swords), ["campaign/raid"] = round("gold", "amber", function() return path("M15 20 C10 30 12 37 24 37 C36 37 38 30 33 20 Z M18 20 L16 12 L24 15 L32 12 L30 20 Z", {"sand", "bark"}, "ink", 2.5) end),
}

return {icons = icons, sheet = {
    road_point = {18, 18, function() return circle(9, 9, 8, "sand") end},
    road_line = {20, 40, function() return box(0, 0, 20, 40, 0, "bark/0.22") .. box(1, 0, 18, 40, 0, "sand") end},
    cloud1 = cloud(11), cloud2 = cloud(53), cloud3 = cloud(97),
    farm1 = field({"leaf", "pine"}, ear(34, 30) .. ear(46, 26) .. ear(56, 32) .. ear(44, 40)),
    farm2 = field({"sand", "amber"}, log(30, 20) .. log(42, 27) .. log(34, 33)),
    farm3 = field({"mist", "iron"}, lump(26, 32, "cloud", "mist") .. lump(44, 28, "cloud", "mist") .. lump(38, 42, "white", "mist")),
    farm4 = field({"bark", "ink"}, lump(26, 32, "sky", "sea") .. lump(46, 28, "plum", "grape") .. lump(38, 42, "sky", "sea")),
    -- Lies under a city in its country's colour.
    hold = {240, 130, function()
        local out = ""
        for i = 0, 3 do out = out .. ('<ellipse cx="120" cy="65" rx="%g" ry="%g" fill="#ffffff" fill-opacity="0.2"/>'):format(118 - i * 6, 63 - i * 4) end
        return out .. '<ellipse cx="120" cy="65" rx="108" ry="56" fill="none" stroke="#ffffff" stroke-width="4" stroke-opacity="0.9"/>'
    end},
}}
