-- Pictures of items: a few shapes, coloured by material. 96 × 96, light from above left.
local writer = require "writer"

local ink = "#2b2118"
local function path(d, fill, width)
    return string.format('<path d="%s" fill="%s" stroke="%s" stroke-width="%g" stroke-linejoin="round"/>', d, fill, ink, width or 3)
end
local function circle(x, y, r, fill, width)
    return string.format('<circle cx="%g" cy="%g" r="%g" fill="%s" stroke="%s" stroke-width="%g"/>', x, y, r, fill, ink, width or 3)
end
local function shine(d) return string.format('<path d="%s" fill="#ffffff" fill-opacity="0.35"/>', d) end

-- Light and dark tone of each material; grades 1 to 5 are iron, steel, silver, amethyst and gold.
local tones = {{"#a8937c", "#6f5f4f"}, {"#8fb3c7", "#54788d"}, {"#c9d6df", "#8496a3"}, {"#b48be0", "#7350a3"}, {"#f6c64f", "#b9801f"}}

local shapes = {
    weapon = function(light, dark) return path("M70 12 L84 12 L84 26 L46 64 L32 50 Z", light) .. shine("M70 16 L78 16 L40 54 L34 50 Z")
        .. path("M24 46 L50 72 L44 78 L18 52 Z", dark) .. path("M30 60 L36 66 L20 82 L14 76 Z", "#7a4a28") end,
    helmet = function(light, dark) return path("M18 56 C18 26 34 14 48 14 C62 14 78 26 78 56 L78 74 L62 80 L62 56 L34 56 L34 80 L18 74 Z", light)
        .. path("M44 10 L52 10 L54 56 L42 56 Z", dark) .. shine("M26 52 C26 34 32 26 40 22 L38 52 Z") end,
    armour = function(light, dark) return path("M20 18 L36 12 C40 22 56 22 60 12 L76 18 L82 40 L70 44 L70 82 L26 82 L26 44 L14 40 Z", light)
        .. path("M34 48 L62 48 L62 56 L34 56 Z", dark) .. shine("M30 22 L38 20 L38 44 L30 44 Z") end,
    boots = function(light, dark) return path("M34 10 L60 10 L58 52 C70 58 82 62 84 76 L84 84 L30 84 L30 52 Z", light)
        .. path("M32 10 L62 10 L61 24 L33 24 Z", dark) .. shine("M36 28 L44 28 L42 70 L36 70 Z") end,
    horn = function(light, dark) return path("M12 62 C36 70 58 54 66 18 L86 30 C80 70 42 92 12 78 Z", light) .. path("M64 14 L90 28 L84 36 L60 22 Z", dark) end,
    crown = function(light, dark) return path("M14 76 L10 28 L32 48 L48 18 L64 48 L86 28 L82 76 Z", light) .. path("M14 66 L82 66 L82 80 L14 80 Z", dark) .. circle(48, 56, 6, "#d8413c") end,
    eye = function(light, dark) return path("M6 48 C24 20 72 20 90 48 C72 76 24 76 6 48 Z", light) .. circle(48, 48, 17, dark) .. circle(48, 48, 7, ink) .. shine("M40 36 L48 34 L44 42 Z") end,
    box = function(light, dark) return path("M12 38 L84 38 L84 82 L12 82 Z", dark) .. path("M12 38 C12 20 22 14 48 14 C74 14 84 20 84 38 Z", light) .. path("M40 32 L56 32 L56 52 L40 52 Z", "#f6c64f") .. shine("M18 34 C18 24 28 20 42 19 L42 24 C30 24 24 28 24 34 Z") end,
    book = function(light, dark) return path("M18 14 L74 14 L80 20 L80 84 L24 84 L18 78 Z", dark) .. path("M18 14 L72 14 L72 76 L18 76 Z", light) .. circle(45, 44, 13, "#f4e6c3") .. path("M45 34 L48 42 L55 44 L48 47 L45 55 L42 47 L35 44 L42 42 Z", dark, 1) end,
    gem = function(light, dark) return path("M48 8 L80 36 L48 88 L16 36 Z", light) .. path("M48 36 L80 36 L48 88 Z", dark, 1) .. shine("M46 14 L24 35 L46 35 Z") end,
    star = function(light, dark) return path("M48 8 L59 36 L89 38 L66 57 L74 87 L48 70 L22 87 L30 57 L7 38 L37 36 Z", light) .. path("M48 24 L54 42 L72 44 L58 55 L63 73 L48 63 Z", dark, 1) end,
    badge = function(light, dark) return path("M16 14 L80 14 L80 50 C80 70 62 82 48 90 C34 82 16 70 16 50 Z", light) .. path("M48 24 L70 24 L70 50 C70 62 58 72 48 78 Z", dark, 1) .. shine("M24 22 L42 22 L42 44 L24 44 Z") end,
    scroll = function(light, dark) return path("M20 18 L76 18 L76 78 L20 78 Z", light) .. path("M12 10 L84 10 L84 24 L12 24 Z", dark) .. path("M12 72 L84 72 L84 86 L12 86 Z", dark) .. path("M34 38 L62 38 M34 50 L62 50 M34 60 L52 60", "none") end,
    ticket = function(light, dark) return path("M8 28 L88 28 L88 42 C80 42 80 54 88 54 L88 68 L8 68 L8 54 C16 54 16 42 8 42 Z", light) .. path("M48 34 L53 44 L64 46 L56 53 L58 63 L48 58 L38 63 L40 53 L32 46 L43 44 Z", dark, 1) end,
    potion = function(light, dark) return path("M38 10 L58 10 L58 34 C74 42 80 54 80 66 C80 80 68 88 48 88 C28 88 16 80 16 66 C16 54 22 42 38 34 Z", "#e8f1f2") .. path("M20 60 L76 60 C78 76 66 84 48 84 C30 84 18 76 20 60 Z", light, 1) .. path("M36 6 L60 6 L60 16 L36 16 Z", "#7a4a28") end,
    envelope = function(light, dark) return path("M18 12 L78 12 L78 84 L18 84 Z", light) .. path("M18 12 L78 12 L78 30 C58 46 38 46 18 30 Z", dark) .. circle(48, 42, 9, "#f6c64f") end,
    stone = function(light, dark) return path("M20 74 L12 44 L34 16 L66 14 L86 42 L76 78 L46 86 Z", light) .. path("M36 34 L60 34 L48 48 L60 64 L36 64 L48 48 Z", dark, 2) end,
}

