-- Names and rights of an alliance's ranks. Except for the leader (0), higher numbers are higher ranks.
-- Given: everything. The game server has a copy (docs/data.md).
{
    [0] = { title = "帮主", authority = {} },
    {
        title = function(member, now)
            return member.weekDevote > 998 and "精英" or member.joinTime < now - 86400 and "会员" or "新人"
        end,
        authority = function(member, now)
            return member.weekDevote > 998 and { "Mail", "Invite" } or member.joinTime < now - 86400 and { "Mail" } or {}
        end,
    },
    { title = "官员", authority = { "Mail", "Invite", "Apply", "Note", "Kick" }, amount = 4 },
    { title = "副盟主", authority = { "Mail", "Invite", "Apply", "Note", "Kick", "UpDown", "Change" }, amount = 1 },
}
