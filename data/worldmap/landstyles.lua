-- The ground and plants of each land, in the order of `lands.lua`, where the four main colours are defined.
--
-- soil, glade: marks on the ground and on its patches ({name in `marks.lua`, number on a tile, ...}). floor: the ground below barriers.
-- water: water or what replaces it, such as lava; closedWater: the same in closed cells. trees, bush, rock: names in `plants.lua`. walls: the large
-- and the small barrier from `barriers.lua` or `plants.lua`, then the distances between them. colours: additional ones, see `hues.lua`.
local function water(bank, marks)
    return {fill = {"water"}, shore = {{"soildeep/0.22", 32}, {bank, 22}}, bank = {{15, "waterdark"}}, rim = {"white/0.7", 4}, marks = marks or {"wave", 0.8}}
end
local function canal(marks) return {fill = {"water"}, shore = {{"ink/0.5", 21}, {"stonelight", 16}}, bank = {{20, "stone"}, {8, "stonedark"}}, rim = {"ink/0.45", 2.5}, marks = marks} end
local function cleft(fill, marks, glow) return {fill = {fill}, shore = {{"soildark", 18}, {"soillight", 9}}, bank = {{28, glow or "soildeep"}, {20, "soildeep"}, {11, "soildark"}}, rim = {"ink/0.7", 3}, marks = marks} end
local function under(fill, marks) return {fill = {fill}, shore = {{fill .. "/0.35", 18}}, marks = marks} end
local abyss = {fill = {"ink"}, shore = {{"soildark", 18}, {"soillight", 9}}, bank = {{29, "soildeep/0.6"}, {20, "soildeep"}, {11, "soildark"}}, rim = {"ink/0.8", 3}, marks = {"star", 0.4}}

