-- The lands. `buildId` is a place of theirs, a row of worldmap/building/.
return {
    map = { "Where the player is",
        "mapId",      -- the land
        "posX posY",  -- of his marker, from the lower left
        "inCity",     -- 1: in his city
        "food",       -- of the ring around the heroes' button: 10000 fills it
    },
    mapOpen = { "A land that the player has reached",
        "mapId",
        "bonus",  -- a bit for each chest of discovery that he has taken; -1: all, the last one, too
        "treasure1 treasure2 treasure3 treasure4 treasure5 treasure6",  -- a bit for each treasure box that he has taken, 31 in each
    },
    mapfog = { "Fog that the player has cleared", "areaId",
        "fogval",  -- a bit for each piece
    },
    building = { "A place that the player knows (worldmap/building/)",
        "tmplId",
        "status",  -- 1 he holds it, 2 he can walk through it, 3 both
    },
    respoint = { "A field that the player holds or has held",
        "buildId",
        "teamId startTime",  -- a team that gathers there, and since when; 0: none
        "yield freshTime",   -- so much waited at that time; more has come since
        "gatherTimes",       -- how often he has gathered there today: gathering rests longer each time
    },
    unoccupytimes = { "Fields that the player has given up", "amount refreshTime" },
    bootcamp = { "A camp where the player recruits", "buildId",
        "amount freshTime",  -- soldiers on offer since they last came
    },
    brush = { "A place with several guards, one after another", "buildId",
        "passLv",  -- how many of them the player has beaten
    },
    ore = { "A mine (worldmap/ore)",
        "tmplId",
        "amount freshTime",  -- so much lay there at that time; more has come since
    },
    mapMonster = { "A lair whose monsters the player has beaten (worldmap/building/)",
        "tmplId",
        "deadTime",       -- when they come back
        "isCanSaoDang",   -- 1: he may have them beaten without a fight
        "deadCount",      -- victories in a row: each makes them stay away longer
    },
    mapMonsterLimit = { "Victories over lairs of one kind (worldmap/mapmonsterlimit)", "tmplId deadCount refreshTime" },
}
