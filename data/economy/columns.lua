-- columns("id name:s talents:t", rows) names the columns of these rows, which then have the fields `id`, `name` and `talents`. Texts are marked
-- with :s, tables with :t, columns that may be missing with ?; all others are numbers. A row that doesn't fit stops the generator.
local types = {[""] = "number", s = "string", t = "table"}

return function(names, rows)
    for _, row in ipairs(rows) do
        local place = 0
        for name, mark, optional in names:gmatch "(%w+):?(%l?)(%??)" do
            place = place + 1
            local value = row[place]
            if type(value) ~= types[mark] and (value ~= nil or optional == "") then
                error(("%s: row %s needs a %s as %s, not %s"):format(
                    debug.getinfo(2, "S").short_src, tostring(row[1]), types[mark], name, type(value) == "table" and "a table" or tostring(value)), 0)
            end
            row[name] = value
        end
    end
    return rows
end
