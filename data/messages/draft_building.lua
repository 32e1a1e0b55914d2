return {
    Building_CurrencyGather = { "Describe this", "currency" },
    Building_CurrencyGatherAccel = { "Describe this" },
    Building_GiveUpOccupy = { "Describe this", "id_" },
    Building_Occupy = { "Describe this", "id" },
    Building_Transfer = { "Describe this", "gate" },
}
