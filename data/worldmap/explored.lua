-- The picture of a map that is being explored, 1000 wide, and a mask for each place on it that can be held.
local draw = require("draw")
local path, circle, box = draw.path, draw.circle, draw.box

return function(land, writer)
    local scale = 1000 / (land.columns * 64)
    local high = land.rows * 64 * scale
    local function at(x, y) return x * scale, high - y * scale end
    local function line(points, tile)
        local d = ""
        for i, point in ipairs(points) do
            local x, y = point[1], point[2]
            if tile then x, y = (x + 0.5) * 64 * scale, (y + 0.5) * 64 * scale else x, y = at(x, y) end
            d = d .. (i == 1 and "M" or " L") .. ("%g %g"):format(x, y)
        end
        return d
    end
    writer.text("icon/exploremap/" .. land.id .. ".svg", draw.picture(1000, high, function()
        local out = box(0, 0, 1000, high, 0, {"sand", "leaf"})
        for _, wood in ipairs(land.woods) do
            local x, y = at(wood[1], wood[2])
            for i = 0, 8 do out = out .. path(("M%g %g l12 26 l-24 0 Z"):format(x + (i % 3 - 1) * 26 + (i % 2) * 8, y + (math.floor(i / 3) - 1) * 20), "bark/0.55", "ink/0.3", 1.5) end
        end
        out = out .. path(line(land.river), nil, "sky", land.river.width * scale) .. path(line(land.ridge), nil, "bark", land.ridge.width * scale * 0.7)
        for _, lake in ipairs(land.lakes) do
            local x, y = at(lake[1], lake[2])
            out = out .. ('<ellipse cx="%g" cy="%g" rx="%g" ry="%g" fill="#5aa6d6"/>'):format(x, y, lake[3] * scale, lake[4] * scale)
        end
        for _, road in ipairs(land.roads) do out = out .. path(line(road, true), nil, "cream/0.8", 7) end
        for _, building in ipairs(land.buildings) do
            local x, y = at(building[4][1], building[4][2])
            out = out .. path(("M%g %g l0 -16 l10 -10 l10 10 l0 16 Z"):format(x - 10, y + 8), building[2] == "outpost" and "rose" or "cream", "ink", 2.5)
        end
        return out
    end))
    local place = 0
    for _, building in ipairs(land.buildings) do
        if building[2] == "outpost" or building[2] == "respoint" then
            place = place + 1
            local x, y = at(building[4][1], building[4][2])
            writer.text("icon/exploremap/mask" .. place .. ".svg", draw.picture(1000, high, function() return circle(x, y, 110, "white") .. box(0, 0, 1, 1, 0, "white/0.01") end))
        end
    end
    writer.text("icon/exploremap/chest.svg", draw.picture(96, 96, function()
        return path("M10 42 C10 20 20 14 48 14 C76 14 86 20 86 42 Z", {"gold", "amber"}, "ink", 4) .. box(10, 42, 76, 40, 5, {"gold", "amber"}, "ink", 4) .. box(38, 34, 20, 22, 4, "cream", "ink", 3)
    end))
end
