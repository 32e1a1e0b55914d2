-- Tasks and open functions. Accounts whose name begins with "new" play the first steps.
{
    openfunc = { { index = 0, value0 = account:find("^new") and 32759 or 32767 } },  -- the work queue opens later
    task = {
        account:find("^new") and { tmplId = 10001 } or { tmplId = 10002 },
        { tmplId = 10101 }, { tmplId = 1101 }, { tmplId = 1102 }, { tmplId = 1103 }, { tmplId = 1104 },
    },
    plot = { { cityPlotId = account:find("^new") and 10001 or 0 } },
}
