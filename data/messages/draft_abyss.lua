return {
    Abyss_TakeReward = { "Describe this", "tmplId" },
}
