-- Generates the lands, their pictures and tables: luajit generate.lua <resource folder>
local here = arg[0]:match("^(.*/)") or "./"
package.path = here .. "?.lua;" .. here .. "../city/?.lua;" .. here .. "../economy/?.lua;" .. here .. "../art/?.lua;" .. package.path
local writer = require("writer")
writer.folder = arg[1]
local draw, hues, tiles, places = require("draw"), require("hues"), require("tiles"), require("places")
local grow, ground, pieces = require("grow"), require("ground"), require("pieces")
local explored, tables, journey = require("explored"), require("tables"), require("journey")
local rows, styles, enemies = require("lands"), require("landstyles"), require("enemies")

for name, piece in pairs(places) do
    if type(piece) == "table" then
        local path = "spritesheets/places/places/" .. name
        writer.text(path .. ".svg", draw.picture(piece[1], piece[2], piece[3]))
        if piece.hasFlagPicture then  -- a second picture with the player's flag, for places that they hold
            writer.text(path .. "_held.svg", draw.picture(piece[1], piece[2], function() return places.banner(piece) .. piece[3]() end))
        end
    end
end
writer.text("icon/exploremap/chest.svg", draw.picture(96, 96, function()
    return draw.path("M10 42 C10 20 20 14 48 14 C76 14 86 20 86 42 Z", {"gold", "amber"}, "ink", 4) .. draw.box(10, 42, 76, 40, 5, {"gold", "amber"}, "ink", 4) .. draw.box(38, 34, 20, 22, 4, "cream", "ink", 3)
end))

local rosters = {}
require("outposts")(function(map, number, level, hasStory)
    rosters[map] = rosters[map] or {}
    table.insert(rosters[map], {number, level, hasStory})
end)
for id, row in ipairs(rows) do
    local style = styles[id]
    for file, own in pairs {["worldmap/landstyles"] = style or false, ["worldmap/outposts"] = rosters[id] or false, ["economy/enemies"] = enemies.lands[id] or false} do
        if not own then error(("data/%s.lua has no row for land %d, %s"):format(file, id, row.name[2]), 0) end
    end
    hues.setColours(row.colours, style.colours)
    local stock = pieces(style, row.landmark[2]:lower())
    writer.text("worldmap/tiledmap/terrain" .. id .. ".svg", draw.picture(tiles.width, tiles.height, function() return tiles.draw(style) end))
    for name, piece in pairs(stock) do
        writer.text(("spritesheets/map%d/map%d/%s.svg"):format(id, id, name), draw.picture(piece[1], piece[2], piece[3]))
    end
    local land = grow(id, rosters[id], row.plan, row.firstAttempt)
    explored(land, ground(land, row, style, stock), stock, row.between)
    tables(land, row)
    journey.land(land, row)
end
journey.finish()
writer.language("language/__en/worldmap.lua")
