return {
    WarShop_Buy = { "Describe this", "id" },
    WarShop_CdClear = { "Describe this" },
}
