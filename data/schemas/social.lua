local ranked = "rank rankPlayerId rankPlayerName:s rankPlayerLevel countryId fightPowerHistroy"
return {
    talk = { "A line of the chat",
        "type",            -- 1 the world's, 2 the season's, 3 a country's
        "time talkPlayerId talkPlayerName:s content:s",
        "talkParam:s",     -- the picture of his post in the country: nation/servant<it>; "": none
        "countryId",
        "playerWarName:s", -- the speaker's `warCampaignId`
    },
    rankLevel = { "A place among the players of the highest level", ranked },
    rankFightPowerHistroy = { "A place among the players of the greatest power", ranked },
}
