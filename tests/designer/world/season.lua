-- The season's tabs are placed one by one, in the order of their numbers. All of them are visible, and the
-- one without a page is left out. The functions that a war level opens are numbered.
return {
    tables = {
        ["war/warnewfunc"] = "t.waractivity = {t.waractivity.holy, t.waractivity.monster} for _, season in ipairs(t.seasonFunc) do season.Func = {1, 2} end",
    },
    files = {
        ["ui/campaign_battle/nation_season.xml"] = function(text)
            text = text:gsub('<Column gap="11">', ""):gsub("</Column>", ""):gsub(' visible="false"', ""):gsub('<TabButton name="#btTab_5".->', "")
            return (text:gsub('#btTab_(%d)"', function(slot) return ('#btTab_%d" x="80" y="%d"'):format(slot, 700 - 75 * slot) end))
        end,
    },
}
