-- Speech bubbles of the heroes in the war map's team bar.
{
    { showTime = 5, hideTime = 12, hideTimeRand = 8, showDesc = function(team)
        if #team.soldiers == 0 then return { "没有士兵，我可走不远！", "请给我派些士兵吧。" } end
    end },
    { showTime = 5, hideTime = 30, hideTimeRand = 20, showDesc = function(team)
        local isFree = team.army.moveEndTime == 0 and team.army.status >= 0 and not team.raid and not team.pathBreak
        if isFree and #team.soldiers > 3 and math.max(team.army.deadTime, team.team.tiredTime) <= os.time() then
            return { "兵强马壮，随时可以出征！" }
        end
    end },
    { showTime = 4, hideTime = 30, hideTimeRand = 20, showDesc = function(team)
        if team.army.moveEndTime > 0 then return { "全速前进，别掉队！" } end
    end },
    { showTime = 4, hideTime = 60, hideTimeRand = 20, showDesc = function(team)
        if team.army.deadTime > os.time() then return { "等我回来，再战一场！" } end
    end },
    { showTime = 4, hideTime = 60, hideTimeRand = 20, showDesc = function(team)
        if team.army.moveEndTime == 0 and team.army.status >= 0 and team.team.tiredTime > os.time() then return { "跑了这么远，让我歇口气。" } end
    end },
}
