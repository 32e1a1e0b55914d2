-- Currencies, resources and small marks: 96 × 96, light from above left, dark outline. Names are game names without ".png".
local draw = require("draw")
local box, circle, path, at = draw.box, draw.circle, draw.path, draw.at

local function shine(d) return path(d, "white/0.4") end
local function coin(top, bottom, mark)
    return function() return circle(48, 50, 38, bottom, "ink", 4) .. circle(48, 46, 36, {top, bottom}, "ink", 2) .. circle(48, 46, 26, nil, "white/0.4", 3) .. mark() end
end
local star = "M48 12 L58 37 L85 39 L64 56 L71 82 L48 67 L25 82 L32 56 L11 39 L38 37 Z"
local function starred(fill, line) return function() return path(star, fill, line or "ink", 5) end end
local function sword(x, y, scale, turn)
    return ('<g transform="translate(%g %g) scale(%g) rotate(%g)">'):format(x, y, scale, turn)
        .. path("M-6 18 L-6 -36 L0 -46 L6 -36 L6 18 Z", {"cloud", "mist"}, "ink", 4) .. box(-18, 17, 36, 8, 3, "gold", "ink", 3) .. box(-5, 25, 10, 18, 3, "bark", "ink", 3) .. "</g>"
end
local function book(top, bottom, mark)
    return function() return path("M18 16 L72 12 L80 20 L80 80 L26 86 L18 78 Z", bottom, "ink", 4) .. path("M18 16 L70 12 L72 74 L20 78 Z", {top, bottom}, "ink", 3) .. mark() end
end
local function shield(top, bottom) return path("M48 8 L82 18 L80 52 C76 72 62 84 48 90 C34 84 20 72 16 52 L14 18 Z", {top, bottom}, "ink", 4) end
local function flask(top, bottom)
    return path("M38 10 L58 10 L58 32 L80 74 C84 84 78 90 70 90 L26 90 C18 90 12 84 16 74 L38 32 Z", "cloud", "ink", 4)
        .. path("M30 56 L66 56 L76 76 C78 82 75 85 70 85 L26 85 C21 85 18 82 20 76 Z", {top, bottom})
end

