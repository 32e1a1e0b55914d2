return {
    Soldier_Accele = { "Describe this", "trainsoldierId" },
    Soldier_Buy = { "Describe this", "tmplId" },
    Soldier_InstantBuild = { "Describe this", "trainsoldierId value2" },
}
