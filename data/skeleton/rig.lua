-- Builds one skeleton: parts drawn into a common picture, bones, slots and animations.
local draw = require("draw")
local Rig = {}
Rig.__index = Rig
Rig.folder = nil  -- the resource folder, set by the generator

function Rig.new(path) return setmetatable({path = path, parts = {}, bones = {}, slots = {}, animations = {}, x = 2, y = 2, row = 0, width = 0}, Rig) end

-- A picture of w × h; `make` gives its shapes.
function Rig:part(name, w, h, make)
    if self.x > 2 and self.x + w > 508 then
        self.x, self.y, self.row = 2, self.y + self.row + 4, 0
    end
    self.parts[#self.parts + 1] = {name = name, box = {self.x, self.y, w, h}, make = make}
    self.x, self.row = self.x + w + 4, math.max(self.row, h)
    self.width = math.max(self.width, self.x)
end
function Rig:bone(name, parent, x, y, turn) self.bones[#self.bones + 1] = {name = name, parent = parent, at = {x, y}, turn = turn} end
-- `extra` may hold name, at, anchor, turn, scale, color, alpha.
function Rig:slot(bone, picture, extra)
    local slot = {bone = bone, picture = picture}
    for key, value in pairs(extra or {}) do slot[key] = value end
    self.slots[#self.slots + 1] = slot
end
function Rig:animate(name, seconds, bones, slots, events)
    self.animations[name] = {seconds = seconds, bones = bones, slots = slots, events = events}
end

local function json(value)
    if type(value) == "table" then
        local out = {}
        if #value > 0 then
            for i, element in ipairs(value) do out[i] = json(element) end
            return "[" .. table.concat(out, ",") .. "]"
        end
        local names = {}
        for name in pairs(value) do names[#names + 1] = name end
        table.sort(names)
        for i, name in ipairs(names) do out[i] = ('"%s":%s'):format(name, json(value[name])) end
        return "{" .. table.concat(out, ",") .. "}"
    end
    return type(value) == "string" and '"' .. value .. '"' or ("%.5g"):format(value)
end

local function file(path, text)
    local out = assert(io.open(path, "w"))
    out:write(text)
    out:close()
end

function Rig:write()
    local folder = Rig.folder .. "/" .. self.path
    os.execute("mkdir -p '" .. folder .. "'")
    local width, height = self.width + 2, self.y + self.row + 2
    file(folder .. "/skeleton.svg", draw.picture(width, height, function()
        local out = {}
        for i, part in ipairs(self.parts) do out[i] = draw.at(part.box[1], part.box[2], 1, part.make()) end
        return table.concat(out)
    end))
    local pictures = {}
    for _, part in ipairs(self.parts) do pictures[part.name] = part.box end
    local data = {sheet = {width, height}, pictures = pictures, bones = self.bones, slots = self.slots, animations = self.animations}
    local lines = {}
    for _, key in ipairs({"sheet", "pictures", "bones", "slots", "animations"}) do
        if next(data[key]) then lines[#lines + 1] = ('"%s": %s'):format(key, json(data[key])) end
    end
    file(folder .. "/skeleton.json", "{" .. table.concat(lines, ",\n ") .. "}\n")
end

return Rig
