return {
    War_DeclareWar = { "Describe this", "id" },
    War_ImmigrantCity = { "Describe this", "playerId city" },
}
