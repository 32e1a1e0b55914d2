-- All events with their type, title and reward group. The server decides which ones run, and when.
-- Given: events 1 to 9 and 10000, and all titles, even where two events share one. The game server has copies of these (docs/data.md).
local kindOf = {today = 1, total = 2, spent = 4, single = 5, days = 6}
local titles = {
    today = {"每日充值", "Daily top-up"}, total = {"累计充值", "Top-up total"}, spent = {"累计消耗", "Spending total"},
    single = {"单笔充值", "Single purchase"}, days = {"积天返利", "Top-up days"},
}

return function(write, forms, last)  -- `forms`: the kind of goal by reward group; `last`: the highest goal by reward group
    local rows = {}
    local function add(id, group, form, from, to, title)
        local name = title or titles[form]
        rows[id] = {groupId = group, type = kindOf[form], name = T(name[1], name[2]), beginTime = from .. " 00:00:00", endTime = to .. " 23:59:59"}
    end
    local newcomers, first = {"新号累充", "Newcomers' top-up"}, {"2018-01-25", "2018-01-29"}
    add(10000, 10000, "total", first[1], first[2], newcomers)
    add(1, 1, "total", first[1], first[2], newcomers)
    add(2, 2, "today", first[1], first[2])
    add(3, 3, "days", first[1], first[2])
    add(4, 4, "single", first[1], first[2], {"橙将任选", "Legendary hero of choice"})
    for id, form in pairs {[5] = "today", [6] = "single", [7] = "days", [8] = "spent"} do add(id, id, form, "2018-04-18", "2018-04-22") end
    add(9, 10, "total", "2018-04-23", "2018-04-29")
    -- A new event every week. It lasts a week, or two weeks if its goal is more than 7 days.
    local day, start = 86400, 1525046400
    for group = 11, 89 do
        local from, days = start + (group - 11) * 7 * day, forms[group] == "days" and last[group] > 7 and 14 or 7
        add(group, group, forms[group], os.date("!%Y-%m-%d", from), os.date("!%Y-%m-%d", from + (days - 1) * day))
    end
    write("activity/activityrecharge", rows)
end
