-- luajit tools/typed-tables.lua OUT: makes classes of the rows that data/columns/<subject>.lua describes (tools/columns.lua):
--
--     config/<subject>.h        a class for each kind of rows, with a function for each column
--     config/names/<subject>.h  only declares these classes, for headers
--
-- Unchanged files aren't touched.
local read, named = dofile "tools/columns.lua", dofile "tools/cppname.lua"
local out = arg[1] .. "/config/"
assert(os.execute(("mkdir -p '%snames'"):format(out:gsub("'", "'\\''"))) == 0)

local writeChanged = dofile "tools/writechanged.lua"

local functions = {
    [""] = 'int64_t %s(int64_t fallback = 0) const { return Table::Int("%s", fallback); }',
    n = 'double %s(double fallback = 0) const { return Table::Number("%s", fallback); }',
    s = 'std::string %s(std::string_view fallback = {}) const { return Table::Text("%s", fallback); }',
    b = 'bool %s() const { return Table::IsTrue("%s"); }',
    f = 'script::Function %s() const { return Table::Func("%s"); }',
    t = 'script::Table %s() const { return Table::Sub("%s"); }',
    v = 'script::Value %s() const { return Table::operator[]("%s"); }',
}
local list = 'ConfigTable<KIND> %s() const { return ConfigTable<KIND>(Table::Sub("%s")); }'
local single = 'KIND %s() const { return KIND(Table::Sub("%s")); }'

for path in io.popen "ls data/columns/*.lua":lines() do
    local names, text = {}, { '// Made by tools/typed-tables.lua.\n#pragma once\n#include "script/configrow.h"\n\nnamespace config {\n' }
    local function add(form, ...) text[#text + 1] = form:format(...) end
    for _, row in ipairs(read(path)) do
        names[#names + 1] = ("class %s;\n"):format(row.name)
        add("\n// %s.\nclass %s : public ConfigRow {\n  public:\n    using ConfigRow::ConfigRow;\n", row.description, row.name)
        local file, rest = row.place:match "^([^. ]+)(.-)$"
        if rest == "" or rest == ".*" then add("    static constexpr const char* %s = \"%s\";\n", rest == "" and "tableName" or "listsName", file) end
        for _, column in ipairs(row) do
            add("    " .. (functions[column.mark] or (column.isRow and single or list):gsub("KIND", column.mark)), named(column.name), column.name)
            text[#text + 1] = column.comment and "  // " .. column.comment .. "\n" or "\n"
        end
        add "};\n"
    end
    text = table.concat(text) .. "\n}  // namespace config\n"
    local name = path:match "[%w_]+%.lua$":gsub("lua$", "h")
    writeChanged(out .. name, text)
    writeChanged(out .. "names/" .. name, "#pragma once\n\nnamespace config {\n" .. table.concat(names) .. "}\n")
end
