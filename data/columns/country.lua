-- Tables of countries: their levels, offices, treasury and shop.
return {
    countrytitle = { "war/countrywork.work", "A title of a country level, on servers with limited titles",
        "name:s?",
        "icon?",    -- number of its picture; missing: 1
        "amount?",  -- how many players can have it
    },
    countrylevel = { "war/countrywork.*", "A level of countries, by map",
        "name:s",
        "force cityLv",        -- force that the country needs, and the level of its best large city
        "work:countrytitle?",  -- only on servers with limited titles; the last one is for everybody
    },
    countrybonus = { "war/forcebonusdrop", "The daily bonus for a country's force",
        "force",  -- the force from which the row is valid
        "dropList:t",
    },
    countrybonustime = { "war/forcebonustime", "A time of the day at which the bonus is renewed", "hour" },

    -- Offices
    office = { "war/warservant", "An office; 1 is the king",
        "id name:s icon:s",
        "authority",     -- the sum of its rights: 2 assemble armies, 4 mark a city, 8 inspire, 16 write the country's notice
        "resourcetake",  -- further awards from the treasury that the official can get in a day
    },
    assemblyprice = { "war/warservantassemblecost.*", "The price of an assembly, by the season's stage",
        "count",  -- the day's assembly from which it is valid
        "costtype costparam costvalue:n",
    },

    -- The treasury
    treasurykind = { "war/countryresource", "A currency in the treasury",
        "name:s icon:s currencyType",
        "cityAmount",  -- what a city with this resource brings, times the city's level
    },
    treasuryaward = { "war/resourcetake.*", "An award that the king can give to a player",
        "id",
        "dropParam dropAmount:n",  -- the currency, and how much of it
    },

    warshopoffer = { "war/warshopspecial.*", "Goods of the country's shop for players with fiefs, by war level",
        "shopItemId",      -- (shopitem/)
        "cityAmt cityLv",  -- the player needs so many fiefs in cities of at least this level; 0: everybody gets them
    },
}