local icons = {
    ["currency/gold"] = function()  -- the premium currency: a cut gem in gold
        return path("M26 18 L70 18 L90 42 L48 86 L6 42 Z", {"gold", "amber"}, "ink", 4) .. path("M26 18 L34 42 L48 86 L62 42 L70 18", nil, "amber", 3) .. path("M6 42 L90 42", nil, "amber", 3) .. shine("M28 22 L46 22 L40 38 L14 39 Z")
    end,
    ["currency/coin"] = coin("gold", "amber", function() return box(38, 36, 20, 20, 2, "slate", "ink", 3) end),
    ["currency/silver"] = coin("white", "mist", function() return box(38, 36, 20, 20, 2, "slate", "ink", 3) end),
    ["currency/wood"] = function()  -- players know it as food: a sheaf of wheat
        local ear = ""
        for i = 0, 3 do
            local y = 12 + 10 * i
            ear = ear .. path(("M0 %d C-12 %d -13 %d -3 %d Z M0 %d C12 %d 13 %d 3 %d Z"):format(y, y - 2, y + 10, y + 13, y, y - 2, y + 10, y + 13), "gold", "ink", 2.5)
        end
        ear = path("M0 20 L0 88", nil, "ink", 7) .. path("M0 20 L0 88", nil, "amber", 3) .. path("M0 2 C7 8 6 14 0 18 C-6 14 -7 8 0 2 Z", "gold", "ink", 2.5) .. ear
        local function lean(x, turn) return ('<g transform="translate(%g 4) rotate(%g 0 62)">'):format(x, turn) .. ear .. "</g>" end
        return lean(48, -28) .. lean(48, 28) .. lean(48, 0) .. box(34, 60, 28, 10, 4, "rose", "ink", 3)
    end,
    ["currency/stone"] = function()
        return path("M10 66 L18 36 L42 22 L66 30 L86 54 L80 80 L24 84 Z", {"cloud", "iron"}, "ink", 4) .. path("M18 36 L44 48 L66 30 M44 48 L40 83", nil, "iron", 3) .. shine("M22 38 L41 26 L60 31 L43 43 Z")
    end,
    ["currency/iron"] = function()
        local ingot = path("M14 40 L24 20 L62 20 L72 40 L72 52 L14 52 Z", {"mist", "iron"}, "ink", 4) .. path("M14 40 L72 40", nil, "ink/0.6", 2.5) .. shine("M27 24 L58 24 L62 34 L22 34 Z")
        return at(20, 2, 0.8, ingot) .. at(2, 36, 0.8, ingot) .. at(36, 36, 0.8, ingot)
    end,
    ["currency/crystal"] = function()
        return path("M30 84 L16 50 L28 24 L42 44 L46 86 Z", {"sky", "sea"}, "ink", 4) .. path("M44 86 L36 36 L52 8 L68 36 L62 86 Z", {"sky", "sea"}, "ink", 4) .. path("M62 86 L66 52 L78 34 L86 56 L74 84 Z", {"sky", "sea"}, "ink", 4) .. shine("M42 38 L51 18 L52 78 L48 80 Z")
    end,
    ["currency/skillExp"] = book("plum", "grape", function() return at(23, 20, 0.46, path(star, "gold")) end),
    ["currency/actionpt"] = function() return path("M56 6 L20 54 L44 54 L36 90 L78 38 L52 38 Z", {"gold", "amber"}, "ink", 4) .. shine("M52 16 L30 50 L38 50 Z") end,
    ["currency/token"] = function() return box(22, 8, 52, 80, 10, {"leaf", "pine"}, "ink", 4) .. box(30, 18, 36, 60, 6, nil, "cream/0.7", 3) .. at(24, 24, 0.5, path(star, "cream")) end,
    ["currency/soldierium"] = function() return path("M48 6 L82 26 L82 68 L48 90 L14 68 L14 26 Z", {"plum", "grape"}, "ink", 4) .. sword(48, 46, 0.72, 0) end,
    ["currency/honor"] = function() return path("M30 6 L46 6 L54 40 L38 44 Z", "rose", "ink", 3) .. path("M66 6 L50 6 L42 40 L58 44 Z", "wine", "ink", 3) .. circle(48, 62, 26, {"gold", "amber"}, "ink", 4) .. at(26, 39, 0.46, path(star, "cream")) end,
    ["currency/achieve"] = function()
        return path("M26 10 L70 10 L66 44 C64 56 58 60 48 60 C38 60 32 56 30 44 Z", {"gold", "amber"}, "ink", 4) .. path("M26 18 L10 18 C10 34 18 42 30 42 M70 18 L86 18 C86 34 78 42 66 42", nil, "ink", 9)
            .. path("M26 18 L10 18 C10 34 18 42 30 42 M70 18 L86 18 C86 34 78 42 66 42", nil, "gold", 4) .. path("M43 60 L53 60 L56 74 L40 74 Z", "amber", "ink", 3) .. box(28, 74, 40, 14, 4, "bark", "ink", 4)
    end,
    ["currency/challengeNum"] = function() return sword(48, 48, 0.95, 45) .. sword(48, 48, 0.95, -45) end,
    ["currency/heroxp"] = function() return flask("sky", "sea") end,
    ["currency/devote"] = function() return shield("rose", "wine") .. at(21, 18, 0.56, path(star, "gold")) end,
    ["other/playerxp"] = function() return flask("gold", "amber") end,
    ["other/heroxp"] = function() return flask("sky", "sea") end,
    ["other/contribution"] = function() return shield("rose", "wine") .. at(21, 18, 0.56, path(star, "gold")) end,
    ["other/devote"] = function() return shield("rose", "wine") .. at(21, 18, 0.56, path(star, "gold")) end,
    ["other/guwu"] = function() return box(12, 34, 72, 42, 8, {"rose", "wine"}, "ink", 4) .. '<ellipse cx="48" cy="34" rx="36" ry="14" fill="#f7ecd3" stroke="#161a24" stroke-width="4"/>' .. path("M60 26 L86 6 M36 26 L10 6", nil, "ink", 9) .. path("M60 26 L86 6 M36 26 L10 6", nil, "sand", 4) end,
    ["other/attack1"] = function() return sword(48, 50, 1, 45) end,
    ["other/defence1"] = function() return shield("sky", "sea") .. shine("M24 24 L46 17 L46 78 C32 70 26 60 25 50 Z") end,
    ["other/battle"] = function() return sword(48, 48, 0.95, 45) .. sword(48, 48, 0.95, -45) end,
    ["other/recruit"] = function()  -- free to be learned
        return circle(40, 30, 18, {"cream", "sand"}, "ink", 4) .. path("M8 88 C8 58 26 52 40 52 C54 52 72 58 72 88 Z", {"leaf", "pine"}, "ink", 4)
            .. path("M74 12 L74 44 M58 28 L90 28", nil, "ink", 15) .. path("M74 14 L74 42 M60 28 L88 28", nil, "gold", 8)
    end,
    ["other/hammer"] = function() return ('<g transform="rotate(40 48 48)">') .. box(43, 30, 10, 60, 4, "bark", "ink", 4) .. box(20, 10, 56, 26, 6, {"cloud", "iron"}, "ink", 4) .. "</g>" end,
    ["other/sandglass"] = function() return path("M26 14 L70 14 C70 36 54 42 54 48 C54 54 70 60 70 82 L26 82 C26 60 42 54 42 48 C42 42 26 36 26 14 Z", "cloud", "ink", 4) .. path("M34 78 C36 66 48 64 48 58 C48 64 60 66 62 78 Z M36 28 L60 28 L48 44 Z", "gold") .. box(20, 6, 56, 10, 4, "bark", "ink", 4) .. box(20, 80, 56, 10, 4, "bark", "ink", 4) end,
    ["other/buildspeedup"] = function() return path("M26 14 L70 14 C70 36 54 42 54 48 C54 54 70 60 70 82 L26 82 C26 60 42 54 42 48 C42 42 26 36 26 14 Z", "cloud", "ink", 4) .. path("M34 78 C36 66 48 64 48 58 C48 64 60 66 62 78 Z M36 28 L60 28 L48 44 Z", "gold")
        .. box(20, 8, 56, 10, 4, "bark", "ink", 4) .. box(20, 78, 56, 10, 4, "bark", "ink", 4) .. path("M78 30 L56 58 L70 58 L62 84 L90 50 L75 50 Z", {"leaf", "pine"}, "ink", 4) end,
    ["other/buildhelp"] = function()
        local function man(x, c) return circle(x, 30, 14, {"cream", "sand"}, "ink", 4) .. path(("M%g 84 C%g 52 %g 50 %g 50 C%g 50 %g 52 %g 84 Z"):format(x - 22, x - 22, x - 10, x, x + 10, x + 22, x + 22), c, "ink", 4) end
        return man(30, {"sky", "sea"}) .. man(66, {"rose", "wine"}) .. path("M38 66 L58 66", nil, "ink", 12) .. path("M38 66 L58 66", nil, "gold", 6)
    end,
    ["other/icon_poot"] = function() return shield("sky", "sea") .. path("M30 66 L30 34 L38 34 L38 42 L44 42 L44 34 L52 34 L52 42 L58 42 L58 34 L66 34 L66 66 Z", "cream", "ink", 3) end,
    ["other/btn_build"] = function() return path("M12 84 L12 50 L40 32 L68 50 L68 84 Z", {"cream", "sand"}, "ink", 4) .. path("M6 52 L40 26 L74 52", nil, "ink", 11) .. path("M6 52 L40 26 L74 52", nil, "rose", 5) .. box(32, 60, 16, 24, 2, "bark", "ink", 3)
        .. ('<g transform="translate(26 6) rotate(30 48 48) scale(0.6)">') .. box(43, 30, 10, 60, 4, "bark", "ink", 5) .. box(20, 10, 56, 26, 6, {"cloud", "iron"}, "ink", 5) .. "</g>" end,
    ["other/btn_train"] = function() return shield("leaf", "pine") .. sword(48, 50, 0.8, 0) end,
    ["other/newhomework"] = function() return circle(40, 28, 18, {"cream", "sand"}, "ink", 4) .. path("M8 88 C8 56 28 50 40 50 C52 50 72 56 72 88 Z", {"amber", "bark"}, "ink", 4) .. path("M20 24 C20 4 60 4 60 24 Z", "gold", "ink", 4)
        .. path("M72 44 L72 74 M57 59 L87 59", nil, "ink", 18) .. path("M72 44 L72 74 M57 59 L87 59", nil, "leaf", 10) end,

    -- Marks without colour, to be used on buttons
    ["mark/gear"] = function()
        local out = ""
        for i = 0, 7 do out = out .. ('<g transform="rotate(%d 48 48)">'):format(i * 45) .. box(40, 8, 16, 20, 4, "cream") .. "</g>" end
        return out .. circle(48, 48, 22, nil, "cream", 15)
    end,
    ["mark/mail"] = function() return box(10, 22, 76, 52, 8, nil, "cream", 8) .. path("M14 28 L48 54 L82 28", nil, "cream", 8) end,
    ["mark/chat"] = function() return path("M12 18 L84 18 L84 66 L46 66 L28 82 L28 66 L12 66 Z", nil, "cream", 8) .. path("M30 42 L30.5 42 M48 42 L48.5 42 M66 42 L66.5 42", nil, "cream", 10) end,
    ["mark/bag"] = function() return path("M18 34 L78 34 L84 84 L12 84 Z", nil, "cream", 8) .. path("M34 34 C34 8 62 8 62 34", nil, "cream", 8) end,
    ["mark/search"] = function() return circle(40, 40, 24, nil, "cream", 9) .. path("M58 58 L82 82", nil, "cream", 11) end,
    ["mark/clock"] = function() return circle(48, 48, 36, nil, "cream", 8) .. path("M48 26 L48 50 L64 58", nil, "cream", 8) end,
    ["mark/again"] = function() return path("M76 34 C64 8 20 12 16 48 C14 84 66 90 80 58 M78 12 L78 36 L54 36", nil, "cream", 9) end,
    ["mark/people"] = function() return circle(48, 30, 16, "cream") .. path("M16 84 C16 56 34 52 48 52 C62 52 80 56 80 84 Z", "cream") end,
    ["alln/contact_open"] = function() return circle(40, 30, 16, "cream") .. path("M8 84 C8 56 26 52 40 52 C54 52 72 56 72 84 Z", "cream") .. path("M74 22 L74 50 M60 36 L88 36", nil, "cream", 8) end,
    ["alln/contact_close"] = function() return circle(40, 30, 16, "cream") .. path("M8 84 C8 56 26 52 40 52 C54 52 72 56 72 84 Z", "cream") .. path("M64 26 L84 46 M84 26 L64 46", nil, "cream", 8) end,
    ["mark/map"] = function() return path("M12 22 L36 12 L60 22 L84 12 L84 74 L60 84 L36 74 L12 84 Z M36 12 L36 74 M60 22 L60 84", nil, "cream", 8) end,
    ["mark/globe"] = function() return circle(48, 48, 36, nil, "cream", 8) .. path("M12 48 L84 48 M48 12 C28 32 28 64 48 84 C68 64 68 32 48 12", nil, "cream", 6) end,
    ["mark/shield"] = function() return path("M48 8 L82 18 L80 52 C76 72 62 84 48 90 C34 84 20 72 16 52 L14 18 Z", "cream") end,
    ["mark/flag"] = function() return path("M22 10 L22 88", nil, "cream", 9) .. path("M26 14 L80 20 L64 38 L80 56 L26 52 Z", "cream") end,

    ["skill/0b"] = function() return path("M30 34 C30 8 68 8 68 34 C68 50 48 48 48 62", nil, "cream", 10) .. circle(48, 80, 7, "cream") end,

    -- Stencils for portraits
    ["clipping/herohead"] = function() return box(4, 4, 88, 88, 14, "white") end,
    ["clipping/herohead1"] = function() return circle(48, 48, 44, "white") end,
    ["clipping/herohead2"] = function() return path("M48 2 L92 25 L92 71 L48 94 L4 71 L4 25 Z", "white") end,
    ["clipping/solider"] = function() return box(4, 4, 88, 88, 10, "white") end,
}

