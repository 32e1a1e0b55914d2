return {
    Team_Swap = { "Describe this", "a b" },
}
