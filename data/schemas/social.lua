local ranking = "rank rankPlayerId rankPlayerName:s rankPlayerLevel countryId fightPowerHistroy"
return {
    talk = "type time talkPlayerId talkPlayerName:s content:s talkParam:s countryId playerWarName:s",
    rankLevel = ranking,
    rankFightPowerHistroy = ranking,
    guildmember = "memPlayerId guildId name:s level authority",
    team = "fightPowerHistroy",
    dsplayerinfo = "teamFightPowerHistroy",
}
