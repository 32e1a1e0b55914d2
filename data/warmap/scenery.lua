-- Trees and rocks of the temperate lands: {width, height, shapes}.
local draw = require("draw")
local box, circle, path = draw.box, draw.circle, draw.path
local foot = 6

local function shade(x, y, w) return ('<ellipse cx="%g" cy="%g" rx="%g" ry="%g" fill="#161a24" fill-opacity="0.18"/>'):format(x, y, w, w * 0.35) end
local function leafy(w, h, c, light)
    return {w, h, function()
        local m, r = w / 2, w * 0.27
        return shade(m, h - foot, w * 0.36) .. path(("M%g %g L%g %g L%g %g L%g %g Z"):format(m - 5, h - foot, m - 3, h * 0.55, m + 3, h * 0.55, m + 5, h - foot), "bark", "ink", 2)
            .. circle(m - w * 0.19, h * 0.52, r, c, "ink", 2) .. circle(m + w * 0.19, h * 0.54, r * 0.94, c, "ink", 2) .. circle(m, h * 0.34, r * 1.1, c, "ink", 2)
            .. circle(m - w * 0.02, h * 0.5, r * 0.95, c[1]) .. circle(m - w * 0.1, h * 0.28, r * 0.42, light) .. circle(m - w * 0.24, h * 0.46, r * 0.3, light)
    end}
end
local function fir(w, h)
    return {w, h, function()
        local m, out = w / 2, shade(w / 2, h - foot, w * 0.36) .. box(w / 2 - 4, h - 18, 8, 13, 2, "bark", "ink", 2)
        for i = 0, 2 do
            local y, half = h - 14 - i * h * 0.23, w * (0.42 - i * 0.09)
            out = out .. path(("M%g %g Q%g %g %g %g L%g %g Z"):format(m - half, y, m, y + 7, m + half, y, m, y - h * 0.4), {"leaf", "pine"}, "ink", 2)
        end
        return out
    end}
end
local function rock(w, h, snow)
    return {w, h, function()
        local b = h - foot
        local function p(x, y) return ("%g %g "):format(w * x, b * y) end
        local out = shade(w / 2, b - 2, w * 0.5) .. path("M" .. p(0.02, 0.98) .. "L" .. p(0.16, 0.55) .. "L" .. p(0.28, 0.5) .. "L" .. p(0.47, 0.05) .. "L" .. p(0.6, 0.2) .. "L" .. p(0.7, 0.42) .. "L" .. p(0.84, 0.5) .. "L" .. p(0.98, 0.97) .. "Q" .. p(0.5, 1.04) .. p(0.02, 0.98) .. "Z", {"mist", "iron"}, "ink", 2.5)
            .. path("M" .. p(0.47, 0.05) .. "L" .. p(0.6, 0.2) .. "L" .. p(0.7, 0.42) .. "L" .. p(0.84, 0.5) .. "L" .. p(0.97, 0.96) .. "L" .. p(0.6, 0.99) .. "L" .. p(0.52, 0.55) .. "Z", "steel/0.45")
            .. path("M" .. p(0.28, 0.5) .. "L" .. p(0.36, 0.7) .. "L" .. p(0.3, 0.96), nil, "ink/0.4", 2)
        if snow then out = out .. path("M" .. p(0.47, 0.05) .. "L" .. p(0.6, 0.2) .. "L" .. p(0.63, 0.29) .. "L" .. p(0.55, 0.25) .. "L" .. p(0.49, 0.36) .. "L" .. p(0.43, 0.26) .. "L" .. p(0.37, 0.31) .. "Z", "white", "ink", 2) end
        return out
    end}
end
local function bush(c, berries)
    return {56, 40, function()
        local out = shade(28, 33, 24) .. circle(17, 25, 11, c, "ink", 2) .. circle(39, 26, 10, c, "ink", 2) .. circle(28, 19, 13, c, "ink", 2) .. circle(28, 25, 10, c[1])
        for _, at in ipairs(berries and {{18, 22}, {30, 16}, {38, 26}, {26, 28}} or {}) do out = out .. circle(at[1], at[2], 2.5, berries) end
        return out
    end}
end

return {
    tree1 = leafy(68, 84, {"leaf", "pine"}, "white/0.25"), tree2 = leafy(84, 96, {"leaf", "pine"}, "gold/0.3"), tree3 = leafy(62, 78, {"gold", "amber"}, "white/0.3"),
    fir1 = fir(60, 92), fir2 = fir(48, 72),
    rock1 = rock(70, 54), rock2 = rock(110, 90), mountain1 = rock(190, 176, true), mountain2 = rock(230, 204, true),
    bush1 = bush({"leaf", "pine"}), bush2 = bush({"leaf", "pine"}, "rose"),
}
