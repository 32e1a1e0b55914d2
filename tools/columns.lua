-- The columns that the code reads from config tables, as data/columns/*.lua describes them.
--
--     barracks = { "home/barracks", "The barracks by level", "buildAmount soldierLv" },  -- the table, a description, then the columns
--     skillcondition = { "soldiers.uniteSkills.condition", "A type that a skill needs", "soldier star" },  -- tables inside the rows of soldiers/
--     soldierlevel = { "soldier/upgradelevel.*", "A level of soldiers", "lvTag:s" },                       -- rows in the lists of a table
--     hireoffer = { "home/worker home/trainer", "A place that players can hire", "vip:b" },                -- tables with the same columns
--     guidestep = { "guides.<view>", "A step of a guide", "direction:s" },                                 -- rows in fields with any name
--     product = { "payment/payment.json", "Something that is sold for money", "id title:s" },              -- JSON, which Config doesn't read
--
-- A column is a whole number, unless a mark follows its name: :n a number, :s a text, :b true or false, :f a function, :t a table, :v any value. Another
-- mark is a kind of rows: "upgrade:buildingstep" is a list of them, "condition=buildingcondition" a single one. A "?" at the end means that no row of
-- ours has the column, but other operators' tables may.
-- A comment may go on in the next lines.
-- Returns the kinds of rows of a file in their order, each with its name, table, description, and columns with name, mark, comment, and whether the
-- column is a single row or `isOthers`.
return function(path)
    local rows, latest = {}, {}  -- `latest`: the columns of the latest line that has any
    for line in io.lines(path) do
        local name, place, description, rest = line:match '^    ([%w_]+) = { "([^"]*)", "([^"]*)"(.*)$'
        if name then rows[#rows + 1] = { name = name, place = place, description = description } end
        local continued = line:match "^         +%-%- (.*)"
        for _, column in ipairs(continued and latest or {}) do column.comment = column.comment .. " " .. continued end
        local code, comment = (rest or line):match "^(.-)%s*%-%-%s*(.*)$"
        local columns = {}
        for names in (code or rest or line):gmatch '"([^"]+)"' do
            for column, sign, mark, others in names:gmatch "([%w_]+)([:=]?)([%w_]*)(%??)" do
                columns[#columns + 1] = { name = column, mark = mark, isRow = sign == "=", isOthers = others == "?", comment = comment }
                table.insert(rows[#rows], columns[#columns])
            end
        end
        if #columns > 0 then latest = columns end
    end
    return rows
end
