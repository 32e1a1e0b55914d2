-- Ways to grow stronger, in the order of their buttons. `valueType`: the compared value that a way improves.
-- `notOpen` gives a refusal and what fills it while the way is closed.
{
    {level = 1, isSoldier = 1, valueType = 1, {type = 1, param = {"soldier.uisoldierlist"}}},
    {level = 1, isSoldier = 1, valueType = 2, {type = 1, param = {"soldier.uisoldierlist"}}},
    {level = 5, isHero = 1, valueType = 4, func = 6, {type = 1, param = {"tavern.uitavern"}}},
    {level = 5, isHero = 1, valueType = 6, func = 6, {type = 1, param = {"tavern.uitavern"}}},
    {level = 1, isHero = 1, valueType = 5, {type = 1, param = {"hero.uiherolist"}}},
    {level = 1, isHero = 1, valueType = 5, {type = 1, param = {"bag.uiequipshop"}}, notOpen = [[function()
        local city = AppStatic:getManager("city.citymgr")
        local smithy = city:GetBuildingTmplOne({func = city.BuildingFunc_Blacksmith})
        if smithy and city:GetBuildingLevel(smithy.id) == 0 then return {"{1}尚未建造", smithy.name} end
    end]]},
    {level = 5, isSoldier = 1, valueType = 3, {type = 1, param = {"city.uicity"}}},
}
