{
    skill = {
        { tmplId = 63101, exp = 100 }, { tmplId = 63201, exp = 100 }, { tmplId = 64101, exp = 100 }, { tmplId = 65101, exp = 100 },
        { tmplId = 63301, exp = 40 },
    },
}
