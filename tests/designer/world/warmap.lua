-- A war map whose entries lack fields or name missing pictures.
return {
    tables = {
        -- An entry of a later version.
        ["war/warcampaign"] = "t[77] = {id = 77, mapId = 9, warLevel = 1, warCount = 0}",
        ["war/warpathbreak"] = "for _, row in pairs(t) do row.iconWidth, row.iconHeight, row.iconOffsetX, row.iconOffsetY = nil end",
    },
    files = {
        ["config/war/map1.json"] = function(text)
            local left, count = text:gsub('"icon": ?"campaign/50[01].png"', '"icon":"campaign/nobody.png"')
            assert(count > 0)
            left, count = left:gsub('"icon": ?"campaign/farm1.png"', '"icon":"campaign/nofarm.png"')
            assert(count > 0)
            left, count = left:gsub('"icon": ?"campaign/farm2.png",?', "")
            assert(count > 0)
            left, count = left:gsub('"1,104"', '",1,104"')  -- a comma too many
            assert(count > 0)
            return left
        end,
        ["ui/campaign_battle/city_farm.xml"] = function()
            return [[<Node w="0" h="0"> <Panel name="#lyIcon" w="88" h="64" x="0" y="0"> <Node name="#ndIcon"/> </Panel>
                <Node name="#ndLevel" x="0" y="-30"/> <Image name="#imgUpLv" pic="art/arrow.png"/> </Node>]]
        end,
        ["campaignmap/map1.json"] = { { [["0_0":[]], [["0_0":[{"refAreaTag":"90_90","refAreaIdx":3},]] } },
    },
}
