-- Obstacles on boards: {icon, width, height, shapes}. The centre of the picture is the centre of its tile.
local draw, nature, hex = require("draw"), require("nature"), require("hex")
local path = draw.path
local obstacles = {}

local function add(icon, width, height, shapes) table.insert(obstacles, {icon, width, height, function() return draw.at(width / 2, height / 2, 0.85, shapes()) end}) end

local function shadow(x, y, rx, ry)
    local out = ""
    for i = 0, 3 do out = out .. ('<ellipse cx="%g" cy="%g" rx="%g" ry="%g" fill="#161a24" fill-opacity="0.13"/>'):format(x, y, rx * (1 - i * 0.15), ry * (1 - i * 0.15)) end
    return out
end
local function stakes()
    local points = "M-41 17 L-33 -19 L-23 15 M-9 19 L-1 -23 L9 17 M23 17 L31 -17 L41 15"
    return shadow(0, 17, 44, 12) .. path(points, nil, "ink", 13) .. path(points, nil, "bark", 7) .. path("M-47 5 L47 1", nil, "ink", 12) .. path("M-46 5 L46 1", nil, "sand", 6)
end
add(4, 94, 94, function()  -- a ruined wall
    return shadow(0, 19, 46, 13) .. path("M-47 23 L-47 -21 L-29 -25 L-25 -15 L-9 -19 L-5 -33 L13 -31 L17 -17 L31 -21 L47 -11 L47 23 Z", {"mist", "iron"}, "ink", 3)
        .. path("M-47 1 L47 3 M-25 -15 L-25 1 M7 -15 L7 2 M-9 2 L-9 23 M25 3 L25 23 M-35 2 L-35 23", nil, "ink/0.45", 2.5) .. path("M-43 -17 L-31 -21 M-1 -29 L10 -27", nil, "white/0.5", 3)
end)
add(5, 94, 77, stakes)
add(1001, 94, 77, stakes)  -- the editor's default obstacle

-- Soft ground that slows down units on foot.
local function mire()
    return path("M-41 2 C-43 -17 -20 -28 0 -23 C18 -32 43 -20 41 -1 C47 19 24 29 6 24 C-12 33 -39 25 -41 2 Z", "trunk/0.5")
        .. path("M-35 2 C-36 -13 -17 -21 0 -17 C17 -25 37 -15 35 -1 C40 14 21 22 6 18 C-10 26 -34 19 -35 2 Z", {"trunkdark", "trunk"}, "trunkdeep", 2.5)
        .. path("M-24 2 C-24 -7 -10 -10 1 -7 C14 -11 26 -7 24 1 C26 10 14 12 3 10 C-10 14 -24 11 -24 2 Z", {"trunkdeep", "trunkdark"})
        .. path("M-16 0 q7 -5 15 -3 M8 5 q6 1 10 -3", nil, "white/0.45", 2) .. path("M-28 13 l-3 -13 M-24 15 l1 -15 M-20 16 l5 -11", nil, "crowndark", 2.5)
end

-- Each ground has its own tree, rock and mire: icons with the ground's number followed by 1 to 3.
for number, ground in ipairs(require("grounds")) do
    local function grown(kind, scale, foot)
        return function() return nature.plant(nature.useLand(ground)[kind], 0, foot, scale, 0) end
    end
    add(10 * number + 1, 94, 153, grown("trees", 0.95, 12))
    add(10 * number + 2, 94, 94, grown("rocks", 1.3, 21))
    add(10 * number + 3, 82, 66, function()
        nature.useLand(ground)
        return mire()
    end)
end

-- All water of a board as one picture on the tile in its middle; `tiles` are offsets from that tile, in units and upwards.
function obstacles.lake(icon, ground, tiles)
    local width, height = 0, 0
    for _, tile in ipairs(tiles) do width, height = math.max(width, 2 * math.abs(tile[1]) + 112), math.max(height, 2 * math.abs(tile[2]) + 104) end
    table.insert(obstacles, {icon, width, height, function()
        nature.useLand(ground)
        local shores, water = "", ""
        for _, tile in ipairs(tiles) do
            local x, y = width / 2 + tile[1], height / 2 - tile[2]
            shores = shores .. draw.at(x - 48 * 1.15, y - 44 * 1.15, 1.15, hex(15, nil, "soildeep", 30) .. hex(15, nil, "soilpale~sand", 25) .. hex(15, nil, "waterlight", 13))
            water = water .. draw.at(x - 48, y - 44, 1, hex(-1, "water") .. path("M20 31 q8 -6 16 0 M58 23 q6 -5 12 0 M44 52 q9 -6 18 0 M24 63 q5 -4 10 0", nil, "white/0.45", 2.5))
        end
        return shores .. water
    end})
end

return obstacles
