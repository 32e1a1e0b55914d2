return {
    WarCamUnion_Apply = { "Describe this", "unionId" },
    WarCamUnion_Create = { "Describe this", "name:s" },
    WarCamUnion_Join = { "Describe this", "applyPlayerId" },
    WarCamUnion_Quit = { "Describe this", "warcamunionplayerId" },
}
