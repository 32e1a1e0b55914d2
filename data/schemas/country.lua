-- A country of the war, its posts and its treasury.
return {
    warcountry = { "A country in this season",
        "force",                              -- of its cities: what it is ranked by
        "bonusForce bonusForceRefreshTime",   -- the force that its lords' daily bonus follows, and since when
        "countryId",
        "homeCity",                           -- its capital
        "level",                              -- war/countrywork/
        "treasureCityId",                     -- where its lords' treasure boxes go
        "assembleCityId assembleEndTime",     -- where its armies can come at once, until then; 0: nowhere
        "assembleCount assembleRefreshTime",  -- assemblies on that day
        "signCityId signCityTime",            -- the city that its officials have marked, and since when; 0: none
        "coin wood stone iron crystal",       -- what its cities bring each lord every hour
        "desc:s",                             -- its notice
        "inspireCount",                       -- inspirations that are left today
        "signCityCountryId",                  -- who holds the marked city
        "signPlayerServantTmplId signPlayerName:s",  -- who marked it: his post and name
    },
    warCountryServant = { "Who holds a post in a country",
        "tmplId",    -- war/warservant: 1 king, 2 prime minister, 3 and 4 councillors
        "warPlayerId countryId",
        "dsArmyId",  -- the king's teams that defend the throne
        "heroTmplId",
        "endTime",   -- of his reign
        "playerName:s",
    },
    warCountryServantApply = { "Who would like a post", "warPlayerId totalDevote playerName:s" },
    warCountryInspire = { "An inspiration of the player's country, which makes its armies stronger", "endTime" },
    warCountryTask = { "A task of the season for a country (war/wartask/)", "tmplId",
        "value",              -- how far it has come
        "warcountryId",       -- its "warcountry"
        "completeCountryId",  -- the country that was first; 0: none yet
    },
    warCountryDead = { "A country that has been destroyed", "countryId deadTime" },

    countryresource = { "A currency in the treasury of the player's country",
        "dropParam",              -- which one
        "startTime",              -- nobody reads it
        "dropAmount",
        "dailyAmount dailyTime",  -- what has come today, which ends at that time
    },
    countryreslog = { "What came into the treasury or left it", "logTime content:s" },
    countryrestaken = { "How often a lord was given something of it", "warPlayerId takeTimes",
        "refreshTime",  -- until when that counts
    },
    resourcecity = { "A city with goods for the treasury of whoever holds it when they are ready (war/countryresource)",
        "cityId startTime rwdAmount",
        "rwdParam",  -- which goods
    },
    warincome = { "What the war brings the player every hour, from his country and his home", "gold coin wood stone iron crystal" },
}
