return {
    DsLimitedHero_Req = { "Describe this", "id value2" },
    DsLimitedHero_Take = { "Describe this", "id" },
}
