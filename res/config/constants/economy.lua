-- Rules of the economy with values chosen for this project. A game server can replace them.
{
    -- Additional builders and training places from a monthly card.
    Vip_WorkerAmt = 1, Vip_TrainerAmt = 1,

    -- Factor for the price of soldiers in the second stage of a season.
    War_SecondStatus_buildSolidersPrecent = 0.8,

    -- Shares that are added to a team's fight power: the first list for each skill of the hero, by the skill's quality; the second list for soldiers
    -- that match a talent of the hero, by the hero's quality.
    FightPower_SkillRatio = {0.02, 0.04, 0.06, 0.09, 0.12, 0.15},
    FightPower_TalentRatio = {0.01, 0.02, 0.03, 0.045, 0.06, 0.08},

    -- The percentage of a dismissed hero's experience that the player gets back as items.
    War_Forege_FenjieHero = 50,

    -- By level of the smithy: the file of equipforgeitem/ for its bonus hours, and by how many percent it shortens the forging time of each row of
    -- equipforge/equipforge.
    War_Forege_ForgelvGrpId = {1, [4] = 2, [7] = 3},
    War_Forege_buildlvReduceTime = {
        {0, 0, 0, 0}, {5, 0, 0, 0}, {5, 5, 0, 0}, {10, 5, 0, 0}, {10, 10, 5, 0}, {15, 10, 5, 0}, {15, 15, 10, 5},
        {20, 15, 10, 5}, {20, 20, 15, 10}, {25, 25, 20, 15},
    },

    TavernFreeTime = 172800,  -- seconds between free premium draws

    -- The skills that are offered when a hero gets a new star: a spell from the first group and a graded skill from the second. The
    -- player chooses one.
    HeroSelectSkillGrp1 = {65101, 65102, 65103, 65201, 65202, 65203, 65301, 65302, 65303, 65401, 65402, 65403},
    HeroSelectSkillGrp2 = {
        55101, 55102, 55103, 55104, 55201, 55202, 55203, 55204, 55301, 55302, 55303, 55304, 55401, 55402, 55403, 55404, 55501, 55502, 55503,
    },

    -- Titles of the tabs that sell timed packs, by group.
    Activity_PayTimeLimit_Name = {"限时礼包", "周礼包"},
}
