-- What the player of the development server owns: a young city, some heroes and two teams.
{
    homebuilding = {
        { tmplId = 101, level = 4 }, { tmplId = 102, level = 3 }, { tmplId = 103, level = 2 }, { tmplId = 104, level = 2 },
        { tmplId = 105, level = 2 }, { tmplId = 106, level = 4 }, { tmplId = 107, level = 4 }, { tmplId = 108, level = 4 },
        { tmplId = 119, level = 1 }, { tmplId = 126, level = 1 }, { tmplId = 127, level = 2, refreshTime = now }, { tmplId = 129, level = 3 },
        { tmplId = 121, level = 3 }, { tmplId = 122, level = 3 }, { tmplId = 123, level = 3 }, { tmplId = 301, level = 2 },
        { tmplId = 302, level = 2 }, { tmplId = 303, level = 1 },
    },
    hero = {
        { dataId = 1001, tmplId = 514, level = tonumber(account:match("^lord(%d+)")) or 12, star = 1, exSkillTmplId = 65801, exSkillLv = 2 },
        { dataId = 1002, tmplId = 451, level = tonumber(account:match("^lord(%d+)")) or 10, star = 1, exSkillTmplId = 64501, exSkillLv = 1 },
        { dataId = 1003, tmplId = 311, level = 8, star = 2 }, { dataId = 1004, tmplId = 312, level = 5, star = 0 },
        { dataId = 1005, tmplId = 211, level = 3, star = 0 }, { dataId = 1006, tmplId = 311, level = 1, star = 0 },
        { dataId = 1007, tmplId = 311, level = 1, star = 0 }, { dataId = 1008, tmplId = 514, level = 1, star = 0 },
    },
    heroskill = { { heroId = 1001, pos = 1, tmplId = 63101, level = 3 }, { heroId = 1002, pos = 1, tmplId = 63201, level = 2 } },
    herotalent = { { heroId = 1001, pos = 3, tmplId = 35614 }, { heroId = 1003, pos = 2, tmplId = 33101 }, { heroId = 1004, pos = 2, tmplId = 33201 } },
    heroSoul = { { tmplId = 513, stack = 40 }, { tmplId = 411, stack = 60 } },
    soldier = {
        { tmplId = 1101, level = 10, star = 1 }, { tmplId = 1102, level = 8, star = 1 }, { tmplId = 1201, level = 5 },
        { tmplId = 1301, level = 5 }, { tmplId = 1103, level = 4 }, { tmplId = 1402, level = 3 },
    },
    team = { { dataId = 1, pos = 1, heroId = 1001 }, { dataId = 2, pos = 2, heroId = 1002 } },
    teamsoldier = {
        { teamId = 1, pos = 1, tmplId = 1101, level = 10, amount = 180 }, { teamId = 1, pos = 2, tmplId = 1102, level = 8, amount = 150 },
        { teamId = 1, pos = 3, tmplId = 1103, level = 4, amount = 60 }, { teamId = 2, pos = 1, tmplId = 1201, level = 5, amount = 120 },
        { teamId = 2, pos = 2, tmplId = 1301, level = 5, amount = 90 },
    },
    homesoldier = {
        { tmplId = 1101, level = 10, amount = 400 }, { tmplId = 1102, level = 8, amount = 300 }, { tmplId = 1201, level = 4, amount = 200 },
        { tmplId = 1402, level = 3, amount = 150 },
    },
    item = {
        { tmplId = 174, stack = 3 }, { tmplId = 195, stack = 30 }, { tmplId = 196, stack = 12 }, { tmplId = 197, stack = 2 },
        { tmplId = 1001, stack = 60 }, { tmplId = 1002, stack = 10 }, { tmplId = 167, stack = 2 }, { tmplId = 177, stack = 5 },
        { tmplId = 142, stack = 8 }, { tmplId = 151, stack = 20 }, { tmplId = 152, stack = 8 }, { tmplId = 2102, stack = 25 },
        { tmplId = 3104, stack = 22 }, { tmplId = 63101, stack = 3 }, { tmplId = 63301, stack = 2 }, { tmplId = 64102, stack = 1 },
        { tmplId = 5101, stack = 2 }, { tmplId = 5111, stack = 1 }, { tmplId = 5201, stack = 4 }, { tmplId = 101, stack = 6 },
    },
    equip = {
        { dataId = 1, tmplId = 1040001, heroId = 1001 }, { dataId = 2, tmplId = 2030001, heroId = 1001 }, { dataId = 3, tmplId = 1030001 },
        { dataId = 4, tmplId = 3043002 }, { dataId = 5, tmplId = 4023002 }, { dataId = 6, tmplId = 5040001 }, { dataId = 7, tmplId = 1053002 },
    },
    heroequip = { { heroId = 1001, equipId = 1 }, { heroId = 1001, equipId = 2 } },
    equipExAttr = { { equipId = 1, tmplId = 1, value = 18 }, { equipId = 7, tmplId = 5, value = 4 } },
    barrack = { { freeTime = 0 } },
    tavern = { { amount = 3 } },
}
