-- Makes the world map and its tables: luajit generate.lua <resource folder>
local here = arg[0]:match("^(.*/)") or "./"
package.path = here .. "?.lua;" .. here .. "../city/?.lua;" .. here .. "../economy/?.lua;" .. here .. "../art/?.lua;" .. package.path
local writer = require("writer")
writer.folder, writer.resources = arg[1], here .. "../../res/"
local draw = require("draw")

local terrain, scenery = require("terrain"), require("scenery")
writer.text("worldmap/tiledmap/terrain.svg", draw.picture(terrain.width, terrain.height, terrain.draw))
for name, piece in pairs(scenery) do
    if name ~= "foot" then
        local path = "spritesheets/map1/map1/" .. name
        writer.text(path .. ".svg", draw.picture(piece[1], piece[2], piece[3]))
        if piece.held then  -- with the player's flag once he holds it
            writer.text(path .. "_held.svg", draw.picture(piece[1], piece[2], function()
                return piece[3]() .. draw.at(piece[1] / 2, piece[2] - 14, 1, draw.path("M0 0 L0 -58", nil, "ink", 4) .. draw.path("M1 -58 l34 9 l-34 11 Z", {"sky", "sea"}, "ink", 2.5))
            end))
        end
    end
end

local land = require("land")
require("ground")(land, terrain, writer)
require("explored")(land, writer)
require("tables")(land, writer)
writer.language("language/__en/worldmap.lua")
