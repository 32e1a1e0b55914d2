-- Layouts without their optional nodes, or with other nodes in their place.
local function without(name)
    return function(text)
        local left, count = text:gsub("<%a+ name=\"#" .. name .. "\"[^>]-/>", "")
        assert(count == 1, name)
        return left
    end
end
return {
    files = {
        -- Moves the forge's pages out of the node that holds its tabs.
        ["ui/treasure/treasure.xml"] = function(text)
            return (without("btForge_4")(text):gsub('(<Node name="#lyForgePage".-/>)(.-)(<Node name="#lyTreasure")', "%2%1 %3"))
        end,
        ["ui/campaign_battle/nation_season_target_1.xml"] = without("btGo"),
        ["ui/activity/activity_firstblood.xml"] = without("ndHeroIcon"),
        ["ui/campaign_battle/map_active_power_node.xml"] = without("lbCurForce"),
        ["ui/login/login_server_normal_node.xml"] = {
            { [[lyServer_1]], [[lyServer_0]] },
            { [[lyServer_2]], [[lyServer_1]] },
            { [[<Text name="#lbTitle"...</Node>]], [[</Node> <Text name="#lbTitle" size="20" color="gold" left="6" top="-40"/>]] },
        },
        ["ui/activity/activity_orange.xml"] = {
            { [[name="#lbReward" text="{1}分获得{2}"]], [[name="#lbHeroName"]] },
            { [[<Node name="#ndDrop".../>]], [[<Panel name="#lyIcon" pic="art/slotframe.png" w="98" h="98" cy="22" scale="0.86"> <Node name="#ndIcon"/> </Panel>]] },
            { [[name="#notRewarded" text="积分不足"]], [[name="#lbTimes" text="{1}!"]] },
            { [[name="#lyDetail"]], [[name="#lyCurrent"]] },
        },
    },
}
