-- The background of the small war map, 800 × 532: land and roads.
local draw = require("draw")
local width, height = 800, 532

return function(land, writer)
    for _, map in ipairs(land.maps) do
        local places = {}
        for _, city in ipairs(land.citiesOf(map)) do places[city.id] = {city.pos.x / map.width * width, height - city.pos.y / map.height * height} end
        local function lines(pairs, colour, thick)
            local out = ""
            for _, road in ipairs(pairs) do
                local a, b = places[road[1]], places[road[2]]
                out = out .. draw.path(("M%.4g %.4g L%.4g %.4g"):format(a[1], a[2], b[1], b[2]), nil, colour, thick)
            end
            return out
        end
        writer.text("icon/nation/minimapbg" .. map.id .. ".svg", draw.picture(width, height, function()
            local out = draw.box(0, 0, width, height, 0, {"sea", "night"})
            for _, look in ipairs({{68, draw.mix("sea", "ink", 0.4)}, {62, "sand"}, {58, "pine"}, {40, draw.mix("pine", "leaf", 0.35)}}) do
                for _, city in ipairs(land.citiesOf(map)) do out = out .. draw.circle(places[city.id][1], places[city.id][2], look[1], look[2]) end
            end
            local roads, barriers = land.pairsOf(map, land.roads), land.pairsOf(map, land.barriers)
            return out .. lines(roads, "ink/0.35", 5) .. lines(roads, "sand/0.8", 2.5) .. lines(barriers, "rose/0.8", 2.5)
        end))
    end
end
