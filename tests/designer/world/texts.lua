-- Functions written as texts, some of them with mistakes.
return {
    tables = {
        ["test/texts"] = [[t = {price = "function(level) return level * 2 end", words = "function of the hall", name = "中文",
            said = "function() return '中文' end", wrong = "function() return nothing.at.all end"}]],
        ["combat/strong"] = [[
            t[1].notVisible = "function() return true end"
            t[2].notOpen = "function() return 'not yet' end"
            t[5].notVisible = "function() return nothing.at.all end"]],
        ["itemsource/source"] = "for _, row in pairs(t) do row.check = 'function() return \"not today\" end' end",
        ["guild/authority"] = [[
            t[1].title = "function(member, now) return '老兵' end"
            t[1].authority = "function(member, now) return {'Mail', 'Kick'} end"]],
        ["activity/activitydinner"] = "t[1].food = 'function(level) return 100 + level end'",
        ["hero/herotips"] = "for _, row in pairs(t) do row.showDesc = 'function(team, hero) return nothing.at.all end' end",
        ["liveness/livebonus"] = "for _, row in pairs(t) do row.dropId = 'function(worldLevel) return ' .. (tonumber(row.dropId) or 1) .. ' end' end",
    },
}
