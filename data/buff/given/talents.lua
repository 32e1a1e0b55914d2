-- Triggers and effects of talents. They act in the first frame of a round: a trigger applies the one or two effects with the next ids.
triggers(COMBAT_START, {
    300011, 300111, 300211, 300415, 300511, 300611, 300711, 300811, 300911,
    321011, 321021, 322021, 323021, 324011, 324021, 331011, 331021, 332021, 333021, 334011, 334021, 341011, 341021,
    342021, 343021, 344011, 344021, 345021, 356011, 356021, 356031, 356111, 356121, 356131, 356141, 356211, 356221,
    356231, 356241, 356311, 356321, 356331, 356341, 356411, 356421})
for _, id in ipairs {300411, 322011, 323011, 332011, 333011, 342011, 343011, 345011, 345031, 356041, 356045} do
    trigger(id, COMBAT_START, {id + 1, id + 2})
end

-- The condition for the talent "Recruit Marshal", which depends on whether the level of a unit's soldiers is low.
local function recruits(comparison)
    return "function (unitlv, level) local most=({15,24,34,46})[level] return most~=nil and unitlv" .. comparison .. "most end"
end
arming(356040, {type = 2, team = 1, unittype = 1, unitlv = recruits "<"})
arming(356044, {type = 2, team = 1, unittype = 1, unitlv = recruits ">="})
