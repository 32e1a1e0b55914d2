-- In the season's layout, each tab has a place of its own, in the order of the tabs' numbers. All tabs are
-- visible from the start. Tab 5 is missing. The functions that a war level opens have numbers instead of
-- names.
return {
    tables = {
        ["war/warnewfunc"] = "t.waractivity = {t.waractivity.holy, t.waractivity.monster} for _, season in ipairs(t.seasonFunc) do season.Func = {1, 2} end",
    },
    files = {
        ["ui/campaign_battle/nation_season.xml"] = function(text)
            text = text:gsub("<Column.->", ""):gsub("</Column>", ""):gsub(' visible="false"', ""):gsub('<TabButton name="#btTab_5".->', "")
            return (text:gsub('#btTab_(%d)"', function(slot) return ('#btTab_%d" x="80" y="%d"'):format(slot, 700 - 75 * slot) end))
        end,
    },
}
