-- The requests and replies in data/messages/*.lua, by subject and in the order of their file. Each has its `name`, a `description`, the `values` of
-- the request and those of the reply (`reply`, false if there is none). Each value has a `name`, a `type` ("n", "d", "s", "drops"), a `comment` if
-- there is one, and may have `isOptional`, `isList` and, for a list of several values each, their `group`. docs/data.md describes the files.
local function parse(text, comment, values)
    for word in text:gsub("%b[]", function(group) return (group:gsub(" ", ",")) end):gmatch "%S+" do
        local name, place = word:match "^([%a_][%w_]*)()"
        local group = word:match("^%b[]", place) or ""
        local type, mark = word:match("^:?(%a*)(%??)$", place + #group)
        assert(name and type, "unknown form of a value: " .. word)
        local value = { name = name, type = type == "" and "n" or type, comment = comment, isOptional = mark == "?", isList = group ~= "" }
        if #group > 2 then value.group = parse(group:sub(2, -2):gsub(",", " "), nil, {}) end
        values[#values + 1] = value
    end
    return values
end

return function()
    local subjects = {}
    for path in io.popen "ls data/messages/*.lua":lines() do
        local messages, comments, lines = {}, {}, {}
        for line in io.lines(path) do
            local name = line:match "^    ([%w_]+) = {"
            if name then messages[#messages + 1] = { name = name } end
            local code, comment = line:match '^(.*")[ ,}]*%-%-%s*(.*)$'
            if comment then comments[#messages .. code:match '"([^"]*)"$'] = comment:gsub('\\"', '"') end
        end
        local described = setfenv(assert(loadfile(path)), {})()
        local count = 0
        for _ in pairs(described) do count = count + 1 end
        assert(count == #messages, path .. ": each request must begin a line, after four blanks")
        for i, message in ipairs(messages) do
            local row = described[message.name]
            assert(tostring(row[1]):find "^%u.* ", path .. ": " .. message.name .. " must begin with a description")
            local function read(texts)
                local values = {}
                for _, text in ipairs(texts) do parse(text, comments[i .. text], values) end
                return values
            end
            local reply = row.data or row.reply or ""
            message.description, message.values = row[1], read { unpack(row, 2) }
            message.reply = row.reply ~= false and read(type(reply) == "table" and reply or { reply })
            message.beginsWithText = not row.data
        end
        subjects[path:match "([%w_]+)%.lua$"] = messages
    end
    return subjects
end
