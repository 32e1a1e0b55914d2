-- Icons of the war between countries: titles, posts, ranks, chariots.
local draw = require("draw")
local circle, path = draw.circle, draw.path

local metals = {{"sand", "bark"}, {"cloud", "mist"}, {"gold", "amber"}}
local icons = {}

-- Titles are crowned shields: wood, silver and gold, with one to three gems.
for title = 1, 9 do
    icons["nation/noble" .. title] = function()
        local gems, look = "", metals[math.ceil(title / 3)]
        local count = (title - 1) % 3 + 1
        for i = 1, count do gems = gems .. circle(48 + (i - (count + 1) / 2) * 18, 62, 7, {"rose", "wine"}, "ink", 3) end
        return path("M14 34 L80 34 L76 66 C70 80 58 86 48 90 C38 86 26 80 20 66 Z", look, "ink", 4) .. path("M18 34 L12 10 L32 24 L48 6 L64 24 L84 10 L78 34 Z", {"gold", "amber"}, "ink", 4) .. gems
    end
end

-- Posts: a crown, a scroll, a helmet and a sword on a seal.
for post, sign in pairs({
    "M28 64 L24 32 L38 46 L48 26 L58 46 L72 32 L68 64 Z", "M30 26 L66 26 L66 70 L30 70 Z M38 38 L58 38 M38 48 L58 48 M38 58 L52 58", "M28 66 L28 46 C28 20 68 20 68 46 L68 66 L56 66 L56 50 L40 50 L40 66 Z",
    "M48 20 L54 30 L54 56 L64 56 L64 62 L52 62 L52 74 L44 74 L44 62 L32 62 L32 56 L42 56 L42 30 Z",
}) do
    icons["nation/servant" .. post] = function()
        return circle(48, 48, 42, post == 1 and {"gold", "amber"} or {"rose", "wine"}, "ink", 4) .. circle(48, 48, 34, nil, "white/0.4", 2) .. path(sign, "cream", "ink", 3)
    end
end

for rank, look in pairs({{"gold", "amber"}, {"cloud", "mist"}, {"sand", "bark"}, other = {"steel", "slate"}}) do
    icons["nation/rank" .. rank] = function() return path("M24 50 L10 90 L30 82 L40 92 L50 56 Z M72 50 L86 90 L66 82 L56 92 L46 56 Z", {"rose", "wine"}, "ink", 4) .. circle(48, 40, 34, look, "ink", 4) .. circle(48, 40, 26, nil, "white/0.4", 3) end
end

local function wheel(x, y) return circle(x, y, 15, {"bark", "ink"}, "ink", 4) .. circle(x, y, 5, "gold", "ink", 2) end
icons["nation/chariot1"] = function()  -- a crossbow on wheels
    return path("M14 62 L78 50 L82 58 L18 72 Z", {"sand", "bark"}, "ink", 4) .. path("M52 14 C78 22 84 54 72 74", nil, "ink", 10) .. path("M52 14 C78 22 84 54 72 74", nil, "amber", 5)
        .. path("M52 14 L34 56 L72 74", nil, "cream", 2.5) .. path("M20 60 L88 44 M80 40 L90 44 L84 52", nil, "cloud", 5) .. wheel(28, 76) .. wheel(62, 78)
end
icons["nation/chariot2"] = function()  -- a ram under a roof
    return path("M8 46 L48 16 L88 46 L82 52 L14 52 Z", {"rose", "wine"}, "ink", 4) .. path("M18 52 L18 70 M78 52 L78 70", nil, "bark", 7) .. path("M12 54 L76 54 L76 66 L12 66 Z", {"sand", "bark"}, "ink", 4)
        .. path("M76 52 L92 60 L76 68 Z", {"cloud", "iron"}, "ink", 4) .. wheel(30, 78) .. wheel(66, 78)
end

return icons
