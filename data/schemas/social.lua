return {
    talk = { "A chat message",
        "type",            -- 1 world chat, 2 season chat, 3 country chat
        "time talkPlayerId talkPlayerName:s content:s",
        "talkParam:s",     -- image of the speaker's post in the country: nation/servant<talkParam>; "": no post
        "countryId",
        "playerWarName:s", -- the speaker's `warCampaignId`
    },
    rankLevel = { "A row of the ranking by level", "rank rankPlayerId rankPlayerName:s rankPlayerLevel countryId fightPowerHistroy" },
    rankFightPowerHistroy = { like = "rankLevel", "A row of the ranking by fight power" },
}
