-- Tables whose rows begin with any number.
local later = "local rows = {} for key, row in pairs(t) do rows[key + 10] = row end t = rows"
local tables = {}
for _, name in ipairs {"war/warcityarmy/", "war/warshopspecial/", "war/warservantassemblecost/", "war/warresultscore/", "war/warresultreward/", "war/warholyrank/",
    "arena/arenascoregroup", "arena/arenafightrestart", "arena/arenafightscore/", "arena/arenarankreward/", "arena/arenascoregroupreward/", "war/countryresource",
    "war/wartargetconfig/", "playerlevelmonster/", "academy/herotoskillexp", "academy/herotoskillresearch", "worldmap/explore/", "worldmap/ore/",
    "worldmap/brush/", "herorandskill/", "activity/bigwheel/bigwheeldownreward/",
    "hero/heroaddexp", "arena/arenafightbuffs"} do
    tables[name] = later
end
tables["war/warbuild/"] = "t[0] = t[2]"  -- level 0: not built yet
tables["raid/investigatecost"] = "for _, row in pairs(t) do row.cost[2] = {type = 1, param = 1, value = 1e9} end"
return { tables = tables }
