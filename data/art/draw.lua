-- Writes SVG shapes. Colours are names of the palette, "name/0.4" with an opacity, or {top, bottom} for a gradient.
local palette = require("palette")
local draw = {}
local gradients

local function color(name)
    local plain, opacity = name:match("^(%w+)/([%d.]+)$")
    plain = plain or name
    return assert(palette[plain], "no colour " .. plain), opacity
end

local function paint(attribute, value)
    if not value then return "" end
    if type(value) == "table" then
        local key = value[1] .. " " .. value[2]
        if not gradients[key] then
            gradients.count = gradients.count + 1
            gradients[key] = "g" .. gradients.count
            local stops = ""
            for i = 1, 2 do
                local hex, opacity = color(value[i])
                stops = stops .. ('<stop offset="%d%%" stop-color="%s"%s/>'):format(i * 100 - 100, hex, opacity and ' stop-opacity="' .. opacity .. '"' or "")
            end
            gradients.text = gradients.text .. ('<linearGradient id="%s" x1="0%%" y1="0%%" x2="0%%" y2="100%%">%s</linearGradient>'):format(gradients[key], stops)
        end
        return (' %s="url(#%s)"'):format(attribute, gradients[key])
    end
    local hex, opacity = color(value)
    return (' %s="%s"%s'):format(attribute, hex, opacity and (' %s-opacity="%s"'):format(attribute, opacity) or "")
end

local function look(fill, line, width)
    return (fill and paint("fill", fill) or ' fill="none"') .. paint("stroke", line)
        .. (line and (' stroke-width="%g" stroke-linejoin="round" stroke-linecap="round"'):format(width or 2) or "")
end

function draw.box(x, y, w, h, r, fill, line, width)
    return ('<rect x="%g" y="%g" width="%g" height="%g" rx="%g"%s/>'):format(x, y, w, h, r, look(fill, line, width))
end
function draw.circle(x, y, r, fill, line, width)
    return ('<circle cx="%g" cy="%g" r="%g"%s/>'):format(x, y, r, look(fill, line, width))
end
function draw.path(d, fill, line, width) return ('<path d="%s"%s/>'):format(d, look(fill, line, width)) end
function draw.at(x, y, scale, shapes)
    return ('<g transform="translate(%g %g) scale(%g)">%s</g>'):format(x, y, scale, shapes)
end

-- `make` gives the shapes; gradients that they ask for are put before them.
function draw.picture(w, h, make)
    gradients = {count = 0, text = ""}
    local shapes = make()
    local defs = gradients.text ~= "" and "<defs>" .. gradients.text .. "</defs>" or ""
    return ('<svg xmlns="http://www.w3.org/2000/svg" width="%g" height="%g" viewBox="0 0 %g %g">%s%s</svg>\n'):format(w, h, w, h, defs, shapes)
end

return draw
