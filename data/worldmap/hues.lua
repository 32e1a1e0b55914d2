-- While a land is drawn, these colours are names of the palette: soil, glade (patches), water (or what replaces it), crown
-- (foliage). Others are derived from them: stone, trunk, lane (roads). Each has the shades soildeep, soildark, soillight, soilpale etc.
local palette = require("palette")
palette.trodden, palette.paved, palette.blossom = "#a98a62", "#b9b3a6", "#f7c6d6"  -- yards and water lilies have the same colours in all lands
local hues = {}

local function channel(hex, i) return tonumber(hex:sub(2 * i, 2 * i + 1), 16) end
function hues.mix(a, b, share)
    local out = "#"
    for i = 1, 3 do out = out .. ("%02x"):format(channel(a, i) + (channel(b, i) - channel(a, i)) * share + 0.5) end
    return out
end

function hues.add(name, hex)
    palette[name] = hex
    palette[name .. "deep"], palette[name .. "dark"] = hues.mix(hex, palette.ink, 0.55), hues.mix(hex, palette.ink, 0.24)
    palette[name .. "light"], palette[name .. "pale"] = hues.mix(hex, palette.cream, 0.28), hues.mix(hex, palette.white, 0.6)
end

-- Puts the colours of a land into the palette. colours: ground, patches, water, foliage; more: additional colours of the land by name.
function hues.setColours(colours, more)
    local soil, glade, water, crown = unpack(colours)
    more = more or {}
    palette.gladesoft, palette.soilsoft = hues.mix(soil, glade, 0.7), hues.mix(soil, palette.ink, 0.1)
    hues.add("soil", soil) hues.add("glade", glade) hues.add("water", more.water or water) hues.add("crown", crown)
    hues.add("stone", more.stone or hues.mix(palette.mist, soil, 0.42))
    hues.add("trunk", more.trunk or hues.mix(palette.bark, soil, 0.18))
    hues.add("lane", more.lane or hues.mix(palette.sand, soil, 0.16))
    hues.add("other", more.other or hues.mix(crown, palette.gold, 0.45))  -- foliage of the second kind of tree
    hues.add("spark", more.spark or palette.cream)  -- flowers, lights, glitter
end
return hues
