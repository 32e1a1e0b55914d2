-- Layouts whose labels have additional words around their values.
return {
    files = {
        ["ui/treasure/hint_equip_treasure_w.xml"] = { { [[name="#lbAttr_*"]], [[name="#lbAttr_*" text="+ {1}"]] } },
        ["ui/bag/material.xml"] = { { [[name="#lbAmt"]], [[name="#lbAmt" text="x{1}"]] } },
        ["ui/treasure/engrave_stage.xml"] = { { [[name="#btEngrave"]], [[name="#btEngrave" title="[{1}]"]] } },
        ["ui/campaign_battle/battle_spy.xml"] = { { [[name="#lbAge"]], [[name="#lbAge" text="({1})"]] } },
        ["ui/playerinfo/playerinfo_profile.xml"] = { { "达到{1}积分可获得", "{1}!" } },
    },
}
