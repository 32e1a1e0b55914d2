-- The abyss and the arena. The client sets up their fights itself, and the server sends only the random seed. A `tier` is a row of abyss/abyss.
return {
    Abyss_Fight = { "Fights in the next layer of a tier of the abyss", "tier teamIds[]", reply = "seed" },
    Abyss_TakeReward = { "Claims the reward for a completed tier of the abyss", "tier" },

    Arena_FightBegan = { "Begins a run of fights in the arena" },
    Arena_FightStart = { "Fights against the current opponent in the arena", "teamIds[]",
        "buffs[]",  -- rows of arena/arenafightbuffs that the player buys
        reply = "seed",
    },
    Arena_FightEnd = { "Ends a run in the arena before its last fight" },
    Arena_Rank = { "Asks for the best players of the arena, who arrive as records",
        "amount?",  -- all if it is missing
    },
}
