-- The wall of a besieged city. It runs from the horizon towards the viewer, with its outer face on the left. A point on the wall is {y, up, inwards}:
-- y of the wall's foot below the point (larger is nearer), the height above the foot (1: where the battlements begin), and the distance from the
-- outer edge (1: the inner edge).
local draw = require("draw")
local path = draw.path
local rampart = {edge = 330, horizon = 372, size = 1024}  -- edge: where the ground inside begins
local slope = 0.5

function rampart.high(y) return 22 + (y - rampart.horizon) * 0.22 end
function rampart.at(y, up, inwards)
    local high = rampart.high(y)
    return rampart.edge - slope * (rampart.size - y) + (inwards or 0) * 0.62 * high, y - (up or 0) * high
end
local at = rampart.at

function rampart.face(points, fill, line, width)
    local d = ""
    for i, p in ipairs(points) do d = d .. (i == 1 and "M%.1f %.1f" or "L%.1f %.1f"):format(at(unpack(p))) end
    return path(d .. (fill and "Z" or ""), fill, line, width)
end
local face = rampart.face

-- The wall between two values of y: courses of stone, the walk on top, battlements.
function rampart.stretch(from, to, up, gaps)
    local out = face({{from, 0}, {to, 0}, {to, up}, {from, up}}, {"mist", "iron~mist"}, "ink", 3) .. face({{from, up}, {to, up}, {to, up, 1}, {from, up, 1}}, {"cloud", "cloud~mist"}, "ink", 3)
    for course = 1, 4 do out = out .. face({{from, up * course / 5}, {to, up * course / 5}}, nil, "ink/0.2", 2) end
    local y, i = from, 0
    while y < to do
        local step = 8 + (y - rampart.horizon) * 0.07
        for course = 0, 4 do
            if (i + course * 2) % 5 < 2 then out = out .. face({{y, up * course / 5}, {y, up * (course + 1) / 5}}, nil, "ink/0.25", 2) end
        end
        if i % 2 == 0 and y + step <= to and not (gaps and gaps[i]) then
            local high = up + 0.26
            out = out .. face({{y, up}, {y + step, up}, {y + step, high}, {y, high}}, "mist", "ink", 2.5) .. face({{y, high}, {y + step, high}, {y + step, high, 0.28}, {y, high, 0.28}}, "cloud+3", "ink", 2.5)
                .. face({{y + step, up}, {y + step, high}, {y + step, high, 0.28}, {y + step, up, 0.28}}, "iron~mist", "ink", 2.5)
        end
        y, i = y + step, i + 1
    end
    return out
end

-- A round tower on the wall.
function rampart.tower(y, r, high, broken)
    local cx, cy = at(y, 0, 0.5)
    local top, flat, rim = cy - high, r * 0.36, r + 6
    local function drum(from, to, radius, fill)
        local f = radius * 0.36
        return path(("M%.1f %.1f L%.1f %.1f A%.1f %.1f 0 0 0 %.1f %.1f L%.1f %.1f Z"):format(cx - radius, to, cx - radius, from, radius, f, cx + radius, from, cx + radius, to), fill, "ink", 3)
    end
    local out = draw.oval(cx + 6, cy + 3, r * 1.25, flat * 1.3, "ink/0.22") .. drum(cy, top, r, {"cloud~mist", "mist", "iron", way = "across"})
    for row = 1, 5 do
        for i = -1, 1 do
            if (row + i) % 2 == 0 then out = out .. path(("M%.1f %.1f q%.1f 3 %.1f 0"):format(cx + i * r * 0.55 - 9, top + 26 + row * (high - 40) / 6 + (1 - i * i) * 4, 8, 16), nil, "ink/0.3", 2.2) end
        end
    end
    out = out .. path(("M%.1f %.1f l0 20"):format(cx - r * 0.2, top + high * 0.4), nil, "ink", 7)
    if broken then
        return out .. path(("M%.1f %.1f l%.1f 26 l12 -8 l10 20 l14 -16 l%.1f 14 L%.1f %.1f L%.1f %.1f Z"):format(cx - r - 3, top - 8, 8, r * 0.5, cx + r + 3, top + 8, cx + r + 3, top - 16), "iron-2", "ink", 3)
    end
    out = out .. drum(top + 6, top - 14, rim, {"cloud", "mist", "iron~mist", way = "across"}) .. draw.oval(cx, top - 14, rim, rim * 0.36, "iron", "ink", 3)
    for _, i in ipairs({-1, -0.5, 0, 0.5, 1}) do
        local x, ty = cx + i * (rim - 6), top - 14 + math.sqrt(1 - i * i * 0.9) * rim * 0.3
        out = out .. draw.box(x - 5.5, ty - 14, 11, 15, 1, i < 0.2 and "cloud" or "mist", "ink", 2.5)
    end
    return out
end

rampart.gateway = 636  -- y of the gate's middle
-- The gate on the armies' road, between two towers.
function rampart.gate(broken)
    local a, b, up, out = 576, 700, broken and 1.15 or 1.5, -0.3
    local shapes = rampart.tower(562, 29, 132, false)
        .. face({{a, 0, out}, {b, 0, out}, {b, up, out}, {a, up, out}}, {"cloud~mist", "mist"}, "ink", 3) .. face({{a, up, out}, {b, up, out}, {b, up, 1}, {a, up, 1}}, "cloud", "ink", 3)
    for course = 1, 5 do shapes = shapes .. face({{a, up * course / 6, out}, {b, up * course / 6, out}}, nil, "ink/0.2", 2) end
    local arch = {}
    for i = 0, 12 do arch[i + 1] = {590 + 98 * i / 12, 0.74 + 0.4 * math.sin(i * math.pi / 12), out} end
    table.insert(arch, 1, {590, 0, out})
    table.insert(arch, {688, 0, out})
    shapes = shapes .. face(arch, broken and "ink" or "bark", "ink", 7) .. face(arch, nil, "cloud", 2)
    if broken then
        for _, plank in ipairs({{598, 608, 0.9}, {612, 622, 0.42}, {652, 664, 0.3}, {674, 685, 0.84}}) do
            shapes = shapes .. face({{plank[1], 0, out}, {plank[2], 0, out}, {plank[2], plank[3] - 0.14, out}, {plank[1] + 4, plank[3], out}}, "bark", "ink", 2)
        end
    else
        for y = 602, 676, 12 do shapes = shapes .. face({{y, 0, out}, {y, 0.74 + 0.4 * math.sin((y - 590) / 98 * math.pi), out}}, nil, "ink/0.45", 2) end
        for _, high in ipairs({0.24, 0.68}) do shapes = shapes .. face({{592, high, out}, {686, high, out}}, nil, "ink", 8) .. face({{593, high, out}, {685, high, out}}, nil, "iron+2", 4) end
    end
    for i, y in ipairs({580, 606, 632, 658, 682}) do
        if not broken or i == 1 or i == 4 then
            local high = up + 0.24
            shapes = shapes .. face({{y, up, out}, {y + 14, up, out}, {y + 14, high, out}, {y, high, out}}, "mist", "ink", 2.5) .. face({{y, high, out}, {y + 14, high, out}, {y + 14, high, 0.1}, {y, high, 0.1}}, "cloud+3", "ink", 2.5)
                .. face({{y + 14, up, out}, {y + 14, high, out}, {y + 14, high, 0.1}, {y + 14, up, 0.1}}, "iron~mist", "ink", 2.5)
        end
    end
    return shapes .. rampart.tower(720, 34, 142, broken)
end

return rampart
