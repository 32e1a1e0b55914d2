-- The columns that the code reads from config tables, as data/columns/*.lua describes them.
--
--     barracks = { "home/barracks", "The barracks by level", "buildAmount soldierLv" },  -- the table, a description, then the columns
--     skillcondition = { "soldiers.uniteSkills.condition", "A type that a skill needs", "soldier star" },  -- tables inside the rows of soldiers/
--     soldierlevel = { "soldier/upgradelevel.*", "A level of soldiers", "lvTag:s" },                       -- rows in the lists of a table
--
-- A column is a whole number, unless a mark follows its name: :n a number, :s a text, :b true or false, :f a function, :t a table, :v any value. Another
-- mark is the kind of the rows in a list.
-- Returns the kinds of rows of a file in their order, each with its name, table, description, and columns with name, mark and comment.
return function(path)
    local rows = {}
    for line in io.lines(path) do
        local name, place, description, rest = line:match '^    ([%w_]+) = { "([^"]*)", "([^"]*)"(.*)$'
        if name then rows[#rows + 1] = { name = name, place = place, description = description } end
        local code, comment = (rest or line):match "^(.-)%s*%-%-%s*(.*)$"
        for columns in (#rows > 0 and code or rest or line):gmatch '"([^"]+)"' do
            for column, mark in columns:gmatch "([%w_]+):?([%w_]*)" do
                table.insert(rows[#rows], { name = column, mark = mark, comment = comment })
            end
        end
    end
    return rows
end
