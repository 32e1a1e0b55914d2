-- The emoticons of the chat, 32 × 32: every kind of eyes with every mouth. Each row has its own colour.
local draw = require("draw")
local circle, path = draw.circle, draw.path

local function line(d, color, width) return path(d, nil, color or "ink", width or 5) end
local function both(mark) return mark(32) .. mark(64) end

local eyes = {
    function() return both(function(x) return circle(x, 40, 6, "ink") .. circle(x + 2, 38, 2, "white") end) end,
    function() return both(function(x) return line(("M%g 42 C%g 32 %g 32 %g 42"):format(x - 8, x - 4, x + 4, x + 8)) end) end,
    function() return circle(32, 40, 6, "ink") .. line("M56 42 L72 38") end,
    function() return line("M24 28 L40 34 M72 28 L56 34") .. both(function(x) return circle(x, 42, 5, "ink") end) end,
    function() return both(function(x) return circle(x, 40, 10, "white", "ink", 4) .. circle(x, 40, 4, "ink") end) end,
    function() return both(function(x) return line(("M%g 34 L%g 46 M%g 34 L%g 46"):format(x - 6, x + 6, x + 6, x - 6)) end) end,
    function() return both(function(x) return path(("M%g 50 C%g 40 %g 30 %g 36 C%g 30 %g 40 %g 50 Z"):format(x, x - 16, x - 6, x, x + 6, x + 16, x), "rose", "ink", 2) end) end,
}
local mouths = {
    function() return line("M30 60 C38 74 58 74 66 60") end,
    function() return path("M28 58 L68 58 C66 82 30 82 28 58 Z", "wine", "ink", 4) .. path("M34 60 L62 60 L60 66 L36 66 Z", "white") end,
    function() return line("M32 72 C40 60 56 60 64 72") end,
    function() return circle(48, 67, 8, "wine", "ink", 4) end,
    function() return line("M32 66 L64 66") end,
    function() return path("M42 64 L60 64 L58 80 C56 86 46 86 44 80 Z", "rose", "ink", 3) .. line("M30 62 C40 68 56 68 66 62") end,
}
local skins = {{"gold", "amber"}, {"cream", "sand"}, {"gold", "amber"}, {"rose", "wine"}, {"sky", "sea"}, {"leaf", "pine"}, {"plum", "grape"}}

local faces = {}
for i = 1, 41 do
    local look, mouth = math.floor((i - 1) / #mouths) + 1, (i - 1) % #mouths + 1
    faces[i] = function()
        return draw.at(0, 0, 1 / 3, circle(48, 48, 42, skins[look], "ink", 5) .. eyes[look]() .. mouths[mouth]())
    end
end
return faces
