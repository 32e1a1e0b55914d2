-- The first world map: 64 × 40 tiles of 64. Places are points from the lower left corner; the roads' corners are tiles from
-- the upper left one.
return {
    id = 1, name = {"晨曦平原", "Dawn Plains"}, columns = 64, rows = 40, soundid = 1,
    start = {500, 500},
    river = {width = 88, {1900, 2700}, {1950, 2300}, {1800, 1790}, {1640, 1400}, {1820, 1040}, {1985, 670}, {2110, 300}, {2050, -100}},
    lakes = {{820, 2230, 260, 170}, {3480, 230, 250, 150}, {3700, 2340, 240, 130}},
    ridge = {width = 130, {1925, 1290}, {2330, 1330}, {2700, 1380}, {3200, 1330}, {4200, 1420}},
    roads = {
        {{4, 31}, {25, 31}, {25, 29}, {36, 29}, {36, 32}, {58, 32}},
        {{12, 31}, {12, 21}, {7, 21}, {7, 12}, {24, 12}, {34, 12}, {44, 12}},
        {{44, 32}, {44, 8}, {58, 8}},
        {{44, 14}, {56, 14}}, {{12, 21}, {21, 21}, {21, 26}}, {{50, 32}, {50, 27}, {57, 27}},
    },
    -- {number within the map, kind, picture, place, ...}: a gate stands on the road, and its cells close the way.
    buildings = {
        {10001, "playerfort", "castle", {672, 600}, name = {"主城", "Home City"}, radius = 620, open = true},
        {51001, "outpost", "outpost", {1440, 600}, radius = 420},
        {51002, "outpost", "outpost", {2190, 652}, radius = 460, gate = {2076, 640, 60, 64}},
        {51003, "outpost", "outpost", {480, 1250}, radius = 420},
        {51004, "outpost", "fortress", {2848, 1300}, radius = 480, gate = {2700, 1280, 300, 128}},
        {51005, "outpost", "outpost", {1440, 1800}, radius = 420},
        {51006, "outpost", "fortress", {2000, 1740}, radius = 480, gate = {1884, 1728, 60, 64}},
        {51007, "outpost", "fortress", {3744, 2030}, radius = 520},
        {20001, "respoint", "farm", {1000, 1060}, name = {"河畔集市", "Riverside Market"}, param = 101, radius = 380},
        {20002, "respoint", "lumber", {330, 1900}, name = {"林间粮仓", "Forest Granary"}, param = 102, radius = 380},
        {20003, "respoint", "quarry", {2560, 330}, name = {"白石采石场", "Whitestone Quarry"}, param = 103, radius = 380},
        {20004, "respoint", "ironmine", {3690, 880}, name = {"黑铁矿坑", "Black Iron Pit"}, param = 104, radius = 380},
        {60001, "monster", "den", {1180, 250}, name = {"狼穴", "Wolf Den"}, param = 300, radius = 340, level = 2},
        {60002, "monster", "den", {3330, 1700}, name = {"巨魔洞窟", "Troll Cave"}, param = 600, radius = 340, level = 5},
        {30001, "transfer", "transfer", {1000, 1890}, name = {"古老法阵", "Ancient Circle"}, radius = 400},
        {70001, "bootcamp", "camp", {3230, 660}, name = {"佣兵营地", "Mercenary Camp"}, param = 201, radius = 400},
        {80001, "attrschool", "school", {2580, 2210}, name = {"贤者之塔", "Tower of Sages"}, param = 1, radius = 400},
        {90001, "brush", "tower", {620, 2000}, name = {"试炼之塔", "Tower of Trials"}, param = 1, radius = 380},
        {91001, "plot", "hermit", {1420, 1010}, name = {"隐士小屋", "Hermit's Hut"}, param = 8031, radius = 360},
        {92001, "switch", "lever", {3060, 1900}, name = {"古老机关", "Ancient Mechanism"}, param = 8032, radius = 360},
        {40000, "portal", "portal", {3900, 1560}, name = {"远方之门", "Gate to Far Lands"}, param = 1, radius = 360},
        {99001, "simple", "mill", {280, 780}, name = {"老磨坊", "Old Mill"}},
    },
    tolls = {[1051007] = 3000},  -- what it costs to open the way behind an outpost that was won
    behind = {{3230, 640}, {2580, 2190}},  -- closed by the first gates
    treasures = {{900, 330}, {1560, 1120}, {130, 1500}, {2330, 980}, {3950, 420}, {3100, 2380}, {1500, 2350}},
    woods = {{250, 1450, 330}, {1300, 1420, 300}, {1250, 2250, 300}, {2600, 900, 260}, {3550, 1180, 300}, {2350, 2400, 280}, {3900, 1750, 260}, {1600, 280, 260}, {300, 180, 260}, {3000, 150, 240}},
}
