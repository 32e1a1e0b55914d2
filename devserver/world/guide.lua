-- Tasks and open functions. Accounts whose name begins with "new" play the first steps.
{
    openfunc = { { index = 0, value0 = account:find("^new") and 32759 or 32767 } },  -- the work queue opens later
    task = {
        { tmplId = account:find("^new") and 10001 or 10002 },
        { tmplId = 10101 }, { tmplId = 1101 }, { tmplId = 1102 }, { tmplId = 1103 }, { tmplId = 1104 },
        { tmplId = 65000 }, { tmplId = 65001 }, { tmplId = 62001 },
    },
    plot = { { cityPlotId = account:find("^new") and 10001 or 0 } },
}
