-- The first days lie behind him; every function is open.
{
    openfunc = { { index = 0, value0 = 32767 } },
    task = {
        { tmplId = 50223 }, { tmplId = 1101 }, { tmplId = 1102 }, { tmplId = 1103 }, { tmplId = 1104 },
        { tmplId = 65000 }, { tmplId = 65001 }, { tmplId = 62001 },
    },
    chapter = { { tmplId = 7 } },
    plot = { {} },
}
