-- The player's teams.
return {
    Team_Create = { "Forms a team, or gives it another hero", "heroId",
        "pos",  -- the team's place, from 1
    },
    Team_Destroy = { "Dissolves a team", "teamId" },
    Team_Swap = { "Swaps the places of two teams", "pos otherPos" },

    -- The places of soldiers in their team count from 1.
    Team_AddSoldier = { "Fills a place of a team with soldiers from the reserve", "teamId tmplId level pos" },
    Team_AddMultSoldier = { "Fills places of several teams", "additions[teamId tmplId level pos]" },
    Team_ChangePos = { "Swaps two places of a team", "teamId from to" },
    Team_RemoteSoldier = { "Returns a team's soldiers of one type to the reserve", "teamId tmplId" },
}
