-- The city's buildings are placed on a board: the hall at the top, the drill ground and a mine below it. The
-- third and the fourth builder come with the monthly card and have no price.
return {
    tables = { ["home/worker"] = "t[2], t[3] = {vip = true}, {vip = true}" },
    files = {
        ["ui/city/city_hall_1.xml"] = function(text)
            return (text:gsub("<Grid.->", [[
                <Node w="930" h="400">
                  <Node w="930" h="190" x="465" y="300"> <Node name="#ndBuilding_101" x="430" y="95"/> <Node name="#ndBuilding_999" x="90" y="95"/> </Node>
                  <Node w="930" h="190" x="465" y="100"> <Node name="#ndBuilding_107" x="200" y="95"/> <Node name="#ndBuilding_103" x="700" y="95"/> </Node>
                </Node>]]))
        end,
    },
}
