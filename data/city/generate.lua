-- Draws the home city: luajit generate.lua <resource folder>
local here = arg[0]:match("^(.*/)") or "./"
package.path = here .. "?.lua;" .. here .. "../art/?.lua;" .. here .. "../worldmap/?.lua;" .. package.path
local draw = require("draw")
local solid = require("solid")

local function write(name, text, ending)
    os.execute("mkdir -p '" .. (arg[1] .. "/" .. name):match("^(.*)/") .. "'")
    local file = assert(io.open(arg[1] .. "/" .. name .. (ending or ".svg"), "w"))
    file:write(text)
    file:close()
end

for name, house in pairs(require("houses")) do
    local height = solid.heightOf(house)
    solid.moving = {}  -- moving parts belong to a skeleton (data/skeleton/scenery.lua)
    write("spritesheets/citybldg/citybldg/" .. name, draw.picture(300, height, function()
        solid.place(150, height - solid.margin)
        return solid.drawWithShadow(house)
    end))
    solid.moving = nil
    write("icon/city/icon_" .. name, draw.picture(96, 96, function()  -- an icon for lists
        local shrink = math.min(96 / 300, 92 / height)
        solid.place(150, height - solid.margin)
        return draw.at(48 - 150 * shrink, 94 - height * shrink, shrink, solid.drawWithShadow(house))
    end))
end
for name, text in pairs(require("land")) do write(name, text) end
for name, text in pairs(require("texts")) do write(name, text, ".lua") end
