return {
    dsplayerinfo = "warResultScore warWaitUntil",  -- the latter for the server: until when who left early waits
    camCountryInfo = "countryId amount isDead",
    countryfight = "countryId endTime cityAmount",
    waractivityscore = "warPlayerId score",
    waractivityscorerank = "warPlayerId rank score warPlayerName:s",
    lostdevote = "warPlayerId devote",
    lostdevoterank = "countryId warPlayerId rank devote warPlayerName:s",
    holyActivity = "warPlayerId score warPlayerName:s",
}
