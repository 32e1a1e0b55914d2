-- Suggestions for becoming stronger, in the order of their buttons. `valueType`: the compared value that the suggestion improves.
-- `notVisible` hides a suggestion. `notOpen` returns a refusal while it isn't available, optionally with the values for its placeholders.
{
    {level = 1, isSoldier = 1, valueType = 1, {type = 1, param = {"soldier.uisoldierlist"}}},
    {level = 1, isSoldier = 1, valueType = 2, {type = 1, param = {"soldier.uisoldierlist"}}},
    {level = 5, isHero = 1, valueType = 4, {type = 1, param = {"tavern.uitavern"}}, notVisible = [[function() return not AppStatic:getManager("guide.guidemgr"):IsFuncOpen(6) end]]},
    {level = 5, isHero = 1, valueType = 6, {type = 1, param = {"tavern.uitavern"}}, notVisible = [[function() return not AppStatic:getManager("guide.guidemgr"):IsFuncOpen(6) end]]},
    {level = 1, isHero = 1, valueType = 5, {type = 1, param = {"hero.uiherolist"}}},
    {level = 1, isHero = 1, valueType = 5, {type = 1, param = {"bag.uiequipshop"}}, notOpen = [[function()
        local city = AppStatic:getManager("city.citymgr")
        local smithy = city:GetBuildingTmplOne({func = city.BuildingFunc_Blacksmith})
        if smithy and city:GetBuildingLevel(smithy.id) == 0 then return {"{1}尚未建造", smithy.name} end
    end]]},
    {level = 5, isSoldier = 1, valueType = 3, {type = 1, param = {"city.uicity"}}},
}