-- Kinds and races of soldiers, as signs on a plain round.
for name, sign in pairs({
    type_1 = "M30 68 L66 28 M58 24 L70 36 M26 58 L38 70", type_2 = "M34 20 C66 30 66 66 34 76 M34 20 L34 76 M30 48 L72 48 M62 38 L72 48 L62 58",
    type_3 = "M16 40 C30 30 42 36 48 54 C54 36 66 30 80 40 C68 42 62 56 48 66 C34 56 28 42 16 40",
    race_1 = "M26 66 L22 34 L36 46 L48 26 L60 46 L74 34 L70 66 Z", race_2 = "M32 60 C16 24 80 24 64 60 L64 70 L32 70 Z M40 48 L40.5 48 M56 48 L56.5 48",
    race_3 = "M48 76 C20 58 30 32 48 18 C66 32 76 58 48 76 M48 76 L48 40", race_4 = "M28 72 C24 40 38 30 36 20 M48 74 L48 24 M68 72 C72 40 58 30 60 20",
    race_5 = "M48 18 L56 40 L80 40 L60 54 L68 76 L48 62 L28 76 L36 54 L16 40 L40 40 Z",
}) do
    icons["soldiertype/" .. name] = function() return circle(48, 48, 42, {"steel", "slate"}, "ink", 4) .. path(sign, nil, name:find("type") and "gold" or "sky", 7) end
