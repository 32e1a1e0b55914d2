return {
    WarCountryRes_Take = { "Describe this", "member id" },
}
