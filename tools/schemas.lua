-- What the server's records hold, read from data/schemas/*.lua: tag -> columns and types in their order, children, and for a child its parent
-- and the column that holds the parent's id.
--
-- "hero" = "tmplId level name:s" declares three columns, the last a text. Fragments may add columns to one tag; a child
-- stands under its parent with the column that holds the parent's id: {"columns", children = {heroskill = "heroId ..."}}.
-- With `more`, a file, also what stands there.
return function(folder, more)
    local schemas = {}
    local function declare(where, tag, columns, parent)
        local schema = schemas[tag] or { columns = {}, types = {}, children = {} }
        schemas[tag] = schema
        for name in columns:gmatch("%S+") do
            local kind = "number"
            if name:sub(-2) == ":s" then name, kind = name:sub(1, -3), "string" end
            if not schema.types[name] then schema.columns[#schema.columns + 1] = name end
            assert(not schema.types[name] or schema.types[name] == kind, where .. ": " .. tag .. "." .. name .. " has two types")
            schema.types[name] = kind
            if parent and not schema.bind then schema.bind = name end
        end
        if parent then schema.parent = parent; schemas[parent].children[tag] = true end
    end
    for path in io.popen("ls " .. folder .. "/*.lua " .. (more or "")):lines() do
        for tag, description in pairs(setfenv(assert(loadfile(path)), {})()) do
            if type(description) == "string" then description = { description } end
            declare(path, tag, description[1])
            for child, columns in pairs(description.children or {}) do declare(path, child, columns, tag) end
        end
    end
    return schemas
end
