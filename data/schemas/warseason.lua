return {
    dsplayerinfo = "warResultScore warWaitUntil",  -- the latter for the server: until when who left early waits
    waractivity = "nextTime",                       -- likewise: when an event begins or ends
    cityjewelstatus = "nextTime",
    cityjeweltaken = "takenPlayerId",
    camCountryInfo = "countryId amount isDead",
    countryfight = "countryId endTime cityAmount",
    waractivityscore = "warPlayerId score",
    waractivityscorerank = "warPlayerId rank score warPlayerName:s",
    lostdevote = "warPlayerId devote",
    lostdevoterank = "countryId warPlayerId rank devote warPlayerName:s",
    holyActivity = "warPlayerId score warPlayerName:s",
}
