-- The muster camp, which players know as the academy.
return {
    Home_BarrackDecompose = { "Turns badges into currencies", "badges[item amount]" },
    Home_BarrackDraw = { "Draws random badges",
        "campLevel",
        "paysGold",   -- 1: with gold, 0: with soldierium
        "drawsOne",   -- 1: one badge, 0: five
        "halfPrice",
        data = "badges:drops",
    },
    Home_BarrackExchange = { "Buys badges for soldierium", "item amount", reply = false },
}
