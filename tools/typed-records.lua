-- luajit tools/typed-records.lua OUT: makes a class of each record in data/schemas/, which the code includes as "record/<subject>.h".
-- The class has a function for each column, with the column's comment. Unchanged files aren't touched, so that only the code that uses a changed
-- subject is compiled again.
package.path = "tools/?.lua;" .. package.path
local out = arg[1] .. "/record/"
local schemas = require "schemas" "data/schemas"
assert(os.execute("mkdir -p '" .. out:gsub("'", "'\\''") .. "'") == 0)

local function write(name, text)
    local file = io.open(out .. name)
    local former = file and file:read "*a"
    if file then file:close() end
    if former == text then return end
    file = assert(io.open(out .. name, "w"))
    file:write(text)
    file:close()
end

-- The tags of a schema file in their order, and its comments by tag and column. The key of a record's description is 1.
local function read(path)
    local tags, comments, tag, columns = {}, {}, nil, nil
    for line in io.lines(path) do
        local begun = line:match "^    ([%w_]+) = {"
        if begun then
            tag, columns, comments[begun], tags[#tags + 1] = begun, nil, {}, begun
            comments[tag][1] = line:match '"(%u.-[^\\])"':gsub('\\"', '"')
            line = line:gsub('"%u.-[^\\]"', "", 1)
        end
        local code, comment = line:match "^(.-)%-%-%s*(.*)$"
        for names in (code or line):gmatch '"([^"]+)"' do columns = names end
        if comment and tag and columns then
            for name in columns:gsub(":s", ""):gmatch "[%w_]+" do
                local former = comments[tag][name]
                comments[tag][name] = (former and former .. " " or "") .. comment
            end
        end
    end
    return tags, comments
end

-- Names that are words of C++ end with a line.
local function named(column) return column == "new" and "new_" or column end

local kinds, filters = {}, {}
local function class(tag, comments)
    local like = schemas[tag].like
    if like then
        return ([[

// %s
class %s : public %s {
  public:
    static constexpr const char* recordTag = "%s";
    using %s::%s;
};
]]):format(comments[1], tag, like, tag, like, like)
    end
    local columns, fields = {}, { "std::optional<int64_t> dataId" }
    for _, column in ipairs(schemas[tag].columns) do
        local isText = schemas[tag].types[column] == "string"
        local comment = comments[column]
        columns[#columns + 1] = ("    %s %s() const { return %s(\"%s\"); }%s"):format(
            isText and "const std::string&" or "int64_t", named(column), isText and "Text" or "Int", column, comment and "  // " .. comment or "")
        local type = isText and "std::optional<std::string>" or "std::optional<int64_t>"
        if fields[#fields]:find(type, 1, true) then
            fields[#fields] = fields[#fields] .. ", " .. named(column)
        else
            fields[#fields + 1] = type .. " " .. named(column)
        end
        filters[#filters + 1] = ("    record::AddTo(named, \"%s\", %s);\n"):format(column, named(column))
    end
    return ([[

// %s
class %s : public Record {
  public:
    static constexpr const char* recordTag = "%s";
    using Record::Record;
%s
    struct Fields {
        %s;
        operator RecordFilter() const;
    };
    using Record::Add, Record::Set;
    void Set(const Fields& fields) { SetFields(*this, fields); }
    void Add(const Fields& amounts) { AddAmounts(*this, amounts); }
};
]]):format(comments[1], tag, tag, table.concat(columns, "\n"), table.concat(fields, ";\n        "))
end

local sources, includes, models = {}, {}, {}
for path in io.popen "ls data/schemas/*.lua":lines() do
    local subject, classes, tags, comments = path:match "([%w_]+)%.lua$", {}, read(path)
    for _, tag in ipairs(tags) do
        filters = {}
        classes[#classes + 1], kinds[#kinds + 1] = class(tag, comments[tag]), tag
        models[#models + 1] = schemas[tag].like
        sources[#sources + 1] = schemas[tag].like and "" or ("%s::Fields::operator RecordFilter() const {\n    RecordFilter named;\n    record::AddTo(named, \"dataId\", dataId);\n%s    return named;\n}\n")
            :format(tag, table.concat(filters))
    end
    includes[#includes + 1] = ('#include "record/%s.h"\n'):format(subject)
    write(subject .. ".h", ("// Made from %s by tools/typed-records.lua.\n#pragma once\n#include \"rules/records/typed.h\"\n\nnamespace record {\n%s\n}  // namespace record\n")
        :format(path, table.concat(classes)))
end
write("all.h", "// Made by tools/typed-records.lua.\n#pragma once\n" .. table.concat(includes) .. "\nnamespace record {\ntemplate <class...>\nstruct Kinds;\nusing All = Kinds<"
    .. table.concat(kinds, ", ") .. ">;\n// Those that another record is like.\nusing Models = Kinds<" .. table.concat(models, ", ") .. ">;\n}  // namespace record\n")
write("fields.cpp", "// Made by tools/typed-records.lua.\n#include \"record/all.h\"\n\nnamespace record {\nnamespace {\n"
    .. "template <class Value>\nvoid AddTo(RecordFilter& named, const char* column, const std::optional<Value>& value) {\n"
    .. "    if (value) named.push_back({column, *value});\n}\n}  // namespace\n\n" .. table.concat(sources) .. "}  // namespace record\n")
