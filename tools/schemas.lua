-- The columns of the server's records, read from data/schemas/*.lua: tag -> columns and types in their order, children, and for a child its parent
-- and the column that holds the parent's id.
--
--     hero = { "One of the player's heroes", "tmplId level", "name:s" },                           -- description, then the columns; :s marks a text
--     heroskill = { of = "hero", "A skill that the hero has learnt", "heroId pos tmplId level" },  -- a child: its first column holds the parent's id
--     warguidearmy = { like = "wararmy", "A \"wararmy\" as shown by the war's tutorial" },       -- has the columns of the other, which is above it
--
-- `more` can name a file with further columns of these tags, which are added.
return function(folder, more)
    local schemas = {}
    local function add(schema, columns, where)
        for name, text in columns:gmatch "([%w_]+)(:?s?)" do
            assert(not schema.types[name], where .. " has the column " .. name .. " already")
            schema.columns[#schema.columns + 1], schema.types[name] = name, text == ":s" and "string" or "number"
        end
    end
    local function read(path) return setfenv(assert(loadfile(path)), {})() end

    local parents, alike = {}, {}
    for path in io.popen("ls " .. folder .. "/*.lua"):lines() do
        for tag, record in pairs(read(path)) do
            local where = path .. ": " .. tag
            assert(not schemas[tag], where .. " is also defined in another file")
            assert(type(record) == "table" and tostring(record[1]):find "^%u.* ", where .. " must begin with a description, such as \"One of the player's heroes\"")
            local schema = { columns = {}, types = {}, children = {} }
            for i = 2, #record do add(schema, record[i], where) end
            schemas[tag], parents[tag], alike[tag] = schema, record.of, record.like
        end
    end
    for tag, like in pairs(alike) do
        schemas[tag].like, schemas[tag].columns, schemas[tag].types = like, { unpack(schemas[like].columns) }, {}
        for name, type in pairs(schemas[like].types) do schemas[tag].types[name] = type end
    end
    for tag, names in pairs(parents) do
        schemas[tag].bind = schemas[tag].columns[1]
        for name in names:gmatch "%w+" do schemas[tag].parent, schemas[name].children[tag] = name, true end
    end
    for tag, columns in pairs(more and read(more) or {}) do
        schemas[tag] = schemas[tag] or { columns = {}, types = {}, children = {} }
        add(schemas[tag], columns, more .. ": " .. tag)
    end
    return schemas
end
