-- What a lord who is at war already has there.
{
    warshop = { { specialCount = 7 } },
    warshopitem = {
        { tmplId = 501 }, { tmplId = 502 }, { tmplId = 503 }, { tmplId = 504 }, { tmplId = 505 }, { tmplId = 506 }, { tmplId = 507 }, { tmplId = 508 }, { tmplId = 509 }, { tmplId = 510 },
    },
}
