return {
    Arena_FightBegan = { "Describe this" },
    Arena_FightEnd = { "Describe this" },
}