end

-- What stars of soldier types raise.
for name, sign in pairs({
    hp = "M48 78 C10 54 18 22 38 24 C44 24 48 32 48 34 C48 32 52 24 58 24 C78 22 86 54 48 78", attack = "M26 72 L70 24 M58 22 L72 22 L72 36 M24 54 L42 72",
    defence = "M48 16 L76 26 C76 54 66 70 48 82 C30 70 20 54 20 26 Z", damage = "M54 12 L28 52 L46 52 L40 84 L70 40 L50 40 Z", speed = "M20 30 L44 48 L20 66 M48 30 L72 48 L48 66",
}) do
    icons["feat/" .. name .. "_b"] = function() return path(sign, nil, "ink", 13) .. path(sign, nil, "gold", 7) end
end

-- How tired a war team goes into its fight, as an effect on it.
for grade, ground in ipairs({{"gold", "amber"}, {"amber", "bark"}, {"rose", "wine"}}) do
    icons["skill/-" .. grade] = function()
        return box(0, 0, 96, 96, 0, ground) .. path("M20 40 L38 46 M76 40 L58 46 M30 72 C40 60 56 60 66 72", nil, "ink", 9) .. path("M66 14 L82 14 L66 30 L82 30", nil, "cream", 6)
    end
end

-- Flags of the six countries, and of whoever belongs to none.
for country, look in pairs({[0] = {"iron", "slate"}, {"rose", "wine"}, {"sky", "sea"}, {"leaf", "pine"}, {"gold", "amber"}, {"plum", "grape"}, {"cream", "sand"}}) do
    icons["nation/flag" .. country] = function()
        local marks = {[0] = "M34 30 L62 58 M62 30 L34 58", "M48 24 L48 62 M34 34 L62 34", "M30 54 L48 28 L66 54", "M48 60 L48 38 M48 26 L48 27",
            "M34 28 L34 58 M48 28 L48 58 M62 28 L62 58", "M48 26 L64 44 L48 62 L32 44 Z", "M32 34 L64 34 M32 50 L64 50"}
        return path("M18 8 L78 8 L78 78 L48 90 L18 78 Z", look, "ink", 4) .. path("M24 14 L72 14 L72 74 L48 84 L24 74 Z", nil, "white/0.35", 2)
            .. path(marks[country], nil, "ink/0.8", 9) .. path(marks[country], nil, country == 6 and "bark" or "cream", 5)
    end
