-- The muster camp, which players know as the academy.
return {
    Home_BarrackDecompose = { "Turns badges into currencies", "badges[item amount]" },
    Home_BarrackDraw = { "Draws random badges",
        "campLevel",
        "paysGold:b",  -- otherwise with soldierium
        "drawsOne:b",  -- otherwise five
        "halfPrice:b",
        data = "badges:drops",
    },
    Home_BarrackExchange = { "Buys badges for soldierium", "item amount", reply = false },
}
