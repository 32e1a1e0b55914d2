-- A picture of a gate for each rank of tiers, by icon number.
local draw = require "draw"
local box, circle, path = draw.box, draw.circle, draw.path

local function crystal(x, y, scale, light, dark)
    return draw.at(x, y, scale, path("M0 0 L-12 -16 L-7 -52 L3 -64 L13 -48 L14 -14 Z", {light, dark}, "ink", 3) .. path("M3 -64 L2 -16 L0 0 M2 -16 L14 -14", nil, "white/0.5", 2))
end
local function gate(light, dark, glow, crystals)
    return function()
        local out = box(0, 0, 220, 300, 10, {"slate", "ink"})
            .. path("M0 60 L40 20 L70 46 L110 8 L150 44 L184 18 L220 58 L220 300 L0 300 Z", {"steel", "night"}, "ink", 4)
            .. path("M46 262 L46 132 C46 78 174 78 174 132 L174 262 Z", {light, dark}, "ink", 5)
            .. path("M62 262 L62 138 C62 98 158 98 158 138 L158 262 Z", {"ink", glow}, "ink", 4)
            .. path("M62 262 L158 262 L146 240 L74 240 Z", "ink/0.6") .. path("M74 240 L146 240 L138 222 L82 222 Z", "ink/0.4")
            .. circle(110, 104, 13, {light, dark}, "ink", 4) .. circle(110, 104, 5, glow)
            .. path("M0 262 L220 262 L220 300 L0 300 Z", {"iron", "night"}, "ink", 4)
        for i = 1, crystals do
            local side, step = i % 2 == 0 and 1 or -1, math.floor((i + 1) / 2)
            out = out .. crystal(110 + side * (62 + 14 * step), 272 + 6 * (step % 2), 0.65 + 0.15 * step, light, dark)
        end
        return out
    end
end

return {[2] = gate("sand", "bark", "amber", 2), [3] = gate("cloud", "iron", "sky", 4), [4] = gate("gold", "amber", "rose", 4), [5] = gate("white", "plum", "plum", 6)}
