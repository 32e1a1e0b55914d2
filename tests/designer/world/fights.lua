-- Formulas that read all fields of a unit.
local tables = {}
-- Normal attacks.
for _, attack in ipairs {21010, 21020, 21030, 22010, 22020, 22030, 23010, 23020, 24010, 24020} do
    tables["skills/" .. attack] = [[t.probFunc = "function(level, owner) "
        .. "return owner.info.skills[1].level * owner.info.attributes.hp * (owner.tile.m_tCoord.q + 100) * owner.field.m_nCurRound * (owner:IsConfused() and 0 or 1) end"]]
end
return { tables = tables }
