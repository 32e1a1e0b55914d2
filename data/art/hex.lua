-- A tile of the boards: 96 × 88; `inset` is the distance of the outline from the edges.
local path = require("draw").path
return function(inset, fill, line, width)
    local x, y = inset, inset * 0.9
    return path(("M48 %g L%g %g L%g %g L48 %g L%g %g L%g %g Z"):format(y, 96 - x, 22 + y / 2, 96 - x, 66 - y / 2, 88 - y, x, 66 - y / 2, x, 22 + y / 2), fill, line, width)
end
