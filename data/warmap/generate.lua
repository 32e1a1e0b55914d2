-- Draws the war map's pictures and land: luajit generate.lua <resource folder>
local here = arg[0]:match("^(.*/)") or "./"
for _, folder in ipairs({"", "../war/", "../city/", "../economy/", "../art/", "../worldmap/"}) do package.path = package.path .. ";" .. here .. folder .. "?.lua" end
local writer = require("writer")
writer.folder = arg[1]
local draw, solid, terrain = require("draw"), require("solid"), require("terrain")

local flora = require("flora")
for _, piece in pairs(flora) do
    writer.text("spritesheets/campaignobs01/campaignobs/" .. piece.frame:gsub("png$", "svg"), draw.picture(piece[1], piece[2], piece[3]))
end
for name, city in pairs(require("cities")) do
    local size, scale, make = city[1], city[2], city[3]
    local width, height = (2 * size + 90) * scale
    draw.picture(0, 0, function()  -- the first drawing only measures the height
        solid.place(0, 0)
        solid.drawWithShadow(make)
        height = math.ceil((14 - solid.top) * scale) + 8
        return ""
    end)
    writer.text("spritesheets/campaign/campaign/" .. name .. ".svg", draw.picture(width, height, function()
        solid.place(width / scale / 2, height / scale - 12)
        return draw.at(0, 0, scale, solid.drawWithShadow(make))
    end))
end
local marks = require("marks")
for name, piece in pairs(marks.sheet) do writer.text("spritesheets/campaign/campaign/" .. name .. ".svg", draw.picture(piece[1], piece[2], piece[3])) end
for name, piece in pairs(marks.icons) do writer.text("icon/" .. name .. ".svg", draw.picture(piece[1], piece[2], piece[3])) end
writer.text("campaignmap/terrain.svg", draw.picture(terrain.width, terrain.height, terrain.draw))
for _, map in ipairs(require("land").maps) do require("ground")(require("land"), map, flora) end
