-- luajit tools/typed-records.lua OUT: makes a class of each record, with a function for each column and the column's comment.
--
--     record/<subject>.h        the records of data/schemas/<subject>.lua
--     record/names/<subject>.h  only declares these classes, for headers
--     row/<subject>.h           those that have columns of the development server (devserver/schemas.lua), with these columns
--     row/own.h                 rows that only the development server has
--     row/names/<subject>.h     like record/names/<subject>.h
--
-- Unchanged files aren't touched, so that only the code that uses a changed subject is compiled again.
package.path = "tools/?.lua;" .. package.path
local out = arg[1] .. "/"
local readSchemas = require "schemas"
local schemas, rows = readSchemas "data/schemas", readSchemas("data/schemas", "devserver/schemas.lua")
local quoted = "'" .. out:gsub("'", "'\\''") .. "'"
assert(os.execute(("mkdir -p %srecord/names %srow/names"):format(quoted, quoted)) == 0)

local writeChanged = dofile "tools/writechanged.lua"
local function write(name, ...) writeChanged(out .. name, "// Made by tools/typed-records.lua.\n" .. table.concat { ... }) end

-- The tags of a schema file in their order, and its comments by tag and column. The key of a record's description is 1.
local function read(path)
    local tags, comments, tag, columns = {}, {}, nil, nil
    for line in io.lines(path) do
        local begun, rest = line:match "^    ([%w_]+) = (.*)$"
        if begun then
            tag, columns, comments[begun], tags[#tags + 1] = begun, nil, {}, begun
            local description = rest:match '^{.-"(%u.-[^\\])"'
            if description then
                comments[tag][1] = description:gsub('\\"', '"')
                line = line:gsub('"%u.-[^\\]"', "", 1)
            end
        end
        local code, comment = line:match "^(.-)%-%-%s*(.*)$"
        for names in (code or line):gmatch '"([^"]+)"' do columns = names:gsub(":s", "") end
        if comment and tag and columns and not line:find "^    %-%-" then  -- not a heading between records
            -- The functions of several columns share their comment, so it names them, unless it begins with the `name` of one.
            if columns:find " " and code:find '"' and comment:sub(1, 1) ~= "`" then comment = columns:gsub(" ", ", ") .. ": " .. comment end
            for name in columns:gmatch "[%w_]+" do
                local former = comments[tag][name]
                comments[tag][name] = (former and former .. " " or "") .. comment
            end
        end
    end
    for tag in pairs(setfenv(assert(loadfile(path)), {})()) do
        assert(comments[tag], path .. ": the line that begins \"" .. tag .. "\" must be indented by exactly four spaces")
    end
    return tags, comments
end

local named = require "cppname"

local class = [[

%sclass %s : public %s {
  public:
    static constexpr const char* recordTag = "%s";
    using %s;
%s
    struct Fields {
        %s;
        operator RecordFilter() const;
    };
    using KnownRecord::Set, KnownRecord::Add;
    void Set(const Fields& fields) { record::SetFields(*this, fields); }
    void Add(const Fields& amounts) { record::AddAmounts(*this, amounts); }
};
]]
local filter = [[
%s::Fields::operator RecordFilter() const {
    RecordFilter named;
%s    return named;
}
]]

-- Returns the class and the function that makes a filter of its fields. `base` is the record's class if this one adds the server's columns.
local function describe(tag, schema, comments, base)
    local functions, fields, filters = {}, { "record::Number dataId" }, { '    if (dataId) record::AddTo(named, "dataId", *dataId);\n' }
    for _, column in ipairs(schema.columns) do
        local isText, comment = schema.types[column] == "string", comments[column]
        if not (base and schemas[tag].types[column]) then
            functions[#functions + 1] = ("    %s %s() const { return Record::%s(\"%s\"); }%s"):format(
                isText and "const std::string&" or "int64_t", named(column), isText and "Text" or "Int", column, comment and "  // " .. comment or "")
        end
        local type = isText and "record::Text" or "record::Number"
        if fields[#fields]:find(type, 1, true) then
            fields[#fields] = fields[#fields] .. ", " .. named(column)
        else
            fields[#fields + 1] = type .. " " .. named(column)
        end
        filters[#filters + 1] = ("    if (%s) record::AddTo(named, \"%s\", *%s);\n"):format(named(column), column, named(column))
    end
    return class:format(comments[1] and "// " .. comments[1] .. "\n" or "", tag, base or "KnownRecord", tag, base and base .. "::" .. tag or "KnownRecord::KnownRecord",
        table.concat(functions, "\n"), table.concat(fields, ";\n        ")), filter:format(tag, table.concat(filters))
end

local alike = [[

// %s
class %s : public %s {
  public:
    static constexpr const char* recordTag = "%s";
    using %s::%s;
};
]]

local ownTags, ownComments = read "devserver/schemas.lua"
local isOwn = {}
for _, tag in ipairs(ownTags) do isOwn[tag] = true end

local function header(space, includes, classes)
    return "#pragma once\n", includes, "\nnamespace ", space, " {\n", classes, "\n}  // namespace ", space, "\n"
end
local kinds, rowKinds, filters, rowFilters, all, allRows = {}, {}, {}, {}, {}, {}
for path in io.popen "ls data/schemas/*.lua":lines() do
    local subject, tags, comments = path:match "([%w_]+)%.lua$", read(path)
    local classes, names, own, ownNames = {}, {}, {}, {}
    for _, tag in ipairs(tags) do
        local like = schemas[tag].like
        if like then
            assert(not isOwn[tag], "devserver/schemas.lua can't add columns to " .. tag .. ", which has those of " .. like)
            classes[#classes + 1] = alike:format(comments[tag][1], tag, like, tag, like, like)
        else
            classes[#classes + 1], filters[#filters + 1] = describe(tag, schemas[tag], comments[tag])
        end
        names[#names + 1], kinds[#kinds + 1] = ("class %s;\n"):format(tag), "record::" .. tag
        if isOwn[tag] then
            own[#own + 1], rowFilters[#rowFilters + 1] = describe(tag, rows[tag], ownComments[tag], "record::" .. tag)
            ownNames[#ownNames + 1] = names[#names]
        end
        rowKinds[#rowKinds + 1] = (isOwn[tag] and "row::" or "record::") .. tag
    end
    all[#all + 1] = ('#include "record/%s.h"\n'):format(subject)
    write("record/" .. subject .. ".h", header("record", '#include "rules/records/typed.h"\n', table.concat(classes)))
    write("record/names/" .. subject .. ".h", header("record", "", table.concat(names)))
    if #own > 0 then
        allRows[#allRows + 1] = ('#include "row/%s.h"\n'):format(subject)
        write("row/names/" .. subject .. ".h", header("row", "", table.concat(ownNames)))
        write("row/" .. subject .. ".h", header("row", ('#include "record/%s.h"\n'):format(subject), table.concat(own)))
    end
end

local classes = {}
for _, tag in ipairs(ownTags) do
    if not schemas[tag] then
        classes[#classes + 1], rowFilters[#rowFilters + 1] = describe(tag, rows[tag], ownComments[tag])
        rowKinds[#rowKinds + 1] = "row::" .. tag
    end
end
allRows[#allRows + 1] = '#include "row/own.h"\n'
write("row/own.h", header("row", '#include "rules/records/typed.h"\n', table.concat(classes)))

local function list(name, kinds) return ("using %s = Kinds<\n    %s>;\n"):format(name, table.concat(kinds, ",\n    ")) end
write("record/all.h", header("record", table.concat(all),
    "template <class...>\nstruct Kinds;\n" .. list("All", kinds)))
write("row/all.h", header("row", '#include "record/all.h"\n' .. table.concat(allRows), "using record::Kinds;\n" .. list("All", rowKinds)))
write("record/fields.cpp", '#include "record/all.h"\n\nnamespace record {\n\n', table.concat(filters, "\n"), "\n}  // namespace record\n")
write("row/fields.cpp", '#include "row/all.h"\n\nnamespace row {\n\n', table.concat(rowFilters, "\n"), "\n}  // namespace row\n")
