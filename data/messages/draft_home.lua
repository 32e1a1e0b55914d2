return {
    Home_BuildingUpgrade = { "Describe this", "tmplId finishNow argument" },
}
