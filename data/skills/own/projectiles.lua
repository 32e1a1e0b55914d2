-- Projectiles of ranged skills: arrow, spear, dark bolt, thunder. Positions are relative to the units' feet.
local function arc(resid, height, angle)
    return {resid = resid, startoffset = {x = 20, y = 40}, endoffset = {x = 0, y = 30},
        controloffset1 = {x = 60, y = height},
            controloffset2 = {x = -60, y = height}, startangle = -angle, endangle = angle}
end
projectiles = {arc(1, 50, 25), arc(2, 30, 15), arc(3, 0, 0), arc(4, 0, 0)}

projectilePictures = {
    function(draw) return draw.path("M4 12 L50 12", nil, "bark", 4) .. draw.path("M48 5 L62 12 L48 19 Z", "cloud", "ink", 2) .. draw.path("M4 12 L0 5 L10 9 Z M4 12 L0 19 L10 15 Z", "rose", "ink", 1) end,
    function(draw) return draw.path("M2 12 L48 12", nil, "bark", 5) .. draw.path("M42 12 L48 4 L63 12 L48 20 Z", "mist", "ink", 2) end,
    function(draw) return draw.path("M2 12 C20 2 40 4 50 6 C66 8 66 16 50 18 C40 20 20 22 2 12 Z", {"plum", "grape"}, "ink", 2) .. draw.circle(50, 12, 5, "white/0.7") end,
    function(draw) return draw.path("M2 10 L22 4 L20 10 L42 5 L40 11 L62 12 L38 20 L40 15 L16 20 L20 14 Z", "gold", "ink", 2) end,
}
