return {
    Map_CollectTreasureBox = { "Describe this", "id choice", reply = false },
    Map_InCity = { "Describe this", "inCity", reply = false },
    Map_PosMove = { "Describe this", "x y land", reply = false },
    Map_TakeDiscoveryBonus = { "Describe this", "land chest" },
}
