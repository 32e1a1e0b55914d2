-- Formulas that read all that a unit has.
local tables = {}
for _, attack in ipairs {21010, 21020, 21030, 22010, 22020, 22030, 23010, 23020, 24010, 24020} do  -- normal ones
    tables["skills/" .. attack] = [[t.probFunc = "function(level, owner) "
        .. "return owner.info.skills[1].level * owner.info.attributes.hp * (owner.tile.m_tCoord.q + 100) * owner.field.m_nCurRound * (owner:IsConfused() and 0 or 1) end"]]
end
return { tables = tables }
