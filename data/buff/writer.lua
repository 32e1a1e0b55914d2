-- Writes each table of a family to a file of its own, as one literal with keys in brackets.
local writer = {}

local Code = {}
-- Writes `text` as code, so that the table contains the function itself instead of a text that is compiled later.
function writer.code(text) return setmetatable({text = text}, Code) end

local literal
local function ordered(t, first)
    local keys, seen = {}, {}
    for _, key in ipairs(first or {}) do
        if t[key] ~= nil then table.insert(keys, key) end
        seen[key] = true
    end
    local rest = {}
    for key in pairs(t) do
        if not seen[key] then table.insert(rest, key) end
    end
    table.sort(rest, function(a, b)
        if type(a) == type(b) then return a < b end
        return type(a) == "number"
    end)
    for _, key in ipairs(rest) do table.insert(keys, key) end
    return keys
end

function literal(value, first)
    if type(value) == "string" then return (string.format("%q", value):gsub("\\\n", "\\n")) end
    if type(value) == "number" then return string.format("%.14g", value) end
    if type(value) ~= "table" then return tostring(value) end
    if getmetatable(value) == Code then return value.text end
    local fields = {}
    for _, key in ipairs(ordered(value, first)) do
        table.insert(fields, "[" .. literal(key) .. "]=" .. literal(value[key]))
    end
    return "{" .. table.concat(fields, ",") .. "}"
end

function writer.text(path, text)
    local file = assert(io.open(path, "wb"))
    file:write(text)
    file:close()
end
function writer.file(path, t, first, before) writer.text(path, (before or "") .. literal(t, first) .. "\n") end

function writer.all(folder, tables, first)
    os.execute("mkdir -p '" .. folder .. "'")
    for id, t in pairs(tables) do writer.file(folder .. "/" .. id .. ".lua", t, first) end
end

return writer
