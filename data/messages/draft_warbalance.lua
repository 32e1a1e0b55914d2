return {
    WarBalance_FoodAllowance = { "Describe this" },
}
