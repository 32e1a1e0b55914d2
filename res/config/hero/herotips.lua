-- What a hero of the war map's team bar says of himself.
{
    { showTime = 5, hideTime = 12, hideTimeRand = 8, showDesc = function(team)
        if #team.soldiers == 0 then return { "没有士兵，我可走不远！", "请给我派些士兵吧。" } end
    end },
    { showTime = 5, hideTime = 30, hideTimeRand = 20, showDesc = function(team)
        if #team.soldiers > 3 then return { "兵强马壮，随时可以出征！" } end
    end },
}