return {
    {soil = {"tone", 0.4, "tuft", 1.2, "flower", 0.2}, glade = {"flower", 1.2, "tuft", 0.6}, floor = under("soildark", {"pebble", 1}), water = water("sand"),
        trees = {"leafy crown", "blossom other"}, bush = "berries crown", rock = "rock moss", walls = {"peak white", "hill white", 96, 84}, colours = {other = "#86b84a", spark = "#fff3dc"}},
    {soil = {"tone", 0.4, "stalks", 2.4}, glade = {"stalks", 1, "speck", 2}, floor = under("crowndark", {"tallgrass", 1}), water = water("sand"),
        trees = {"poplar crown", "leafy other"}, bush = "sheaf glade", rock = "rock", walls = {"poplar crown", "hedgerow crown", 72, 46, 0.08, 2}, colours = {other = "#b7a23a"}},
    {soil = {"tone", 0.4, "fern", 0.7, "speck", 1}, glade = {"fern", 0.7, "glimmer", 0.15}, floor = under("soildeep", {"fern", 0.7}), water = water("soildark", {"lily", 0.8}),
        trees = {"fir crown", "leafy other"}, afloat = "lilies", bush = "caps other", rock = "rock moss", walls = {"grove:fir crown", "fir crown", 98, 68}, colours = {other = "#3f7350", spark = "#d9f2c4"}},
    {soil = {"tone", 0.4, "leaf", 1, "amberleaf", 0.8}, glade = {"leaf", 0.8, "amberleaf", 1}, floor = under("soildark"), water = water("stone"),
        trees = {"maple crown", "leafy other"}, bush = "bush other", rock = "rock", walls = {"peak white", "hill", 96, 84}, colours = {other = "#e8963a"}},
    {soil = {"tone", 0.4, "ripple", 0.8, "shell", 0.25}, glade = {"ripple", 0.6, "pebble", 0.4}, floor = under("soildark"), water = water("gladepale", {"wave", 1.2}),
        trees = {"palm crown", "bentpine other"}, bush = "grass crown", rock = "rock", walls = {"peak", "hill", 96, 84}, colours = {other = "#4a8a62"}},
    {soil = {"tone", 0.4, "puddle", 0.4, "tallgrass", 0.8}, glade = {"tallgrass", 1, "glimmer", 0.25}, floor = under("soildeep"), water = water("soildark", {"lily", 1, "bubble", 0.3}),
        trees = {"willow crown", "dead trunk"}, afloat = "lilies", bush = "reeds crown", rock = "rock moss", walls = {"grove:willow crown", "willow crown", 98, 68}, colours = {spark = "#f4f08a", trunk = "#5a4a36"}},
    {step = "stone", soil = {"tone", 0.4, "pebble", 0.8, "crack", 0.5}, glade = {"pebble", 0.6, "tuft", 0.5}, floor = under("soildark", {"pebble", 2}), water = water("stone"),
        trees = {"juniper crown", "bentpine other"}, bush = "grass crown", rock = "rock", walls = {"peak", "hill", 96, 84}, colours = {stone = "#e4dfd0", other = "#5d8470"}},
    {soil = {"tone", 0.4, "ripple", 1.1}, glade = {"ripple", 0.8, "bone", 0.12}, floor = under("soilsoft", {"ripple", 1}), water = water("gladelight"),
        trees = {"cactus crown", "palm other"}, bush = "grass other", rock = "rock", walls = {"dune", "smalldune", 128, 66}, colours = {other = "#7d9a3c", stone = "#c98a58"}},
    {step = "stone", soil = {"tone", 0.4, "crack", 0.9, "pebble", 0.4}, glade = {"crack", 0.5, "speck", 2}, floor = under("soildark"), water = cleft("waterdeep"),
        trees = {"acacia crown", "cactus other"}, afloat = "drifting", bush = "grass crown", rock = "rock", walls = {"peak", "hill", 96, 84}, colours = {stone = "#c9603c", other = "#6f8f4a"}},
    {soil = {"tone", 0.4, "fern", 1.4}, glade = {"fern", 0.9, "flower", 0.4}, floor = under("crowndeep", {"fern", 1}), water = water("trunk"),
        trees = {"jungle crown", "palm other"}, afloat = "lilies", bush = "berries other", rock = "rock moss", walls = {"grove:jungle crown", "jungle crown", 98, 68}, colours = {other = "#4fae3c", spark = "#ff8fb0"}},
    {soil = {"tone", 0.4, "drift", 0.7, "tuft", 0.5}, glade = {"drift", 0.6, "star", 0.3}, floor = under("soildark", {"tuft", 1}), water = water("white", {"crack", 0.6}),
        trees = {"snowyfir crown", "birch other"}, afloat = "floe", bush = "berries crown", rock = "rock snow", walls = {"grove:snowyfir crown", "snowyfir crown", 98, 68}, colours = {other = "#d9a441", spark = "#e0614a"}},
    {soil = {"tone", 0.4, "drift", 1.1}, glade = {"drift", 0.6, "star", 0.3}, floor = under("soildark"), water = cleft("waterdark", {"wave", 0.4}, "water"), closedWater = water("white", {"facet", 0.8}),
        trees = {"needle crown", "snowyfir other"}, afloat = "floe", bush = "shards crown", rock = "rock snow", walls = {"peak white", "hill white", 96, 84}, colours = {other = "#4d8aa0", spark = "#7fc4ec", stone = "#a8c8dc"}},
    {step = "stone", soil = {"tone", 0.4, "crack", 0.9, "pebble", 0.5}, glade = {"pebble", 0.6, "tuft", 0.4}, floor = under("soildeep", {"pebble", 1}), water = water("stone"),
        trees = {"bentpine crown", "dead trunk"}, bush = "grass crown", rock = "rock glow", walls = {"leaning stonepale", "leaninghill", 96, 84}, colours = {spark = "#ffe45e", stone = "#7f8aa6"}},
    {soil = {"tone", 0.4, "speck", 3, "drift", 0.3}, glade = {"speck", 2, "bone", 0.25}, floor = under("soildark"), water = water("soildark", {"bubble", 0.6}),
        trees = {"stump crown", "dead crown"}, afloat = "crust", bush = "skull soil", rock = "rock", walls = {"peak crown", "hill crown", 96, 84}, colours = {spark = "#e0614a"}},
    {soil = {"tone", 0.4, "glowcrack", 0.2, "crack", 0.6}, glade = {"crack", 0.7, "glimmer", 0.2}, floor = under("soildeep"), water = {fill = {"water"}, shore = {{"water/0.22", 40}, {"soildeep", 20}}, bank = {{17, "crown"}, {9, "soildeep"}}, rim = {"gold/0.8", 3.5}, marks = {"wave", 0.6, "flame", 0.4}},
        trees = {"vent soil", "stump other"}, afloat = "crust", bush = "embers soil", rock = "rock glow", walls = {"peak", "hill", 96, 84}, colours = {other = "#54383a", spark = "#ffb347", stone = "#5c4a50"}},
    {step = "soil", soil = {"tone", 0.4, "facet", 0.9, "star", 0.35}, glade = {"facet", 0.6, "star", 0.6}, floor = under("soildark"), water = cleft("water", {"star", 0.6}, "waterdark"), closedWater = abyss,
        trees = {"crystal crown", "crystal water"}, afloat = "drifting", bush = "shards water", rock = "rock", walls = {"peak", "hill", 96, 84}, colours = {spark = "#ffe6fa", stone = "#8d78c4"}},
    {soil = {"tone", 0.4, "petal", 1.6, "tuft", 0.6}, glade = {"petal", 2, "flower", 0.3}, floor = under("soildark"), water = water("sand", {"wave", 0.9, "petal", 0.3}),
        trees = {"cherry crown", "bamboo other"}, bush = "berries other", rock = "rock moss", walls = {"peak", "hill", 96, 84}, colours = {other = "#5faa5c", spark = "#f7a8c6"}},
    {soil = {"tone", 0.4, "glimmer", 0.5, "speck", 1.5}, glade = {"glimmer", 0.7, "tuft", 0.4}, floor = under("soildeep", {"glimmer", 0.5}), water = water("soildark"),
        trees = {"toadstool crown", "glowcap water"}, bush = "caps crown", rock = "rock moss", walls = {"grove:toadstool crown", "toadstool crown", 98, 68}, colours = {spark = "#8ff5ea"}},
    {soil = {"tone", 0.4, "heath", 1.5}, glade = {"heath", 0.9, "pebble", 0.3}, floor = under("soildark", {"heath", 1}), water = water("soildark"),
        trees = {"dead trunk", "acacia other"}, bush = "gorse other", rock = "standing", walls = {"barrow", "gorse other", 104, 66, 0.2, 2}, colours = {other = "#6f8a4c", stone = "#a9a3b4"}},
    {soil = {"tone", 0.4, "slab", 0.9, "puddle", 0.2}, glade = {"slab", 0.8, "tallgrass", 0.3}, floor = under("soildark"), water = canal({"deepwave", 1.4}),
        trees = {"column crown", "willow other"}, afloat = "lilies", bush = "reeds other", rock = "rock moss", walls = {"column crown", "column crown", 96, 84}, colours = {water = "#a4e0ea", other = "#3f8a70", stone = "#d8cfb2"}},
    {step = "trunk", terraces = true, soil = {"tone", 0.4, "tuft", 0.6}, glade = {"flower", 0.4}, floor = under("soildark"), water = {fill = {"water"}, shore = {{"soildark", 16}, {"soillight", 8}}, bank = {{29, "trunklight"}, {19, "trunk"}, {9, "crown"}}, rim = {"ink/0.5", 2.5}, marks = {"puff", 1.2}},
        trees = {"bamboo crown", "cherry other"}, afloat = "cloud", bush = "berries crown", rock = "rock moss", walls = {"peak white", "hill white", 96, 84}, colours = {other = "#f0f4c0", trunk = "#a57a4a"}},
    {soil = {"tone", 0.4, "bone", 0.5, "speck", 1.5}, glade = {"bone", 0.4, "ripple", 0.6}, floor = under("soilsoft", {"bone", 0.5}), water = water("soildark"),
        trees = {"rib crown", "dead glade"}, bush = "skull crown", rock = "rock", walls = {"dune ribs", "smalldune", 124, 66}, colours = {spark = "#b8f0e0", stone = "#cfc2a4"}},
    {soil = {"tone", 0.4, "fern", 0.5, "glimmer", 0.3}, glade = {"glimmer", 0.6, "fern", 0.4}, floor = under("crowndeep", {"glimmer", 0.3}), water = water("soildark"),
        trees = {"dead crown", "fir other"}, bush = "caps water", rock = "rock moss", walls = {"grove:leafy crown", "leafy crown", 98, 68}, colours = {other = "#2a6a70", spark = "#6df5dc", stone = "#4f6a78"}},
    {soil = {"tone", 0.4, "lozenge", 0.7, "petal", 0.3}, glade = {"lozenge", 0.8}, floor = under("soildeep", {"petal", 1}), water = water("stone"),
        trees = {"birch crown", "leafy other"}, bush = "berries other", rock = "rock", walls = {"topiary crown", "hedgerow crown", 72, 50, 0, 3}, colours = {other = "#c23048", spark = "#f7ecd3", stone = "#a87888"}},
    {soil = {"tone", 0.4, "star", 0.8, "speck", 0.8}, glade = {"star", 0.8, "crack", 0.3}, floor = under("soildeep"), water = cleft("water", {"star", 0.7}, "amber"), closedWater = abyss,
        trees = {"floating crown", "crystal other"}, afloat = "drifting", bush = "shards water", rock = "rock glow", walls = {"peak", "hill", 96, 84}, colours = {other = "#6f8af0", spark = "#fff0b0", stone = "#6674b4"}},
    {soil = {"tone", 0.4, "glowcrack", 0.05, "crack", 0.6}, glade = {"crack", 0.5, "glimmer", 0.2}, floor = under("soildeep"), water = {fill = {"water"}, shore = {{"water/0.2", 42}, {"ink", 20}}, bank = {{18, "waterdark"}, {9, "soildeep"}}, rim = {"waterpale", 3}, marks = {"flame", 1.2}}, closedWater = abyss,
        trees = {"thorn stone", "dead stone"}, afloat = "drifting", bush = "embers stone", rock = "rock glow", walls = {"peak", "hill", 96, 84}, colours = {spark = "#a8ff7a", stone = "#4a3f5e", lane = "#8a7a92"}},
}
