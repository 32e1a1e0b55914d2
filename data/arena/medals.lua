-- Medals of the score groups, from bronze up. Each is richer than the one before.
local draw = require "draw"
local circle, path = draw.circle, draw.path

local metals = {
    {"sand", "bark"}, {"cloud", "iron"}, {"gold", "amber"}, {"white", "mist"}, {"sky", "steel"}, {"plum", "slate"}, {"rose", "bark"}, {"cream", "gold"},
}
local function star(x, y, r, fill)
    local d = {}
    for i = 0, 9 do
        local angle, reach = math.rad(i * 36 - 90), i % 2 == 0 and r or r * 0.45
        d[#d + 1] = ("%s%.1f %.1f"):format(i == 0 and "M" or "L", x + reach * math.cos(angle), y + reach * math.sin(angle))
    end
    return path(table.concat(d, " ") .. " Z", fill, "ink", 2.5)
end
local function wings(metal)
    return path("M30 40 L4 26 L10 44 L6 52 L16 58 L16 68 L34 66 Z M66 40 L92 26 L86 44 L90 52 L80 58 L80 68 L62 66 Z", metal, "ink", 4)
end
local function crown() return path("M30 20 L34 4 L42 13 L48 2 L54 13 L62 4 L66 20 Z", {"gold", "amber"}, "ink", 3.5) end

local medals = {}
for rank, metal in ipairs(metals) do
    medals[rank] = function()
        local shield = path("M48 12 L76 22 L73 58 C70 74 58 84 48 90 C38 84 26 74 23 58 L20 22 Z", metal, "ink", 4)
            .. path("M48 20 L69 28 L66 56 C64 68 56 76 48 81 C40 76 32 68 30 56 L27 28 Z", "night/0.35")
        local stars = ""
        for i = 1, (rank - 1) % 3 + 1 do stars = stars .. star(48 + (i - ((rank - 1) % 3 + 2) / 2) * 15, 48, 10, {"gold", "amber"}) end
        if rank >= 7 then stars = star(48, 50, 20, {"gold", "amber"}) .. circle(48, 51, 4, "cream") end
        return (rank >= 4 and wings(metal) or "") .. shield .. stars .. (rank >= 6 and crown() or "")
    end
end
return medals
