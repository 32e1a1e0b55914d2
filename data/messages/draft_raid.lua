return {
    Raid_SetDefenceTeam = { "Describe this", "playerId place teamId" },
    Raid_SetProtect = { "Describe this", "playerId value2" },
}
