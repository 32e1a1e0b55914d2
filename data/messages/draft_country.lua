return {
    Country_BorrowCancel = { "Describe this", "id" },
    Country_BorrowCreate = { "Describe this", "playerId currency amount" },
    Country_BorrowLend = { "Describe this", "playerId borrowPlayerId dataId" },
    Country_HelpAllMember = { "Describe this" },
    Country_HelpCreate = { "Describe this", "playerId homebuildingId" },
    Country_HelpMember = { "Describe this", "player id" },
    Country_RedCreate = { "Describe this", "playerId" },
}
