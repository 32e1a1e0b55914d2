-- Writes config tables as text: one table literal in each file, with sorted keys, so that the same rules always produce the same files.
local writer = {folder = "", texts = {}, english = {}, tables = {}}

-- More room for compiled code. With the default, LuaJIT repeatedly discards all of it while a generator runs.
if jit then jit.opt.start("sizemcode=1024", "maxmcode=65536", "maxtrace=20000") end

-- Registers the English translation of a Chinese text. The language files are written from these.
function T(text, english)
    if writer.english[text] == nil then
        table.insert(writer.texts, text)
        writer.english[text] = english
    end
    return text
end

-- Code that is written to the table unchanged.
local Code = {}
function code(text) return setmetatable({text = text}, Code) end

local function keys(t)
    local numbers, names = {}, {}
    for key in pairs(t) do table.insert(type(key) == "number" and numbers or names, key) end
    table.sort(numbers)
    table.sort(names)
    for _, key in ipairs(names) do table.insert(numbers, key) end
    return numbers
end

local literal
local function field(key)  -- "goto" is a keyword in newer versions of Lua
    local isName = type(key) == "string" and key ~= "goto" and key:find("^[%a_][%w_]*$")
    return isName and key or "[" .. literal(key) .. "]"
end

function literal(value)
    if type(value) == "string" then return (string.format("%q", value):gsub("\\\n", "\\n")) end
    if type(value) == "number" then return string.format("%.14g", value) end
    if type(value) ~= "table" then return tostring(value) end
    if getmetatable(value) == Code then return value.text end
    local fields, plain = {}, 1
    for _, key in ipairs(keys(value)) do
        local text = literal(value[key])
        if key == plain then
            plain = plain + 1
        else
            text = field(key) .. "=" .. text
        end
        table.insert(fields, text)
    end
    return "{" .. table.concat(fields, ",") .. "}"
end
writer.literal = literal

-- JSON with sorted keys.
local function json(value)
    if type(value) == "string" then return '"' .. value .. '"' end
    if type(value) ~= "table" then return type(value) == "number" and ("%.14g"):format(value) or tostring(value) end
    local out, keys = {}, {}
    if #value > 0 then
        for i, element in ipairs(value) do out[i] = json(element) end
        return "[" .. table.concat(out, ",") .. "]"
    end
    for key in pairs(value) do keys[#keys + 1] = tostring(key) end
    table.sort(keys)
    for i, key in ipairs(keys) do out[i] = '"' .. key .. '":' .. json(value[key] == nil and value[tonumber(key)] or value[key]) end
    return "{" .. table.concat(out, ",\n") .. "}"
end
writer.json = json

local made = {}
function writer.text(name, text)
    local path = writer.folder .. "/" .. name
    local parent = path:match("(.*)/")
    if not made[parent] then
        made[parent] = true
        os.execute("mkdir -p '" .. parent .. "'")
    end
    local file = assert(io.open(path, "wb"))
    file:write(text)
    file:close()
end

function writer.picture(name, shapes)
    writer.text(name .. ".svg", '<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96" viewBox="0 0 96 96">' .. shapes .. "</svg>\n")
end

-- Writes each row of a table on its own line, so that diffs are readable.
local tableTexts = {}
function writer.table(name, t)
    writer.tables[name] = t
    local lines = {}
    for _, key in ipairs(keys(t)) do
        table.insert(lines, field(key) .. "=" .. literal(t[key]) .. ",\n")
    end
    local text = "{\n" .. table.concat(lines) .. "}\n"
    if tableTexts[name] and tableTexts[name] ~= text then error("two rules make config/" .. name .. ".lua, each with other content", 0) end
    tableTexts[name] = text
    writer.text("config/" .. name .. ".lua", text)
end

-- Returns a table that this generator has written, or nil.
function GetWritten(name) return writer.tables[name] end

-- Writes the English translations of these tables' texts, to be joined with the other fragments of the language.
function writer.language(name)
    local lines = {}
    for _, text in ipairs(writer.texts) do table.insert(lines, string.format("[%q]=%q,\n", text, writer.english[text])) end
    writer.text(name, "return {\n" .. table.concat(lines) .. "}\n")
end

return writer
