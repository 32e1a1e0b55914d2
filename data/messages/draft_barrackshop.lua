return {
    BarrackShop_Refresh = { "Describe this", "tmplId" },
    BarrackShop_Request = { "Describe this", "shop", reply = false },
}
