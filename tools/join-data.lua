-- luajit tools/join-data.lua OUT: joins the fragments of all features to the files that the game reads.
--   data/schemas/*.lua         -> config/datastruct/structs.json
--   data/language/<tag>/*.lua  -> config/language/zh_cn<tag>.json   ("source" is the source language itself)
-- Generators of tables put the translations of their texts into OUT/language/<tag>/.
package.path = "tools/?.lua;" .. package.path
local translate = require "translate"
local out = arg[1]

local function forShell(path) return "'" .. path:gsub("'", "'\\''") .. "'" end

local function files(folder)
    local list = {}
    local pipe = io.popen("ls " .. forShell(folder) .. " 2>/dev/null")
    for name in pipe:lines() do list[#list + 1] = folder .. "/" .. name end
    pipe:close()
    table.sort(list)
    return list
end

local function read(path)
    local chunk = assert(loadfile(path))
    return setfenv(chunk, {})()
end

local function quoted(text)
    return '"' .. text:gsub('[%c"\\]', function(c)
        return c == '"' and '\\"' or c == "\\" and "\\\\" or ("\\u%04x"):format(c:byte())
    end) .. '"'
end

local function sortedKeys(t)
    local keys = {}
    for key in pairs(t) do keys[#keys + 1] = key end
    table.sort(keys)
    return keys
end

local function write(path, text)
    os.execute("mkdir -p " .. forShell(path:match("(.*)/")))
    local file = assert(io.open(path, "w"))
    assert(file:write(text))
    assert(file:close())
end

local schemas = require "schemas" "data/schemas"
local function schemaText(tag)
    local schema, fields, children = schemas[tag], {}, {}
    for _, name in ipairs(schema.columns) do
        fields[#fields + 1] = ('{"name":%s,"type":%s}'):format(quoted(name), quoted(schema.types[name]))
    end
    for _, child in ipairs(sortedKeys(schema.children)) do children[#children + 1] = quoted(child) .. ":" .. schemaText(child) end
    return "{" .. (schema.bind and '"bind":' .. quoted(schema.bind) .. "," or "") .. '"fields":[' .. table.concat(fields, ",") .. "]"
        .. (#children > 0 and ',"subtable":{' .. table.concat(children, ",") .. "}" or "") .. "}"
end
local tags = {}
for _, tag in ipairs(sortedKeys(schemas)) do
    if not schemas[tag].parent then tags[#tags + 1] = quoted(tag) .. ":" .. schemaText(tag) end
end
write(out .. "/config/datastruct/structs.json", "{\n" .. table.concat(tags, ",\n") .. "\n}\n")

-- A language's fragments as one table, and the file of each text.
local function joined(language)
    local texts, from = {}, {}
    for _, folder in ipairs { "data/language/", out .. "/language/" } do
        for _, path in ipairs(files(folder .. language)) do
            for key, text in pairs(read(path)) do
                -- A second translation would also rename a thing of another feature with the same source text.
                assert(not texts[key] or texts[key] == text, ("%s: %s already has another translation: %s"):format(path, key, texts[key]))
                texts[key], from[key] = text, path
            end
        end
    end
    return texts, from
end
local function writeLanguage(tag, texts)
    local lines = {}
    for _, key in ipairs(sortedKeys(texts)) do lines[#lines + 1] = quoted(key) .. ":" .. quoted(texts[key]) end
    write(out .. "/config/language/zh_cn" .. tag .. ".json", "{\n" .. table.concat(lines, ",\n") .. "\n}\n")
end

-- English contains every text. The other languages cover the same texts with fewer entries (tools/translate.lua).
local source, english = joined "source", joined "__en"
writeLanguage("", source)
writeLanguage("__en", english)
local toTraditional = translate.traditional(read("data/language/traditional.lua"))
local unused = {}
for _, folder in ipairs(files "data/language") do
    local tag = folder:match "/(__%w+)$"
    if tag and tag ~= "__en" then
        local own, from = joined(tag)
        local texts, find, used = {}, translate.new(own, source)
        if tag == "__tw" then find, used = function(key) return own[key] or toTraditional(source[key] or key) end, english end
        for key in pairs(english) do texts[key] = find(key) end
        writeLanguage(tag, texts)
        for _, key in ipairs(sortedKeys(own)) do
            local isPattern = key:find "[~%[]"  -- may be meant for later texts
            if not used[key] and not isPattern then unused[#unused + 1] = from[key] .. ": " .. key end
        end
    end
end
-- Otherwise a corrected text would silently lose its translations.
if #unused > 0 then
    error("these translations belong to no text; if its Chinese was changed, change it here, too:\n" .. table.concat(unused, "\n"), 0)
end
