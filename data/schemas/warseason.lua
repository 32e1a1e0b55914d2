return {
    dsplayerinfo = "warResultScore",
    camCountryInfo = "countryId amount isDead",
    countryfight = "countryId endTime cityAmount",
    waractivityscore = "warPlayerId score",
    waractivityscorerank = "warPlayerId rank score warPlayerName:s",
    lostdevote = "warPlayerId devote",
    lostdevoterank = "countryId warPlayerId rank devote warPlayerName:s",
    holyActivity = "warPlayerId score warPlayerName:s",
}
