-- What demo accounts get in addition to what their level brings: some of everything, in the format of rewards.
{
    -- currencies
    { type = 1, param = 1, amount = 5000 }, { type = 1, param = 2, amount = 63000 }, { type = 1, param = 3, amount = 53000 },
    { type = 1, param = 4, amount = 34000 }, { type = 1, param = 6, amount = 20000 }, { type = 1, param = 7, amount = 20000 },
    { type = 1, param = 9, amount = 20 }, { type = 1, param = 10, amount = 200 }, { type = 1, param = 11, amount = 1000 },
    { type = 1, param = 12, amount = 300 }, { type = 1, param = 13, amount = 400 },
    -- heroes, cards of two of them, and their souls
    { type = 2, param = 312, amount = 1 }, { type = 2, param = 211, amount = 1 }, { type = 2, param = 311, amount = 1 },
    { type = 2, param = 311, amount = 1 }, { type = 2, param = 514, amount = 1 },
    { type = 23, param = 513, amount = 40 }, { type = 23, param = 411, amount = 60 },
    -- soldiers in reserve
    { type = 5, param = 1101, amount = 400 }, { type = 5, param = 1102, amount = 300 }, { type = 5, param = 1201, amount = 200 },
    { type = 5, param = 1401, amount = 150 },
    -- items and books
    { type = 4, param = 174, amount = 3 }, { type = 4, param = 195, amount = 30 }, { type = 4, param = 196, amount = 12 },
    { type = 4, param = 197, amount = 2 }, { type = 4, param = 1001, amount = 60 }, { type = 4, param = 1002, amount = 10 },
    { type = 4, param = 167, amount = 2 }, { type = 4, param = 177, amount = 5 }, { type = 4, param = 142, amount = 8 },
    { type = 4, param = 151, amount = 20 }, { type = 4, param = 152, amount = 8 }, { type = 4, param = 2102, amount = 25 },
    { type = 4, param = 3104, amount = 22 }, { type = 4, param = 63101, amount = 4 }, { type = 4, param = 63301, amount = 2 },
    { type = 4, param = 64102, amount = 1 }, { type = 4, param = 5101, amount = 2 }, { type = 4, param = 5111, amount = 1 },
    { type = 4, param = 5201, amount = 4 }, { type = 4, param = 101, amount = 6 },
    -- equipment
    { type = 4, param = 1040001, amount = 1 }, { type = 4, param = 2030001, amount = 1 }, { type = 4, param = 1030001, amount = 1 },
    { type = 4, param = 3043002, amount = 1 }, { type = 4, param = 4023002, amount = 1 }, { type = 4, param = 5040001, amount = 1 },
    { type = 4, param = 1053002, amount = 1 },
}
