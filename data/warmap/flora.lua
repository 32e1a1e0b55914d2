-- Plants and mountains on the war maps, for the sheet "campaignobs01": the drawings of the lands, each in the colours of one climate. Format: {width,
-- height, shapes, frame = ..., foot = height of the foot above the lower edge}. A frame's name begins with the number of its layer.
local draw, nature, plants, barriers = require("draw"), require("nature"), require("plants"), require("barriers")
local foot = 10

local flora = {}
local function grow(name, climate, piece, scale)
    local width, height = piece[1] * scale, piece[2] * scale + foot
    flora[name] = {width, height, function()
        nature.useLand(climate)
        return draw.at(width / 2, height - foot, scale, piece[3]())
    end, frame = "1." .. name .. ".png", foot = foot}
end

grow("tree1", "meadow", plants.leafy("crown"), 0.9) grow("tree2", "meadow", plants.birch("crown"), 0.95) grow("tree3", "meadow", plants.blossom("crown"), 0.95)
grow("bush1", "meadow", plants.bush("crown"), 1) grow("bush2", "meadow", plants.berries("crown"), 1) grow("mountain1", "moor", barriers.peak("white"), 1)
grow("cactus", "desert", plants.cactus("crown"), 0.8) grow("bush3", "desert", plants.grass("other"), 1) grow("rock3", "desert", plants.rock(), 0.9) grow("mesa", "desert", barriers.leaning("stonepale"), 1.05)
grow("snowfir", "snow", plants.snowyfir("crown"), 0.9) grow("rock1", "snow", plants.rock("snow"), 0.9) grow("peak", "snow", barriers.peak("white"), 1.05)
grow("fir1", "moor", plants.fir("crown"), 0.9) grow("fir2", "moor", plants.bentpine("crown"), 0.85) grow("rock2", "moor", plants.rock("moss"), 1.3) grow("mountain2", "moor", barriers.peak("stonepale"), 1.15)
return flora
