-- The picture of a land for its exploration panel, 1000 wide, and a mask for each district at a quarter of that size.
local draw, outline, writer = require("draw"), require("outline"), require("writer")
local path, box = draw.path, draw.box
local tile = 64

return function(land, nature, pieces, closing)
    local columns, rows = land.columns, land.rows
    local step, high = 1000 / columns, 1000 * rows / columns
    local function area(is, fill, line, width)  -- an area of points in map coordinates
        return path(outline(columns + 1, rows + 1, step, function(x, y) return is(x * tile, (rows - y) * tile) end), fill, line, width)
    end
    writer.text("icon/exploremap/" .. land.id .. ".svg", draw.picture(1000, high, function()
        local out = box(0, 0, 1000, high, 0, "soil") .. area(nature.isGlade, "gladesoft") .. area(nature.isFloor, "soildark", "soildeep", 2) .. area(nature.isWater, "water", "ink/0.5", 3)
        local marks = {}  -- marks on barriers
        for y = tile, rows * tile, tile * 1.9 do
            for x = tile, columns * tile, tile * 1.7 do
                if nature.isFloor(x, y) then marks[#marks + 1] = ("M%.0f %.0fl5 -10l5 10Z"):format(x / tile * step - 5, high - y / tile * step + 4) end
            end
        end
        out = out .. path(table.concat(marks), closing == "ridge" and "stone" or "crown", "soildeep", 1)
        for _, corners in ipairs(land.roads) do
            local d = ""
            for i, corner in ipairs(corners) do d = d .. (i == 1 and "M" or "L") .. ("%.0f %.0f"):format((corner[1] + 0.5) * step, (corner[2] + 0.5) * step) end
            out = out .. path(d, nil, "soildeep/0.6", 8) .. path(d, nil, "lane", 5)
        end
        for _, place in ipairs(land.buildings) do
            local x, y = place.x / tile * step, high - place.y / tile * step
            if place.number == 99001 then
                out = out .. draw.at(x - pieces.landmark[1] * 0.15, y - pieces.landmark[2] * 0.3, 0.3, pieces.landmark[3]())
            elseif not place.hidden then
                out = out .. path(("M%.0f %.0f l0 -11 l7 -7 l7 7 l0 11 Z"):format(x - 7, y + 3), place.kind == "outpost" and "rose" or "cream", "ink", 2)
            end
        end
        return out
    end))

    -- Closed cells belong to a neighbouring district.
    local owners = {}
    for y = 0, rows do
        for x = 0, columns do
            local own = land.districtAt(x * tile, y * tile)
            if own.closed then
                local least = math.huge
                for _, d in ipairs(land.opened) do
                    local off = (d.x - x * tile) ^ 2 + (d.y - y * tile) ^ 2
                    if off < least then own, least = d, off end
                end
            end
            owners[y * (columns + 1) + x] = own
        end
    end
    for rank, d in ipairs(land.opened) do
        writer.text(("icon/exploremap/mask%d.svg"):format(100 * land.id + rank), draw.picture(250, 250 * rows / columns, function()
            return path(outline(columns + 1, rows + 1, 250 / columns, function(x, y) return owners[y * (columns + 1) + x] == d end), "white", "white", 1.5) .. box(0, 0, 1, 1, 0, "white/0.01")
        end))
    end
end