end

for country = 0, 6 do icons["nation/miniflag" .. country] = icons["nation/flag" .. country] end
for name, make in pairs(require("country")) do icons[name] = make end
-- The national treasury's stocks, by their currency.
for type, currency in pairs({[2] = "coin", [3] = "wood", [4] = "stone", [5] = "iron"}) do icons["countryresource/" .. type] = icons["currency/" .. currency] end
icons["nation/nationtips"] = function() return circle(48, 48, 30, "white", "ink", 6) end

-- Frames of the sheet "spritesheets/common", 48 × 48.
local common = {
    star1 = starred({"gold", "amber"}), star2 = starred({"cloud", "mist"}), star3 = starred("night", "iron"), star4 = starred({"rose", "wine"}),
    lock = function() return path("M28 46 L28 32 C28 8 68 8 68 32 L68 46", nil, "ink", 16) .. path("M28 46 L28 32 C28 8 68 8 68 32 L68 46", nil, "cloud", 8) .. box(16, 44, 64, 44, 8, {"gold", "amber"}, "ink", 5) .. path("M48 60 L48 72", nil, "ink", 8) end,
    gou = function() return path("M14 50 L38 74 L82 22", nil, "ink", 22) .. path("M14 50 L38 74 L82 22", nil, "leaf", 13) end,
    cha = function() return path("M20 20 L76 76 M76 20 L20 76", nil, "ink", 22) .. path("M20 20 L76 76 M76 20 L20 76", nil, "rose", 13) end,
    add = function() return path("M48 16 L48 80 M16 48 L80 48", nil, "ink", 22) .. path("M48 16 L48 80 M16 48 L80 48", nil, "leaf", 13) end,
    talentbg = function() return path("M48 4 L90 48 L48 92 L6 48 Z", {"plum", "grape"}, "ink", 5) .. path("M48 14 L80 48 L48 82 L16 48 Z", nil, "white/0.4", 3) end,
    talentbg_lock = function() return path("M48 4 L90 48 L48 92 L6 48 Z", {"iron", "slate"}, "ink", 5) .. path("M48 14 L80 48 L48 82 L16 48 Z", nil, "white/0.2", 3) end,
}

return {icons = icons, common = common}
