-- Layouts that show heroes, troops and numbers in separate nodes, where the default layouts have a card or a
-- single text.
local hero = [[<Node name="#heroIcon" w="96" h="96"/><Text name="#heroName" size="16"/>
    <Text name="#heroLevel" size="16">Lv.{1}</Text><Text name="#heroStarNum" size="16"/><Node name="#heroGou"/>]]
local skill = [[<Node name="#skQuality"/><Node name="#skIcon"/><Node name="#skSchool"/><Node name="#skState"/>
    <Text name="#skName" size="16"/><Text name="#skLevel" size="16" top="2"/>]]
return {
    files = {
        ["ui/campaign_battle/campaign_expedition_node.xml"] = {
            { [[<Node name="#ndHero".../>]], "<Column>" .. hero .. "</Column>" },
            { [[<Node name="#ndSoldier_*".../>]],
              [[<Node name="#soldier_*" repeat="5" w="76" h="90"><Node name="#ndIcon" scale="0.6"/><Text name="#lbAmt" size="16" bottom="0"/></Node>]] },
            { [[<Node name="#ndSel"...>]], [[<Node name="#ndSel" w="0" h="0" x="131" y="4">]] },  -- the check mark of a chosen team is on the card
            { [[<Row name="#ndNotSel"...</Row>]],
              [[<Panel name="#ndNotSel" pic="art/hint.png" slice="14" w="40" h="46" x="131" y="70"/> <Text name="#lbGrayDesc" size="20" color="rose" x="20" y="10"/>]] },
        },
        ["ui/campaign_battle/nation/team_line.xml"] = {
            { [[<Node name="#vHero".../>]], [[<Column name="#vHero">]] .. hero .. "</Column>" },
        },
        ["ui/tavern/tavern_exhibition_detailinfo_node.xml"] = { { "#talent_1", "#lyTalent" } },
        ["ui/troops/troops.xml"] = { { [[<Node name="#nodePage".../>]], [[<Panel name="#nodePage" w="900" h="400" cy="-62"/>]] } },
        ["ui/troops/troops_create.xml"] = {
            { [[<Node name="#nodeHeroInfo".../>]], [[<Node name="#nodeHeroInfo" w="900" h="400" top="16"><Column>]] .. hero .. [[</Column>
                <Panel name="#heroSkill_1" w="90" h="90" left="20">]] .. skill .. [[</Panel> <Panel name="#heroExSkill_1" w="90" h="90" left="140">]] .. skill .. [[</Panel>
                <Panel name="#heroAttr_4" w="200" h="30" right="20"><Text name="#attrVal" size="16" text="{1}"/><Text name="#attrGrow" size="16" text="+{1}" right="0"/></Panel></Node>]] },
            { [[<MainButton name="#btSure".../>]], [[<MainButton name="#btSure" title="添加英雄" right="30" bottom="186"><Text name="#labelSure" size="16" top="2"/></MainButton>]] },
        },
        ["ui/worldmap/map_collection.xml"] = {
            { "#lbGatherCdTime", "lbGatherCdTime" },
            { [[<Button name="#touchToken"...</Button>]],
              [[<Button name="#hintToken" pic="art/slot.png" w="46" h="46"/><Node name="#lyGatherCdTime" w="90" h="30"><Text name="#lbGatherCdTime" size="16"/></Node>]] },
        },
        ["ui/worldmap/map_main.xml"] = {
            { [[<Text name="#lbPlayerLevel".../>]], [[<Node name="#ndPlayerLevel"/>]] },
            { [[<Text name="#lbActPt"...</Text>]], [[<Text name="#lbActPt" size="18">{1}</Text><Text name="#lbActMaxPt" size="18" top="30">of {1}</Text>]] },
        },
        ["ui/arena/arena.xml"] = {
            { [[<Button name="#fightBuff_*"...</Button>]], [[<Panel name="#fightBuff_*" repeat="4" w="60" h="60"/>]] },
            { [[<Rich name="#lbBuffEffect"]], [[<Text name="#lbBuffEffect"]] },
            { [[<Text name="#ndMedalName_2".../>]], "" },
        },
        ["ui/arena/arena_ranking_node_w.xml"] = { { "<Panel", [[<Panel anchor="0 0" x="0" y="0"]] } },
        ["ui/arena/top_player.xml"] = {
            { [[<Rich name="#lbScore".../>]], [[<Text name="#lbScore@richText" text="{1}!" size="18" bottom="20"/>]] },
            { [[<Text name="#lbName"]], [[<Text name="#lbName" text="nobody yet"]] },
        },
        ["ui/campaign_battle/battle_expedition.xml"] = { { [[repeat="3"]], [[repeat="2"]] } },
        ["ui/campaign_battle/battle_spy.xml"] = { { [[name="#ndResource_*" repeat="5"]], [[name="#ndResource_*" repeat="7"]] } },
        ["ui/campaign_battle/map_active.xml"] = {
            { [[<Node name="#ndTabView".../>]], [[<Panel name="#ndTabView" w="800" h="440" cy="-46"/>]] },
            { [[title="活跃宝箱"/>]], [[title="活跃宝箱"><Node name="#imgTitle"/></TabButton>]] },
            { [[title="战争活动"/>]], [[title="战争活动"><Node name="#imgTitle"/></TabButton>]] },
        },
        ["ui/campaign_battle/nation_season_active.xml"] = {
            { [[<Node name="#imgBonus".../>]], [[<Image name="#imgBonus" pic="mainmenu/baoxiang_3.png" scale="0.54"/>]] },
        },
        ["ui/task/task_main.xml"] = {
            { [[cellH=..."]], [[cellH=130"]] },
            { [[<Panel name="#ndCpItem_*"...</Panel>]],
              [[<Node name="#ndCpItem_*" repeat="3" w="64" h="64"><Node name="#ndIcon" scale="0.56"/><Image name="#itemQuality"/><Node name="#amtBgImg"/><Text name="#lbAmt" size="16"/></Node>]] },
        },
        ["ui/task/task_main_node.xml"] = { { "<Node...>", [[<Node w="750" h="105">]] } },
        ["ui/worldmap/hint_bootcamp.xml"] = { { "</Column>", [[<Image name="#campTent" pic="art/dot.png"/></Column>]] } },
        ["ui/worldmap/map_name_w.xml"] = { { [[Animation name="play"]], [[Animation name="flight"]] } },
        ["ui/city/city_main_ui.xml"] = { { [[<Column name="#lyRight"]], [[<Animation name="shake" frames="30"> <Key node="btTask" frame="0" rotation="0"/> <Key node="btTask" frame="29" rotation="9"/> </Animation>
  <Column name="#lyRight"]] } },
        ["ui/worldmap/hint_common_building.xml"] = { { "</Hint>", [[<Text name="#btnCombatText" size="16"/></Hint>]] } },
    },
}
