-- A country of the war, its posts and its treasury.
return {
    warcountry = { "A country in this season",
        "force",                              -- total force of its cities, by which countries are ranked
        "bonusForce bonusForceRefreshTime",   -- the force that determines the players' daily bonus, and since when
        "countryId",
        "homeCity",                           -- the capital
        "level",                              -- row of war/countrywork/
        "treasureCityId",                     -- the city where its players' treasure boxes are placed
        "assembleCityId assembleEndTime",     -- the city where its armies can gather at once until assembleEndTime; 0: none
        "assembleCount assembleRefreshTime",  -- assemblies on the day of `assembleRefreshTime`
        "signCityId signCityTime",            -- the city that its officials have marked, and since when; 0: none
        "coin wood stone iron crystal",       -- hourly yield of its cities for each player
        "desc:s",                             -- the country's notice
        "inspireCount",                       -- inspirations left today
        "signCityCountryId",                  -- the country that holds the marked city
        "signPlayerServantTmplId signPlayerName:s",  -- post and name of the player who marked it
    },
    warCountryServant = { "The holder of a post in a country",
        "tmplId",    -- war/warservant: 1 king, 2 prime minister, 3 and 4 councillors
        "warPlayerId countryId",
        "dsArmyId",  -- the teams with which the king defends the throne
        "heroTmplId",
        "endTime",   -- end of the term
        "playerName:s",
    },
    warCountryServantApply = { "An applicant for a post", "warPlayerId totalDevote playerName:s" },
    warCountryInspire = { "An inspiration of the player's country, which makes its armies stronger", "endTime" },
    warCountryTask = { "A task of the season for a country (war/wartask/)", "tmplId",
        "value",              -- progress
        "warcountryId",       -- the country's "warcountry"
        "completeCountryId",  -- the country that completed it first; 0: none yet
    },
    warCountryDead = { "A country that has been destroyed", "countryId deadTime" },

    countryresource = { "A currency in the treasury of the player's country",
        "dropParam",    -- the currency
        "startTime",    -- unused
        "dropAmount",
        "dailyAmount",  -- the amount received today
        "dailyTime",    -- the end of that day
    },
    countryreslog = { "An entry of the treasury's log", "logTime content:s" },
    countryrestaken = { "How often a player has received goods from the treasury", "warPlayerId takeTimes",
        "refreshTime",  -- the count holds until this time
    },
    resourcecity = { "A city that produces goods for the treasury of the country that holds it (war/countryresource)",
        "cityId startTime rwdAmount",
        "rwdParam",  -- the currency that the city produces
    },
    warincome = { "The player's hourly income from the war", "gold coin wood stone iron crystal" },
}
