-- Draws the art kit: luajit generate.lua <resource folder>
local here = arg[0]:match("^(.*/)") or "./"
package.path = here .. "?.lua;" .. here .. "../worldmap/?.lua;" .. package.path
local draw = require("draw")

local made = {}
local function write(name, w, h, make)
    local path = arg[1] .. "/" .. name .. ".svg"
    local folder = path:match("^(.*)/")
    if not made[folder] then os.execute("mkdir -p '" .. folder .. "'") end
    made[folder] = true
    local file = assert(io.open(path, "w"))
    file:write(draw.picture(w, h, make))
    file:close()
end

for _, piece in ipairs(require("kit")) do
    local folder = piece[1] == "door" and "" or "art/"  -- the code loads the door as "door.jpg", not from "art/"
    write(folder .. piece[1], piece[2], piece[3], piece[5])
end

-- Writes the palette for layouts and code. This happens before lands add colours of their own to it (nature.lua).
local names = {}
for name in pairs(require("palette")) do names[#names + 1] = name end
table.sort(names)
local file = assert(io.open(arg[1] .. "/art/palette.xml", "w"))
file:write("<palette")
for _, name in ipairs(names) do file:write((' %s="%s"'):format(name, require("palette")[name])) end
file:write("/>\n")
file:close()

local pictures = require("icons")
for name, make in pairs(pictures.icons) do write("icon/" .. name, 96, 96, make) end
for number, make in ipairs(require("faces")) do write("icon/face/" .. number, 32, 32, make) end
for name, make in pairs(pictures.common) do
    write("spritesheets/common/common/" .. name, 48, 48, function() return draw.at(0, 0, 0.5, make()) end)
end
for code, letter in pairs(require("letters")) do
    for _, sheet in ipairs({"mainmenu", "campaign"}) do
        write(("spritesheets/%s/%s/fnt%d"):format(sheet, sheet, code), letter[1], letter[2], letter[3])
    end
end
local nation = require("nation")
for name, make in pairs(nation.icons) do write("icon/nation/" .. name, 96, 96, make) end
for name, dot in pairs(nation.dots) do write("spritesheets/campaign/campaign/" .. name, dot[1], dot[1], dot[2]) end
for _, from in ipairs({"battle", "warfield"}) do
    for _, piece in ipairs(require(from)) do write(piece[1], piece[2], piece[3], piece[4]) end
end
local grounds = require("scenes")
for name, make in pairs(grounds.scenes) do write(name, 1400, 640, make) end
write("icon/loading/logo", 160, 168, grounds.logo)
write("worldmap/tiledmap/ground", 256, 128, grounds.ground)
