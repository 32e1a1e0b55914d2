-- The messages in data/messages/*.lua, by subject and in the order of their file. Each has its `name`, a `description`, the `values` of the request
-- (nil if there is none), those of the reply (`reply`, false if there is none), and those of the message that the server sends unasked (`push`, which may
-- be `reply`). Each value has a `name`, a `type` ("n", "d", "s", "b", "drops"), a `comment` if there is one, and may have `isOptional`, `isList` and, for a list of several
-- values each, their `group`. docs/data.md describes the files. Those of varying.lua have texts in place of the values.
local types = { n = true, d = true, s = true, b = true, drops = true }

local function parse(text, comment, values)
    for word in text:gsub("%b[]", function(group) return (group:gsub(" ", ",")) end):gmatch "%S+" do
        local name, place = word:match "^([%a_][%w_]*)()"
        local group = name and word:match("^%b[]", place) or ""
        local type, mark = word:match("^:?(%a*)(%??)$", (place or 1) + #group)
        type = type == "" and "n" or type
        assert(name and types[type], "unknown form of a value: " .. word)
        local value = { name = name, type = type, comment = comment, isOptional = mark == "?", isList = group ~= "" }
        if #group > 2 then value.group = parse(group:sub(2, -2):gsub(",", " "), nil, {}) end
        local former = values[#values]
        assert(value.isOptional or not (former and former.isOptional), "only optional values may follow an optional one: " .. word)
        values[#values + 1] = value
    end
    return values
end

return function()
    local subjects = {}
    for path in io.popen "ls data/messages/*.lua":lines() do
        local messages, comments = {}, {}
        for line in io.lines(path) do
            local name = line:match "^    ([%w_]+) = {"
            if name then messages[#messages + 1] = { name = name } end
            local code, comment = line:match '^(.*")[ ,}]*%-%-%s*(.*)$'
            if comment then comments[#messages .. code:match '"([^"]*)"$'] = comment:gsub('\\"', '"') end
        end
        local described = setfenv(assert(loadfile(path)), {})()
        local count = 0
        for _ in pairs(described) do count = count + 1 end
        assert(count == #messages, path .. ": each message must begin a line, after four blanks")
        local varies = path:find "/varying%.lua$"
        for i, message in ipairs(messages) do
            local row = described[message.name]
            assert(tostring(row[1]):find "^%u.* ", path .. ": " .. message.name .. " must begin with a description")
            local function read(texts)
                if varies then return table.concat(type(texts) == "table" and texts or { texts }, ", ") end
                local values = {}
                for _, text in ipairs(type(texts) == "table" and texts or { texts }) do
                    local isRead, result = pcall(parse, text, comments[i .. text], values)
                    if not isRead then error(path .. ": " .. message.name .. ": " .. result, 0) end
                end
                return values
            end
            message.description, message.repliesWithText = row[1], not row.data
            if not row.push or #row > 1 or row.data or row.reply ~= nil then
                message.values = read { unpack(row, 2) }
                message.reply = row.reply ~= false and read(row.data or row.reply or {})
            end
            message.push = row.push == true and message.reply or row.push and read(row.push)
        end
        subjects[path:match "([%w_]+)%.lua$"] = messages
    end
    return subjects
end
