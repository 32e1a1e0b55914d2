-- Open country in perspective, for the backgrounds of battles: the colours and plants of each kind of land. Colours are names
-- of the palette, which are replaced while a land is drawn (data/worldmap/hues.lua).
local draw = require("draw")
local hues, plants = require("hues"), require("plants")
local oval, path, at = draw.oval, draw.path, draw.at
local random, reseed = require("chance")(1)
local nature = {reseed = reseed, random = random}

-- colours: ground, patches, water, foliage. field: the ground's gradient from the horizon to the viewer. trees, low: tall and low plants, each
-- with its colour.
local lands = {
    meadow = {colours = {"#63b368", "#a9d46a", "#5aa6d6", "#4f9a4c"}, more = {other = "#2f7a55", stone = "#94a2a8"}, sky = {"sky", "cream"}, far = {"mist", "leaf~mist"}, field = {"#86cf78", "#5cae63", "#3c8652"},
        trees = {"leafy crown", "fir other", "leafy crown", "poplar crown"}, low = {"bush crown", "rock moss", "grass other"}, marks = "tuft"},
    desert = {colours = {"#e3b878", "#f2d49a", "#5aa6d6", "#5f9a4c"}, more = {stone = "#c98a58"}, sky = {"sky", "sand"}, far = {"sand~mist", "amber~sand"}, field = {"#eccf95", "#dcae69", "#bf8646"},
        trees = {"cactus crown", "palm crown", "cactus crown"}, low = {"rock", "grass other", "rock"}, marks = "ripple"},
    snow = {colours = {"#dfe9f2", "#ffffff", "#5aa6d6", "#4b8a86"}, more = {stone = "#9fb0c4"}, sky = {"sea", "cloud"}, far = {"mist", "cloud~mist"}, field = {"#f4f8fb", "#dde7f0", "#aebfd2"},
        trees = {"snowyfir crown", "snowyfir crown", "birch crown"}, low = {"rock snow", "bush crown"}, marks = "drift"},
    moor = {colours = {"#7f8f86", "#9aa78e", "#4a6a80", "#4f7466"}, more = {stone = "#8e98a8", other = "#7a6a8e"}, sky = {"iron", "cloud"}, far = {"iron", "iron~mist"}, field = {"#95a596", "#74867c", "#4f6160"},
        trees = {"fir crown", "bentpine crown", "dead trunk"}, low = {"rock", "bush other", "rock moss"}, marks = "tuft"},
    waste = {colours = {"#8f6238", "#a9763f", "#ff6a1f", "#5a3a30"}, more = {stone = "#7a5f52"}, sky = {"wine", "rose"}, far = {"wine", "bark"}, field = {"#a3713d", "#85582f", "#563a2a"},
        trees = {"dead trunk", "stump trunk"}, low = {"rock", "rock glow"}, marks = "crack"},
    evening = {colours = {"#5f5c86", "#7d74a0", "#5aa6d6", "#4a4a74"}, more = {stone = "#77769a"}, sky = {"plum", "gold"}, far = {"grape", "grape~iron"}, field = {"#75709c", "#57587f", "#3c4262"},
        trees = {"leafy crown", "fir crown"}, low = {"bush crown", "rock"}, marks = "tuft"},
    night = {colours = {"#4f6280", "#64789a", "#5aa6d6", "#37506a"}, more = {stone = "#6d7d98"}, sky = {"ink", "sea"}, far = {"night", "slate"}, field = {"#5f7291", "#485a76", "#303d55"},
        trees = {"fir crown", "fir crown", "leafy crown"}, low = {"rock", "bush crown"}, marks = "tuft"},
}

function nature.useLand(name)
    local land = lands[name]
    hues.setColours(land.colours, land.more)
    land.rocks = {}
    for _, low in ipairs(land.low) do if low:find("rock") then table.insert(land.rocks, low) end end
    return land
end

-- A plant from a list; x, y is the position of its foot.
function nature.plant(list, x, y, scale, number)
    local name, color = list[(number or math.floor(random(0, #list))) % #list + 1]:match("(%a+) ?(%a*)")
    return at(x, y, scale, plants[name](color ~= "" and color or nil)[3]())
end

-- Hills made of whole waves, so that both ends have the same height.
function nature.hills(width, y, swing, waves, fill)
    local d = ("M0 %d L0 %.1f"):format(y + 200, y)
    for x = 0, width, width / 32 do
        local turn = 2 * math.pi * x / width
        d = d .. (" L%.0f %.1f"):format(x, y + swing * math.sin(turn * waves) + swing * 0.4 * math.sin(turn * (waves + 2)))
    end
    return path(d .. (" L%d %d Z"):format(width, y + 200), fill)
end

function nature.cloud(x, y, scale)
    return at(x, y, scale, path("M-104 0A32 24 0 0 1 -84 -30A52 40 0 0 1 12 -46A33 26 0 0 1 72 -30A27 22 0 0 1 100 0Z", {"white/0.75", "white/0.2"}))
end

-- A flat patch on the ground with soft edges.
function nature.patch(x, y, wide, fill)
    local n, d, px, py = 9, ""
    local points = {}
    for i = 1, n do
        local a, r = i * 2 * math.pi / n, random(0.72, 1.1)
        points[i] = {x + wide * r * math.cos(a), y + wide * 0.24 * r * math.sin(a)}
    end
    for i = 0, n do
        local p, q = points[(i - 1) % n + 1], points[i % n + 1]
        px, py = (p[1] + q[1]) / 2, (p[2] + q[2]) / 2
        d = d .. (i == 0 and ("M%.0f %.0f"):format(px, py) or (" Q%.0f %.0f %.0f %.0f"):format(p[1], p[2], px, py))
    end
    return path(d .. " Z", fill)
end

local marks = {
    tuft = function() return path("M-5 0 Q-6 -6 -10 -9 M0 0 Q0 -8 -2 -13 M5 0 Q6 -6 11 -9", nil, "soildeep/0.4", 2.2) end,
    ripple = function() return path("M-22 0 Q-11 -7 0 0 Q11 7 22 0", nil, "soildeep/0.3", 2.2) end,
    drift = function() return path("M-24 3 Q-8 -9 10 -4 Q20 -2 26 3", nil, "stone/0.55", 2.2) end,
    crack = function() return path("M-20 -3 L-8 2 L0 -3 L12 3 L22 0 M0 -3 L4 -9", nil, "ink/0.3", 2.2) end,
}
function nature.mark(land, x, y, scale) return at(x, y, scale, marks[land.marks]()) end
function nature.pebbles(x, y, scale)
    return at(x, y, scale, oval(0, 0, 7, 4, "stonedark") .. oval(-1, -1, 6, 3, "stone") .. oval(12, 4, 4, 2.5, "stone"))
end

return nature
