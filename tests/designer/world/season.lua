-- The season's tabs stand one by one in the order of their numbers, all of them visible but the one without a page.
return {
    files = {
        ["ui/campaign_battle/nation_season.xml"] = function(text)
            text = text:gsub('<Column gap="11">', ""):gsub("</Column>", ""):gsub(' visible="false"', "")
            return (text:gsub('#btTab_(%d)"', function(slot)
                return ('#btTab_%d" x="80" y="%d"%s'):format(slot, 700 - 75 * slot, slot == "5" and ' visible="false"' or "")
            end))
        end,
    },
}