-- item picture -> shape and tone (a number is a material of the list above)
local icons = {
    redpacket = {"envelope", {"#e0453f", "#b52a2a"}}, tonic = {"potion", {"#52c39a", "#2f8a6a"}},
    essence = {"gem", {"#7cc8f2", "#3f86b8"}}, ticket = {"ticket", 5}, token = {"badge", 5}, starstone = {"star", 5},
    expbook = {"book", {"#4f8fd0", "#2c5a8f"}}, treasuremap = {"scroll", {"#ecd9a8", "#a9773a"}}, rubbing = {"scroll", {"#d7dde0", "#6b7a84"}},
    drawing = {"scroll", {"#bcd7ee", "#3f6d96"}}, rune = {"stone", {"#9aa7b5", "#6ef0d0"}},
    supply = {"box", 1}, expbox = {"box", 2}, choicebox = {"box", 4}, armsbox = {"box", 3}, coinbox = {"box", 5},
    foodbox = {"box", {"#d9b25a", "#8c6a2a"}}, stonebox = {"box", {"#b9bcbf", "#7c8084"}}, ironbox = {"box", {"#7f93a5", "#4a5c6c"}},
    crystalbox = {"box", {"#8fd6f5", "#3c84b0"}},
    book1 = {"book", {"#f4d35e", "#b8922b"}}, book2 = {"book", {"#6b5b95", "#3d3160"}}, book3 = {"book", {"#5fbf77", "#2f7a45"}},
    book4 = {"book", {"#e07a5f", "#9c4531"}},
    badge1 = {"badge", {"#6fa8dc", "#3a6ea5"}}, badge2 = {"badge", {"#8e7cc3", "#594a87"}}, badge3 = {"badge", {"#93c47d", "#55853f"}},
    badge4 = {"badge", {"#e69138", "#a45d14"}}, badge5 = {"badge", 5}, horn = {"horn", 4}, crown = {"crown", 5}, eye = {"eye", 4},
}
for grade = 1, 5 do
    for _, shape in ipairs {"weapon", "helmet", "armour", "boots"} do icons[shape .. grade] = {shape, grade} end
end

return function()
    for icon, row in pairs(icons) do
        local tone = tones[row[2]] or row[2]
        writer.picture("icon/item/" .. icon, shapes[row[1]](tone[1], tone[2]))
    end
end
